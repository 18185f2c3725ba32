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

/// <summary>On the way to the sash until the player has looked at the new season.</summary>
public sealed class NewSeasonSign : Component
{
    protected override void OnCreated() => Show();
    protected override void OnFrame() => Show();

    private void Show()
    {
        var isNew = BattlePassManager.Instance.IsNewSeason() && BattlePassManager.Instance.IsSeasonActive();
        UIUtils.setAlpha(Owner, isNew ? 1 : 0);
        if (isNew && Get<UIFXMoveFromTo>().Exists(out var hop) && !hop.Updating) hop.execute("");
    }
}
