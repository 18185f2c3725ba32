using Stonewake.Rules.Economy;
using Stonewake.Rules.Shops;

namespace Stonewake.Game.Shop;

/// <summary>What can be bought, and how often.</summary>
public sealed partial class ShopManager
{
    /// <summary>Whose shelf an item lies on.</summary>
    public enum EShopType { E_NORMAL, E_GUILDS, E_PVP, E_HEROIC }

    private static readonly string[] ShopTypes = ["normal", "guilds", "pvp", "heroic"];

    private ContentData<OrderedDictionary<string, TItem>> mItems = null!;
    private ContentData<Dictionary<string, string>> mEventRewards = null!;

    public static ShopManager Instance => SingletonManager.Get<ShopManager>();

    /// <summary>Everything that the platform's store sells. While there are no offers, theirs are left out.</summary>
    public string[] RealShopSkus => [.. mItems.Data.Values.Where(item => item.CurrencyType == Currency.eType.E_REAL
        && (TriggeredOffersEnabled || !isSpecialOffer(item.Sku)))
        .Select(static item => item.Sku)];

    public void addContentCategories()
    {
        var content = GameContentManager.Instance;
        mItems = content.addContent<OrderedDictionary<string, TItem>>(Fill, "Content/shopItemsDefinitions", "Content/guildsShopItemsDefinitions");
        mOfferedItems = content.addContent<Dictionary<string, string>>(static (string _, ref Dictionary<string, string> offers) =>
            offers = DefinitionsManager.SharedInstance.Table<SpecialOffer>().ToDictionary(static row => row.Sku, static row => row.ShopItem),
            "Content/specialOffersDefinitions");
        mEventRewards = content.addContent<Dictionary<string, string>>(static (string category, ref Dictionary<string, string> goods) =>
            goods = DefinitionsManager.SharedInstance.Records<TCurrencyShortcut>(category).ToDictionary(static row => row.Sku, static row => row.Type),
            "Content/currencyItemDefinitions");
    }

    /// <summary>None for an item that nobody sells.</summary>
    public TItem? get(string sku) => mItems.Data.GetValueOrDefault(sku);

    public static EShopType getShopType(string text) => (EShopType)Math.Max(0, Array.IndexOf(ShopTypes, text));

    /// <summary>The good for which a popup of the server has another name; empty for an unknown one.</summary>
    public string translateCurrencyItem(string key) => mEventRewards.Data.GetValueOrDefault(key) ?? "";

    /// <summary>One part of a shelf, in the order of the tables.</summary>
    public List<TItem> getItemsForGroup(int group, EShopType shopType) =>
        [.. mItems.Data.Values.Where(item => item.Group == group && item.ShowInShop && item.ShopType == shopType)];

    public int countItemsForGroup(int group, EShopType shopType) => getItemsForGroup(group, shopType).Count(static item => item.IsAvailable);
    public int countFreeItemsForGroup(int group, EShopType shopType) => getItemsForGroup(group, shopType).Count(static item => item.IsGift);
    public int getFreeItemsCount(int maxTab, EShopType shopType) => Enumerable.Range(0, maxTab + 1).Sum(group => countFreeItemsForGroup(group, shopType));

    /// <summary>It costs nothing and can be taken now.</summary>
    public bool isFreeItem(int maxTab, EShopType shopType, string sku) =>
        get(sku) is { ShowInShop: true, IsGift: true } item && item.Group <= maxTab && item.ShopType == shopType;

    /// <summary>How many of a good a prize formula gives.</summary>
    public static int getAmountFromStr(string formula, TSingleReward.eRewardType type) =>
        RewardsParser.getRewards(formula).Rewards.FirstOrDefault(reward => reward.Type == type)?.Amount ?? 0;

    /// <summary>What a formula gives, for display: of several things that it may be, one stands for all, and glyphs only show their rarity.</summary>
    public static TRewardPack getShownRewards(string formula)
    {
        var rewards = RewardsParser.getRewards(formula, new RewardsParser.Option_Expanded());
        rewards.joinRewardsRuneTypes();
        return rewards;
    }

    /// <summary>The store has told what an item costs here.</summary>
    public void setLocalizedPrice(string sku, string currencyCode, float price, string currencySymbol)
    {
        if (get(sku) is { CurrencyType: Currency.eType.E_REAL } item)
            (item.CurrencyCode, item.LocalizedPriceNoSymbol, item.CurrencySymbol) = (currencyCode, price, currencySymbol);
    }

    /// <summary>Takes over until when the limited items stay sold out: for each of them moments in milliseconds, the deciding one last.</summary>
    public void loadPersistence(JsonObject? limits)
    {
        if (mItems is null) return;
        // Nobody hears any more how a purchase of an earlier session has ended.
        Blocked = false;
        OpenStore();
        if (limits is null) return;
        FreebiesManager.Instance.forgetShop();
        foreach (var (sku, moments) in limits)
            foreach (var moment in moments as JsonArray ?? [moments?.DeepClone()])
                if (get(sku) is not null && moment.AsLong() != 0)
                    FreebiesManager.Instance.setRemainingTimeShop(sku, moment.AsLong() * 0.001 - TimeUtils.NowServerDouble);
    }

    private static void Fill(string category, ref OrderedDictionary<string, TItem> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.Table<ShopItem>())
            if (TItem.Make(row) is { } item) content.Add(row.Sku, item);
    }
}
