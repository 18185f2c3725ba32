using Stonewake.Rules.Economy;

namespace Stonewake.Game.Economy;

/// <summary>One reward a day from the calendar of the month, counted by claims. The 25th is the month's bonus.</summary>
public sealed class DailyRewardsManager
{
    private double mTimestampForValidPurchase;
    private bool mToBackground = true;

    public static DailyRewardsManager Instance => SingletonManager.Get<DailyRewardsManager>();

    /// <summary>The entry that the next claim gives; empty when there is none.</summary>
    public string CurrentReward { get; private set; } = "";
    /// <summary>Of the month's calendar; those before it were taken.</summary>
    public int NextDay => Rewards[CurrentReward] is { } next && next.Month == Month ? next.Day : 1;

    public bool CanPurchase => mTimestampForValidPurchase < TimeUtils.NowServerDouble;

    /// <summary>The calendar may open by itself, once for each return to the game.</summary>
    public bool CanOpenPopup => TutorialManager.Instance.IsMainTutorialComplete() && CanPurchase && mToBackground;

    /// <summary>Days of this month after today.</summary>
    public static int RemainingDays => DateTime.DaysInMonth(TimeUtils.NowServer.Year, Month) - TimeUtils.NowServer.Day;

    private static int Month => TimeUtils.NowServer.Month;
    private static Table<TDailyReward> Rewards => DefinitionsManager.SharedInstance.Table<TDailyReward>();

    /// <summary>The player has seen it.</summary>
    public void shown() => mToBackground = false;
    public void toBackground() => mToBackground |= CanPurchase;

    public List<TDailyReward> getRewardsForCurrentMonth() => [.. Rewards.Where(reward => reward.Month == Month && reward.Day != TDailyReward.BonusDay)];
    public TDailyReward? getBonusRewardForCurrentMonth() => TDailyReward.Find(Rewards, Month, TDailyReward.BonusDay);

    public void loadPersistence(JsonNode? monthlies)
    {
        if (monthlies is null) return;
        CurrentReward = After(monthlies.Text("last"));
        if (monthlies.Has("remaining")) mTimestampForValidPurchase = TimeUtils.NowServerDouble + monthlies.Number("remaining") * 0.001;
        else if (monthlies.Has("ts")) mTimestampForValidPurchase = monthlies.Number("ts") * 0.001;
    }

    /// <summary>Claims the current reward, if the day has not given one yet.</summary>
    public void purchase(Action? callbackWhenEnd)
    {
        if (!CanPurchase) return;
        mToBackground = false;
        if (CurrentReward.Length == 0 || Rewards[CurrentReward] is { } old && old.Month != Month) CurrentReward = After("");
        ManagerGameFlow.getThis().addActionMonthlyReward(callbackWhenEnd);
        mTimestampForValidPurchase = TimeUtils.NowServerDouble + TimeUtils.getRemainingTimeForNextNaturalDayWithServerTime(1);
        if (Rewards[CurrentReward] is { } current)
        {
            var rewards = RewardsParser.getRewards(current.Reward, new RewardsParser.Option_All());
            rewards.trackRewards(InboxTray.Letter.eSource.mre, TrackingStatesManager.eWhere.Daily_Reward, null);
            rewards.collectRewards(TrackingStatesManager.eWhere.Daily_Reward, InboxTray.Letter.eSource.mre, false);
            rewards.noteOutcome("monthly/collect", InboxTray.Letter.eSource.mre);
        }
        CurrentReward = After(CurrentReward);
    }

    private static string After(string last) => TDailyReward.After(Rewards, Month, last)?.Sku ?? "";
}
