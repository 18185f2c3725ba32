namespace Stonewake.Game.Economy;

/// <summary>Counts of things by their sku.</summary>
public sealed class Stock
{
    private readonly Dictionary<string, int> counts = [];

    public IReadOnlyDictionary<string, int> Counts => counts;

    /// <summary>Of everything together, or as many as a number holds.</summary>
    public int Total => (int)Math.Min(int.MaxValue, counts.Values.Sum(static count => Math.Max(0L, count)));

    public int Count(string sku) => counts.GetValueOrDefault(sku);
    public void Add(string sku, int amount) => counts[sku] = Count(sku) + amount;

    /// <summary>Takes what is there. Nothing is ever owed.</summary>
    public void Remove(string sku, int amount)
    {
        if (amount <= 0 || Count(sku) <= 0) return;
        if (Count(sku) > amount) counts[sku] -= amount;
        else counts.Remove(sku);
    }

    /// <summary>Replaces everything by the counts of a server's object.</summary>
    public void Load(JsonObject? stored)
    {
        counts.Clear();
        foreach (var (sku, count) in stored ?? []) counts[sku] = count.AsInt();
    }
}
