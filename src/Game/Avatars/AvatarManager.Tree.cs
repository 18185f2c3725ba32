namespace Stonewake.Game.Avatars;

/// <summary>The tree of spells that the player buys in his magic house. Without a named house, his own is meant.</summary>
public sealed partial class AvatarManager
{
    private const float BaseSpeed = 0.024f;

    public int SpellPointPerNode => Prices?.SpellPointPerNode ?? 0;
    public int SCPerNodeRemove => Prices?.SCPerNodeRemove ?? 0;
    public int HCPerHouseChange => Prices?.HCPerHouseChange ?? 0;

    public int MaxCol => Nodes.Select(static node => node.Column).DefaultIfEmpty().Max();
    public int MaxRow => Nodes.Select(static node => node.Row).DefaultIfEmpty().Max();

    /// <summary>How fast its turn bar fills; the avatar of the enemy is no faster.</summary>
    public float Speed => BaseSpeed + getAppliedByMagicHouse(HouseSku).Sum(static node => node.Speed);

    private static Table<ISpellNode> Nodes => Table<ISpellNode>();
    private static Table<TSpellMainNode> MainNodes => Table<TSpellMainNode>();
    private static TPrices? Prices => Table<TPrices>().FirstOrDefault();
    private SpellTree Tree => new(Nodes, mAppliedSkus);

    /// <summary>How many nodes are bought.</summary>
    public int countObtained(int column, string? house = null) => Tree.Count(house ?? HouseSku, column);
    public int countObtained(int column, int row, string? house = null) => Tree.Count(house ?? HouseSku, column, row);

    /// <summary>How many there are to buy.</summary>
    public static int countNodes(TSpellMainNode step) => Nodes.Count(node => node.Position == step.Position && node.MagicHouse == step.MagicHouse);

    /// <summary>One way of the column is gone to its end.</summary>
    public bool obtainedAll(int column, string? house = null) => Tree.IsComplete(house ?? HouseSku, column);
    public bool obtainedAll(int column, int row, string? house = null) => Tree.IsComplete(house ?? HouseSku, column, row);
    public bool isTreeCompleted() => obtainedAll(MaxCol);

    /// <summary>As far as the player has come: the last column with a bought node, and there the last row. Empty at the beginning.</summary>
    public string getHighestPosition(string? house = null) =>
        getAppliedByMagicHouse(house ?? HouseSku).OrderBy(static node => node.Column).ThenBy(static node => node.Row).LastOrDefault()?.Position ?? "";

    public TSpellMainNode? getMainNode(string sku) => MainNodes[sku];

    public TSpellMainNode? getMainNodeAtPosition(string position, string? house = null) =>
        MainNodes.FirstOrDefault(node => node.Position == position && node.MagicHouse == (house ?? HouseSku));

    /// <summary>The way that the player has taken in a column.</summary>
    public TSpellMainNode? getMainNodeAtPosition(int column, string house) =>
        getAppliedByMagicHouse(house)
            .Where(node => node.Column == column)
            .OrderBy(static node => node.Row)
            .Select(node => getMainNodeAtPosition(node.Position, house))
            .FirstOrDefault(static node => node is not null);

    public string getSku(int column, int row, string? house = null) =>
        MainNodes.FirstOrDefault(node => node.Column == column && node.Row == row && node.MagicHouse == (house ?? HouseSku))?.Sku ?? "";

    /// <summary>The ways between which the player chooses, ";" between them.</summary>
    public string getSkusForColumn(int column, string? house = null) =>
        string.Join(';',
            MainNodes.Where(node => node.Column == column && node.MagicHouse == (house ?? HouseSku))
                .OrderBy(static node => node.Row)
                .Select(static node => node.Sku));

    public ISpellNode? getNode(string sku) => Nodes[sku];
    public ISpellNode? getFirst(string position) => Nodes.FirstOrDefault(node => node.Position == position && node.MagicHouse == HouseSku);

    public ISpellNode? getFirstNotApplied(string position) =>
        Nodes.FirstOrDefault(node => node.Position == position && node.MagicHouse == HouseSku && !mAppliedSkus.Contains(node.Sku));

    /// <summary>The purchases behind a main node: those that are made, the next one once the first is made, and the others.</summary>
    public (List<string> Bought, string Next, List<string> Later) getNodeSkusWithSku(string sku)
    {
        if (getMainNode(sku) is not { } main) return ([], "", []);
        var chain = Nodes.Where(node => node.Position == main.Position && node.MagicHouse == main.MagicHouse).Select(static node => node.Sku).ToList();
        var (bought, later) = (chain.FindAll(mAppliedSkus.Contains), chain.FindAll(node => !mAppliedSkus.Contains(node)));
        return bought.Count > 0 && later is [var next, .. var rest] ? (bought, next, rest) : (bought, "", later);
    }

    /// <summary>A node that content does not have is left out.</summary>
    public void addNode(string sku)
    {
        if (getNode(sku) is not null) mAppliedSkus.Add(sku);
    }

    /// <summary>How many nodes are taken back together.</summary>
    public int countLastNode() => Tree.Last().Count;

    public int removeLastNode()
    {
        var removed = Tree.Last();
        mAppliedSkus.ExceptWith(removed);
        return removed.Count;
    }

    /// <summary>Takes off all nodes of the house. Answers the points that they cost.</summary>
    public int getUsedSpellPointsAndReset() => SpellPointPerNode * mAppliedSkus.RemoveWhere(sku => getNode(sku)?.MagicHouse == HouseSku);

    private IEnumerable<ISpellNode> getAppliedByMagicHouse(string house) => Nodes.Where(node => node.MagicHouse == house && mAppliedSkus.Contains(node.Sku));
}
