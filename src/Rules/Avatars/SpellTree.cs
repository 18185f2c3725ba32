namespace Stonewake.Rules.Avatars;

/// <summary>What a player has bought in the tree of a magic house, and what he can buy next.</summary>
/// <param name="nodes">All nodes of all houses, in the order of their table.</param>
/// <param name="bought">Skus of nodes.</param>
public sealed class SpellTree(IEnumerable<ISpellNode> nodes, IReadOnlyCollection<string> bought)
{
    public int Count(string house, int column, int? row = null) => At(house, column, row).Count(IsBought);

    /// <summary>One of the ways of the column, or the named one, has been gone to its end.</summary>
    public bool IsComplete(string house, int column, int? row = null) => At(house, column, row).GroupBy(static node => node.Row).Any(way => way.All(IsBought));

    /// <summary>Each step has one way, which is gone to its end before the next one can be chosen.</summary>
    public bool CanBuy(string sku, string house)
    {
        if (nodes.FirstOrDefault(node => node.Sku == sku) is not { Column: > 0 } wanted || wanted.MagicHouse != house) return false;
        if (At(house, wanted.Column, wanted.Row).FirstOrDefault(node => !IsBought(node)) != wanted) return false;
        return Count(house, wanted.Column, wanted.Row) > 0 || Count(house, wanted.Column) == 0 && (wanted.Column == 1 || IsComplete(house, wanted.Column - 1));
    }

    /// <summary>What is taken back together: everything bought where the last one stands.</summary>
    public List<string> Last()
    {
        var all = nodes.Where(IsBought).ToArray();
        return [.. all.Where(node => node.Position == all[^1].Position).Select(static node => node.Sku)];
    }

    private bool IsBought(ISpellNode node) => bought.Contains(node.Sku);

    private IEnumerable<ISpellNode> At(string house, int column, int? row) =>
        nodes.Where(node => node.MagicHouse == house && node.Column == column && (row is null || node.Row == row));
}
