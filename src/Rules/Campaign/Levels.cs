using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Campaign;

/// <summary>A region, in the campaign or beside it.</summary>
/// <param name="InGame">Regions that are offered to nobody do not count.</param>
public abstract record Region(string Sku, bool InGame);

[Table("regionsDefinitions", IsPartial = true)]
public sealed record CampaignRegion(string Sku, bool InGame, string Prev = "") : Region(Sku, InGame);

[Table("specialDungeonRegionsDefinitions", IsPartial = true)]
public sealed record SpecialRegion(string Sku, bool InGame, string Unlock, bool Enabled = false, string PrefabDetail = "", bool DailyCompletion = false, bool WeeklyCompletion = false) : Region(Sku, InGame)
{
    public OpeningHours Hours { get; } = new(Unlock);

    /// <summary>Where each level is won once and then waits for the next day or week.</summary>
    public bool IsWonOnce => DailyCompletion || WeeklyCompletion;

    /// <summary>The name of the progress that knows what is won here, if that is forgotten after a while.</summary>
    public string Memory => DailyCompletion ? "dailyMissions" : WeeklyCompletion ? "weeklyMissions" : PrefabDetail == "MapSDDetailTwinTowers" ? "monthlyMissions" : "";
}

[Table("levelsDefinitions", IsPartial = true)]
public sealed record CampaignLevel(string Sku, string Region, string EasyLevel, string MediumLevel = "", string HardLevel = "", string Prev = "", string Next = "")
{
    /// <summary>Easy, medium and hard; empty where there is none.</summary>
    public List<string> Difficulties { get; } = [EasyLevel, MediumLevel, HardLevel];

    public bool Has(string difficultyLevel) => difficultyLevel.Length > 0 && Difficulties.Contains(difficultyLevel);
}

/// <param name="DifficultyLevel">It has only one.</param>
[Table("specialDungeonLevelsDefinitions", IsPartial = true)]
public sealed record SpecialLevel(string Sku, string Region, [Column("level")] string DifficultyLevel, string Prev = "", string Next = "");

/// <summary>What a battle costs and gives.</summary>
public abstract record Fight(string Sku, string Price, string Rewards, string RewardsInstant);

[Table("difficultyLevelsDefinitions", IsPartial = true)]
public sealed record CampaignFight(string Sku, string Price, string Rewards = "", string RewardsInstant = "") : Fight(Sku, Price, Rewards, RewardsInstant);

/// <summary>An easier version of a level, for as long as the lessons want it. Waves name it as they name a level.</summary>
[Table("tutorialDifficultyLevelsDefinitions")]
public sealed record TutorialFight(string Sku, [Column("dlReplacement")] string DifficultyLevel, int Allies, [Column("overridePrice")] string Price = "", string Rewards = "");

[Table("specialDungeonDifficultyLevelsDefinitions", IsPartial = true)]
public sealed record SpecialFight(string Sku, string Price, string Rewards) : Fight(Sku, Price, Rewards, "");

/// <summary>Who waits in a battle, as the client reads it.</summary>
[Table("wavesDefinitions", IsPartial = true)]
public sealed record CampaignWave(string Sku, string DifficultyLevel, string Enemies);

/// <inheritdoc cref="CampaignWave"/>
[Table("specialDungeonWavesDefinitions", IsPartial = true)]
public sealed record SpecialWave(string Sku, string Enemies);

/// <summary>What a level of the twin towers gives beside its prizes.</summary>
/// <param name="TimeGiven">How often in a month.</param>
[Table("towerOfTrialsUniqueRewards1Definitions", "towerOfTrialsUniqueRewards2Definitions", "towerOfTrialsUniqueRewards3Definitions", "towerOfTrialsUniqueRewards4Definitions", "towerOfTrialsMultipleRewardsDefinitions")]
public sealed record TowerPrize(string Sku, string DifficultyLevel, string Rewards, int TimeGiven = 1);

/// <summary>How often a difficulty may be cleared without a fight.</summary>
[Table("instantTicketLimitationDefinitions")]
public sealed record InstantLimit(string Sku, string Difficulty, int Max, double Hour, int ResetPriceHc, int ResetPriceMultiplier);
