using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;
using static Stonewake.Game.Tracking.TrackingStatesManager;
using Places = Stonewake.Game.Tracking.TrackingStatesManager.eGameState;

namespace Stonewake.Game.Battle;

/// <summary>A running battle, what lies over it, and its end.</summary>
internal static class BattleTransitions
{
    [From(E_PLAYING)]
    private static Outcome Playing(TTransition to) => to.mTo switch
    {
        E_VICTORY => End(to, isVictory: true),
        // A raid may end while its battle stands still for a picture.
        E_FAILURE => End(to, isVictory: false).Then(static () => PopupManager.Instance.close("BattlePhoto")),
        E_FAILURE_NAV => ToPopup(to, "DefeatNavNew", to.mParam1 + ":defeat").Then(static () => Over(eBattleResult.Lost)),
        E_SETTINGS => ToPopup(to, "SettingsBattle"),
        E_HEROIC_AFFECTATIONS => ToPopup(to, "HeroicAffectations", $"{to.mParam1};{to.mParam2};{Here}"),
        E_BATTLE_ENEMIES_WAVE_INFO => ToPopup(to, "BattleEnemies", to.mParam1),
        E_NEW_CHAT => ToScreen(to, "Chat", "E_BATTLE"),
        E_PHOTO_MODE_PREVIEW => ToPopup(to, "PhotoPreview", "E_FROM_BATTLE_UI"),
        E_RAID_REWARDS_INFO => ToRaidRewards(to),
        _ => Reject,
    };

    [From(E_SETTINGS)]
    private static Outcome Settings(TTransition to) => to.mTo switch
    {
        E_PLAYING => Back(to),
        E_MAP_DETAIL or E_CITY_BUILDING or E_ARENA or E_GUILDS_MAIN => AskToLeave($"{to.mParam1},{to.mTo}"),
        E_SD_MAP_DETAIL => AskToLeave($"{to.mParam1},{to.mTo},{to.mParam2}"),
        // The battle may end while the question is open.
        E_VICTORY => End(to, isVictory: true).Then(CloseSettings),
        E_FAILURE => End(to, isVictory: false).Then(CloseSettings),
        _ => Reject,
    };

    [From(E_EXIT_BATTLE)]
    private static Outcome Exit(TTransition to) => to.mTo switch
    {
        E_PLAYING => Back(to),
        E_MAP_DETAIL or E_CITY_BUILDING => GiveUp(to, to.mParam1),
        E_SD_MAP_DETAIL => GiveUp(to, to.mParam1, to.mParam2),
        E_ARENA or E_ARENA_MANAGE_TEAMS => GiveUp(to),
        E_GUILDS_MAIN => GiveUp(to, "E_RAIDS"),
        _ => Reject,
    };

    /// <summary>The loading screen leads on. Where the wanted place can't be shown the player comes to the town: he must never stay here.</summary>
    [From(E_EXITING_BATTLE)]
    private static Outcome Exiting(TTransition to)
    {
        var outcome = to.mTo switch
        {
            E_PLAYING => Replay(to),
            E_MAP_DETAIL => Arrive(Places.Map, to, "MapDetail", to.mParam1),
            E_SD_MAP_DETAIL => Arrive(Places.Map, to, to.mParam2, to.mParam1),
            E_MAP => Arrive(Places.Map, to, "Map"),
            E_TEAM_SELECTION => Arrive(Places.Map, to, "CharacterSelection", to.mParam1),
            E_BUBBLES_TASKS => Arrive(Places.Town, to, "BubbleTask"),
            E_ARENA => Arrive(Places.Town, to, "PVPMain"),
            E_ARENA_MANAGE_TEAMS => ToScreen(to, "PVPManageTeam", to.mParam1),
            E_GOD_ALTAR => Arrive(Places.Town, to, "GodAltar", to.mParam1),
            E_CHARACTER_MANAGEMENT_RUNES => Arrive(Places.Town, to, "CharacterRunes", to.mParam1),
            E_CHARACTER_MANAGEMENT => Arrive(Places.Town, to, "CharacterManagement", to.mParam1),
            E_GUILDS_MAIN => Arrive(Places.Town, to, "Guilds", to.mParam1),
            _ => Reject,
        };
        if (outcome.Kind == eKind.E_REJECT) outcome = Arrive(Places.Town, new TTransition(E_CITY_BUILDING), "CityBuilding");
        return outcome.Then(static () => ScreenManager.Instance.close("ScenarioUnloader"));
    }

    internal static Outcome ToRaidRewards(TTransition to) =>
        ToPopup(to, "GuildRaidRewardIngame", FormattableString.Invariant($"{to.mParam1};{RaidsManager.Instance.TotalDamageDealt};{to.mParam2}"));

    private static Outcome Arrive(Places place, TTransition to, string screen, string parameters = "") =>
        Timed(Places.Battle, place, () => ToScreen(to, screen, parameters))
            .Then(() =>
            {
                if (ScreenManager.Instance.get(screen).Exists(out var open))
                    ScreenMusic.Instance.LeaveBattle(open.Get<IScreen>()!, place == Places.Map ? "Map" : "Audio");
            });

    private static Outcome Replay(TTransition to)
    {
        TeamsManager.Instance.loadTeamByDifficultyLevelSku(to.mParam2, TeamsManager.eTeam.E_SAVE_PREVIOUS_TEAM);
        return BattleRoads.Begin(to);
    }

    private static Outcome End(TTransition to, bool isVictory)
    {
        if (Scene.Current is not { } battle) return Reject;
        var result = battle.Mode.Result(battle, isVictory, to.mParam1);
        return ToPopup(result.State, result.Name, result.Parameters).Then(() => Over(isVictory ? eBattleResult.Victory : eBattleResult.Lost));
    }

    private static void Over(eBattleResult result)
    {
        BattleRoads.Record(result);
        CanDim = true;
    }

    private static Outcome AskToLeave(string parameters) => ToPopup(E_EXIT_BATTLE, "DialogConfirmBattleExit", parameters);

    private static Outcome GiveUp(TTransition to, params ReadOnlySpan<string> parameters)
    {
        BattleRoads.Record(eBattleResult.Abandoned);
        return BattleRoads.Leave(to, parameters);
    }

    private static void CloseSettings()
    {
        PhotoModeManager.SetPhotoPausedMode(false);
        PopupManager.Instance.close("SettingsBattle");
    }
}
