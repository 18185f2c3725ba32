namespace Stonewake.Game.Shop;

/// <summary>The shop's shelf for one kind of good, as a part of another screen. The screen configures it.</summary>
/// <param name="groups">So many parts of the shelf are looked at.</param>
public abstract class ShopShelf(ShopManager.EShopType kind, int groups = ScreenShop.TABS_COUNT) : Component
{
    [Part("AnchorLoader")] private SceneObject mGOAnchorLoader = null!;

    private UIScrollList? mScrollList;

    public void configure()
    {
        mGOAnchorLoader.SetActive(true);
        if (mGOAnchorLoader.Node.Children.Count == 0) UIUtils.showNotBlockingLoader(mGOAnchorLoader);
        if (mScrollList is not null)
        {
            mScrollList.refillCurrent();
            return;
        }
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, multiple: false,
            center: true, canPick: false, "", "Scroll", UIScrollListFilterClass.idShopAll(groups, kind));
        mScrollList.setCallbackLoaded(() => mGOAnchorLoader.SetActive(false));
    }

    public void translate() => mScrollList?.translate();
}
