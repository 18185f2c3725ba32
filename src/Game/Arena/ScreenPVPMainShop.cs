namespace Stonewake.Game.Arena;

/// <summary>The arena's own shelf, where a good name is worth something.</summary>
public sealed class ScreenPVPMainShop : Component
{
    [Part("AnchorLoader")] private SceneObject mGOAnchorLoader = null!;

    private UIScrollList? mScrollList;

    public void configure()
    {
        mScrollList?.clean();
        mGOAnchorLoader.SetActive(true);
        if (mGOAnchorLoader.Node.Children.Count == 0) UIUtils.showNotBlockingLoader(mGOAnchorLoader);
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, false, true, false, "", "Scroll", UIScrollListFilterClass.idShopAll(ScreenShop.TABS_COUNT, ShopManager.EShopType.E_PVP));
        mScrollList.setCallbackLoaded(() => mGOAnchorLoader.SetActive(false));
    }

    public void translate() => mScrollList?.translate();
}
