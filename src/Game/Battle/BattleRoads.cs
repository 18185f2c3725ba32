using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;
using static Stonewake.Game.Tracking.TrackingStatesManager;

namespace Stonewake.Game.Battle;

/// <summary>The ways into a battle and out of it, which many places share.</summary>
internal static class BattleRoads
{
    /// <summary>Behind the loading screen. Its parameters are those of <see cref="playLevel"/>; for raids, those of <see cref="playRaidsLevel"/>.</summary>
    public static Outcome Begin(TTransition to)
    {
        TrackingStatesManager.Instance.startBattle();
        return Timed(TrackingStatesManager.eGameState.Map, TrackingStatesManager.eGameState.Battle, () => ToScreen(to, "ScenarioLoader"))
            .Then<ScreenScenarioLoader>("ScenarioLoader", loader => Load(loader, to)).Then(static () => CanDim = false);
    }

    /// <summary>From a battle that is over into the next one, which may be the same again.</summary>
    public static Outcome Again(TTransition to)
    {
        if (Scene.Current is not { } battle) return Begin(to);
        ManagerUnloading.getThis().unload(new TTransition(E_PLAYING, to.Parameters), isShort: true);
        TrackingStatesManager.Instance.DungeonSource = SourceOf(battle, to);
        battle.CurrentScenario?.restartUnchartedObjects();
        World.Current.Clock.TimeScale = 1;
        return CommitQuietlyTo(E_EXITING_BATTLE);
    }

    /// <summary>The battle is given up behind a loading screen, which leads on to the wanted place.</summary>
    /// <param name="parameters">What the wanted place is told.</param>
    public static Outcome Leave(TTransition to, params ReadOnlySpan<string> parameters)
    {
        ManagerUnloading.getThis().unload(new TTransition(to.mTo, parameters), isShort: false);
        foreach (var screen in (ReadOnlySpan<string>)["WaveIntro", "WaveOuttro", "UI"]) ScreenManager.Instance.close(screen);
        World.Current.Clock.TimeScale = 1;
        TrackingStatesManager.Instance.MapSource = eMapSource.Dungeon;
        return CommitTo(E_EXITING_BATTLE).Then(static () => CanDim = true);
    }

    /// <summary>The choice of a team. A battle whose result led there is given up first.</summary>
    public static Outcome ToTeam(TTransition to) => Scene.Current is null ? Steps.ToTeam(to) : ToTeam(to, to.mParam3, to.mParam4);

    /// <param name="more">What else the choice is told.</param>
    public static Outcome ToTeam(TTransition to, string allyAvatar, string enemyAvatar, string more = "")
    {
        TrackingStatesManager.Instance.DungeonSource = SourceOf(Scene.Current, to);
        return Leave(to, $"levelSku:{to.mParam1};difficultyLevelSku:{to.mParam2};allyAvatar:{allyAvatar};enemyAvatar:{enemyAvatar}{more}");
    }

    /// <summary>How the running battle ends.</summary>
    public static void Record(eBattleResult result) =>
        TrackingStatesManager.Instance.SendEndBattleEvents(result, Scene.Current?.Mode.TrackedAs ?? eBattleType.E_CLASSIC);

    public static eDungeonSource SourceOf(Scene? battle, TTransition to) =>
        battle?.DifficultyLevelSku == to.mParam2 ? eDungeonSource.Replay : eDungeonSource.Dungeon;

    private static void Load(ScreenScenarioLoader loader, TTransition to)
    {
        TrackingStatesManager.Instance.startLoadingBattle();
        var isSet = IsSet(to.mParam5);
        if (RaidsManager.Instance.existsLevel(to.mParam1))
        {
            RaidsManager.Instance.resetRaidBattleStats();
            loader.loadScenarioRaids(to.mParam1, to.mParam2, to.mParam3, isSet ? to.mParam4.Split(',') : TeamsManager.Instance.getValidIDs(), safeMode: isSet);
        }
        else loader.loadScenario(to.mParam1, to.mParam2, TeamsManager.Instance.getValidIDs(), enemyAvatar: isSet);
    }
}
