using static Stonewake.Game.Battle.Scenes.Scene.eGameState;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>The battle is decided.</summary>
public sealed partial class Scene
{
    private const float LastBreath = 2, Landing = 0.9f, Opening = 1.5f, ShortestRest = 5, LongestRest = 15;

    private eTrunk trunk;
    private TutorialPointer? hand;

    /// <summary>When the team rejoices again.</summary>
    private double restEnd;

    private enum eTrunk { E_AWAY, E_SHUT, E_OPEN }

    /// <summary>What the winners open, if the wave has something: a trunk, out of sight until its boss has fallen.</summary>
    public AnimatedObject? mGOObject { get; set; }

    private bool WonAndWaitAnimations() => AreFallenGone() && Stop(E_WON_AND_WAIT_ANIMATIONS2);

    /// <summary>Last breaths are drawn, then the stage belongs to the winners.</summary>
    private bool AreFallenGone()
    {
        Timer.TimerPause();
        // What still flies may fell the last friend, too.
        if (SecondsSinceEnd > 0 && IsQuiet && IsHeld) SettleIfPaid(isVictory: true);
        if (!course.HaveDeadFaded && IsEndOver(LastBreath))
        {
            course.HaveDeadFaded = true;
            __fadeOutDeadCreatures(enemies: true, allies: true);
            __removeSpells();
        }
        if (!IsEndOver(EndLength)) return false;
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
        Finish(course.Outcome?.IsVictory ?? Mode.Told ?? IsHeld);
        return false;
    }

    /// <summary>The trunk lands among the rejoicing team, and stirs until the player touches it.</summary>
    private bool WonAndWaitInteraction()
    {
        switch (trunk)
        {
            case eTrunk.E_AWAY:
                if (!AreFallenGone()) break;
                Show(eTrunk.E_SHUT, "ACTION_OPEN_CHEST_1");
                Rest();
                break;
            case eTrunk.E_SHUT:
                if (SecondsSinceEnd <= Landing) break;
                if (hand is null) PointAtTrunk();
                if (!mGOObject!.Updating) mGOObject.__playAction("ACTION_OPEN_CHEST_2", false, 0);
                if (World.Current.Clock.RealTime > restEnd)
                {
                    Rejoice();
                    Rest();
                }
                if (IsLookedAway || !__tapObject()) break;
                TutorialManager.Instance.RemoveHighlight(hand!);
                hand = null;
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

    /// <summary>Nothing else goes on meanwhile, so the player reads what is to be done.</summary>
    private void Rest()
    {
        UIUtils.showFeedbackText("TID_BATTLE_TAP_TRUNK");
        restEnd = World.Current.Clock.RealTime + World.Current.Random.Range(ShortestRest, LongestRest);
    }

    /// <summary>The words are soon gone. The hand that players know from their lessons stays.</summary>
    private void PointAtTrunk()
    {
        hand = new(static () => ScreenUI.Open.Exists(out var screen) ? screen.Owner : null) { IsOptional = true, Place = Seen };
        TutorialManager.Instance.SetCurrentHighlight(hand);

        Vector3? Seen() => mGOObject.Exists(out var thing) && thing.Owner.GetBelow<BoxShape>().Exists(out var box)
            && BattleCameraManager.SharedInstance.Eye.Exists(out var camera)
            ? camera.WorldToScreen(box.WorldBounds.Centre) with { Z = 0 } : null;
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

    /// <summary>It takes as long at every speed, but nobody watches a simulation.</summary>
    private bool IsEndOver(float length) => IsSimulator || SecondsSinceEnd > length;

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
