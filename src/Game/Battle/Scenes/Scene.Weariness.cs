namespace Stonewake.Game.Battle.Scenes;

/// <summary>Healers can outlast each other for ever. So in a long battle everything that gives life back grows weaker with every turn.</summary>
public sealed partial class Scene
{
    private const int LastFreshTurn = 200, TurnsToTheEnd = 100;

    /// <summary>The share that is left of all healing, from 1 down to 0.</summary>
    public float HealingLeft => Math.Clamp(1 - (course.Turns - LastFreshTurn) / (float)TurnsToTheEnd, 0, 1);

    /// <summary>Nobody is healed or woken any more.</summary>
    public bool IsHealingOver => HealingLeft == 0;

    private void CountTurn()
    {
        if (++course.Turns == LastFreshTurn + 1 && View is not null) UIUtils.showFeedbackText("TID_BATTLE_HEALING_FADES");
    }
}
