using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;
using static Stonewake.Game.Tracking.TrackingStatesManager;
using Places = Stonewake.Game.Tracking.TrackingStatesManager.eGameState;

namespace Stonewake.Game.Battle;

/// <summary>After a battle: what was won, another try, or the way out.</summary>
internal static class ResultTransitions
{
    [From(E_VICTORY)]
    private static Outcome Victory(TTransition to) => to.mTo switch
    {
        E_NEW_CREATURE => ToNewCreature(to),
        E_NEW_RUNE => ToPopup(to, "NewRune", $"{Here};{to.mParam1}"),
        E_AVATAR_LEVEL_UP => ToPopup(to, "AvatarLevelUp", to.mParam1),
        E_RUNE_SOLD => ToRuneLimit(to, "E_RUNE_SOLD", to.mParam1),
        E_PVP_VICTORY_STREAK_LOOT => ToPopup(to, "PVPVictoryStreaksLoot", to.mParam1),
        E_RAID_REWARDS_INFO => BattleTransitions.ToRaidRewards(to),
        E_BATTLE_CONFIRMATION or E_BATTLE_SD_CONFIRMATION => ToRuneLimit(to, Here, to.mParam1, to.mParam2, to.mParam3),
        E_INBOX => ToPopup(to, "Inbox", Here),
        E_PLAYING => BattleRoads.Again(to),
        E_ARENA or E_ARENA_MANAGE_TEAMS or E_CITY_BUILDING or E_GUILDS_MAIN => BattleRoads.Leave(to),
        E_BUBBLES_TASKS or E_MAP or E_MAP_DETAIL => BattleRoads.Leave(to, to.mParam1),
        E_SD_MAP_DETAIL => BattleRoads.Leave(to, to.mParam1, to.mParam2),
        E_TEAM_SELECTION => BattleRoads.ToTeam(to, to.mParam3, to.mParam4, ";teamType:" + to.mParam5),
        _ => Reject,
    };

    [From(E_NEW_CREATURE)]
    private static Outcome Newcomer(TTransition to) => to.mTo switch
    {
        E_VICTORY or E_BATTLE_PASS => Back(to),
        E_SHOP => getThis().ToShop(to),
        _ => Reject,
    };

    [From(E_NEW_RUNE)]
    private static Outcome Rune(TTransition to) => to.mTo is E_VICTORY or E_GUILDS_MAIN or E_SD_MAP_DETAIL ? Back(to) : Reject;

    [From(E_RUNE_SOLD, E_PVP_VICTORY_STREAK_LOOT)]
    private static Outcome Notice(TTransition to) => to.mTo is E_VICTORY ? Back(to) : Reject;

    [From(E_FAILURE)]
    private static Outcome Defeat(TTransition to) => to.mTo switch
    {
        E_FAILURE_NAV => ToPopup(to, "DefeatNavNew", to.mParam1 + ":defeat"),
        E_PLAYING => Retry(to),
        E_ARENA or E_ARENA_MANAGE_TEAMS or E_CITY_BUILDING or E_BUBBLES_TASKS or E_GUILDS_MAIN => BattleRoads.Leave(to),
        E_TEAM_SELECTION => BattleRoads.ToTeam(to, to.mParam4, to.mParam5, ";isRaid:true;raidId:" + to.mParam3),
        E_RAID_REWARDS_INFO => BattleTransitions.ToRaidRewards(to),
        _ => Reject,
    };

    [From(E_FAILURE_NAV)]
    private static Outcome AfterDefeat(TTransition to) => to.mTo switch
    {
        E_AVATAR_LEVEL_UP => ToPopup(to, "AvatarLevelUp", to.mParam1),
        E_TEAM_SELECTION => BattleRoads.ToTeam(to),
        E_MAP_DETAIL or E_CITY_BUILDING or E_BUBBLES_TASKS => BattleRoads.Leave(to, to.mParam1),
        E_SD_MAP_DETAIL => BattleRoads.Leave(to, to.mParam1, to.mParam2),
        E_FAILURE_ADVICE => ToPopup(to, "DefeatAdvice" + to.mParam1),
        E_MAP => BattleRoads.Leave(to, to.mParam1),
        E_BATTLE_CONFIRMATION or E_BATTLE_SD_CONFIRMATION => ToRuneLimit(to, Here, to.mParam1, to.mParam2, to.mParam3),
        E_PLAYING => BattleRoads.Again(to) with { Kind = eKind.E_COMMIT },
        E_INBOX => ToPopup(to, "Inbox", Here),
        _ => Reject,
    };

    [From(E_FAILURE_ADVICE)]
    private static Outcome Advice(TTransition to) => to.mTo switch
    {
        E_FAILURE_NAV => Back(to),
        E_GOD_ALTAR or E_CHARACTER_MANAGEMENT_RUNES => FollowAdvice(to, to.mParam1),
        E_CHARACTER_MANAGEMENT => FollowAdvice(to, ""),
        _ => Reject,
    };

    [From(E_RAID_REWARDS_INFO)]
    private static Outcome RaidRewards(TTransition to) =>
        to.mTo is E_PLAYING || to.mTo is E_FAILURE or E_VICTORY && HasRaidResult
            ? Back(to).Then(static () => PopupManager.Instance.close("GuildRaidRewardIngame"))
            : Reject;

    /// <summary>A battle that ends behind its ladder of rewards asks again when the player has closed that.</summary>
    private static bool HasRaidResult => PopupManager.Instance.exists("VictoryRaid") || PopupManager.Instance.exists("DefeatRaid");

    private static Outcome ToNewCreature(TTransition to) => ToScreen(to, "NewCreature", to.mParam1 + ",E_VICTORY_POPUP")
        .Then(() => TrackingStatesManager.Instance.TrackStwkMonster(to.mParam1.Split(',')[0], eNewCreature.New_Reward, ""));

    /// <summary>The same wave, on the same stage.</summary>
    private static Outcome Retry(TTransition to)
    {
        if (Scene.Current is not { } battle) return Reject;
        TrackingStatesManager.Instance.DungeonSource = eDungeonSource.Replay;
        TrackingStatesManager.Instance.startBattle();
        return Timed(Places.Battle, Places.Battle, () => Back(to)).Then(() =>
        {
            battle.restartCurrentWave();
            World.Current.Clock.TimeScale = 1;
            CanDim = false;
        });
    }

    /// <summary>The results have no business in another place.</summary>
    private static Outcome FollowAdvice(TTransition to, string parameter) =>
        BattleRoads.Leave(to, parameter).Then(ClosePopups);
}
