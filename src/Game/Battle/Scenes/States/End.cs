using static Stonewake.Game.Battle.Scenes.Scene.eGameState;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>The battle is decided.</summary>
public sealed partial class Scene
{
    private const float LastBreath = 2;

    private bool haveDeadFaded;

    private bool WonAndWaitAnimations()
    {
        if (!haveDeadFaded && (IsSimulator || SecondsSinceEnd > LastBreath))
        {
            haveDeadFaded = true;
            __fadeOutDeadCreatures(enemies: true, allies: true);
            __removeSpells();
        }
        Timer.Stop();
        if (!IsSimulator && SecondsSinceEnd <= EndLength) return false;
        if (HasTimer) KeepBestTime();
        haveDeadFaded = false;
        __removeDeadCreatures();
        endStart = World.Current.Clock.RealTime;
        __playAlliesVictoryAnim();
        return Stop(E_WON_AND_WAIT_ANIMATIONS2);
    }

    private bool WonAndWaitAnimations2()
    {
        if (!IsSimulator && (SecondsSinceEnd <= EndLength || View is { IsCovered: true })) return false;
        mCurrentState = E_IDLE;
        Finish(mAlliesMgr.AreAlive);
        return false;
    }

    private void KeepBestTime()
    {
        var key = "BestTimeAt_" + DifficultyLevelSku;
        var preferences = World.Current.Preferences;
        var time = Timer.Seconds;
        if (preferences.Has(key)) time = Math.Min(time, preferences.GetFloat(key));
        preferences.SetFloat(key, time);
    }
}
