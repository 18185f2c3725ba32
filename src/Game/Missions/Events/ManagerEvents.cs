using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Missions.Events;

/// <summary>Asks for the content of a new day, as soon as that disturbs nobody.</summary>
public sealed class ManagerEvents : Component
{
    private DateTime? mEndDate, mNextDate;
    private bool mCallCustomizerNeeded;

    public static ManagerEvents getThis() => GameContext.Manager<ManagerEvents>("ManagerEvents");

    /// <summary>Nobody is in the middle of something.</summary>
    public static bool CanReload => TutorialManager.Instance.IsMainTutorialComplete() && !ManagerGameFlow.getThis().ReloadingContent
        && ManagerGameFlow.getThis().CurrentState is E_CITY_BUILDING or E_VICTORY or E_FAILURE or E_FAILURE_NAV or E_PLAY_INSTANT_TICKETS_REWARDS;

    /// <summary>The first of several dates counts.</summary>
    public void setTimeToEnd(long seconds) => mEndDate = First(mEndDate, seconds);
    public void setTimeToNext(long seconds) => mNextDate = First(mNextDate, seconds);
    public void callCustomizerNeeded() => mCallCustomizerNeeded = true;

    protected override void OnFrame()
    {
        if (!mCallCustomizerNeeded && !(mEndDate <= TimeUtils.NowUTC) && !(mNextDate <= TimeUtils.NowUTC) || !CanReload) return;
        (mEndDate, mNextDate, mCallCustomizerNeeded) = (null, null, false);
        ManagerGameFlow.getThis().reloadContent();
    }

    private static DateTime First(DateTime? known, long seconds) => TimeUtils.NowUTC.AddSeconds(seconds) is var date && known < date ? known.Value : date;
}
