using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Arena;

/// <summary>The arena's hall, its teams, and what lies over them.</summary>
internal static class ArenaTransitions
{
    private const string Hall = "PVPMain";

    [From(E_ARENA)]
    private static Outcome Main(TTransition to) => to.mTo switch
    {
        E_PLAYING => ToBattle(to),
        E_ARENA_MANAGE_TEAMS => ToScreen(to, "PVPManageTeam", to.mParam1),
        E_ARENA_SELECT => ToScreen(to, "CharacterSelectionPVP", to.mParam1),
        E_ARENA_LEAGUES_INFO => ToPopup(to, "PVPLeaguesInfo", to.mParam1),
        E_ARENA_LEAGUES_REWARDS_INFO => ToPopup(to, "PVPLeaguesInfoRewards"),
        E_ARENA_GET_REWARD => ToPopup(to, PVPManager.Instance.IsDirectDemote ? "PVPEndSeasonDirectDemotion" : "PVPEndSeason"),
        E_ARENA_MILESTONES => ToPopup(to, "PVPVictoryStreaksMilestones"),
        E_CITY_BUILDING => ToTown(to),
        _ => Reject,
    };

    [From(E_ARENA_MANAGE_TEAMS)]
    private static Outcome Teams(TTransition to) => to.mTo switch
    {
        E_ARENA => Enter(to),
        E_ARENA_SELECT => ToScreen(to, "CharacterSelectionPVP", to.mParam1),
        E_ARENA_SET_DEFENSE => ToPopup(to, "PVPSetDefense", to.mParam1),
        E_CITY_BUILDING => ToTown(to),
        _ => Reject,
    };

    [From(E_ARENA_SET_DEFENSE)]
    private static Outcome Defence(TTransition to) => to.mTo switch
    {
        E_ARENA_MANAGE_TEAMS => Back(to).Then<ScreenPVPManageTeam>("PVPManageTeam", static teams => teams.refreshTeams()),
        E_CHARACTER_DETAIL => ToCharacterDetail(to),
        E_CITY_BUILDING => ToTown(to),
        _ => Reject,
    };

    [From(E_ARENA_SELECT)]
    private static Outcome Selection(TTransition to) => to.mTo switch
    {
        E_ARENA when IsSet(to.mParam1) => Enter(to).Then<ScreenPVPMain>(Hall, static hall => hall.openLog()),
        E_ARENA => Enter(to),
        E_ARENA_MANAGE_TEAMS => ToScreen(to, "PVPManageTeam"),
        E_PLAYING => ToBattle(to),
        E_CHARACTER_DETAIL => ToCharacterDetail(to),
        E_CITY_BUILDING => ToTown(to),
        _ => Reject,
    };

    [From(E_ARENA_GET_REWARD)]
    private static Outcome SeasonEnd(TTransition to) => to.mTo switch
    {
        E_ARENA => Enter(to),
        E_CITY_BUILDING => ToTown(to),
        _ => Reject,
    };

    [From(E_ARENA_LEAGUES_INFO, E_ARENA_LEAGUES_REWARDS_INFO)]
    private static Outcome Leagues(TTransition to) => to.mTo switch
    {
        E_ARENA => Enter(to),
        E_CITY_BUILDING => ToTown(to),
        _ => Reject,
    };

    [From(E_ARENA_MILESTONES)]
    private static Outcome Milestones(TTransition to) => to.mTo switch
    {
        E_ARENA_MILESTONES_LEAGUES => ToPopup(to, "PVPVictoryStreaksMilestonesLeaguesInfoRewards"),
        E_ARENA => Enter(to),
        E_CITY_BUILDING => ToTown(to),
        _ => Reject,
    };

    [From(E_ARENA_MILESTONES_LEAGUES)]
    private static Outcome MilestonesOfLeagues(TTransition to) => to.mTo switch
    {
        E_ARENA_MILESTONES => Back(to),
        E_CITY_BUILDING => ToTown(to),
        _ => Reject,
    };

    /// <summary>It may have stayed open while its teams or leagues were looked at.</summary>
    private static Outcome Enter(TTransition to) => ToScreen(to, Hall).Then<ScreenPVPMain>(Hall, static hall => hall.refreshInfo());

    private static Outcome ToBattle(TTransition to)
    {
        TrackingStatesManager.Instance.startBattle();
        return Timed(TrackingStatesManager.eGameState.Town, TrackingStatesManager.eGameState.Battle, () => ToScreen(to, "ScenarioLoader"))
            .Then<ScreenScenarioLoader>("ScenarioLoader", loader =>
            {
                TrackingStatesManager.Instance.startLoadingBattle();
                loader.loadScenarioPVP(to.mParam1.Split(','), autoBattle: IsSet(to.mParam2), revenge: IsSet(to.mParam3));
                CanDim = false;
            });
    }

    [Shortcut("arena", "TID_SHORTCUT_ARENA")]
    private static Destination? ToArena(string parameter) => ToHall("");

    internal static Destination? ToHall(string page) =>
        AvatarManager.Instance.isBuildingObtained(CityBuildingManager.eBuildingType.arena) ? new(E_ARENA, Hall, page) : null;
}
