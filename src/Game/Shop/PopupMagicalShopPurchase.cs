using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Shop;

/// <summary>One thing of the stall, or its next place. Its parameter is the place, from 0.</summary>
public sealed class PopupMagicalShopPurchase : IPopup
{
    private const string Secondary = "RuneStatSecondary";

    [Part("Title")] private TextView mGOTitle = null!;
    [Part("ItemIcon")] private SceneObject icon = null!;
    [Part("ItemName")] private TextView itemName = null!;
    [Part("Description")] private TextView description = null!;
    [Part("GlyphPurchase")] private SceneObject mGOGlyphPurchase = null!;
    [Part("RuneStatMain")] private SceneObject main = null!;
    [Part("Amount")] private TextView mGORunesAmount = null!;
    [Part("ButtonBuy")] private PriceButton buy = null!;

    private MagicalShopManager.TPlayerSlot? mPlayerSlot;
    private MagicalShopManager.TSlotPrice? mSlotPrice;
    private bool mHasPurchased, mHasPurchasedRune, mPurchasedPressed;

    public override string NavBar => "PopupPointNavigationBar";
    public override INavBar.eItem[] NavBarComponents => [INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];

    public override void configure(string parameters)
    {
        var stall = MagicalShopManager.Instance;
        // Two things can be alike.
        var place = int.TryParse(parameters, CultureInfo.InvariantCulture, out var number) ? number : -1;
        mPlayerSlot = stall.Slots.FirstOrDefault(slot => slot.Place == place);
        if (mPlayerSlot is null) mSlotPrice = stall.PurchasableSlots.FirstOrDefault(next => next.Slots == place + 1);
        var rune = (mPlayerSlot?.Reward as TSingleReward_Rune)?.Sku is { } sku ? RuneManager.Instance.getRune(sku) : null;
        mGOGlyphPurchase.SetActive(rune is not null);
        if (mPlayerSlot is not null) mPlayerSlot.Reward.loadIconInGO(icon);
        if (rune is not null) ShowStats(rune, ((TSingleReward_Rune)mPlayerSlot!.Reward).Stats ?? []);
        var (currency, price) = mPlayerSlot is not null
            ? (mPlayerSlot.CurrencyType, mPlayerSlot.Price)
            : (mSlotPrice?.PriceType ?? Currency.eType.E_SOFT, mSlotPrice?.Price ?? 0);
        buy.setUp($"{Currency.nameEnumToStr(currency)}:{price.ToString(CultureInfo.InvariantCulture)}", __buyPressed);
    }

    public override void translate()
    {
        var texts = TranslationsManager.Instance;
        UIUtils.setText(mGORunesAmount, LimitationsManager.Instance.textFree(0));
        UIUtils.setText(mGOTitle, texts.get(mPlayerSlot?.Reward switch
        {
            null => "TID_POPUP_MAGICAL_SHOP_PURCHASE_SLOT_TITLE",
            TSingleReward_Rune => "TID_POPUP_MAGICAL_SHOP_PURCHASE_RUNE_TITLE",
            _ => "TID_POPUP_MAGICAL_SHOP_PURCHASE_ITEM_TITLE",
        }));
        if (mPlayerSlot?.Reward is not { } reward)
        {
            UIUtils.setText(itemName, texts.get("TID_MAGICAL_SHOP_PLACE"));
            UIUtils.setText(description, texts.get("TID_MAGICAL_SHOP_PLACE_DESC"));
            return;
        }
        UIUtils.setText(itemName, reward is TSingleReward_Rune rune ? rune.TIDFULL : reward.AmountTID);
        UIUtils.setText(description, reward is TSingleReward_Rune ? "" : reward.Description);
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_MAGICAL_SHOP, close, mHasPurchased.ToString(), mHasPurchasedRune.ToString());

    public override void shopClosed()
    {
        purchaseCancelled();
        translate();
    }

    /// <summary>The button works again.</summary>
    private void purchaseCancelled() => mPurchasedPressed = false;

    private void __buyPressed()
    {
        if (mPurchasedPressed) return;
        mPurchasedPressed = true;
        if (mPlayerSlot is null)
        {
            MagicalShopManager.Instance.purchaseSlot(__buyDone, purchaseCancelled);
            return;
        }
        if (mPlayerSlot.Reward is TSingleReward_Rune)
        {
            if (!LimitationsManager.Instance.isFreeUnderLimit(0))
            {
                purchaseCancelled();
                ManagerGameFlow.getThis().changeState(E_MAGICAL_SHOP_PURCHASE_RUNE_LIMIT, null, mPlayerSlot.Sku);
                return;
            }
            mHasPurchasedRune = true;
        }
        MagicalShopManager.Instance.purchaseItem(mPlayerSlot, __buyDone, purchaseCancelled);
    }

    private void __buyDone()
    {
        mHasPurchased = true;
        if (this.Exists()) forceClose();
    }

    private void ShowStats(TRune rune, IReadOnlyList<(string Stat, float Value)> rolled)
    {
        RuneStat.configAsMainStat(main, rune);
        var stats = rolled.GroupBy(static stat => stat.Stat).ToArray();
        for (var i = 0; mGOGlyphPurchase.FindBelow(Secondary + (i + 1)).Exists(out var row); i++)
        {
            row.SetActive(i < stats.Length);
            if (i < stats.Length) RuneStat.Fill(row, stats[i].Key, stats[i].Sum(static stat => stat.Value));
        }
    }
}
