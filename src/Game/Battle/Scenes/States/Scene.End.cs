using static Stonewake.Game.Battle.Scenes.Scene.eGameState;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>The battle is decided.</summary>
public sealed partial class Scene
{
    private const float LastBreath = 2, LeastEnd = 0.4f, Landing = 0.9f, LongestWait = 3.2f, Opening = 1.5f;

    private eTrunk trunk;

    private enum eTrunk { E_AWAY, E_SHUT, E_OPEN }

    /// <summary>What the winners open, if the wave has something: a trunk, out of sight until its boss has fallen.</summary>
    public AnimatedObject? mGOObject { get; set; }

    private bool WonAndWaitAnimations() => AreFallenGone() && Stop(E_WON_AND_WAIT_ANIMATIONS2);

    /// <summary>Last breaths are drawn, then the stage belongs to the winners.</summary>
    private bool AreFallenGone()
    {
        // What still flies may fell the last friend, too.
        if (SecondsSinceEnd > 0 && IsQuiet && mAlliesMgr.AreAlive) SettleIfPaid(isVictory: true);
        if (!course.HaveDeadFaded && IsEndOver(LastBreath))
        {
            course.HaveDeadFaded = true;
            __fadeOutDeadCreatures(enemies: true, allies: true);
            __removeSpells();
        }
        Timer.Stop();
        if (!IsEndOver(EndLength)) return false;
        if (HasTimer && !IsSimulator) KeepBestTime();
        course.HaveDeadFaded = false;
        __removeDeadCreatures();
        endStart = World.Current.Clock.RealTime;
        __playAlliesVictoryAnim();
        return true;
    }

    private bool WonAndWaitAnimations2()
    {
        if (!IsEndOver(EndLength) || !IsSimulator && (View is { IsCovered: true } || IsChatOpen)) return false;
        mCurrentState = E_IDLE;
        Finish(course.Outcome?.IsVictory ?? Mode.Told ?? mAlliesMgr.AreAlive);
        return false;
    }

    /// <summary>The trunk lands among the rejoicing team. A touch opens it, and so does a while without one.</summary>
    private bool WonAndWaitInteraction()
    {
        switch (trunk)
        {
            case eTrunk.E_AWAY:
                if (AreFallenGone()) Show(eTrunk.E_SHUT, "ACTION_OPEN_CHEST_1");
                break;
            case eTrunk.E_SHUT:
                if (SecondsSinceEnd > Landing && !mGOObject!.Updating) mGOObject.__playAction("ACTION_OPEN_CHEST_2", false, 0);
                if (!IsLookedAway && (SecondsSinceEnd * actionSpeed > LongestWait || SecondsSinceEnd > Landing && (IsStageTouched || __tapObject())))
                    Show(eTrunk.E_OPEN, "ACTION_OPEN_CHEST_4");
                break;
            default:
                if (SecondsSinceEnd <= Opening || IsLookedAway) break;
                mCurrentState = E_IDLE;
                Finish(victory: true);
                break;
        }
        return false;
    }

    private void Show(eTrunk step, string action)
    {
        trunk = step;
        endStart = World.Current.Clock.RealTime;
        mGOObject!.Owner.SetActive(true);
        mGOObject.clean();
        mGOObject.__playAction(action, false, 0);
    }

    /// <summary>The player is busy with what lies over the battle.</summary>
    private bool IsLookedAway => IsChatOpen || View is { IsCovered: true };

    /// <summary>Who has seen enough touches the stage. The last blow may have been tapped twice.</summary>
    private bool IsEndOver(float length) => IsSimulator || SecondsSinceEnd * actionSpeed > length || SecondsSinceEnd > LeastEnd && IsStageTouched;

    private static bool IsChatOpen => ScreenManager.Instance.exists("Chat");

    private void KeepBestTime()
    {
        var key = "BestTimeAt_" + DifficultyLevelSku;
        var preferences = World.Current.Preferences;
        var time = Timer.Seconds;
        if (preferences.Has(key)) time = Math.Min(time, preferences.GetFloat(key));
        preferences.SetFloat(key, time);
    }
}
