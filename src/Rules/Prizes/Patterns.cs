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
    [Separated(',')] IReadOnlyList<string> Shape, [Separated(',')] IReadOnlyList<int> Stars);
