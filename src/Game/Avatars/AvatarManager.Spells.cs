namespace Stonewake.Game.Avatars;

/// <summary>The tree of spells that the player buys in his magic house.</summary>
public sealed partial class AvatarManager
{
    private sealed record TNode(string Position, string MagicHouse);
    private sealed record TPrices(int HCPerHouseChange, int SCPerNodeRemove, int SpellPointPerNode);

    private readonly HashSet<string> mNodes = [];
    private ContentData<OrderedDictionary<string, TNode>>? mNodeTable;
    private ContentData<List<TPrices>>? mNodePrices;

    public int SpellPointPerNode => mNodePrices?.Data.FirstOrDefault()?.SpellPointPerNode ?? 0;
    public int SCPerNodeRemove => mNodePrices?.Data.FirstOrDefault()?.SCPerNodeRemove ?? 0;
    public int HCPerHouseChange => mNodePrices?.Data.FirstOrDefault()?.HCPerHouseChange ?? 0;

    /// <summary>A node that content does not have is left out.</summary>
    public void addNode(string sku)
    {
        if (mNodeTable?.Data.ContainsKey(sku) == true) mNodes.Add(sku);
    }

    /// <summary>How many nodes stand where the last one of the table stands that is bought.</summary>
    public int countLastNode() => AtLastPosition().Count;

    public int removeLastNode()
    {
        var removed = AtLastPosition();
        mNodes.ExceptWith(removed);
        return removed.Count;
    }

    /// <summary>Takes off all nodes of the house. Answers the points that they cost.</summary>
    public int getUsedSpellPointsAndReset() => SpellPointPerNode * mNodes.RemoveWhere(sku => mNodeTable!.Data[sku].MagicHouse == HouseSku);

    private List<string> AtLastPosition()
    {
        var bought = (mNodeTable?.Data ?? []).Where(node => mNodes.Contains(node.Key)).ToArray();
        return [.. bought.Where(node => node.Value.Position == bought[^1].Value.Position).Select(static node => node.Key)];
    }

    private void addSpellCategories()
    {
        mNodeTable = GameContentManager.Instance.addContent(static (string category, ref OrderedDictionary<string, TNode> content) =>
        {
            content = [];
            foreach (var row in DefinitionsManager.SharedInstance.GetDefinitionsList(category)) content.Add(row.sku, new(row.Get("position"), row.Get("magicHouse")));
        }, "Content/avatarNodesDefinitions");
        mNodePrices = GameContentManager.Instance.addContent(static (string category, ref List<TPrices> content) => content =
            [.. DefinitionsManager.SharedInstance.GetDefinitionsList(category).Select(static row => new TPrices(row.GetAsInt("hcChangeHouse"), row.GetAsInt("scRemoveNode"), row.GetAsInt("spellPointPerNode")))], "Content/avatarProgressionPricesDefinitions");
    }
}
