using Stonewake.Rules.Shops;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Shop;

/// <summary>A stall whose goods and prices the server changes every few hours.</summary>
public sealed class MagicalShopManager
{
    /// <param name="Place">In the server's list, from 0.</param>
    /// <param name="Rewards">Exactly one.</param>
    public sealed record TPlayerSlot(int Place, string Sku, TRewardPack Rewards, Currency.eType CurrencyType, int Price)
    {
        public bool Available { get; set; } = true;
        public TSingleReward Reward => Rewards.getRewardAt(0)!;
    }

    /// <param name="Slots">How many places there are once it is paid.</param>
    public sealed record TSlotPrice(int Slots, Currency.eType PriceType, int Price);

    /// <summary>From this price on the player is asked.</summary>
    private static readonly Currency.TCurrency[] Precious = [new(Currency.eType.E_HARD, 1), new(Currency.eType.E_SOFT, 30000)];

    private readonly List<TPlayerSlot> mPlayerSlots = [];
    private int mAvailableSlots;

    public static MagicalShopManager Instance => SingletonManager.Get<MagicalShopManager>();

    /// <summary>Seconds of the server's clock; 0 before the first offer.</summary>
    public double LastResetTime { get; private set; }

    /// <summary>How many places the player has opened.</summary>
    public int CurrentSlots => mAvailableSlots;

    /// <summary>What lies in the open places.</summary>
    public IReadOnlyList<TPlayerSlot> Slots => mPlayerSlots.FindAll(slot => slot.Place < mAvailableSlots);

    /// <summary>Places that can still be bought, one after the other.</summary>
    public IReadOnlyList<TSlotPrice> PurchasableSlots => [.. DefinitionsManager.SharedInstance.Table<StallPlace>()
        .Where(place => place.Number > mAvailableSlots && place.Price is not null)
        .Select(static place => new TSlotPrice(place.Number, place.Price!.Value.Good == "sc" ? Currency.eType.E_SOFT : Currency.eType.E_HARD, place.Price.Value.Amount))];

    public int RefillPrice => Settings?.RefillPrice ?? 0;
    public double SecondsToExpire => LastResetTime + (Settings?.ResetTime ?? 0) - TimeUtils.NowServerDouble;
    public bool Expired => SecondsToExpire <= 0;
    public string TimeToExpireShort => TimeUtils.getShortTime((long)Math.Max(0, SecondsToExpire));

    /// <summary>No request for new goods is on its way.</summary>
    public bool ItemsValid => !ManagerGameFlow.getThis().isAwaiting<ManagerGameFlowActionGameActionMagicalShopGet>();

    private static StallSettings? Settings => DefinitionsManager.SharedInstance.Table<StallSettings>().FirstOrDefault();

    /// <summary>Takes over an offer. A reply that lacks a part of it changes nothing.</summary>
    public void setOffer(JsonObject? offer)
    {
        if (offer.Items("items") is not { } items || offer.Items("purchased") is not { } purchased || !offer.Has("resetTime") || !offer.Has("slots")) return;
        LastResetTime = offer.Long("resetTime") * 0.001;
        mAvailableSlots = offer.Int("slots");
        mPlayerSlots.Clear();
        for (var place = 0; place < items.Count; place++)
            if (Read(items[place], place) is { } slot) mPlayerSlots.Add(slot);
        foreach (var slot in purchased) setSlotPurchased(slot.AsInt() - 1);
    }

    public void setSlotPurchased(int place)
    {
        if (mPlayerSlots.Find(slot => slot.Place == place) is { } bought) bought.Available = false;
    }

    public void incSlots() => mAvailableSlots++;

    /// <summary>Calls back once there are goods of today.</summary>
    public void getMagicalShopItems(Action callbackWhenDone)
    {
        if (Expired) ManagerGameFlow.getThis().addActionMagicalShopGet(callbackWhenDone, blocking: true);
        else callbackWhenDone();
    }

    /// <summary>Other goods at once, for a price.</summary>
    public void resetMagicalShopItems(Action callbackWhenDone, Action callbackWhenNo)
    {
        var price = RefillPrice;
        new TRewardPack([new TSingleReward_HC(price)]).spendWithConfirmationPopupAndPopupWhenNotEnough(eWhere.Magical_Shop, "Refresh_Slots", () =>
        {
            // Behind the question the time for other goods may have come.
            if (Expired)
            {
                PlayerProfile.Instance.incCurrency(Currency.eType.E_HARD, price);
                callbackWhenDone();
                return;
            }
            ManagerGameFlow.getThis().addActionMagicalShopRefresh(callbackWhenDone);
            MissionsManager.Instance.incSpendCurrency(Currency.nameEnumToStr(Currency.eType.E_HARD), price);
        }, callbackWhenNo, callbackWhenNo, callbackWhenNo);
    }

    /// <summary>Neither is called if there is nothing more to open.</summary>
    public void purchaseSlot(Action callbackWhenDone, Action callbackNo)
    {
        if (PurchasableSlots.FirstOrDefault(place => place.Slots == mAvailableSlots + 1) is not { } next) return;
        Pay("Purchase_Slot", next.PriceType, next.Price, callbackNo, () => ManagerGameFlow.getThis().addActionMagicalShopPurchaseSlot(callbackWhenDone));
    }

    public void purchaseItem(TPlayerSlot slot, Action callbackWhenDone, Action callbackNo)
    {
        if (slot.Available)
            Pay(slot.Sku, slot.CurrencyType, slot.Price, callbackNo,
                () => ManagerGameFlow.getThis().addactionMagicalShopPurchaseItem(slot.Place, slot.Rewards, callbackWhenDone));
    }

    private static void Pay(string item, Currency.eType currency, int price, Action callbackNo, Action paid) => ManagerGameFlow.getThis().spend(item, () =>
    {
        TrackingStatesManager.Instance.TrackPaid(currency, eWhere.Magical_Shop, item, price);
        paid();
    }, callbackNo, [new(currency, price)], Precious);

    /// <summary>None for something that nobody could buy.</summary>
    private static TPlayerSlot? Read(JsonNode? item, int place)
    {
        var currency = Currency.nameStrToEnum(item.At("cost").Text("currency"));
        if (currency == Currency.eType.E_NONE || !item.At("cost").Has("amount") || !item.Has("itemSku") || !item.Has("reward")) return null;
        var rewards = RewardsParser.JSONToList(item.At("reward"));
        return rewards.Count == 1 && rewards.getRewardAt(0)!.Type != TSingleReward.eRewardType.none
            ? new(place, item.Text("itemSku"), rewards, currency, item.At("cost").Int("amount"))
            : null;
    }
}
