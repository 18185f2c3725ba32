using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Summoning;

/// <summary>Summoning, its results, and the announcements of what can be summoned.</summary>
internal static class SummoningTransitions
{
    [From(E_GATCHA)]
    private static Outcome Summoning(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => ToTown(to),
        E_GATCHA_ITEM_REWARD => ToPopup(to, "GatchaReward", $"{to.mParam1};{Here}"),
        E_GATCHA_CREATURE_REWARD => ToScreen(to, "NewCreature", to.mParam1 + ",E_GATCHA_PACK"),
        E_GATCHA_NO_SIM_ALLOWED => ToRuneLimit(to, "E_NO_GATCHA_ALLOWED", to.mParam1),
        E_GATCHA_EXCLUSIVE_STONE_INFO => ToPopup(to, "InfoExclusiveStone", $"{Here},{to.mParam1}"),
        E_SD_MAP_DETAIL => ToDungeon(to, to.mParam2, to.mParam1, "Gatcha"),
        _ => Reject,
    };

    [From(E_GATCHA_NO_SIM_ALLOWED)]
    private static Outcome FullShelves(TTransition to) => to.mTo switch
    {
        E_GATCHA => Back(to),
        E_CHARACTER_MANAGEMENT_RUNES => ToScreen(to, "CharacterRunes", to.mParam1),
        E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL => ToRuneSale(to, "E_SCREEN_GATCHA", to.mParam1),
        _ => Reject,
    };

    [From(E_GATCHA_ITEM_REWARD)]
    private static Outcome Items(TTransition to) => to.mTo switch
    {
        E_GATCHA or E_EVENTS_DETAIL or E_TRIGGERED_OFFER or E_GUILDS_MAIN => Back(to),
        E_GATCHA_ITEM_REWARD_RUNE_EXCEEDED => ToRuneLimit(to, "E_ADVISE"),
        _ => Reject,
    };

    [From(E_GATCHA_ITEM_REWARD_RUNE_EXCEEDED)]
    private static Outcome TooManyRunes(TTransition to) => to.mTo switch
    {
        E_GATCHA_ITEM_REWARD => Back(to),
        E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL => ToRuneSale(to, "E_SCREEN_GATCHA"),
        _ => Reject,
    };

    [From(E_GATCHA_CREATURE_REWARD)]
    private static Outcome NewCreature(TTransition to) => to.mTo is E_GATCHA ? Back(to) : Reject;

    [From(E_GATCHA_EXCLUSIVE_STONE_INFO)]
    private static Outcome StoneInfo(TTransition to) => to.mTo switch
    {
        E_GATCHA => Back(to),
        E_CHARACTER_DETAIL => ToCharacterDetail(to),
        _ => Reject,
    };

    [From(E_ANNOUNCEMENT_EXCLUSIVE_STONE, E_ANNOUNCEMENT_COTM)]
    private static Outcome Announcement(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => Back(to),
        E_GATCHA => ToScreen(to, "Gatcha", to.mParam1, "CityBuilding"),
        _ => Reject,
    };

    [Shortcut("gatcha", "TID_SHORTCUT_SUMMONING_ALTAR")]
    private static Destination? ToSummoning(string parameter) => new(E_GATCHA, "Gatcha", parameter, parameter switch
    {
        "toStones" or "toElemental" or "toJoker" => "TID_SHORTCUT_SOULSTONES",
        "toChest" => "TID_SHORTCUT_CHESTS",
        _ => null,
    });
}
