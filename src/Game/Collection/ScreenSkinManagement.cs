using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Collection;

/// <summary>Where outfits for creatures are tried on, bought and worn.</summary>
public sealed class ScreenSkinManagement : IScreen
{
    public enum eSkinTab { SKIN_SHOP, EQUIP_SKIN }

    [Part("ButtonSkinShop")] private CustomToggle mButtonSkinShop = null!;
    [Part("ButtonEquipSkin")] private CustomToggle mButtonEquipSkin = null!;
    [Part("ButtonGroup")] private SceneObject mGOButtonGroup = null!;
    [Part("ObtainedSkinneable")] private SceneObject listPlace = null!;
    [Part("EmptyState")] private SceneObject mGOEmptyState = null!;
    [Part("CreatureHolderAnchor")] private SceneObject mGOCreatureHolderContainer = null!;
    [Part("CreatureName")] private TextView mGOCreatureName = null!;
    [Part("SkinName")] private TextView mGOSkinName = null!;
    [Part("IconSkinEquip")] private SceneObject mGOIconSkinEquip = null!;
    [Part("ButtonCreatureDetail")] private SceneObject mGOButtonCreatureDetail = null!;
    [Part("RightPanel")] private SceneObject mGORightPanel = null!;
    [Part("SkinListTitle")] private TextView mSkinListTittle = null!;
    [Part("SkinAnchor")] private SceneObject skinPlace = null!;
    [Part("Info")] private TextView mBottomInfoBox = null!;
    [Part("ButtonBuy")] private PriceButton mGOBuySkinButton = null!;
    [Part("ButtonEquipAll")] private SceneObject mGOEquipAllButton = null!;
    [Part("ButtonUnequipAll")] private SceneObject mGOUnequipAllButton = null!;

    private readonly List<ListCreatureSkinCard> cards = [];
    private ButtonGroup mButtonGroup = null!;
    private CreatureHolder mGOCreatureHolder = null!;
    private UIScrollList? mCreatures;
    private int mCurrentElementTab = -1;
    private eSkinTab mActiveTab;
    private string mCreatureSku = "", mSkinSku = "";
    private bool mFirstAdded;

    public override string GetName() => "SkinManagement";
    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_SKIN_CELL];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override Action? BackCallback => __back;
    public override bool IsFullyLoaded => mCreatures?.Loaded != false && mGOCreatureHolder.IsFullyLoaded;

    private static SkinsManager Skins => SkinsManager.Instance;
    private bool IsShop => mActiveTab == eSkinTab.SKIN_SHOP;
    private CreatureData? Shown => CreatureManager.Instance.get(mCreatureSku);

    /// <summary>In the shop the list shows kinds of creatures, also those that the player doesn't have.</summary>
    private bool IsOwned => Shown is { } shown && CreatureManager.Instance.Obtained.items().Any(creature => creature.Sku == shown.Sku);

    public override void configure(string parameters)
    {
        __setTitleTID("TID_SKINS_TITLE");
        QualitySettingsManager.SharedInstance.SetBlendWeights(4);
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
        mGOCreatureHolder = CreatureHolder.In(mGOCreatureHolderContainer);
        mGOCreatureHolder.unSetUp(false);
        mButtonGroup = new ButtonGroup(__setElement, mGOButtonGroup, "", autoClickFirst: false, ButtonGroup.OnlyElements);
        foreach (var button in mButtonGroup.Buttons)
            GameNotificationsManager.Instance.addNotification(GameNotificationsManager.eNotificationType.NONE, button.FindBelow("notificationParent"),
                () => IsShop && Skins.IsThereNewSkin(ElementOf(button)), null, GameNotificationsManager.NotificationGlobeType.RED);
        mButtonSkinShop.Changed += on => SetTab(on, eSkinTab.SKIN_SHOP);
        mButtonEquipSkin.Changed += on => SetTab(on, eSkinTab.EQUIP_SKIN);
        mGORightPanel.SetActive(false);
        mGOButtonCreatureDetail.SetActive(false);
        RefreshElements();
    }

    public override void close()
    {
        QualitySettingsManager.SharedInstance.ResetBlendWeights();
        base.close();
    }

    public override void translate()
    {
        UIUtils.setText(mSkinListTittle, TranslationsManager.Instance.get(IsShop ? "TID_SKINS_HEADER" : "TID_SKINS_AVAILABLE_PLAYER"));
        cards.ForEach(static card => card.translate());
        ShowData();
    }

    /// <summary>Until the player has chosen somebody, the first one stands there. Between the tabs the same kind stays.</summary>
    public override void update()
    {
        if (mFirstAdded || mCreatures is not { Loaded: true, Count: > 0 } list) return;
        var path = Shown?.AnimationPath;
        var holders = Enumerable.Range(0, list.Count).Select(list.getHolderAt).Select(static element => element!.Get<TCreatureFilterHolder>()!).ToArray();
        var same = Array.FindIndex(holders, holder => holder.Id == mCreatureSku);
        Choose(holders[same >= 0 ? same : Math.Max(0, Array.FindIndex(holders, holder => holder.Creature.AnimationPath == path))]);
    }

    private static string ElementOf(SceneObject button) => button.Name["Button".Length..].ToLowerInvariant();

    private void SetTab(bool on, eSkinTab tab)
    {
        if (!on || mActiveTab == tab) return;
        mActiveTab = tab;
        RefreshElements();
        translate();
    }

    /// <summary>Elements for which there are outfits. The chosen one stays between shop and wardrobe.</summary>
    private void RefreshElements()
    {
        var elements = mButtonGroup.Buttons.ConvertAll(ElementOf);
        var filled = elements.ConvertAll(element => new UIScrollListFilterTypeCreatureSkinneable(element, false).Any);
        for (var i = 0; i < elements.Count; i++) mButtonGroup.setEnabled(i, IsShop || filled[i]);
        var chosen = mCurrentElementTab >= 0 && filled[mCurrentElementTab] ? mCurrentElementTab : Math.Max(0, filled.IndexOf(true));
        mCurrentElementTab = -1;
        if (elements.Count > 0) mButtonGroup.forceClick(chosen);
    }

    private void __setElement(int tab, bool forced)
    {
        if (tab == mCurrentElementTab) return;
        mCurrentElementTab = tab;
        BuildCreatures();
    }

    private void BuildCreatures()
    {
        mCreatures?.clean();
        mGOCreatureHolder.unSetUp(false);
        mGORightPanel.SetActive(false);
        mGOButtonCreatureDetail.SetActive(false);
        mGOIconSkinEquip.SetActive(false);
        foreach (var text in new[] { mGOCreatureName, mGOSkinName }) text.Text = "";
        mFirstAdded = false;
        var element = ElementOf(mButtonGroup.Buttons[mCurrentElementTab]);
        mCreatures = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, listPlace, true,
            false, false, UIScrollListFilterClass.idCreatureSkinneable(element, !IsShop));
        mCreatures.setCallbackTapElement(Tapped);
        mCreatures.setCallbackTapDisabledElement(Tapped);
        if (!IsShop) mCreatures.setCallbackHoldElement(__creatureHold);
        mCreatures.setCallbackLoaded(() => mGOEmptyState.SetActive(mCreatures.Count == 0));
    }

    private void Tapped(SceneObject element)
    {
        if (element.Get<ListCreatureCircularCard>().Exists(out var card) && mCreatures?.getHolderElement(card.Sku).Exists(out var holder) == true)
            Choose(holder.Get<TCreatureFilterHolder>()!);
    }

    private void Choose(TCreatureFilterHolder holder)
    {
        if (mCreatures?.getHolderElement(mCreatureSku).Exists(out var before) == true) before.Get<TCreatureFilterHolder>()!.GlowEnabled = false;
        holder.GlowEnabled = mFirstAdded = true;
        mCreatureSku = holder.Id;
        mGORightPanel.SetActive(true);
        mGOButtonCreatureDetail.SetActive(true);
        BuildSkins();
    }

    /// <summary>The own look stands last, unless it is what a creature in the shop has on.</summary>
    private void BuildSkins()
    {
        if (Shown is not { } creature) return;
        foreach (var card in cards) card.Owner.Destroy();
        cards.Clear();
        var skins = IsShop ? Skins.getSkinsPerCreatureSku(creature.Sku) : Skins.getPurchasedSkinsPerCreatureSku(creature.Sku);
        foreach (var skin in skins.AsEnumerable().Reverse().Append(""))
        {
            var card = skinPlace.Node.Make<ListCreatureSkinCard>("UI/Prefabs/Lists/ListCreatureSkinCard");
            card.setUp(creature, skin, () => TappedSkin(card), SaleChanged);
            cards.Add(card);
        }
        Select(IsShop ? cards[0] : cards[Math.Max(0, cards.FindIndex(card => card.SkinSku == creature.SkinSku))]);
    }

    private void TappedSkin(ListCreatureSkinCard card)
    {
        if (card.SkinSku == mSkinSku) return;
        if (IsShop || !CreatureManager.Instance.isObtained(mCreatureSku)) Select(card);
        else if (card.SkinSku.Length == 0) Skins.undressSkin(mCreatureSku, Dressed);
        else Skins.dressSkin(card.SkinSku, mCreatureSku, Dressed);
    }

    private void Dressed()
    {
        if (Shown is { SkinSku.Length: > 0 }) UIUtils.showFeedbackText("TID_SKINS_EQUIPED_FEEDBACK_FLOATING");
        if (mCreatures?.getHolderElement(mCreatureSku).Exists(out var holder) == true) holder.Get<TCreatureFilterHolder>()!.refreshShirt();
        BuildSkins();
    }

    private void Select(ListCreatureSkinCard chosen)
    {
        mSkinSku = chosen.SkinSku;
        foreach (var card in cards) card.Selected = card == chosen;
        mGOCreatureHolder.unSetUp(false);
        var dressed = CreatureManager.Instance.getCloned(mCreatureSku);
        if (dressed is null) return;
        dressed.SkinSku = mSkinSku;
        mGOCreatureHolder.setUp(CreatureHolder.eMode.E_CHARACTER_COLLECTION_DETAIL, mCreatureSku, null, false, "CharacterViewer", dressed);
        GameNotificationsManager.Instance.forceExecute();
        translate();
    }

    private void ShowData()
    {
        if (!mFirstAdded || Shown is not { } creature) return;
        var texts = TranslationsManager.Instance;
        var skin = Skins.getSkin(mSkinSku);
        UIUtils.setText(mGOCreatureName, texts.get(creature.NameTID));
        UIUtils.setText(mGOSkinName, texts.get(skin?.TID ?? "TID_SKINS_ORIGINAL"));
        showBuySkinButton();
        var isFirstOwned = CreatureManager.Instance.Obtained.items().Any(owned => owned.Sku == CreatureManager.Instance.getTopParent(creature.Sku));
        UIUtils.setText(mBottomInfoBox,
            !IsOwned ? texts.get(isFirstOwned ? "TID_SKINS_NOT_EVOLVED" : "TID_SKINS_NOT_OWNED")
                : IsShop && skin is { Purchasable: true } && Skins.ObtainedSkins.Contains(mSkinSku) ? texts.get("TID_SKINS_FEEDBACK_OWNED")
                : "");

        var line = CreatureManager.Instance.getBrothers(creature.Sku).Append(creature.Sku).ToHashSet();
        var others = CreatureManager.Instance.Obtained.items().Where(other => other.ID != mCreatureSku && line.Contains(other.Sku)).ToArray();
        var canShare = !IsShop && skin is not null && others.Length > 0;
        var allWear = others.All(static other => other.SkinSku.Length > 0);
        mGOEquipAllButton.SetActive(canShare && !allWear);
        mGOUnequipAllButton.SetActive(canShare && allWear);
        mGOIconSkinEquip.SetActive(skin is not null && !canShare);
    }

    /// <summary>A sale may end while the player looks at it.</summary>
    public bool showBuySkinButton()
    {
        var skin = Skins.getSkin(mSkinSku);
        var canBuy = IsShop && skin is { Purchasable: true } && !Skins.ObtainedSkins.Contains(mSkinSku);
        mGOBuySkinButton.Owner.SetActive(canBuy);
        if (canBuy) mGOBuySkinButton.setUp(skin!.Price, Buy);
        return canBuy;
    }

    /// <summary>What can't be had any more nobody is asked about.</summary>
    private void SaleChanged()
    {
        if (!showBuySkinButton()) Steps.Close("DialogConfirmSpendCurrency");
    }

    private void Buy() => Skins.purchaseSkin(mSkinSku, Bought, null);

    /// <summary>What is new is worn at once by everybody whom it fits.</summary>
    private void Bought()
    {
        if (!this.Exists()) return;
        Skins.dressSkinAll(mSkinSku, null);
        mButtonEquipSkin.IsOn = true;
        if (!PersistenceManager.Instance.IsFirstSkinPurchased) return;
        PersistenceManager.Instance.IsFirstSkinPurchased = false;
        PopupManager.Instance.open<PopupShopPurchaseHintEquipAll>();
    }

    [Tap("ButtonEquipAll")] private void EquipAll() => Skins.dressSkinAll(mSkinSku, () => Everybody("TID_SKINS_FEEDBACK_EQUIP_ALL"));
    [Tap("ButtonUnequipAll")] private void UnequipAll() => Skins.undressSkinAll(mCreatureSku, () => Everybody("TID_SKINS_FEEDBACK_UNEQUIP_ALL"));

    private void Everybody(string feedback)
    {
        UIUtils.showFeedbackText(feedback);
        mFirstAdded = false;
        mCreatures!.refillCurrent();
    }

    [Tap("ButtonCreatureDetail")]
    private void __detail() => ManagerGameFlow.getThis().changeState(E_CHARACTER_DETAIL, null, mCreatureSku, IsShop ? "OWN_SKIN" : "OWN");

    private static void __creatureHold(SceneObject element)
    {
        if (element.Get<ListCreatureCircularCard>().Exists(out var card)) ManagerGameFlow.getThis().changeState(E_CHARACTER_DETAIL, null, card.Sku, "OWN");
    }

    private void __back() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC, close);
}

/// <summary>A creature in one outfit, or in none.</summary>
public sealed class ListCreatureSkinCard : Component
{
    [Part("Avatar")] private TextureView mGOAvatar = null!;
    [Part("SkinName")] private TextView mGOTextNameSkin = null!;
    [Part("OfferValue")] private TextView mGOTextOfferValue = null!;
    [Part("Selected")] private SceneObject mGOSelectedState = null!;
    [Part("New")] private SceneObject mGONotification = null!;

    private SkinsManager.TSkin? mSkinData;
    private CreatureData creature = null!;
    private Action saleChanged = null!;
    private bool isForSale, mUpdateTimer, wasOnSale;

    /// <summary>Empty for the creature's own look.</summary>
    public string SkinSku { get; private set; } = "";

    /// <summary>An outfit that was looked at is no longer new.</summary>
    public bool Selected
    {
        set
        {
            mGOSelectedState.SetActive(value);
            if (value && mSkinData is not null && PersistenceManager.Instance.SeenSkins?.Contains(SkinSku) != true)
                PersistenceManager.Instance.addSeenSkin(SkinSku);
        }
    }

    private bool IsWorn => mSkinData is not null && creature.SkinSku == SkinSku && CreatureManager.Instance.isObtained(creature.ID);

    /// <param name="saleChanged">The outfit can be bought from now on, or no longer.</param>
    public void setUp(CreatureData creature, string skinSku, Action tapped, Action saleChanged)
    {
        (this.creature, SkinSku, mSkinData, this.saleChanged) = (creature, skinSku, SkinsManager.Instance.getSkin(skinSku), saleChanged);
        var dressed = creature.clone();
        dressed.SkinSku = skinSku;
        mGOAvatar.Texture = dressed.PortraitTexture;
        mGONotification.SetActive(SkinsManager.Instance.isNew(skinSku));
        UIUtils.setButtonCallback(Owner, tapped);
        mUpdateTimer = isForSale = mSkinData is { HasEndTime: true } && !SkinsManager.Instance.ObtainedSkins.Contains(SkinSku);
        wasOnSale = mSkinData is { Purchasable: true };
        translate();
    }

    /// <summary>The time of a sale, and of what is worn the word for it, stand in place of the name.</summary>
    public void translate()
    {
        var texts = TranslationsManager.Instance;
        var (name, time) = mSkinData switch
        {
            _ when IsWorn => ("TID_SKINS_EQUIPED_FEEDBACK", ""),
            { EndDateLeft: <= 0 } when isForSale => ("", texts.get("TID_TAB_EXPIRED")),
            { HasStartTime: true, StartTimeLeft: > 0 and var left } when isForSale => ("TID_EVENT_STARTS_IN", TimeUtils.getLongTime((long)left)),
            { HasStartTime: true, EndDateLeft: var left } when isForSale => ("TID_EVENT_ENDS_IN", TimeUtils.getLongTime((long)left)),
            _ => (mSkinData?.TID ?? "TID_SKINS_ORIGINAL", ""),
        };
        UIUtils.setText(mGOTextNameSkin, name.Length > 0 ? texts.get(name) : "");
        UIUtils.setText(mGOTextOfferValue, time);
    }

    protected override void OnFrame()
    {
        if (!mUpdateTimer) return;
        translate();
        if (mSkinData!.Purchasable != wasOnSale)
        {
            wasOnSale = !wasOnSale;
            saleChanged();
        }
        mUpdateTimer = mSkinData.EndDateLeft > 0;
        if (!mUpdateTimer) Owner.GetOrAdd<UIImageModifier>().SetState(UIImageModifier.EImageState.E_IMAGE_DISABLED, false, false);
    }
}

/// <summary>Tells whoever has bought his first outfit that several creatures can wear it.</summary>
public sealed class PopupShopPurchaseHintEquipAll : IPopup
{
    [Tap("ButtonOk")] private void Done() => close();
}

public static class SkinLists
{
    extension(UIScrollListFilterClass)
    {
        /// <summary>Creatures of an element for whom there are outfits.</summary>
        public static UIScrollListFilterClass idCreatureSkinneable(string element, bool onlyObtained) =>
            new(new UIScrollListFilterTypeCreatureSkinneable(element, onlyObtained));
    }
}

/// <summary>The player's creatures that could wear something he has bought; in the shop one of each kind, those first that he has.</summary>
public sealed class UIScrollListFilterTypeCreatureSkinneable(string element, bool onlyObtained)
    : UIScrollListFilterTypeCreature(false, false, onlyObtained, onlyObtained ? CreatureStats.eMode.E_CLASS_LEVEL : CreatureStats.eMode.E_NONE,
        onlyObtained ? eScreenFilter.SKIN_MANAGEMENT_OBTAINED : eScreenFilter.SKIN_MANAGEMENT_ALL, null, null)
{
    private readonly HashSet<string> owned = [.. CreatureManager.Instance.Obtained.items().Select(static creature => creature.Sku)];

    public bool Any => getIDs.Select(CreatureManager.Instance.get).OfType<CreatureData>().Any(showID);

    protected override List<string> getIDs => ShowShirt
        ? [.. CreatureManager.Instance.SorteredObtainedSkus.Where(static id => CreatureManager.Instance.get(id) is { } creature
            && SkinsManager.Instance.creatureHasPurchasedSkin(creature))]
        : [.. SkinsManager.Instance.getUniqueSkinneableSkus().Select(Best).OrderBy(sku => owned.Contains(sku) ? 0 : 1)];

    protected override bool showID(CreatureData creature) => base.showID(creature) && creature.Element == element;
    public override void Complete(ListCreatureCircularCard card, CreatureData creature) =>
        card.setNotification(GameNotificationsManager.eNotificationType.E_NEW_SKIN);
    protected override bool isDisabledSku(CreatureData creature) => !ShowShirt && !owned.Contains(creature.Sku);

    /// <summary>Of all whom an outfit fits, the shape that the player has.</summary>
    private string Best(string first) =>
        SkinsManager.Instance.getSkinsPerCreatureSku(first)
            .SelectMany(static skin => SkinsManager.Instance.getSkin(skin)!.CreatureSkus).LastOrDefault(owned.Contains)
            ?? first;
}
