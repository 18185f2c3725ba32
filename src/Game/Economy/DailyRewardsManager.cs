namespace Stonewake.Game.Economy;

/// <summary>One reward a day from the calendar of the month, counted by claims. The 25th is the month's bonus.</summary>
public sealed class DailyRewardsManager
{
    private const int BonusDay = 25;

    public sealed record TDailyReward(string Sku, string Path, string Reward, int Day, int Month, string TID);

    private ContentData<List<TDailyReward>>? mRewards;
    private double mTimestampForValidPurchase;
    private bool mToBackground = true;

    public static DailyRewardsManager Instance => SingletonManager.Get<DailyRewardsManager>();

    /// <summary>The entry that the next claim gives; empty when there is none.</summary>
    public string CurrentReward { get; private set; } = "";
    public bool CanPurchase => mTimestampForValidPurchase < TimeUtils.NowServerDouble;

    /// <summary>The calendar may open by itself, once for each return to the game.</summary>
    public bool WantsToOpen => CanPurchase && mToBackground;

    private static int Month => TimeUtils.NowServer.Month;
    private IReadOnlyList<TDailyReward> Rewards => mRewards?.Data ?? [];

    public void addContentCategories() => mRewards = GameContentManager.Instance.addContent<List<TDailyReward>>(Fill, "Content/monthlyRewardsDefinitions");

    public void toBackground() => mToBackground |= CanPurchase;

    public List<TDailyReward> getRewardsForCurrentMonth() => [.. Rewards.Where(reward => reward.Month == Month && reward.Day != BonusDay)];
    public TDailyReward? getBonusRewardForCurrentMonth() => Find(BonusDay);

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
        if (CurrentReward.Length == 0 || Rewards.FirstOrDefault(reward => reward.Sku == CurrentReward) is { } old && old.Month != Month) CurrentReward = Find(1)?.Sku ?? "";
        ManagerGameFlow.getThis().addActionMonthlyReward(callbackWhenEnd);
        mTimestampForValidPurchase = TimeUtils.NowServerDouble + TimeUtils.getRemainingTimeForNextNaturalDayWithServerTime(1);
        if (Rewards.FirstOrDefault(reward => reward.Sku == CurrentReward) is { } current)
        {
            var rewards = RewardsParser.getRewards(current.Reward, new RewardsParser.Option_All());
            rewards.trackRewards(InboxTray.Letter.eSource.mre, TrackingStatesManager.eWhere.Daily_Reward, null);
            rewards.collectRewards(TrackingStatesManager.eWhere.Daily_Reward, InboxTray.Letter.eSource.mre, false);
            rewards.noteOutcome("monthly/collect", InboxTray.Letter.eSource.mre);
        }
        CurrentReward = After(CurrentReward);
    }

    private string After(string last)
    {
        if (last.Length == 0) return Find(1)?.Sku ?? "";
        if (Rewards.FirstOrDefault(reward => reward.Sku == last) is not { } claimed) return "";
        return (claimed.Month != Month ? Find(1) : Find(Math.Min(claimed.Day + 1, BonusDay)))?.Sku ?? "";
    }

    private TDailyReward? Find(int day) => Rewards.FirstOrDefault(reward => reward.Month == Month && reward.Day == day);

    private static void Fill(string category, ref List<TDailyReward> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.GetDefinitionsList(category))
            if (row.Has("path") && row.Has("reward") && row.Has("day") && row.Has("month"))
                content.Add(new(row.sku, row.Get("path"), row.Get("reward"), row.GetAsInt("day"), row.GetAsInt("month"), row.Get("tid")));
    }
}
