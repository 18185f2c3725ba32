using Stonewake.Game.Battle;
using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Runes;

/// <summary>The runes of a creature, and the sale of many runes, which has ways back to everywhere.</summary>
internal static class RuneTransitions
{
    private const string Runes = "CharacterRunes";

    [From(E_CHARACTER_MANAGEMENT_RUNES)]
    private static Outcome Shelves(TTransition to) => to.mTo switch
    {
        E_CHARACTER_MANAGEMENT => ToScreen(to, "CharacterManagement", to.mParam1),
        E_CITY_BUILDING => ToTown(to),
        E_CHARACTER_MANAGEMENT_RUNES_POWER_UP => ToPopup(to, "RunePowerup", to.mParam1),
        E_CHARACTER_MANAGEMENT_RUNES_DESTROY => ToPopup(to, "RuneEngrave", $"{to.mParam1};{to.mParam2};{to.mParam3};{to.mParam4}"),
        E_CHARACTER_MANAGEMENT_RUNES_SELL => ToPopup(to, "DialogConfirmRuneSell", $"{Here};{to.mParam1};{to.mParam2}"),
        E_CHARACTER_MANAGEMENT_RUNES_UNGRAVE => ToPopup(to, "DialogConfirmRuneUngrave", to.mParam1),
        E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL => ToRuneSale(to, "E_CHARACTER_RUNES"),
        E_CHARACTER_MANAGEMENT_RUNES_ENGRAVE_ERROR => ToRuneLimit(to, "E_ENGRAVED_LIMIT_EXCEEDED"),
        E_INVENTORY => ToPopup(to, "Inventory", Here),
        _ => Reject,
    };

    [From(E_CHARACTER_MANAGEMENT_RUNES_ENGRAVE_ERROR, E_CHARACTER_MANAGEMENT_RUNES_DESTROY,
        E_CHARACTER_MANAGEMENT_RUNES_SELL, E_CHARACTER_MANAGEMENT_RUNES_UNGRAVE)]
    private static Outcome Popups(TTransition to) => to.mTo is E_CHARACTER_MANAGEMENT_RUNES ? Back(to) : Reject;

    [From(E_CHARACTER_MANAGEMENT_RUNES_POWER_UP)]
    private static Outcome PowerUp(TTransition to) => to.mTo is E_CHARACTER_MANAGEMENT_RUNES && ScreenManager.Instance.exists(Runes) ? Back(to) : Reject;

    [From(E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL)]
    private static Outcome Sale(TTransition to) => to.mTo switch
    {
        E_CHARACTER_MANAGEMENT_RUNES => ToScreen(to, Runes),
        E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL_SELECT => ToPopup(to, "RuneMassSellFastSelect", to.mParam1),
        E_MAGICAL_SHOP => ToPopup(to, "MagicalShop", to.mParam1),
        E_GATCHA => ToScreen(to, "Gatcha", to.mParam1),
        E_MAP_DETAIL => ToScreen(to, "MapDetail", $"{to.mParam1},{to.mParam2}"),
        E_SD_MAP_DETAIL => SpecialDungeonManager.Instance.getRegion(to.mParam1) is { } region
            ? ToDungeon(to, region.PrefabDetail, $"{to.mParam1},{to.mParam2}")
            : Back(to),
        E_TEAM_SELECTION => BattleRoads.ToTeam(to),
        E_PLAYING => BattleRoads.Again(to),
        E_TRIGGERED_OFFER => ToPopup(to, "TriggeredOffersTabbed", $"{to.mParam1},{to.mParam2},{to.mParam3}"),
        E_SELL_CREATURES => ToPopup(to, "SellCreatures", to.mParam1),
        E_GUILD_SHOP_PURCHASE when PopupManager.Instance.exists("GuildShopPurchaseDetail") =>
            Back(to).Then<Guilds.PopupGuildShopPurchaseDetail>("GuildShopPurchaseDetail", static popup => popup.translate()),
        E_GUILDS_MAIN when ScreenManager.Instance.exists("Guilds") => Back(to),
        E_CITY_BUILDING => ToTown(to),
        E_VICTORY or E_FAILURE_NAV => Back(to),
        _ => Reject,
    };

    [From(E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL_SELECT)]
    private static Outcome SaleChoice(TTransition to) => to.mTo is E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL ? Back(to) : Reject;

    [Shortcut("glyphs", "TID_SHORTCUT_GLYPHS")]
    private static Destination? ToRunes(string parameter) =>
        CreatureManager.Instance.SorteredObtainedSkusBlockedLast is [.., var last] ? new(E_CHARACTER_MANAGEMENT_RUNES, Runes, last) : null;
}
