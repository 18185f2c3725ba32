namespace Stonewake.Game.Economy;

/// <summary>The shop.</summary>
public sealed partial class ShopManager
{
    public sealed record TItem(string Sku, string Rewards);

    private readonly List<TRewardPack> pending = [];
    private ContentData<OrderedDictionary<string, TItem>>? mItems;

    public static ShopManager Instance => SingletonManager.Get<ShopManager>();

    /// <summary>While it is set the shop sells nothing.</summary>
    public bool Blocked { get; set; }
    public bool TriggeredOffersEnabled => ServerManager.SharedInstance.GetServerAuthBConfig().Members("config").Flag("specialOffersEnabled", true);

    public void addContentCategories()
    {
        mItems = GameContentManager.Instance.addContent<OrderedDictionary<string, TItem>>(Fill, "Content/shopItemsDefinitions");
        mOfferedItems = GameContentManager.Instance.addContent<Dictionary<string, string>>(static (string category, ref Dictionary<string, string> content) =>
            content = DefinitionsManager.SharedInstance.GetDefinitionsList(category).ToDictionary(static row => row.sku, static row => row.Get("shopItem")), "Content/specialOffersDefinitions");
    }

    public TItem? get(string sku) => mItems?.Data.GetValueOrDefault(sku);

    /// <summary>Grants what an item holds; null for an item that nobody sells. As a pending transaction only the runes are granted now.</summary>
    public TRewardPack? applyRewardsFromShop(string sku, bool addPendingTransaction)
    {
        if (get(sku) is not { } item) return null;
        var rewards = RewardsParser.getRewards(item.Rewards);
        var runes = rewards.OnlyRunes();
        rewards.trackRewards(InboxTray.Letter.eSource.shp, TrackingStatesManager.eWhere.Currencies_Shop, null);
        rewards.collectRunes(TrackingStatesManager.eWhere.Currencies_Shop, InboxTray.Letter.eSource.shp, false);
        rewards.joinRewards();
        rewards.collectRewards(TrackingStatesManager.eWhere.Currencies_Shop, InboxTray.Letter.eSource.shp, false);
        rewards.addReward(runes);
        __setSpecialOfferPurchased(sku);
        return rewards;
    }

    public void addPendingTransaction(TRewardPack rewards) => pending.Add(rewards);

    public void joinPendingRewardsTransaction()
    {
        if (pending.Count < 2) return;
        var all = new TRewardPack();
        foreach (var pack in pending) all.join(pack);
        pending.Clear();
        pending.Add(all);
    }

    public void collectAndcleanPendingTransactions()
    {
        foreach (var pack in pending) pack.collectRewards(TrackingStatesManager.eWhere.Gift_Box, InboxTray.Letter.eSource.shp, false);
        pending.Clear();
    }

    private static void Fill(string category, ref OrderedDictionary<string, TItem> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.GetDefinitionsList(category)) content.Add(row.sku, new(row.sku, row.Get("goodies")));
    }
}
