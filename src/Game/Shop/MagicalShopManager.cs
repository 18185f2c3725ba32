namespace Stonewake.Game.Shop;

/// <summary>A stall whose goods and prices the server changes every few hours.</summary>
public sealed class MagicalShopManager
{
    public sealed class TPlayerSlot(JsonNode item)
    {
        public TRewardPack Rewards { get; } = RewardsParser.JSONToList(item.At("reward"));
        public Currency.eType CurrencyType { get; } = Currency.nameStrToEnum(item.At("cost").Text("currency"));
        public int Price { get; } = item.At("cost").Int("amount");
        public string Sku { get; } = item.Text("itemSku");
        public bool Available { get; set; } = true;
    }

    private readonly List<TPlayerSlot> mPlayerSlots = [];

    public static MagicalShopManager Instance => SingletonManager.Get<MagicalShopManager>();

    /// <summary>Seconds of the server's clock.</summary>
    public double LastResetTime { get; private set; }

    /// <summary>How many of the offers the player may buy.</summary>
    public int CurrentSlots { get; private set; }
    public IReadOnlyList<TPlayerSlot> Slots => mPlayerSlots;

    /// <summary>Takes over an offer. A reply that lacks a part of it changes nothing.</summary>
    public void setOffer(JsonObject? offer)
    {
        if (offer.Items("items") is not { } items || offer.Items("purchased") is not { } purchased || !offer.Has("resetTime") || !offer.Has("slots")) return;
        LastResetTime = offer.Long("resetTime") * 0.001;
        mPlayerSlots.Clear();
        mPlayerSlots.AddRange(items.OfType<JsonNode>().Select(static item => new TPlayerSlot(item)));
        CurrentSlots = offer.Int("slots");
        foreach (var slot in purchased) setSlotPurchased(slot.AsInt() - 1);
    }

    public void setSlotPurchased(int slot)
    {
        if ((uint)slot < (uint)mPlayerSlots.Count) mPlayerSlots[slot].Available = false;
    }

    public void incSlots() => CurrentSlots = Math.Min(CurrentSlots + 1, mPlayerSlots.Count);
}
