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
    private static BadgeSign MagicalShop() =>
        AvatarManager.Instance.isBuildingObtained(CityBuildingManager.eBuildingType.magicalShop) && MagicalShopManager.Instance.Expired;

    [Badge(E_HAVE_TRIGGERED_OFFERS)] private static BadgeSign Offers() => IsNew("");
    [Badge(E_HAVE_STARTER_OFFERS)] private static BadgeSign StarterOffers() => IsNew("starter");
    [Badge(E_HAVE_EVOLUTION_OFFERS)] private static BadgeSign EvolutionOffers() => IsNew("evolution");
    [Badge(E_HAVE_EVENT_OFFERS)] private static BadgeSign EventOffers() => IsNew("appliesToAll");

    [Badge(E_BATTLE_PASS_REWARD_AVAILABLE)]
    private static BadgeSign Sash() => BattlePassManager.Instance.IsNewSeason() || !BattlePassManager.Instance.IsSeasonActive()
        ? 0
        : BattlePassManager.Instance.CountUncollectedRewardsAvailable();

    private static bool IsNew(string key) => !ShopManager.Instance.SeenOffers.Contains(key) && ShopManager.Instance.firstSpecialOffersByKey(key).Count > 0;
}
