using static Stonewake.Game.Rewards.TSingleReward.eRewardType;

namespace Stonewake.Game.Creatures;

/// <summary>The price of one evolution.</summary>
public sealed class TEvolveItemPattern
{
    public readonly record struct TEvolveItemPatternItem(int Amount, string Sku);

    private readonly TEvolveItemPatternItem[] items;

    public TEvolveItemPattern(string price)
    {
        var pack = RewardsParser.getRewards(price, new RewardsParser.Option_All());
        SC = pack.maxAmountByRewardType(sc);
        Books = pack.maxAmountByRewardType(book);
        LightBooks = pack.maxAmountByRewardType(lightBook);
        DarkBooks = pack.maxAmountByRewardType(darkBook);
        items = [.. Enumerable.Range(0, pack.Count).Select(pack.getRewardAt).OfType<TSingleReward_EvolutionItem>()
            .Where(static item => item.Amount > 0).Select(static item => new TEvolveItemPatternItem(item.Amount, item.Sku))];
    }

    public int SC { get; }
    public int Books { get; }
    public int LightBooks { get; }
    public int DarkBooks { get; }
    public IReadOnlyList<TEvolveItemPatternItem> Items => items;
    public int Count => items.Length;
    public TEvolveItemPatternItem? getItemAt(int position) => (uint)position < (uint)items.Length ? items[position] : null;

    /// <summary>The player holds the items and books. Money can be bought.</summary>
    public bool AreItemsHeld()
    {
        var stock = EvolveItemsManager.Instance;
        return Array.TrueForAll(items, item => stock.countObtainedItem(item.Sku) >= item.Amount)
            && stock.ObtainedBook >= Books && stock.ObtainedLightBook >= LightBooks && stock.ObtainedDarkBook >= DarkBooks;
    }
}
