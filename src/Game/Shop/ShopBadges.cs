using static Stonewake.Game.Platform.GameNotificationsManager.eNotificationType;

namespace Stonewake.Game.Shop;

internal static class ShopBadges
{
    [Badge(E_FREE_SHOP_ITEMS_INSIDE)]
    private static BadgeSign FreeGood() => FreeGoods().Shown;

    [Badge(E_FREE_SHOP_ITEMS)]
    private static BadgeSign FreeGoods() => ShopManager.Instance.getFreeItemsCount(ScreenShop.TABS_COUNT, ShopManager.EShopType.E_NORMAL);

    /// <summary>The shelf has changed since the player saw it.</summary>
    [Badge(E_MAGICAL_SHOP)]
    private static BadgeSign MagicalShop() => AvatarManager.Instance.isBuildingObtained(CityBuildingManager.eBuildingType.magicalShop) && MagicalShopManager.Instance.Expired;

    [Badge(E_BATTLE_PASS_REWARD_AVAILABLE)]
    private static BadgeSign Sash() => BattlePassManager.Instance.IsNewSeason() ? 0 : BattlePassManager.Instance.CountUncollectedRewardsAvailable();
}
