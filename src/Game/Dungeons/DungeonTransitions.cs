using Stonewake.Game.Battle;
using Stonewake.Game.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Dungeons;

/// <summary>The dungeons beside the campaign, and the lists of the best.</summary>
internal static class DungeonTransitions
{
    [From(E_SD_MAP)]
    private static Outcome Map(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => Home(to),
        E_SD_MAP_DETAIL => ToDungeon(to, to.mParam2, to.mParam1),
        E_MAP => ToScreen(to, "Map"),
        _ => Reject,
    };

    [From(E_SD_MAP_DETAIL)]
    private static Outcome Dungeon(TTransition to) => to.mTo switch
    {
        E_SD_MAP => ToScreen(to, "MapSD"),
        E_TEAM_SELECTION => ToTeam(to).Then(CloseDungeon),
        E_MAP_REQUIREMENTS_NEEDED => ToPopup(to, "DungeonLimitations", $"{to.mParam1};{to.mParam2};prevState:{Here}"),
        E_MAP => ToScreen(to, "Map"),
        E_CITY_BUILDING => Home(to),
        E_BATTLE_SD_CONFIRMATION => ToRuneLimit(to, "E_PRE_BATTLE_SD", to.mParam1, to.mParam2, to.mParam3),
        E_TWIN_TOWERS_INFO => ToPopup(to, "TwinTowersInfo", to.mParam1),
        E_BATTLE_ENEMIES_WAVE_INFO => ToPopup(to, to.mParam4, $"{Here},{to.mParam1},{to.mParam2},{to.mParam3}"),
        E_HEROIC_SHOP_PURCHASE => ToPopup(to, "HeroicShopPurchaseDetail", to.mParam1),
        E_LEADERBOARDS => ToScreen(to, "Leaderboards", $"{to.mParam1};{to.mParam2}"),
        E_LEADERBOARDTOE => ToScreen(to, "LeaderboardTOE"),
        E_CHARACTER_DETAIL => ToCharacterDetail(to),
        _ => Reject,
    };

    [From(E_BATTLE_SD_CONFIRMATION)]
    private static Outcome FullShelves(TTransition to) => to.mTo switch
    {
        E_SD_MAP_DETAIL => Back(to),
        E_CHARACTER_MANAGEMENT_RUNES => ToScreen(to, "CharacterRunes", to.mParam1),
        E_TEAM_SELECTION => ToTeam(to),
        E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL => ToRuneSale(to, to.mParam4 == "E_VICTORY" ? "E_VICTORY_SD" : "E_MAP_SD", to.mParam1, to.mParam2, to.mParam3),
        E_VICTORY => ToPopup(to, "VictoryNavNew"),
        E_PLAYING => BattleRoads.Again(to),
        _ => Reject,
    };

    [From(E_TWIN_TOWERS_INFO)]
    private static Outcome TowersInfo(TTransition to) => to.mTo is E_SD_MAP_DETAIL ? Back(to) : Reject;

    [From(E_LEADERBOARDS, E_LEADERBOARDTOE)]
    private static Outcome Leaderboards(TTransition to) => to.mTo switch
    {
        E_SD_MAP_DETAIL => Back(to),
        E_CITY_BUILDING => ToTown(to),
        _ => Reject,
    };

    private static Outcome Home(TTransition to) => Timed(TrackingStatesManager.eGameState.Map, TrackingStatesManager.eGameState.Town, () => ToTown(to));

    private static void CloseDungeon()
    {
        if (ScreenManager.Instance.getStartsWith("MapSDDetail").Exists(out var open) && open.Get<IScreen>().Exists(out var screen)) screen.close();
    }
}
