using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Runes;

[Table("runeDefinitions")]
public sealed record RuneRow(string Sku, string Type, string Shape, string Rarity, int Stars, string MainStat, string TrackingName = "", string SecondaryStats = "");

/// <param name="UngraveSC">What it costs to take a rune off.</param>
[Table("runeRaritiesDefinitions")]
public sealed record RuneRarity(string Sku, string Name, int Path, int SortingOrder, int UngraveSC, bool PromptAtSelling = false);

/// <summary>A step in power.</summary>
[Table("runeUpgradeDefinitions")]
public sealed record RuneStep(string Sku, int Level, string Price, string Rarity, string LevelUpSuccess);

/// <summary>What selling a rune gives.</summary>
[Table("sellRunesDefinitions")]
public sealed record RuneSale(string Sku, string RaritySku, int NumStars, [Column("sc")] int Clinks);
