namespace Stonewake.Game.Collection;

/// <summary>Arrows lead from a creature to the others of its element.</summary>
internal static class NeighbourCreatures
{
    /// <summary>None at the end of the row.</summary>
    public static string? Beside(string sku, int steps)
    {
        if (CreatureManager.Instance.get(sku) is not { } creature) return null;
        var row = CreatureManager.Instance.SorteredBasicSkusByRankAndSkuElement(creature.Element);
        return row.ElementAtOrDefault(row.IndexOf(sku) + steps);
    }
}
