using static Stonewake.Game.Platform.GameNotificationsManager.eNotificationType;

namespace Stonewake.Game.Shop;

internal static class ShopBadges
{
    [Badge(E_FREE_SHOP_ITEMS_INSIDE)]
    private static BadgeSign FreeGood() => FreeGoods().Shown;

    [Badge(E_FREE_SHOP_ITEMS)]
    private static BadgeSign FreeGoods() => ShopManager.Instance.getFreeItemsCount(ScreenShop.TABS_COUNT, ShopManager.EShopType.E_NORMAL);
}
