using static Stonewake.Game.Battle.Modes.DungeonContent;

namespace Stonewake.Game.Dungeons;

/// <summary>
/// Old Grumble's dreams, and behind a tab of its own the shelf where what they bring is worth something. "toShop" among the parameters begins there.
/// </summary>
public sealed class ScreenMapSDDetailEventSingleDungeon : ScreenMapSDDetail
{
    private const string ToShop = "toShop";

    [Part("Place")] private SceneObject place = null!;
    [Part("ButtonGroup")] private SceneObject mGOButtonGroupParent = null!;
    [Part("HeroicShop")] private HeroicShop mGOShop = null!;

    private RegionTab? shopTab;

    public override void configure(string parameters)
    {
        var given = parameters.Split(',');
        base.configure(string.Join(',', given.Where(static word => word != ToShop)));
        if (given.Contains(ToShop)) __shopPressed();
    }

    /// <summary>The shelf is open day and night. Whoever goes back to the dreams hears what has changed there.</summary>
    public override void update()
    {
        if (!mGOShop.Owner.ActiveSelf) base.update();
    }

    public override void translate()
    {
        base.translate();
        mGOShop.translate();
    }

    protected override void elementSelected(TRegion region, string difficultyLevelSku)
    {
        Show(shop: false);
        base.elementSelected(region, difficultyLevelSku);
    }

    protected override void MakeTabs(IEnumerable<TRegion> regions)
    {
        base.MakeTabs(regions);
        shopTab = mGOButtonGroupParent.Node.Make<RegionTab>("UI/Screens/ScreenMapSDDetail Items/RegionTab");
        shopTab.Owner.Name = "ButtonShop";
        shopTab.setUp("UI/Art/Icons/Shop", TranslationsManager.Instance.get("TID_SHOP_TITLE"), __shopPressed);
        mGOButtonGroupParent.SetActive(true);
    }

    private void __shopPressed()
    {
        foreach (var child in mGOButtonGroupParent.Node.Children)
            if (child.Owner.Get<RegionTab>().Exists(out var tab)) tab.Mark(tab == shopTab);
        Show(shop: true);
        mGOShop.configure();
        // The shelf belongs to all dreams.
        base.translate();
    }

    private void Show(bool shop)
    {
        place.SetActive(!shop);
        mGOShop.Owner.SetActive(shop);
        if (!shop && shopTab.Exists(out var tab)) tab.Mark(false);
        if (!GONavBar.Exists(out var owner) || !owner.Get<INavBar>().Exists(out var bar)) return;
        bar.clearRightNavigationItems();
        bar.setRightNavigationItems(shop ? [INavBar.eItem.E_HOME] : RightNavBarComponents, true);
        if (shop) bar.setRightNavigationItems([INavBar.eItem.E_CURRENCY_ESSENCE], false);
    }
}
