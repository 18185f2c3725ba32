using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Shop;

/// <summary>Pennyfeather's: what the player can buy there until the shelf changes, and the places that he can still open.
/// Parameters: the sku of an item to open; or after a purchase two flags, whether something was bought and whether it was a rune.</summary>
public sealed class PopupMagicalShop : IPopup
{
    public const string NAME = "MagicalShop";

    /// <summary>Seconds until a server whose clock is behind is asked again for other goods.</summary>
    private const double Pause = 5;

    [Part("TimeLeft")] private Countdown mGOTimer = null!;
    [Part("Amount")] private TextView mGORunesAmount = null!;
    [Part("ButtonRefreshTimer")] private PriceButton refresh = null!;

    private UIScrollList? mScrollList;
    private bool mNeedToShowLimitPopup, mRefreshing;
    private string mSku = "";
    private double nextQuestion;

    public override string NavBar => "PopupPointNavigationBar";
    public override INavBar.eItem[] NavBarComponents => [INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];
    public override bool IsFullyLoaded => mScrollList is null or { Loaded: true };

    private static MagicalShopManager Stall => MagicalShopManager.Instance;

    public override void configure(string parameters)
    {
        var parts = parameters.Split(',');
        if (parts.Length == 2) mNeedToShowLimitPopup = Array.TrueForAll(parts, Steps.IsSet);
        else mSku = parameters;
        PersistenceManager.Instance.UnlockedMagicalShop = true;
        mGOTimer.follow(static () => Stall.SecondsToExpire);
        refresh.setUp("hc:" + Stall.RefillPrice.ToString(CultureInfo.InvariantCulture), __refreshPressed);
        mScrollList?.clean();
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, true, false, false, UIScrollListFilterClass.idMagicalShop());
        mScrollList.setCallbackTapElement(__tappedElement);
        mScrollList.setCallbackTapDisabledElement(static _ => UIUtils.showFeedbackText("TID_MAGICAL_SHOP_OPEN_PREVIOUS_SLOT"));
        translate();
    }

    public override void translate() => UIUtils.setText(mGORunesAmount, LimitationsManager.Instance.textFree(0));

    /// <summary>It sells runes, too.</summary>
    public override void shopClosed() => translate();

    public override void update()
    {
        if (mNeedToShowLimitPopup && !LimitationsManager.Instance.isFreeUnderLimit(0) && ManagerGameFlow.getThis().CanChangeState)
        {
            mNeedToShowLimitPopup = false;
            ManagerGameFlow.getThis().changeState(E_MAGICAL_SHOP_RUNE_EXCEEDED);
        }
        if (mScrollList is not { Loaded: true }) return;
        if (mSku.Length > 0 && mScrollList.getElement(mSku).Exists(out var wanted))
        {
            mSku = "";
            __tappedElement(wanted);
        }
        // A server without a stall has been asked once, and the player can leave.
        if (!Stall.Expired || !Stall.ItemsValid || Stall.LastResetTime == 0 || World.Current.Clock.RealTime < nextQuestion) return;
        nextQuestion = World.Current.Clock.RealTime + Pause;
        mScrollList.refillCurrent();
    }

    /// <summary>Who has paid for other goods sees them before the stall closes.</summary>
    public override void forceClose()
    {
        if (!mRefreshing) ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, close);
    }

    private void __refreshPressed()
    {
        if (mRefreshing) return;
        mRefreshing = true;
        Stall.resetMagicalShopItems(() =>
        {
            mRefreshing = false;
            if (this.Exists()) mScrollList!.refillCurrent();
        }, () => mRefreshing = false);
    }

    private static void __tappedElement(SceneObject element)
    {
        var place = element.Get<PopupMagicalShopItem>().Exists(out var item) ? item.Slot.Available ? item.Slot.Place : -1
            : element.Get<PopupMagicalShopSlot>().Exists(out var slot) ? slot.Place : -1;
        if (place >= 0) ManagerGameFlow.getThis().changeState(E_MAGICAL_SHOP_PURCHASE, null, place.ToString(CultureInfo.InvariantCulture));
    }
}

public static class MagicalShopLists
{
    extension(UIScrollListFilterClass)
    {
        /// <summary>The goods of the stall, and the places behind them.</summary>
        public static UIScrollListFilterClass idMagicalShop() => new(new UIScrollListFilterTypeMagicalShop());
    }
}

public sealed class UIScrollListFilterTypeMagicalShop : IUIScrollListFilterType
{
    private const string Items = "UI/Popups/PopupMagicalShop Items/";

    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var stall = MagicalShopManager.Instance;
        var isThere = false;
        stall.getMagicalShopItems(() => isThere = true);
        yield return Wait.Until(() => isThere);
        foreach (var slot in stall.Slots)
        {
            var item = box.Content.Make<PopupMagicalShopItem>(Items + "PopupMagicalShopItem");
            item.configure(slot);
            box.add(item.Owner);
        }
        foreach (var price in stall.PurchasableSlots)
        {
            var place = box.Content.Make<PopupMagicalShopSlot>(Items + "PopupMagicalShopSlot");
            place.configure(price, price.Slots == stall.CurrentSlots + 1);
            box.add(place.Owner);
        }
    }
}

/// <summary>Something that lies in the stall.</summary>
public sealed class PopupMagicalShopItem : IScrollBoxItem
{
    [Part("ItemIcon")] private SceneObject mGOItemIcon = null!;
    [Part("AmountText")] private TextView mGOAmountText = null!;
    [Part("ItemName")] private TextView itemName = null!;
    [Part("Icon")] private SceneObject mGOIcon = null!;
    [Part("PriceText")] private TextView mGOPriceText = null!;
    [Part("Price")] private SceneObject price = null!;
    [Part("PurchasedState")] private SceneObject mGOPurchased = null!;

    public MagicalShopManager.TPlayerSlot Slot { get; private set; } = null!;
    public override string Id => Slot.Sku;

    public void configure(MagicalShopManager.TPlayerSlot slot)
    {
        Slot = slot;
        slot.Reward.loadIconInGO(mGOItemIcon);
        UIUtils.setText(mGOAmountText, slot.Reward.Amount > 1 ? "x" + UIUtils.formatWhole(slot.Reward.Amount) : "");
        UIUtils.setText(itemName, slot.Reward.CountedName);
        ShowPrice(mGOIcon, mGOPriceText, slot.CurrencyType, slot.Price);
        price.SetActive(slot.Available);
        mGOPurchased.SetActive(!slot.Available);
        UIUtils.setAlpha(mGOItemIcon, slot.Available ? 1 : 0.4f);
        if (Get<ButtonSound>().Exists(out var sound)) sound.setSFXByName(slot.Available ? "click_in" : "click_disabled", null);
    }

    public static void ShowPrice(SceneObject icon, TextView text, Currency.eType currency, int price)
    {
        UIUtils.setText(text, price == 0 ? TranslationsManager.Instance.get("TID_FREE") : UIUtils.formatWhole(price));
        icon.SetActive(price > 0);
        UIUtils.loadRawImageKeepingHeightAR(icon, Currency.getTexture(currency));
    }
}

/// <summary>A place that is not open yet.</summary>
public sealed class PopupMagicalShopSlot : IScrollBoxItem
{
    [Part("Icon")] private SceneObject mGOIcon = null!;
    [Part("PriceText")] private TextView mGOPriceText = null!;
    [Part("CornerAvailable")] private SceneObject mGOAvailable = null!;
    [Part("Unavailable")] private SceneObject mGOUnavailable = null!;

    private MagicalShopManager.TSlotPrice mSlotPrice = null!;

    /// <summary>In the list, from 0.</summary>
    public int Place => mSlotPrice.Slots - 1;

    /// <summary>Its number.</summary>
    public override string Id => mSlotPrice.Slots.ToString(CultureInfo.InvariantCulture);

    /// <param name="available">It is the next one.</param>
    public void configure(MagicalShopManager.TSlotPrice price, bool available)
    {
        mSlotPrice = price;
        PopupMagicalShopItem.ShowPrice(mGOIcon, mGOPriceText, price.PriceType, price.Price);
        mGOAvailable.SetActive(available);
        mGOUnavailable.SetActive(!available);
        State = available ? EScrollListElementState.E_NORMAL : EScrollListElementState.E_DISABLED;
        if (Get<ButtonSound>().Exists(out var sound)) sound.setSFXByName(available ? "click_in" : "click_disabled", null);
    }
}
