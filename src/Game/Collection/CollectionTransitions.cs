using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Collection;

/// <summary>One creature, the book of all creatures, and what lies over them.</summary>
internal static class CollectionTransitions
{
    private const string Creature = "CharacterManagement", Book = "CharacterCollection";

    [From(E_CHARACTER_MANAGEMENT)]
    private static Outcome Management(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => ToTown(to),
        E_CHARACTER_COLLECTION => ToScreen(to, Book),
        E_GOD_ALTAR => ToScreen(to, "GodAltar", to.mParam1),
        E_CHARACTER_MANAGEMENT_RUNES => ToScreen(to, "CharacterRunes", to.mParam1),
        E_CHARACTER_MANAGEMENT_COMPARE => ToScreen(to, "CharacterCompare", to.mParam1),
        E_SELL_CREATURES => ToPopup(to, "SellCreatures", to.mParam1),
        E_CHARACTER_WIKI => ToScreen(to, "WikiStats", to.mParam1),
        E_INVENTORY => ToPopup(to, "Inventory", Here),
        _ => Reject,
    };

    [From(E_CHARACTER_MANAGEMENT_COMPARE)]
    private static Outcome Comparison(TTransition to) => to.mTo switch
    {
        E_CHARACTER_MANAGEMENT => ToScreen(to, Creature, to.mParam1),
        E_CITY_BUILDING => ToTown(to),
        _ => Reject,
    };

    [From(E_CHARACTER_COLLECTION)]
    private static Outcome Collection(TTransition to) => to.mTo switch
    {
        E_CHARACTER_MANAGEMENT => Back(to),
        // The collection stays open behind it, at its page.
        E_CREATURE_VIEWER => ToScreen(to, "CharacterCollectionDetail", to.mParam1).Then<IScreen>(Book, static book => book.Owner.SetActive(false)),
        E_CITY_BUILDING => ToTown(to),
        _ => Reject,
    };

    [From(E_CREATURE_VIEWER)]
    private static Outcome Viewer(TTransition to) => to.mTo switch
    {
        E_CHARACTER_COLLECTION => ToScreen(to, Book).Then<IScreen>(Book, static book => book.Owner.SetActive(true)),
        E_GOD_ALTAR => Back(to),
        E_CITY_BUILDING => ToTown(to),
        // A popup has the same state, and no way there.
        E_CREATURE_VIEWER_AR when ScreenManager.Instance.exists("CharacterCollectionDetail") => ToScreen(to, "CharacterCollectionDetailAR", to.mParam1, Book),
        _ => Reject,
    };

    [From(E_SELL_CREATURES)]
    private static Outcome Sale(TTransition to) => to.mTo switch
    {
        E_CHARACTER_MANAGEMENT => ToScreen(to, Creature),
        E_SELL_CREATURES_RUNE_LIMIT => ToRuneLimit(to, "E_SELL_CREATURE", to.mParam1),
        E_SELL_CREATURES_REWARD => ToPopup(to, "SellCreaturesReward", "sellCreatures"),
        E_CHARACTER_DETAIL => ToCharacterDetail(to),
        _ => Reject,
    };

    [From(E_SELL_CREATURES_RUNE_LIMIT)]
    private static Outcome SaleFullShelves(TTransition to) => to.mTo switch
    {
        E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL => ToRuneSale(to, "E_SELL_CREATURE", to.mParam1),
        E_SELL_CREATURES => ToPopup(to, "SellCreatures", to.mParam1),
        _ => Reject,
    };

    [From(E_SELL_CREATURES_REWARD)]
    private static Outcome SaleReward(TTransition to) => to.mTo is E_SELL_CREATURES ? ToPopup(to, "SellCreatures") : Reject;

    [From(E_CHARACTER_WIKI)]
    private static Outcome Wiki(TTransition to) => to.mTo switch
    {
        E_CHARACTER_MANAGEMENT => ToScreen(to, Creature).Then<ScreenCharacterManagement>(Creature, static screen => screen.UpdateWikiStats()),
        E_CHARACTER_WIKI_RATE => ToPopup(to, "WikiRate", to.mParam1),
        E_CITY_BUILDING => ToScreen(to, "CityBuilding", "", Creature),
        _ => Reject,
    };

    [From(E_CHARACTER_WIKI_RATE)]
    private static Outcome WikiRate(TTransition to) => to.mTo is E_CHARACTER_WIKI ? Back(to) : Reject;

    [From(E_SKINS_MANAGEMENT)]
    private static Outcome Skins(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => ToTown(to),
        E_CHARACTER_DETAIL => ToCharacterDetail(to),
        _ => Reject,
    };

    [From(E_CHARACTER_DETAIL)]
    private static Outcome Detail(TTransition to) => to.mTo
        is E_ARENA_SELECT or E_ARENA_SET_DEFENSE or E_TEAM_SELECTION or E_BATTLE_ENEMIES_WAVE_INFO
            or E_QUESTS or E_SELL_CREATURES or E_GOD_ALTAR_RANK_UP or E_GOD_ALTAR_SKILL_UP or E_GOD_ALTAR_HEROIC
        or E_GUILDS_RAID_DETAIL or E_SKINS_MANAGEMENT or E_GATCHA_EXCLUSIVE_STONE_INFO or E_SD_MAP_DETAIL or E_BATTLE_PASS or E_LAND_EXPEDITIONS_MANUAL_START
        ? Back(to)
        : Reject;

    [Shortcut("creatures", "TID_SHORTCUT_CREATURES")]
    private static Destination? ToCreatures(string parameter) => new(E_CHARACTER_MANAGEMENT, Creature);

    [Shortcut("skin", "TID_SHORTCUT_SKINS")]
    private static Destination? ToSkins(string parameter) => new(E_SKINS_MANAGEMENT, "SkinManagement");
}
