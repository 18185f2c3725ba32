using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Campaign;

/// <summary>A region, in the campaign or beside it.</summary>
/// <param name="NameAchievements">Its name among others, in what a mission asks for.</param>
/// <param name="InGame">Regions that are offered to nobody do not count.</param>
/// <param name="Prev">The region that comes before, in the campaign.</param>
/// <param name="Difficulty">"easy", "medium" or "hard" where a region as a whole is so.</param>
/// <param name="Restrictions">Who may fight here.</param>
/// <param name="Group">Regions that are shown together.</param>
/// <param name="InGameTag">The name of the region among them.</param>
/// <param name="Unlock">When it is open.</param>
/// <param name="PrefabDetail">The template that shows the region. It tells the kinds of special dungeons apart.</param>
/// <param name="Retry">Lost battles may be fought again. The campaign says where not, dungeons say where.</param>
/// <param name="Escape">Chance, in percent, to flee from a raid.</param>
public record Region(
    string Sku, string Name, string Path, bool InGame, string NameAchievements = "", bool Enabled = false, [Names(typeof(Region))] string Prev = "",
    string Difficulty = "", string Restrictions = "",
    string Group = "", string InGameTag = "", [Separated(',')] string[]? Icons = null,
    string Unlock = "", [Names("UI/Screens/Screen{0}")] string PrefabDetail = "MapSDDetail", string Leaderboard = "",
    bool DailyCompletion = false, bool WeeklyCompletion = false, bool? Retry = null, float Escape = 0)
{
    public OpeningHours Hours { get; } = new(Unlock);

    /// <summary>Where each level is won once and then waits for the next day or week.</summary>
    public bool IsWonOnce => DailyCompletion || WeeklyCompletion;

    /// <summary>The name of the progress that knows what is won here, if that is forgotten after a while.</summary>
    public string Memory =>
        DailyCompletion ? "dailyMissions" : WeeklyCompletion ? "weeklyMissions" : PrefabDetail == "MapSDDetailTwinTowers" ? "monthlyMissions" : "";
}

[Table("regionsDefinitions")]
public sealed record CampaignRegion(Region Row) : Region(Row);

[Table("specialDungeonRegionsDefinitions")]
public sealed record SpecialRegion(Region Row) : Region(Row);

/// <summary>One place to fight in.</summary>
/// <param name="Path">Folder of the place, with its scene and its camera.</param>
/// <param name="Lore">A word or two about the place.</param>
/// <param name="DifficultyLevel">Beside the campaign, where there is only one.</param>
public record DungeonLevel(
    string Sku, [Names(typeof(Region))] string Region, [Names("Audio/Scenes/{0}/Audio")] string Path, [Names("Scene/{0}")] string File, string Camera,
    string Name = "", string Lore = "", string Leaderboard = "", [Names(typeof(DungeonLevel))] string Prev = "",
    [Names(typeof(DungeonLevel))] string Next = "",
    [Column("level"), Names(typeof(Fight))] string DifficultyLevel = "", [Names(typeof(Fight))] string EasyLevel = "",
    [Names(typeof(Fight))] string MediumLevel = "", [Names(typeof(Fight))] string HardLevel = "")
{
    /// <summary>Easy, medium and hard in the campaign, empty where there is none. A single one elsewhere.</summary>
    public List<string> Difficulties { get; } = DifficultyLevel.Length > 0 ? [DifficultyLevel] : [EasyLevel, MediumLevel, HardLevel];

    public bool Has(string difficultyLevel) => difficultyLevel.Length > 0 && Difficulties.Contains(difficultyLevel);

    /// <summary>
    /// The difficulty levels of a region in the order in which they are won: all easy ones, then the medium ones, then the hard ones.
    /// Who has won one has won all before it, also those that new content has put there since.
    /// </summary>
    /// <param name="region">The <see cref="Difficulties"/> of its levels.</param>
    public static IEnumerable<string> Way(IEnumerable<IReadOnlyList<string>> region) =>
        region.SelectMany(static level => level.Select(static (sku, difficulty) => (sku, difficulty)))
            .Where(static step => step.sku.Length > 0)
            .OrderBy(static step => step.difficulty)
            .Select(static step => step.sku);
}

[Table("levelsDefinitions")]
public sealed record CampaignLevel(DungeonLevel Row) : DungeonLevel(Row);

[Table("specialDungeonLevelsDefinitions")]
public sealed record SpecialLevel(DungeonLevel Row) : DungeonLevel(Row);

/// <summary>What a battle costs and gives.</summary>
/// <param name="Allies">How many creatures the player may bring.</param>
/// <param name="EventsGroup">Groups of scripted events, ";" between them.</param>
public record Fight(string Sku, int Allies, string Price = "", string Rewards = "",
    string RewardsInstant = "", bool EnemyAvatar = false, string EventsGroup = "");

[Table("difficultyLevelsDefinitions")]
public sealed record CampaignFight(Fight Row) : Fight(Row);

[Table("specialDungeonDifficultyLevelsDefinitions")]
public sealed record SpecialFight(Fight Row) : Fight(Row);

/// <summary>An easier version of a level, for as long as the lessons want it. Waves name it as they name a level.</summary>
[Table("tutorialDifficultyLevelsDefinitions")]
public sealed record TTutorialDifficultyLevel(string Sku, [Column("dlReplacement"), Names(typeof(Fight))] string DifficultyLevel,
    int Allies, [Column("overridePrice")] string Price = "", string Rewards = "");

/// <summary>Who waits in a battle.</summary>
/// <param name="IncLifeAfterFinish">Percent of its life that each ally gets back when the wave is over.</param>
/// <param name="Enemies">With level, rank and what makes them stronger or weaker, ";" between them.</param>
/// <param name="Invocation">Creatures that a boss may call, ";" between them.</param>
public record Wave(
    string Sku, [Names(typeof(Fight), typeof(TTutorialDifficultyLevel))] string DifficultyLevel, int IncLifeAfterFinish, int NumEnemies, string Enemies,
    [Numbered(1)] IReadOnlyList<string> Invocation,
    string AnchorBoss = "", string AnchorAlliesSuffix = "", string AutofocusID = "");

[Table("wavesDefinitions")]
public sealed record CampaignWave(Wave Row) : Wave(Row);

[Table("specialDungeonWavesDefinitions")]
public sealed record SpecialWave(Wave Row) : Wave(Row);

/// <summary>What a level gives beside its prizes.</summary>
/// <param name="TimeGiven">How often in a month.</param>
[Table("towerOfTrialsUniqueRewards1Definitions", "towerOfTrialsUniqueRewards2Definitions",
    "towerOfTrialsUniqueRewards3Definitions", "towerOfTrialsUniqueRewards4Definitions", "towerOfTrialsMultipleRewardsDefinitions")]
public sealed record TSpecialReward(string Sku, [Names(typeof(Fight))] string DifficultyLevel, string Rewards, int TimeGiven = 1);

/// <summary>How often a difficulty may be cleared without a fight.</summary>
[Table("instantTicketLimitationDefinitions")]
public sealed record TInstantTicketLimitation(string Sku, string Difficulty, int Max, [WhenEmpty(1)] double Hour, int ResetPriceHc, int ResetPriceMultiplier);
