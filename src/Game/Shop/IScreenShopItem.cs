using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Shop;

/// <summary>The card of something that can be bought.</summary>
public abstract class IScreenShopItem : IScrollBoxItem
{
    private const string Frames = "UI/Art/Frames/";

    [Part("Face")] private ImageView? face = null;
    [Part("ItemName")] private TextView? mGOItemName = null;
    [Part("Description")] private TextView? mGOItemDescription = null;
    [Part("AmountText")] private TextView? mGOAmount = null;
    [Part("Icon")] private SceneObject? mGOIcon = null;
    [Part("PackImage")] private ImageView? mGOPackImage = null;
    [Part("PriceBack")] private ImageView? priceBack = null;
    [Part("PriceIcon")] private SceneObject? mGOPriceIcon = null;
    [Part("PriceText")] private TextView? mGOPriceText = null;
    [Part("FrequencyText")] private TextView? mGOFrequency = null;

    private bool? prevState;

    public string Sku => Item.Sku;
    public override string Id => Sku;

    /// <summary>The text id of what the popups call it besides its name.</summary>
    public virtual string LabelText => "";

    protected ShopManager.TItem Item { get; private set; } = null!;

    /// <summary>It says all there is to say about it, so nobody asks again.</summary>
    protected bool mAmountSet { get; private set; }

    protected virtual string Name => TranslationsManager.Instance.get(Item.TIDTitle);
    protected virtual string Paint => Item.Layout("paint");
    protected virtual string Price => Item.PriceText;

    /// <summary>A press would begin a purchase.</summary>
    protected virtual bool CanBuy => Item.IsAvailable && (mAmountSet || Item.CurrencyType != Currency.eType.E_REPUTATION_POINT || Balance >= Item.Price);

    /// <summary>Why nobody here may buy it; empty if one may.</summary>
    protected virtual string Refused => "";

    protected double Balance => PlayerProfile.Instance.getCurrency(Item.CurrencyType);

    public virtual void configure(ShopManager.TItem item)
    {
        Item = item;
        if (Get<PushButton>().Exists(out var button)) button.Clicked += __doAction;
        if (mGOPackImage.Exists() && Load(item.Image).Exists(out var image)) mGOPackImage.Sprite = image;
        if (face.Exists() && Paint.Length > 0) face.Sprite = Load(Frames + "Card@" + Paint);
        translate();
    }

    public override void translate()
    {
        UIUtils.setText(mGOItemName, Name);
        UIUtils.setText(mGOItemDescription, TranslationsManager.Instance.get(Item.TIDDescription));
        Set(mGOFrequency, Item.LimitText.Length > 0);
        UIUtils.setText(mGOFrequency, Item.LimitText);
        UIUtils.setText(mGOPriceText, Price);
        if (!mGOPriceIcon.Exists()) return;
        var isPaid = Item.PriceIcon.Length > 0 && Item.Price > 0;
        mGOPriceIcon.SetActive(isPaid);
        if (isPaid) UIUtils.loadRawImageKeepingHeightAR(mGOPriceIcon, Item.PriceIcon);
    }

    public void refresh() => translate();

    protected void __setAmount(int amount)
    {
        UIUtils.setText(mGOAmount, UIUtils.formatWhole(amount));
        mAmountSet = true;
    }

    protected void __setIcon(string path) => UIUtils.loadRawImageKeepingHeightAR(mGOIcon, path);

    protected override void OnFrame()
    {
        if (Item is null || CanBuy == prevState) return;
        prevState = CanBuy;
        if (Get<ButtonSound>().Exists(out var sound)) sound.setSFXByName(CanBuy ? "click_in" : "click_disabled", null);
        if (priceBack.Exists()) priceBack.Sprite = Load($"{Frames}Button@{(!CanBuy ? "steel" : Item.Price == 0 ? "gold" : "leaf")}");
    }

    protected void __doAction()
    {
        var parameters = $"{Sku},{LabelText}";
        if (Refused.Length > 0) UIUtils.showFeedbackText(Refused);
        else if (!Item.IsAvailable)
            UIUtils.showFeedbackText(Item.Type is ShopManager.TItem.eType.E_CREATURE or ShopManager.TItem.eType.E_CREATURE_EVENT
                ? "TID_CREATURE_SHOP_NOT_AVAILABLE"
                : "TID_REPUTATION_SHOP_NOT_AVAILABLE");
        else if (mAmountSet) ShopManager.Instance.buy(Item);
        else if (Item.CurrencyType is Currency.eType.E_REPUTATION_POINT or Currency.eType.E_GUILD_COIN or Currency.eType.E_ESSENCE && Balance < Item.Price)
            UIUtils.showFeedbackText("TID_GO_TO_SHOP_TITLE");
        else if (Item.CurrencyType == Currency.eType.E_GUILD_COIN)
            ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_GUILD_SHOP_PURCHASE, null, parameters);
        else if (Item.CurrencyType == Currency.eType.E_ESSENCE)
            ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_HEROIC_SHOP_PURCHASE, null, parameters);
        else if (Item.Type is ShopManager.TItem.eType.E_CREATURE or ShopManager.TItem.eType.E_CREATURE_EVENT) Open("ShopPurchaseCreature", Sku);
        else Open(Item.CurrencyType == Currency.eType.E_REPUTATION_POINT ? "ShopPurchaseDetailSimple" : "ShopPurchaseDetail", parameters);
    }

    protected static void Set(Component? part, bool shown)
    {
        if (part.Exists()) part.Owner.SetActive(shown);
    }

    private static void Open(string popup, string parameters) => PopupManager.Instance.enqueue(popup, popup, parameters, UIManager.eUILayer.E_NORMAL_UI);
    private static Sprite? Load(string path) => path.Length == 0 ? null : World.Current.Assets.Load<Sprite>(path);
}

/// <summary>Starmarbles.</summary>
public sealed class ScreenShopItemHCPack : IScreenShopItem
{
    public override void configure(ShopManager.TItem item)
    {
        base.configure(item);
        __setAmount(ShopManager.getAmountFromStr(item.Rewards, TSingleReward.eRewardType.hc));
    }
}

/// <summary>Clinks.</summary>
public sealed class ScreenShopItemSCPack : IScreenShopItem
{
    public override void configure(ShopManager.TItem item)
    {
        base.configure(item);
        __setAmount(ShopManager.getAmountFromStr(item.Rewards, TSingleReward.eRewardType.sc));
    }
}

/// <summary>Slips, or a full bar of energy. What is neither is asked about first.</summary>
public sealed class ScreenShopItemTicketPack : IScreenShopItem
{
    public override void configure(ShopManager.TItem item)
    {
        base.configure(item);
        var reward = RewardsParser.getRewards(item.Rewards).getRewardAt(0);
        var good = reward?.Type switch
        {
            TSingleReward.eRewardType.instantTicket => Currency.eType.E_TICKETS,
            TSingleReward.eRewardType.energy when reward.Amount == (int)AvatarManager.Instance.MaxRefillEnergy => Currency.eType.E_ENERGY,
            TSingleReward.eRewardType.pvpEnergy when reward.Amount == CurrenciesManager.Instance.MaxPVPEnergy => Currency.eType.E_PVP_ENERGY,
            _ => Currency.eType.E_NONE,
        };
        if (good == Currency.eType.E_NONE) return;
        __setAmount(reward!.Amount);
        __setIcon(Currency.getTexture(good));
    }
}

/// <summary>Tells what is in it.</summary>
public sealed class ScreenShopItemSpecialOffer : IScreenShopItem
{
    [Part("TextContentInfo")] private TextView? mGOLabel = null;

    public override string LabelText => "TID_SHOP_SPECIAL";

    public override void translate()
    {
        base.translate();
        UIUtils.setText(mGOLabel, TranslationsManager.Instance.get(Item.TIDDescription2));
    }
}

/// <summary>Says how long it is sold out.</summary>
public abstract class TimedShopItem : IScreenShopItem
{
    [Part("Timeleft")] private SceneObject mGOTimeLeft = null!;
    [Part("Timer")] private Countdown mGOTimeLeftTime = null!;

    public override void configure(ShopManager.TItem item)
    {
        base.configure(item);
        mGOTimeLeftTime.follow(SecondsLeft);
        mGOTimeLeft.SetActive(SecondsLeft() > 0);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Item is null || mGOTimeLeft.ActiveSelf == SecondsLeft() > 0) return;
        mGOTimeLeft.SetActive(SecondsLeft() > 0);
        if (mGOTimeLeft.ActiveSelf) mGOTimeLeftTime.follow(SecondsLeft);
    }

    private double SecondsLeft() => Item.IsAvailable ? 0 : FreebiesManager.Instance.getRemainingTimeShop(Sku);
}

public sealed class ScreenShopItemLimitedOffer : TimedShopItem
{
    public override string LabelText => "TID_SHOP_LIMITED";
}

/// <summary>Goods of the Bandstand, which are paid with Good Name.</summary>
public sealed class ScreenShopItemReputation : TimedShopItem
{
    public override string LabelText => Item.Frequency is null ? "" : "TID_SHOP_LIMITED";
}

/// <summary>A basket, or what costs nothing today.</summary>
public sealed class ScreenShopItemSpecialPack : TimedShopItem
{
    [Part("BestOffer")] private SceneObject? mGOBestOffer = null;
    [Part("NotificationAnchor")] private SceneObject? mGONotificationAncor = null;

    public override string LabelText => Item.Frequency is null ? "" : "TID_SHOP_LIMITED";

    public override void configure(ShopManager.TItem item)
    {
        base.configure(item);
        UIUtils.setActive(mGOBestOffer, item.BestOffer);
        GameNotificationsManager.Instance.addNotification(GameNotificationsManager.eNotificationType.E_FREE_SHOP_ITEMS_INSIDE, mGONotificationAncor,
            () => ShopManager.Instance.isFreeItem(ScreenShop.TABS_COUNT, ShopManager.EShopType.E_NORMAL, Sku),
            null, GameNotificationsManager.NotificationGlobeType.BLUE);
    }
}

/// <summary>Somebody whose footprints the player has collected.</summary>
public sealed class ScreenShopItemCreature : IScreenShopItem
{
    [Part("CreatureImage")] private TextureView? mGOCreatureImage = null;
    [Part("RankAnchor")] private SceneObject? mGORankAnchor = null;
    [Part("Timer")] private SceneObject? mGOTimeLeft = null;
    [Part("Time")] private Countdown? mGOTimeLeftText = null;
    [Part("Notification")] private SceneObject? mGOAmountLeft = null;
    [Part("Amount")] private TextView? mGOAmountLeftText = null;
    [Part("PurchasedState")] private SceneObject? mGOPurchased = null;
    [Part("PriceText")] private TextView? price = null;

    private CreatureData? mCreature;
    private int shownLeft = -1;

    protected override string Name => mCreature is null ? base.Name : TranslationsManager.Instance.get(mCreature.NameTID);
    protected override string Paint => mCreature?.Element ?? "";
    protected override string Price => $"{UIUtils.formatWhole((int)Balance)}/{UIUtils.formatWhole(Item.Price)}";
    protected override bool CanBuy => Item.IsAvailable;

    public override void configure(ShopManager.TItem item)
    {
        mCreature = item.Creature;
        base.configure(item);
        if (mCreature is null) return;
        if (mGOCreatureImage.Exists()) mGOCreatureImage.Texture = mCreature.PortraitTexture;
        if (mGORankAnchor.Exists()) NewRank.LoadAndConfigure(NewRank.eMode.E_AS_LAYOUT, mGORankAnchor, mCreature, false, 1);
        if (mGOTimeLeftText.Exists()) mGOTimeLeftText.follow(() => Item.AvailableTime);
    }

    /// <summary>The price tells whether the player can pay it.</summary>
    public override void translate()
    {
        base.translate();
        if (price.Exists()) price.Colour = Balance < Item.Price ? Colour.White : Theme.Current.ColourOf("leaf.light");
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Item is null || Item.AmountLeft == shownLeft) return;
        shownLeft = Item.AmountLeft;
        UIUtils.setActive(mGOAmountLeft, Item.Amount > 1 && shownLeft > 0);
        UIUtils.setText(mGOAmountLeftText, shownLeft.ToString(CultureInfo.InvariantCulture));
        UIUtils.setActive(mGOPurchased, shownLeft == 0);
        UIUtils.setActive(mGOTimeLeft, shownLeft > 0);
        translate();
    }
}

/// <summary>For those who walk in Old Grumble's dreams.</summary>
public sealed class ScreenShopItemHeroic : IScreenShopItem
{
    [Part("HeroicItem")] private SceneObject? mGOHeroicItem = null;
    [Part("LimitedOffer")] private SceneObject? mGOLimitedOffer = null;

    private TSingleReward? reward;

    protected override string Name => reward is null || Item.IsSurprise ? base.Name : reward.CountedName;

    public override void configure(ShopManager.TItem item)
    {
        reward = RewardsParser.getRewards(item.Rewards, new RewardsParser.Option_All()).getRewardAt(0);
        base.configure(item);
        UIUtils.setActive(mGOLimitedOffer, item.Type == ShopManager.TItem.eType.E_AMOUNT_PACK);
        if (mGOHeroicItem.Exists()) reward?.loadIconInGO(mGOHeroicItem);
    }
}
