using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Runes;

[Table("runeDefinitions")]
public sealed record RuneRow(string Sku, [Names(typeof(TRuneType))] string Type, [Names(typeof(TRuneShape))] string Shape,
    [Names(typeof(TRuneRarity))] string Rarity, int Stars, string MainStat = "",
    string TrackingName = "", [Separated(',')] IReadOnlyList<string>? SecondaryStats = null, bool InCheats = false);

/// <param name="UngraveSC">What it costs to take a rune off.</param>
[Table("runeRaritiesDefinitions")]
public sealed record TRuneRarity(string Sku, string Name, string Path, int SortingOrder, int UngraveSC, bool PromptAtSelling = false);

/// <summary>A set of runes. Three of them together raise a stat, dark ones a little more.</summary>
[Table("runeTypesDefinitions")]
public sealed record TRuneType(string Sku, string Name, string ComboBonus, [WhenEmpty(1)] float ComboBonusValue,
    [Names("UI/Assets/Icons/icon-glyph-{0}")] string IconName,
    [Column("extraDarkCombo"), WhenEmpty(1)] float ExtraBonusValue = 0, [Separated(',')] IReadOnlyList<string>? UpgradeStats = null);

[Table("runeShapesDefinitions")]
public sealed record TRuneShape(string Sku, string Name, string Path, int SortingOrder, [Column("glowImage")] string GlowFile = "",
    float EngravedScale = 1, float EngravedXOffset = 1, float EngravedYOffset = 1)
{
    public string NameTID => Name switch { "hex" => "TID_SHAPE_HEXAGONAL", "leaf" => "TID_SHAPE_LEAF", "square" => "TID_SHAPE_SQUARE", _ => Name };
}

/// <summary>A stat that runes can have.</summary>
/// <param name="Path">Its icon, unless the table of what is shown has another one.</param>
[Table("runeStatDefinitions")]
public sealed record TRuneStatConfiguration(string Sku, string Name, string Path = "");

/// <param name="InitialValue">At level 1, for each rarity: "rune_rarity_0001:20;rune_rarity_0002:30".</param>
/// <param name="ProgressionValue">What each level adds, in the same way.</param>
[Table("runeMainStatDefinitions")]
public sealed record RuneMainStat(string Sku, string StatName, string InitialValue, string ProgressionValue);

/// <summary>The factor that each new rank brings to a main stat.</summary>
[Table("mainRuneStatProgressionDefinitions")]
public sealed record TRuneMainStatProgression(string Sku, string StatName, [WhenEmpty(1)] float Value);

/// <summary>A step in power.</summary>
[Table("runeUpgradeDefinitions")]
public sealed record TRuneUpgrade(string Sku, int Level, string Price, [Names(typeof(TRuneRarity))] string Rarity,
    [Names(typeof(TRuneLevelUpSuccess))] string LevelUpSuccess);

/// <summary>What selling a rune gives.</summary>
[Table("sellRunesDefinitions")]
public sealed record TRuneSell(string Sku, [Names(typeof(TRuneRarity))] string RaritySku, int NumStars, [Column("sc")] int Clinks);
