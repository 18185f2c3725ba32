namespace Stonewake.Game.Shop;

/// <summary>Items that the server offers to this player for a while.</summary>
public sealed partial class ShopManager
{
    public sealed class TSpecialOffer(string sku, JsonObject offer)
    {
        /// <summary>Of the item in the shop.</summary>
        public string Sku => sku;
        public long FirstTime { get; } = offer.Long("firstShow");
        public long LastTime { get; } = offer.Long("lastShow");

        /// <summary>Seconds of the server's clock; -1 for an offer without an end.</summary>
        public double ValidUntil { get; } = offer.Has("expiresIn") ? offer.Number("expiresIn") * 0.001 : -1;
        public int Tier { get; } = offer.Int("tier");
        public bool ShowPopup { get; } = offer.Flag("showPopUp");
        public bool IsStarterPack { get; } = offer.Flag("isStarterPack");
        public string Discount { get; } = offer.Text("discount");
        public string Icon { get; } = offer.Text("icon");

        /// <summary>Who buys it cannot buy the others of its group.</summary>
        public bool Grouped { get; } = offer.Flag("grouped");

        /// <summary>0 for an offer without a limit.</summary>
        public int Limit { get; } = offer.Int("limit", 1);
        public int PurchasedTimes { get; set; } = offer.Int("purchasedTimes");
        public bool SellBlocked { get; set; }

        public bool Purchased => Limit != 0 && PurchasedTimes >= Limit;
        public bool Expired => ValidUntil >= 0 && ValidUntil < TimeUtils.NowServerDouble;

        /// <summary>Seconds; 0 for an offer without an end.</summary>
        public double TimeLeftDouble => ValidUntil < 0 ? 0 : ValidUntil - TimeUtils.NowServerDouble;
        public bool IsInLastDays => ValidUntil >= 0 && !Expired && TimeLeftDouble < 2 * 86400;

        /// <summary>The server wants it to be seen.</summary>
        public bool IsNew => IsOpen && !IsInLastDays && ShowPopup;

        /// <summary>It can be bought now.</summary>
        public bool IsOpen => !Purchased && !Expired && !SellBlocked;
    }

    private static readonly string[] Ordinary = ["normal", "glyph"];
    private static readonly string[] Needed = ["sku", "firstShow", "lastShow", "purchased", "group", "tier", "showPopUp"];

    private ContentData<Dictionary<string, string>> mOfferedItems = null!;

    /// <summary>By their key, like "normal" or "starter", and the group in it.</summary>
    private OrderedDictionary<string, OrderedDictionary<string, List<TSpecialOffer>>> mSpecialOffers = [];

    /// <summary>The player has looked at the offers of these keys since the game began.</summary>
    public HashSet<string> SeenOffers { get; } = [];

    /// <summary>Kinds of offers that open by themselves as soon as the town has nothing else to say. The server asks for that only once.</summary>
    public HashSet<string> AskingOffers { get; } = [];

    public bool TriggeredOffersEnabled => ServerManager.SharedInstance.GetServerAuthBConfig().Members("config").Flag("specialOffersEnabled", true);

    /// <summary>The item that an offer sells; empty for an unknown offer.</summary>
    public string getSpecialOffer(string offerSku) => mOfferedItems.Data.GetValueOrDefault(offerSku) ?? "";
    public bool isSpecialOffer(string sku) => mOfferedItems.Data.ContainsValue(sku);
    public IReadOnlyList<string> specialOffersKeys() => mSpecialOffers.Keys;
    public int countSpecialOffersByKey(string key) => mSpecialOffers.GetValueOrDefault(key)?.Count ?? 0;

    public TSpecialOffer? getSpecialOffer(string key, string sku) =>
        mSpecialOffers.GetValueOrDefault(key)?.Values.SelectMany(static group => group).FirstOrDefault(offer => offer.Sku == sku);

    public TSpecialOffer? getSpecialOfferInAll(string sku) =>
        mSpecialOffers.Keys.Select(key => getSpecialOffer(key, sku)).FirstOrDefault(static offer => offer is not null);

    public bool availableOffers(IEnumerable<TSpecialOffer>? offers) =>
        offers?.Any(offer => !offer.Expired && !offer.Purchased && get(offer.Sku) is not null) == true;

    /// <summary>Of each key the groups with something left to buy. Without a key these are the ordinary offers and the glyphs.</summary>
    public OrderedDictionary<string, OrderedDictionary<string, List<TSpecialOffer>>> firstSpecialOffersByKey(string key)
    {
        var found = new OrderedDictionary<string, OrderedDictionary<string, List<TSpecialOffer>>>();
        foreach (var wanted in key.Length > 0 ? [key] : Ordinary)
        {
            if (!mSpecialOffers.TryGetValue(wanted, out var groups)) continue;
            var open = new OrderedDictionary<string, List<TSpecialOffer>>();
            foreach (var (group, offers) in groups)
                if (availableOffers(offers) && !offers.Exists(static offer => offer is { Grouped: true, Purchased: true }))
                    open.Add(group, [.. getOffers(wanted, group)]);
            if (open.Count > 0) found.Add(wanted, open);
        }
        return found;
    }

    /// <summary>Everything of a group that the shop knows, open or not.</summary>
    public IReadOnlyList<TSpecialOffer> getOffers(string key, string group) =>
        mSpecialOffers.GetValueOrDefault(key)?.GetValueOrDefault(group)?.FindAll(offer => get(offer.Sku) is not null) ?? [];

    /// <summary>The same by its tiers.</summary>
    public IReadOnlyList<IGrouping<int, TSpecialOffer>> getTiers(string key, string group) => [.. getOffers(key, group).GroupBy(static offer => offer.Tier)];

    /// <summary>Takes the place of all earlier offers.</summary>
    public void addSpecialOffers(JsonObject? reply)
    {
        mSpecialOffers = [];
        foreach (var (key, offers) in reply ?? [])
            if (key is not ("purchased" or "specialOffers"))
                foreach (var offer in (offers.Items("specialOffers") ?? []).Concat(offers.Items("purchased") ?? []))
                    if (offer is JsonObject found && Array.TrueForAll(Needed, found.Has)) __addSpecialOffer(key, found);
    }

    private void __addSpecialOffer(string key, JsonObject offer)
    {
        if (offer.Flag("appliesToAll") && !offer.Flag("overrideAppliesToAll")) key = "appliesToAll";
        if (!mSpecialOffers.TryGetValue(key, out var groups)) mSpecialOffers.Add(key, groups = []);
        if (!groups.TryGetValue(offer.Text("group"), out var group)) groups.Add(offer.Text("group"), group = []);
        group.Add(new(getSpecialOffer(offer.Text("sku")), offer));
    }

    private void __setSpecialOfferPurchased(string sku)
    {
        var group = mSpecialOffers.Values.SelectMany(static groups => groups.Values).FirstOrDefault(offers => offers.Exists(offer => offer.Sku == sku));
        if (group?.Find(offer => offer.Sku == sku) is not { } bought) return;
        bought.PurchasedTimes++;
        if (bought.Grouped) foreach (var other in group.Where(other => other.Sku != sku)) other.SellBlocked = true;
    }
}
