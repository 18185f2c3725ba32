using Stonewake.Engine.Ui;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Shop;

/// <summary>The whole shop as one long shelf. Its tabs scroll to their part of it, and follow when the player scrolls.</summary>
public sealed class ScreenShop : IScreen
{
    public const string NAME = "Shop";

    /// <summary>The last part of the shelf.</summary>
    public const int TABS_COUNT = 8;

    /// <summary>With which part each tab begins.</summary>
    private static readonly string[] Begins = ["1", "2", "4", "8"];

    /// <summary>What shortcuts call the tabs.</summary>
    private static readonly string[] Words = ["special", "pack", "resources", "creatures"];

    [Part("ButtonGroup")] private SceneObject tabs = null!;
    [Part("AnchorLoader")] private SceneObject mGOAnchorLoader = null!;
    [Part("EmptyState")] private SceneObject mGOEmptyState = null!;

    private UIScrollList mScrollList = null!, mScrollListCurrencies = null!;
    private ButtonGroup mButtonGroup = null!;
    private string mGoToDivider = "";

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override bool IsFullyLoaded => mScrollList.Loaded;
    public override Action? BackCallback => __closeShop;

    public override void configure(string parameters)
    {
        TrackingStatesManager.Instance.incPersistedValue(ePersistedValue.Store_Visits);
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
        mButtonGroup = new ButtonGroup((tab, _) => GoTo(tab == 0 ? "0" : Begins[tab]), tabs, "", autoClickFirst: false);
        mButtonGroup.setActive(0);
        mButtonGroup.setEnabled(3, PVPManager.Instance.IsEnabled);
        UIUtils.showNotBlockingLoader(mGOAnchorLoader);
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, false, false, false,
            "", "Scroll", UIScrollListFilterClass.idShopAll(TABS_COUNT, ShopManager.EShopType.E_NORMAL));
        mScrollListCurrencies = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, false,
            false, false, "", "CurrenciesScroll", UIScrollListFilterClass.idShopCurrencies());
        // The bar of currencies brings a shade, which must lie over the offers.
        mScrollListCurrencies.Box!.Node.Parent!.SiblingIndex = int.MaxValue;
        mScrollList.setCallbackLoaded(() =>
        {
            mGOAnchorLoader.SetActive(false);
            mGOEmptyState.SetActive(mScrollList.Count == 0);
        });
    }

    public override void translate()
    {
        __setTitleTID("TID_SHOP_TITLE");
        refreshData();
    }

    public override void update()
    {
        if (mGoToDivider.Length == 0 || !mScrollList.Loaded) return;
        if (mGoToDivider == "0") mScrollList.scrollTo(0);
        else mScrollList.Box!.goToDivider(mGoToDivider);
        mGoToDivider = "";
    }

    /// <summary>Shows one of the tabs.</summary>
    public void fill(int tab, bool force) => mButtonGroup.forceClick(tab);

    /// <summary>
    /// Shows where there is more of a currency, by its name in the enumeration, or the tab that a shortcut names. Anything else changes nothing.
    /// </summary>
    public void fill(string currency)
    {
        if (Array.IndexOf(Words, currency) is >= 0 and var tab)
        {
            fill(tab, true);
            return;
        }
        var part = Enum.TryParse<Currency.eType>(currency, out var type) ? type switch
        {
            Currency.eType.E_ENERGY or Currency.eType.E_PVP_ENERGY or Currency.eType.E_TICKETS or Currency.eType.E_EXCLUSIVE_TICKET => "4",
            Currency.eType.E_HARD => "5",
            Currency.eType.E_SOFT => "6",
            _ => "",
        } : "";
        if (part.Length == 0) return;
        mButtonGroup.setActive(2);
        GoTo(part);
    }

    /// <summary>Something was bought, or the store has told its prices.</summary>
    public void refresh() => refreshData();

    public void refreshData() => mScrollList.translate();

    /// <summary>A part of the shelf has begun to fill the view.</summary>
    public void setActiveElement(string data) => Follow(Array.IndexOf(Begins, data switch { "3" => "2", "5" or "6" => "4", _ => data }));

    /// <summary>The player has scrolled back before a part.</summary>
    public void setActivePreviousElement(string data)
    {
        if (data is "4" or "8") Follow(Array.IndexOf(Begins, data) - 1);
    }

    private void Follow(int tab)
    {
        // Only the player's own scrolling counts.
        if (tab < 0 || mGoToDivider.Length > 0 || !mScrollList.Loaded) return;
        mButtonGroup.setActive(tab);
        if (tab < 3) TrackingStatesManager.Instance.incPersistedValue(tab < 2 ? ePersistedValue.PStore_Visits : ePersistedValue.SStore_Visits);
    }

    /// <summary>As soon as the shelf is full.</summary>
    private void GoTo(string part) => mGoToDivider = part;

    private void __closeShop()
    {
        ManagerGameFlow.getThis().closeShop();
        InboxManager.Instance.Timer.needCallInbox();
        InboxManager.Instance.Timer.callInbox();
        close();
        UIManager.Instance.shopClosed();
        CreatureListFilter.RefillOpen();
        ManagerLiveEvents.getThis().TellChange();
    }
}

/// <summary>For those who walk in Old Grumble's dreams.</summary>
public sealed class HeroicShop() : ShopShelf(ShopManager.EShopType.E_HEROIC, groups: 9);

/// <summary>Tells the shop which part of the shelf is seen.</summary>
public sealed class ShopScrollBoxDivider : ScrollBoxDivider
{
    private static readonly string[] Icons = ["Gift", "Basket", "Basket", "Energy", "GemPile", "CoinPile", "Star", "Paw"];

    [Part("Icon")] private ImageView? icon = null;

    private ScrollBox? mScrollBox;

    private static ScreenShop? Shop => ScreenManager.Instance.get<ScreenShop>(ScreenShop.NAME);

    public void configure(int group, ScrollBox box)
    {
        var size = RectNode.Rect.Size;
        configure(group.ToString(System.Globalization.CultureInfo.InvariantCulture), box);
        // As high as the cards beside it.
        RectNode.SetSize(size);
        mScrollBox = box;
        if (icon.Exists()) icon.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Icons/" + Icons[Math.Clamp(group, 1, Icons.Length) - 1]);
    }

    protected override void OnEnabled()
    {
        if (CheckEnable && mScrollBox.Exists() && Shop.Exists(out var shop)) shop.setActiveElement(Data);
    }

    protected override void OnDisabled()
    {
        // The whole shop may close.
        if (!CheckDisable || Owner.ActiveSelf || !mScrollBox.Exists() || !Shop.Exists(out var shop)) return;
        if (Node.Position.X > mScrollBox.Node.Position.X) shop.setActivePreviousElement(Data);
        else shop.setActiveElement(Data);
    }
}
