using Stonewake.Rules.Shops;

namespace Stonewake.Game.Shop;

/// <summary>The shop.</summary>
public sealed partial class ShopManager
{
    /// <param name="Amount">How often it can be bought before its limit holds.</param>
    /// <param name="Frequency">None for an item without a limit.</param>
    public sealed record TItem(string Sku, string Rewards, int Amount, TFrequency? Frequency)
    {
        /// <summary>The limit begins to count.</summary>
        public void setTimer()
        {
            if (Frequency is not null) FreebiesManager.Instance.setRemainingTimeShop(Sku, (Frequency.EndFor(TimeUtils.NowServer) - TimeUtils.NowServer).TotalSeconds);
        }
    }

    private readonly List<TRewardPack> pending = [];
    private ContentData<OrderedDictionary<string, TItem>> mItems = null!;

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

    public TItem? get(string sku) => mItems.Data.GetValueOrDefault(sku);

    /// <summary>Takes over until when the limited items stay sold out: for each of them moments in milliseconds, the deciding one last.</summary>
    public void loadPersistence(JsonObject? limits)
    {
        if (limits is null || mItems is null) return;
        FreebiesManager.Instance.forgetShop();
        foreach (var (sku, moments) in limits)
            foreach (var moment in moments as JsonArray ?? [moments?.DeepClone()])
                if (get(sku) is not null && moment.AsLong() != 0) FreebiesManager.Instance.setRemainingTimeShop(sku, moment.AsLong() * 0.001 - TimeUtils.NowServerDouble);
    }

    /// <summary>Grants what an item holds; null for an item that nobody sells.</summary>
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
        if (item.Amount > 1 || FreebiesManager.Instance.isFreeShop(sku)) item.setTimer();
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
        foreach (var row in DefinitionsManager.SharedInstance.GetDefinitionsList(category)) content.Add(row.sku, new(row.sku, row.Get("goodies"), row.GetAsInt("amount", 1), TFrequency.Parse(row.Get("frequency"))));
    }
}
