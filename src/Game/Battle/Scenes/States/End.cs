using static Stonewake.Game.Battle.Scenes.Scene.eGameState;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>The battle is decided.</summary>
public sealed partial class Scene
{
    private const float LastBreath = 2, LeastEnd = 0.4f, ShortestRest = 5, LongestRest = 15;

    private double? restEnd;

    /// <summary>What the winners open, if the level has something: a chest. The battle then waits until the player touches it.</summary>
    public AnimatedObject? mGOObject { get; set; }

    private bool WonAndWaitAnimations()
    {
        if (!course.HaveDeadFaded && (IsEndOver(LastBreath)))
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
        return Stop(E_WON_AND_WAIT_ANIMATIONS2);
    }

    private bool WonAndWaitAnimations2()
    {
        if (!IsEndOver(EndLength) || !IsSimulator && (View is { IsCovered: true } || IsChatOpen)) return false;
        mCurrentState = E_IDLE;
        Finish(mAlliesMgr.AreAlive);
        return false;
    }

    /// <summary>The team rejoices again and again, and in between the thing stirs.</summary>
    private bool WonAndWaitInteraction()
    {
        var now = World.Current.Clock.RealTime;
        if (restEnd is null)
        {
            restEnd = now + World.Current.Random.Range(ShortestRest, LongestRest);
            __playAlliesVictoryAnim();
        }
        else if (now >= restEnd && !mGOObject!.Updating)
        {
            mGOObject.clean();
            mGOObject.idle(0);
            restEnd = null;
        }
        // Where nobody looks nobody opens it.
        if (View is not null && !IsSimulator && (IsChatOpen || !__tapObject())) return false;
        mCurrentState = E_IDLE;
        Finish(victory: true);
        return false;
    }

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
