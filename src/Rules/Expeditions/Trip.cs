using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Expeditions;

/// <summary>A trip that a boat can make.</summary>
/// <param name="Creatures">The crew; the boat does not leave with fewer.</param>
/// <param name="MinNatRank">Stars with which some of the crew must have woken up, as many as NatRankAmount says.</param>
/// <param name="SeaLegs">What the ferry learns from it.</param>
[Table("expeditionsDefinitions")]
public sealed record Trip(string Sku, string Rarity, int Hours, int Creatures, int MinLevel,
    int MinRank, int SeaLegs, string Rewards, int MinNatRank = 0, int NatRankAmount = 0)
{
    public static IReadOnlyList<string> Rarities { get; } = ["common", "uncommon", "rare", "epic", "legendary", "dark"];

    /// <summary>Seconds until the boat is back.</summary>
    /// <param name="golden">What a golden catch changes of them; 0 without one.</param>
    public static long TimeOf(long duration, float golden) => duration + (long)MathF.Round(duration * golden, MidpointRounding.ToEven);
}

/// <summary>What another trip costs, the first one first.</summary>
[Table("expeditionsRerollPriceDefinitions")]
public sealed record RerollInfo(string Sku, int RerollTime, int Hc);
