using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Chance;

/// <summary>Chance without memory: whoever asks for the same thing gets the same lot, in every run and on every machine.</summary>
public readonly record struct Lot(ulong Seed)
{
    /// <summary>The lot of something that belongs to this one.</summary>
    public Lot Of(long number) => new(Mix(Seed ^ Mix((ulong)number)));
    public Lot Of(string name) => Of(DefinitionNode.KeyOf(name));

    /// <summary>0 to below 1.</summary>
    public double Share => (Seed >> 11) * (1.0 / (1UL << 53));

    /// <summary>0 to below the bound.</summary>
    public int Below(int bound) => (int)(Share * bound);

    public T Any<T>(IReadOnlyList<T> all) => all[Below(all.Count)];

    private static ulong Mix(ulong value)
    {
        value += 0x9E3779B97F4A7C15;
        value = (value ^ value >> 30) * 0xBF58476D1CE4E5B9;
        value = (value ^ value >> 27) * 0x94D049BB133111EB;
        return value ^ value >> 31;
    }
}
