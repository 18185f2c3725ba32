namespace Stonewake.Game.Battle.Scenes;

/// <summary>How long the battle has taken, in game time.</summary>
public sealed class BattleTimer(float before = 0)
{
    private double begun;
    private bool runs;

    public float Seconds => before + (runs ? (float)(World.Current.Clock.GameTime - begun) : 0);

    public void TimerStartResume()
    {
        if (runs) return;
        begun = World.Current.Clock.GameTime;
        runs = true;
    }

    public void TimerPause()
    {
        before = Seconds;
        runs = false;
    }

    public void TimerReset() => (before, begun) = (0, World.Current.Clock.GameTime);
}
