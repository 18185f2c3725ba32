using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Altar;

/// <summary>A rank without end, by the stars with which the creature is found.</summary>
[Table("infiniteRankUpDefinitions")]
public sealed record InfiniteRank(string Sku, int Rank, [WhenEmpty(1)] double HpMultiplier, [WhenEmpty(1)] double AtkMultiplier,
    [WhenEmpty(1)] double DefMultiplier, string Price);

/// <summary>Lessons and another try at a change of shape, by element.</summary>
[Table("skillUpRankUpPricesDefinitions")]
public sealed record LessonPrices(string Sku, string Element, string Price, int SkillUpCreatures, string RerollPrice, string RerollCompensation);

[Table("heroicConstantsDefinitions")]
public sealed record HeroicStar(string Sku, [Column("heroicStar")] int Star, int Item, int RankUpSC);

/// <summary>The good that a heroic stat asks for.</summary>
[Table("heroicItemsDefinitions")]
public sealed record HeroicItem(string Sku, string Stat, string Item);

[Table("evolveItemsPatternsDefinitions")]
public sealed record EvolutionPrice(string Sku, string Price);
