using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Shop;

/// <summary>What is in a basket, and the button that buys it. Parameters: its sku, "," and the text id of its label.</summary>
public sealed class PopupShopPurchaseDetail : IPopup
{
    [Part("PackIcon")] private SceneObject packIcon = null!;
    [Part("Title")] private TextView title = null!;
    [Part("Description")] private TextView description = null!;
    [Part("Goods")] private ScrollView goods = null!;
    [Part("ScrollIndicator")] private SceneObject scrollIndicator = null!;
    [Part("Rewards")] private SceneObject rewards = null!;
    [Part("TimeLimitation")] private TextView timeLimitation = null!;
    [Part("LimitedOfferLabelText")] private TextView label = null!;
    [Part("PackAmount")] private TextView packAmount = null!;
    [Part("TextInboxInfo")] private SceneObject inboxInfo = null!;
    [Part("BestOffer")] private SceneObject bestOffer = null!;
    [Part("TextContentInfo")] private TextView contentInfo = null!;
    [Part("ButtonBuy")] private SceneObject buttonBuy = null!;
    [Part("ButtonBuyHC")] private SceneObject buttonBuyHC = null!;
    [Part("ButtonBuyFree")] private SceneObject buttonBuyFree = null!;
    [Part("AmountHave")] private TextView held = null!;
    [Part("IconHave")] private SceneObject heldIcon = null!;

    private ShopManager.TItem? mItem;
    private string mLabel = "";

    public override void configure(string parameters)
    {
        if (parameters.Split(',') is not [var sku, var text] || ShopManager.Instance.get(sku) is not { } item) return;
        var isSeveral = item.Type == ShopManager.TItem.eType.E_AMOUNT_PACK;
        (mItem, mLabel) = (item, isSeveral ? "TID_EVENT_ONLY" : text);
        packAmount.Owner.Node.Parent!.Owner.SetActive(isSeveral);
        UIUtils.setText(packAmount, "x" + item.Rewards.Split(':').ElementAtOrDefault(1));
        UIUtils.loadRawImageKeepingHeightAR(packIcon, item.Image);
        var pack = ShopManager.getShownRewards(item.Rewards);
        foreach (var reward in pack.Rewards) rewards.Node.Make<PopupShopPurchaseDetailItem>("UI/Popups/PopupShopPurchase Items/Item").setUp(reward);
        inboxInfo.SetActive(pack.Rewards.Any(static reward => reward.IsDaily));
        bestOffer.SetActive(item.BestOffer);
        var isReal = item.CurrencyType == Currency.eType.E_REAL;
        buttonBuy.SetActive(isReal);
        buttonBuyHC.SetActive(!isReal && item.Price > 0);
        buttonBuyFree.SetActive(!isReal && item.Price == 0);
        heldIcon.Node.Parent!.Owner.SetActive(buttonBuyHC.ActiveSelf);
        UIUtils.loadRawImageKeepingHeightAR(heldIcon, Currency.getTexture(item.CurrencyType));
        UIUtils.setText(held, UIUtils.formatWhole(PlayerProfile.Instance.getCurrency(item.CurrencyType)));
    }

    public override void translate()
    {
        if (mItem is not { } item) return;
        var texts = TranslationsManager.Instance;
        UIUtils.setText(title, texts.get(item.TIDTitle));
        UIUtils.setText(description, texts.get(item.TIDDescription));
        UIUtils.setText(contentInfo, texts.get(item.TIDDescription2));
        UIUtils.setText(label, texts.get(mLabel));
        UIUtils.setText(timeLimitation, item.LimitText);
        foreach (var button in (SceneObject[])[buttonBuy, buttonBuyHC]) ShowPrice(button, item);
    }

    public override void update()
    {
        scrollIndicator.SetActive(goods.VisibleShare.Y < 1);
        if (mItem is { } item) UIUtils.setButtonEnabled(buttonBuy, item.IsAvailable);
    }

    /// <summary>On whatever of the button is called "Icon" and "Amount".</summary>
    public static void ShowPrice(SceneObject button, ShopManager.TItem item)
    {
        UIUtils.setText(button.FindBelow("Amount"), item.PriceText);
        if (!button.FindBelow("Icon").Exists(out var icon)) return;
        icon.SetActive(item.PriceIcon.Length > 0);
        if (icon.ActiveSelf) UIUtils.loadRawImageKeepingHeightAR(icon, item.PriceIcon);
    }

    [Tap("ButtonBuy"), Tap("ButtonBuyHC"), Tap("ButtonBuyFree")]
    private void __buy()
    {
        ShopManager.Instance.buy(mItem);
        close();
    }
}

/// <summary>One thing that a basket holds.</summary>
public sealed class PopupShopPurchaseDetailItem : IScrollBoxItem
{
    [Part("Icon")] private SceneObject icon = null!;
    [Part("Text")] private TextView text = null!;

    public bool setUp(TSingleReward reward)
    {
        reward.loadIconInGO(icon);
        UIUtils.setText(text, reward.IsDaily ? reward.translatedText() : reward.AmountTID);
        return true;
    }
}

/// <summary>Somebody who would like to stay. Its parameter is the sku of the item.</summary>
public sealed class PopupShopPurchaseCreature : IPopup
{
    [Part("CreatureName")] private TextView creatureName = null!;
    [Part("CreatureImage")] private TextureView creatureImage = null!;
    [Part("BasicInfo")] private CreatureBasicInfo basicInfo = null!;
    [Part("CreatureSpellsPanel")] private CreatureSpellsPanel spells = null!;
    [Part("SpellsTooltipAnchor")] private SceneObject spellsTooltipAnchor = null!;
    [Part("AvailableCreaturesText")] private TextView available = null!;
    [Part("DescriptionText")] private TextView description = null!;
    [Part("Time")] private Countdown time = null!;
    [Part("ButtonBuy")] private SceneObject buttonBuy = null!;
    [Part("ButtonShortcut")] private SceneObject buttonShortcut = null!;
    [Part("PriceIcon")] private SceneObject priceIcon = null!;
    [Part("PriceText")] private TextView price = null!;

    private ShopManager.TItem? mItem;
    private CreatureData? mData;

    public override void configure(string parameters)
    {
        if (ShopManager.Instance.get(parameters) is not { Creature: { } creature } item) return;
        (mItem, mData) = (item, creature);
        creatureImage.Texture = creature.PortraitTexture;
        basicInfo.setUp(creature, false);
        spells.setUp(creature.Sku, spellsTooltipAnchor);
        time.follow(() => item.AvailableTime);
        // Nobody walks out of a battle whose shop lies over it.
        buttonShortcut.SetActive(item.Type == ShopManager.TItem.eType.E_CREATURE && !ScreenManager.Instance.exists("UI"));
        UIUtils.loadRawImageKeepingHeightAR(priceIcon, Currency.getTexture(item.CurrencyType));
        TooltipManager.Instance.add(priceIcon, null, TooltipManager.eAnchorType.E_CENTER, TooltipManager.eTooltipType.E_SHORT_DESC,
            TooltipManager.eOffsetType.E_NONE, null, Currency.fullTID(item.CurrencyType, plural: true));
    }

    public override void translate()
    {
        if (mItem is not { } item) return;
        var texts = TranslationsManager.Instance;
        UIUtils.setText(creatureName, texts.get(mData!.NameTID));
        UIUtils.setText(available,
            item.Amount > 1 ? texts.get("TID_SHOP_NUM_PURCHASES_AVAILABLE", item.AmountLeft.ToString(CultureInfo.InvariantCulture)) : "");
        UIUtils.setText(description,
            texts.get(
                item.CurrencyType == Currency.eType.E_CREATURE_PART_SPECIAL ? "TID_SHOP_CREATURE_PURCHASE_EVENT_DESC" : "TID_SHOP_CREATURE_PURCHASE_TOT_DESC",
                Currency.fullName(item.CurrencyType, plural: true)));
        var held = (int)PlayerProfile.Instance.getCurrency(item.CurrencyType);
        UIUtils.setText(price, $"{UIUtils.formatWhole(held)}/{UIUtils.formatWhole(item.Price)}");
        price.Colour = held < item.Price ? Colour.White : Theme.Current.ColourOf("leaf");
        buttonBuy.SetActive(held >= item.Price && item.IsAvailable);
    }

    /// <summary>The creature has moved in.</summary>
    public void purchaseDone()
    {
        close();
        ManagerGameFlow.getThis().changeState(E_NEW_CREATURE, null, mData!.Sku);
    }

    [Tap("ButtonBuy")]
    private void __buy()
    {
        ShopManager.Instance.buy(mItem);
        close();
    }

    /// <summary>To where its footprints are found.</summary>
    [Tap("ButtonShortcut")]
    private void __shortcutPressed()
    {
        if (!ScreenMapSDLevel.MayEnter("GroupTwinTowers")) return;
        ManagerGameFlow.getThis().closeShop(false);
        ManagerGameFlow.getThis().changeState(E_SD_MAP_DETAIL);
    }
}

/// <summary>Something from Old Grumble's dreams. Its parameter begins with the sku of the item.</summary>
public sealed class PopupHeroicShopPurchaseDetail : IPopup
{
    [Part("HeroicItem")] private SceneObject heroicItem = null!;
    [Part("RewardText")] private TextView rewardText = null!;
    [Part("RewardDescription")] private TextView description = null!;
    [Part("TimeLimitation")] private TextView timeLimitation = null!;
    [Part("LimitationInfo")] private SceneObject limits = null!;
    [Part("ButtonBuy")] private PriceButton buy = null!;

    private ShopManager.TItem? mItem;

    public override string NavBar => "PopupPointNavigationBar";
    public override INavBar.eItem[] NavBarComponents => [INavBar.eItem.E_CURRENCY_ESSENCE];

    public override void configure(string parameters)
    {
        mItem = ShopManager.Instance.get(parameters.Split(',')[0]);
        if (mItem is null) return;
        buy.setUp($"{Currency.nameEnumToStr(mItem.CurrencyType)}:{mItem.Price.ToString(CultureInfo.InvariantCulture)}", () =>
        {
            // Refused, the player stays here: only a purchase leads on.
            var hasRoom = mItem.HasRoom;
            ShopManager.Instance.buy(mItem);
            if (hasRoom) close();
        });
        ShopManager.getShownRewards(mItem.Rewards).getRewardAt(0)?.loadIconInGO(heroicItem);
        limits.SetActive(RewardsParser.getRewards(mItem.Rewards, new RewardsParser.Option_All()).hasRuneRewards());
    }

    public override void translate()
    {
        if (mItem is null) return;
        var texts = TranslationsManager.Instance;
        UIUtils.setText(rewardText, mItem.IsSurprise ? texts.get(mItem.TIDTitle)
            : ShopManager.getShownRewards(mItem.Rewards).getRewardAt(0)?.AmountTID ?? "");
        UIUtils.setText(description, texts.get(mItem.TIDDescription2.Length > 0 ? mItem.TIDDescription2 : mItem.TIDDescription));
        UIUtils.setText(timeLimitation, mItem.LimitText);
        UIUtils.setLimitationInfo(limits);
    }

    /// <summary>Shows what has come: a glyph with its values, to keep or to sell.</summary>
    public void purchaseDone(TRewardPack rewards)
    {
        if (rewards.getRewardAt(0) is TSingleReward_Rune { ID: >= 0 } rune)
            ManagerGameFlow.getThis().changeState(E_NEW_RUNE, null, rune.ID.ToString(CultureInfo.InvariantCulture) + ",");
        else if (rewards.Count > 0) ManagerGameFlow.getThis().changeState(E_HEROIC_SHOP_PURCHASE_REWARD, null, rewards.ToText());
    }

    public override void forceClose()
    {
        if (!ManagerGameFlow.getThis().changeState(E_SD_MAP_DETAIL, close)) close();
    }
}

/// <summary>Thanks for a purchase, and shows what it has brought.</summary>
public sealed class PopupShopPurchaseParticlesFX : IPopup
{
    private const string Name = "ShopPurchaseParticlesFX";

    [Part("LootLayout")] private RewardPanel loot = null!;
    [Part("PurchaseText")] private TextView purchaseText = null!;
    [Part("ParticlesHolder")] private SceneObject particles = null!;

    public static void OpenDialog(TRewardPack rewards)
    {
        if (PopupManager.Instance.enqueue(PopupManager.Instance.FreeName(Name), Name, "", UIManager.eUILayer.E_NORMAL_UI).Exists(out var popup))
            popup.Get<PopupShopPurchaseParticlesFX>()!.configureRewards(rewards);
    }

    public override void configure(string parameters) => UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIGodRays", particles, "ui_godrays");

    private void configureRewards(TRewardPack rewards)
    {
        loot.show(rewards);
        if (ManagerEvents.getThis().receive() is { Length: > 0 } giver) UIUtils.setText(Owner.FindBelow("Ribbon")!.FindBelow("Title"), giver);
        UIUtils.setText(purchaseText,
            TranslationsManager.Instance.get(rewards.Rewards.Any(static reward => reward.IsDaily)
                ? "TID_SHOP_CONFIRMATION_PURCHASE_INBOX_DESC"
                : "TID_SHOP_CONFIRMATION_PURCHASE_NO_INBOX_DESC"));
    }

    [Tap("ButtonCollect")]
    private void Collect()
    {
        FlyingPrize.From(loot.Owner);
        close();
    }
}
