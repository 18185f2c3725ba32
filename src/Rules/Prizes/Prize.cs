namespace Stonewake.Rules.Prizes;

/// <summary>What a formula is evaluated for. The first three list and never draw.</summary>
public enum PrizePurpose
{
    /// <summary>Everything that it can give.</summary>
    All,
    /// <summary>The most that it can give.</summary>
    Expanded,
    /// <summary>What it gives every time.</summary>
    Certain,
    /// <summary>A won battle.</summary>
    Victory,
    /// <summary>A battle that was lost in a wave.</summary>
    Wave,
    /// <summary>An ordinary grant or a price.</summary>
    Default,
}

/// <summary>One good out of a formula.</summary>
/// <param name="Good">The reward's type name.</param>
/// <param name="Days">More than 0: daily, for so many days.</param>
/// <param name="Refill">The amount is whatever fills the player up.</param>
/// <param name="Rolled">A rune that gets its stats now.</param>
public readonly record struct Prize(string Good, int Amount, string Sku = "", int Days = 0, bool Refill = false, bool Rolled = false);

/// <summary>The goods behind the patterns of content, and the dice.</summary>
public interface IPrizeContent
{
    /// <summary>Rune skus in the order of content; none for an unknown pattern.</summary>
    IReadOnlyList<string> RunesOf(string pattern);
    EvolutionItemPattern? EvolutionItemsOf(string pattern);
    IReadOnlyList<string> CreaturesOf(string pattern);

    /// <summary>Equal for runes that differ only in their stars.</summary>
    string LookOf(string rune);

    int Draw(int bound);

    /// <summary>Some battles draw their runes from a generator of their own.</summary>
    int DrawRune(int bound);
}

public sealed record EvolutionItemPattern(int SmallAmount, int BigAmount, IReadOnlyList<string> SmallSkus, IReadOnlyList<string> BigSkus);
