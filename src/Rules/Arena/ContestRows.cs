using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Arena;

/// <summary>What a contest brings, by how much stronger the opponent was. All texts are formulas.</summary>
[Table("pvpRewardDefinitions")]
public sealed record TPVPRewards(string Sku, int ScoreDifference, [Column("pointsVictory")] string VictoryPoints, [Column("pointsDefeat")] string DefeatPoints,
    [Column("rewardVictory")] string VictoryRewards, [Column("rewardDefeat")] string DefeatRewards)
{
    /// <summary>The row that is nearest to the difference on the side of 0. None when the table is empty.</summary>
    /// <param name="difference">The opponent's skill without the player's.</param>
    public static TPVPRewards? Of(Table<TPVPRewards> rows, int difference) => difference < 0
        ? rows.Where(row => row.ScoreDifference >= difference).MinBy(static row => row.ScoreDifference) ?? rows.MinBy(static row => row.ScoreDifference)
        : rows.Where(row => row.ScoreDifference <= difference).MaxBy(static row => row.ScoreDifference) ?? rows.MaxBy(static row => row.ScoreDifference);
}

/// <param name="PassPointPrice">For another opponent.</param>
/// <param name="PassPointFullRefillTime">Seconds until all of them are back.</param>
/// <param name="NumberOfUserInGroup">So many stand in each league.</param>
/// <param name="HCRefillPassPoint">The price of having them back at once.</param>
/// <param name="MinimumUserToPromote">In a smaller table nobody moves.</param>
[Table("pvpSettingDefinitions")]
public sealed record TPVPSettings(string Sku, int PassPointPrice, int PassPointFullRefillTime,
    [Column("pvpBattleEnergyPrice")] int PVPBattleEnergyPrice, int NumberOfUserInGroup, int MaxPassPoint,
    [Column("hcRefillPassPoint")] int HCRefillPassPoint, int MinimumUserToPromote);

/// <summary>How a run of victories looks from so many on.</summary>
/// <param name="TextColor">"color:" and the name of a colour of numbers.</param>
[Table("winStreakColorDefinitions")]
public sealed record TPVPWinStreakColors(string Sku, int MinValue, string BaseColor = "",
    string BarImageColor = "", [Column("rewardsBGColor")] string RewardsBGColor = "", string TextColor = "",
    [Column("tierBGColor")] string TierBGColor = "FFFFFF");

/// <summary>What each victory of a run brings beside the rest. The fifth is followed by the first.</summary>
[Table("pvpWinStreakBonusDefinitions")]
public sealed record TPVPWinStreakBonus(string Sku, [Numbered(0, 199)] IReadOnlyList<string> Win)
{
    /// <summary>A single victory is no run yet.</summary>
    public string getBonusRewardByWinStreak(int streak) => streak < 2 ? "" : Win[(streak - 1) % TPVPLeague.MULTIPLE_OF + 1];
}
