using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Economy;

/// <summary>What the login calendar gives for a claim of a month. The days are counted by claims; the last one is the month's bonus.</summary>
[Table("monthlyRewardsDefinitions")]
public sealed record TDailyReward(string Sku, string Path, string Reward, int Day, int Month, [Column("tid")] string TID = "")
{
    public const int BonusDay = 25;

    public static TDailyReward? Find(Table<TDailyReward> calendar, int month, int day) =>
        calendar.FirstOrDefault(reward => reward.Month == month && reward.Day == day);

    /// <summary>What the next claim of this month gives. Nothing was claimed yet if the sku is empty; after an unknown one there is none.</summary>
    public static TDailyReward? After(Table<TDailyReward> calendar, int month, string claimed)
    {
        if (claimed.Length == 0) return Find(calendar, month, 1);
        return calendar[claimed] is { } last ? Find(calendar, month, last.Month == month ? Math.Min(last.Day + 1, BonusDay) : 1) : null;
    }
}
