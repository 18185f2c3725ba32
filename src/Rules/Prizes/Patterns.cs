using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Prizes;

/// <summary>Goods that formulas name together.</summary>
[Table("patternRewardCreaturesDefinitions")]
public sealed record CreaturePattern(string Sku, [Separated(',')] IReadOnlyList<string> Creatures);

[Table("patternRewardEvolutionItemsDefinitions")]
public sealed record EvolutionPattern(
    string Sku, int Small, int Big, [Separated(',')] IReadOnlyList<string> SmallEvolutionItemSku, [Separated(',')] IReadOnlyList<string> BigEvolutionItemSku);

[Table("patternRewardRunesDefinitions")]
public sealed record RunePattern(
    string Sku, [Separated(',')] IReadOnlyList<string> Type, [Separated(',')] IReadOnlyList<string> Rarity,
    [Separated(',')] IReadOnlyList<string> Shape, [Separated(',')] IReadOnlyList<int> Stars)
{
    /// <summary>How often a rune lies in it: what is named twice comes twice as often.</summary>
    public static int Count(IEnumerable<string> types, IEnumerable<string> rarities, IEnumerable<string> shapes, IEnumerable<int> stars,
        (string Type, string Rarity, string Shape, int Stars) rune) =>
        types.Count(type => type == rune.Type) * rarities.Count(rarity => rarity == rune.Rarity)
        * shapes.Count(shape => shape == rune.Shape) * stars.Count(number => number == rune.Stars);
}
