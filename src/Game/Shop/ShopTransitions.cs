using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Shop;

/// <summary>Everything that sells: the shop, the magical shop, offers, the battle pass and the heroic shop.</summary>
internal static class ShopTransitions
{
    private const string MagicalShop = "MagicalShop", MagicalSale = "E_MAGICAL_SHOP";

    [From(E_SHOP)]
    private static Outcome Shop(TTransition to) => to.mTo switch
    {
        E_NEW_CREATURE => ToNewCreature(to, "E_SHOP"),
        E_SD_MAP or E_SD_MAP_DETAIL when ScreenManager.Instance.exists("UI") => Reject,
        E_SD_MAP => ToScreenAlone(to, "MapSD"),
        E_SD_MAP_DETAIL => ToScreenAlone(to, "MapSDDetailTwinTowers", "GroupTwinTowers"),
        _ => Reject,
    };

    [From(E_MAGICAL_SHOP)]
    private static Outcome Magical(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => ToTown(to),
        E_MAGICAL_SHOP_PURCHASE => ToPopup(to, "MagicalShopPurchase", to.mParam1),
        E_MAGICAL_SHOP_RUNE_EXCEEDED => ToRuneLimit(to, "E_MAGICAL_SHOP_LIMIT_EXCEEDED", to.mParam1, to.mParam2),
        _ => Reject,
    };

    [From(E_MAGICAL_SHOP_RUNE_EXCEEDED)]
    private static Outcome MagicalFullShelves(TTransition to) => to.mTo switch
    {
        E_MAGICAL_SHOP => Back(to),
        E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL => ToRuneSale(to, MagicalSale),
        _ => Reject,
    };

    [From(E_MAGICAL_SHOP_PURCHASE)]
    private static Outcome MagicalPurchase(TTransition to) => to.mTo switch
    {
        E_MAGICAL_SHOP when IsSet(to.mParam1) => ToPopup(to, MagicalShop).Then<IPopup>(MagicalShop, shop => shop.configure("true," + to.mParam2)),
        E_MAGICAL_SHOP => Back(to),
        E_MAGICAL_SHOP_PURCHASE_RUNE_LIMIT => ToRuneLimit(to, "E_MAGICAL_SHOP_LIMIT", to.mParam1, to.mParam2),
        _ => Reject,
    };

    [From(E_MAGICAL_SHOP_PURCHASE_RUNE_LIMIT)]
    private static Outcome MagicalPurchaseFullShelves(TTransition to) => to.mTo switch
    {
        E_MAGICAL_SHOP_PURCHASE => Back(to),
        E_CHARACTER_MANAGEMENT_RUNES => ToScreen(to, "CharacterRunes", to.mParam1),
        E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL => ToRuneSale(to, MagicalSale, to.mParam1),
        _ => Reject,
    };

    [From(E_HEROIC_SHOP_PURCHASE)]
    private static Outcome HeroicPurchase(TTransition to) => to.mTo switch
    {
        E_SD_MAP_DETAIL => Back(to),
        E_NEW_RUNE => ToPopup(to, "NewRune", $"E_SD_MAP_DETAIL;{to.mParam1}"),
        E_HEROIC_SHOP_PURCHASE_REWARD => ToPopup(to, "HeroicShopSingleLoot", to.mParam1 + ";E_SD_MAP_DETAIL"),
        _ => Reject,
    };

    [From(E_HEROIC_SHOP_PURCHASE_REWARD)]
    private static Outcome HeroicLoot(TTransition to) => to.mTo is E_SD_MAP_DETAIL ? Back(to) : Reject;

    [From(E_TRIGGERED_OFFER)]
    private static Outcome Offers(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => ToTown(to),
        E_TRIGGERED_OFFER_PURCHASE => ToPopup(to, "TriggeredOffersPurchase", $"{to.mParam1},{to.mParam2}"),
        E_TRIGGERED_OFFER_SELECT_RUNE_TYPE => ToPopup(to, "RuneTypeSelection", to.mParam1),
        E_TRIGGERED_OFFER_RUNE_LIMIT => ToRuneLimit(to, "E_TRIGGERED_OFFER_RUNE_LIMIT", to.mParam1, to.mParam2),
        E_GATCHA_ITEM_REWARD => ToPopup(to, "TriggeredOffersRunesReward", $"{to.mParam1};{Here}"),
        _ => Reject,
    };

    [From(E_TRIGGERED_OFFER_PURCHASE)]
    private static Outcome OfferPurchase(TTransition to) => to.mTo is E_TRIGGERED_OFFER or E_CITY_BUILDING ? Back(to) : Reject;

    [From(E_TRIGGERED_OFFER_SELECT_RUNE_TYPE)]
    private static Outcome OfferRuneType(TTransition to) =>
        to.mTo is E_TRIGGERED_OFFER
            ? Back(to).Then<PopupTriggeredOffer>("TriggeredOffersTabbed", offers => offers.selectedRuneType(to.mParam1, to.mParam2))
            : Reject;

    [From(E_TRIGGERED_OFFER_RUNE_LIMIT)]
    private static Outcome OfferFullShelves(TTransition to) => to.mTo switch
    {
        E_TRIGGERED_OFFER => Back(to),
        E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL => ToRuneSale(to, "E_TRIGGERED_OFFERS", to.mParam1, to.mParam2),
        _ => Reject,
    };

    [From(E_BATTLE_PASS)]
    private static Outcome BattlePass(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => ToTown(to),
        E_BATTLE_PASS_INFO => ToPopup(to, "BattlePassInfo").Quietly,
        E_BATTLE_PASS_PURCHASE => ToPopup(to, "BattlePassPurchase").Quietly,
        E_NEW_CREATURE => ToNewCreature(to, "E_BATTLE_PASS"),
        E_CHARACTER_DETAIL => ToCharacterDetail(to),
        _ => Reject,
    };

    [From(E_BATTLE_PASS_INFO, E_BATTLE_PASS_PURCHASE)]
    private static Outcome BattlePassPopups(TTransition to) => to.mTo is E_BATTLE_PASS ? Back(to).Quietly : Reject;

    /// <summary>One creature after another that was bought or earned.</summary>
    private static Outcome ToNewCreature(TTransition to, string mode) => ToScreen(to, "NewCreature", $"{to.mParam1},{getThis().PreviousState},{mode}");

    [Shortcut("shop", "TID_SHORTCUT_SHOP")]
    private static Destination? ToShop(string parameter) => parameter switch
    {
        "" or "special" or "pack" or "resources" or "creatures" => new(E_SHOP, "Shop", parameter),
        "heroic" => DungeonTransitions.ToHeroicShop(),
        _ => null,
    };

    [Shortcut("shop:magical", "TID_SHORTCUT_MAGICAL_SHOP")]
    private static Destination? ToMagicalShop(string parameter) => AvatarManager.Instance.isBuildingObtained(CityBuildingManager.eBuildingType.magicalShop)
        ? new(E_MAGICAL_SHOP, "CityBuilding", "toMagicalShop")
        : null;

    [Shortcut("shop:guild", "TID_SHORTCUT_GUILDS")]
    private static Destination? ToGuildShop(string parameter) => GuildTransitions.ToHall("toShop");

    [Shortcut("shop:arena", "TID_SHORTCUT_ARENA")]
    private static Destination? ToArenaShop(string parameter) => ArenaTransitions.ToHall("toShop");
}
