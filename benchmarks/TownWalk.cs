using System.Diagnostics;
using Stonewake.Engine.Desktop;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Input;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Benchmarks;

/// <summary>The player who leaves the town and comes back.</summary>
internal sealed class TownWalk(DesktopHost host, HastyClock clock)
{
    private const int MostSteps = 12;

    /// <summary>Battles are watched that many times faster: their pictures and creatures are the same.</summary>
    private const double Haste = 10;

    /// <summary>One picture of so many is drawn meanwhile, which shows as much of a hasty battle as a player sees.</summary>
    private const int Drawn = 3;

    /// <summary>Nothing takes longer, not even a battle on a busy machine.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(3);

    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();

    private static string Where => GameLoop.getThis().Exists() ? Flow.CurrentState.ToString() : "the game has not begun";

    /// <summary>The longest frame until then, in milliseconds.</summary>
    public double Until(Func<bool> isReached)
    {
        var (worst, begun) = (0.0, Stopwatch.GetTimestamp());
        do
        {
            var start = Stopwatch.GetTimestamp();
            if (Stopwatch.GetElapsedTime(begun, start) > Patience) throw new TimeoutException($"Nothing goes on: {Where}.");
            host.World.Loop.RunFrame();
            worst = Math.Max(worst, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        while (!isReached());
        return worst;
    }

    public double Open(ManagerGameFlow.eGameState place, params string[] parameters) =>
        Flow.changeState(place, null, parameters) ? Until(IsStill) : throw new InvalidOperationException($"{place} does not open.");

    /// <summary>As players leave: everything that lies over the town is closed.</summary>
    public void Return()
    {
        for (var steps = 0; Flow.CurrentState != E_CITY_BUILDING; steps++)
        {
            if (steps == MostSteps) throw new InvalidOperationException($"Nothing leads back from {Flow.CurrentState}.");
            var isOver = Flow.CurrentState is E_VICTORY or E_FAILURE or E_FAILURE_NAV && Flow.changeState(E_CITY_BUILDING, static () => PopupManager.Instance.closeAll());
            if (!isOver) Press(Key.Back);
            Until(() => IsStill() && (!isOver || Flow.CurrentState == E_CITY_BUILDING));
        }
    }

    /// <summary>The way through the map, a battle that the creatures fight by themselves, and back.</summary>
    public void Fight(DungeonContent.TLevel level)
    {
        var difficulty = level.DifficultyLevels[0];
        PersistenceManager.Instance.SpeedSelected = 3;
        Open(E_MAP);
        Flow.changeState(E_MAP_DETAIL, static () => ScreenManager.Instance.close("Map"), level.Region);
        Until(IsStill);
        Open(E_TEAM_SELECTION, level.Sku, difficulty, bool.TrueString, bool.FalseString);
        TeamsManager.Instance.setIDsOfTeam([.. CreatureManager.Instance.SorteredObtainedSkus.Take(4)]);
        var price = RewardsParser.getRewards(LevelManager.Instance.getDifficultyLevel(difficulty)!.Price, new RewardsParser.Option_All());
        if (!price.spend(TrackingStatesManager.eWhere.Dungeon, difficulty)) throw new InvalidOperationException($"Nothing is left to pay for {difficulty}.");
        Flow.playLevel(static () => ScreenManager.Instance.close("CharacterSelection"),
            level.Sku, difficulty, "", allyAvatar: true, enemyAvatar: false, retry: false);
        Until(static () => Scene.Current is { CurrentSceneConfig: not null } && !ScreenManager.Instance.exists("ScenarioLoader"));
        clock.Haste = Haste;
        Until(() =>
        {
            if (Scene.Current is { } battle) battle.AutoMode = true;
            TouchTrunk();
            host.IsBlind = host.World.Clock.Frame % Drawn != 0;
            return Flow.CurrentState != E_PLAYING;
        });
        host.IsBlind = false;
        Until(IsStill);
        Return();
        clock.Haste = 1;
    }

    public static bool IsStill() => Flow.CanChangeState && !FadeBlocker.Instance.isFading && UIManager.Instance.UIIsLoaded;

    /// <summary>What the last enemy of a region guarded waits until it is touched.</summary>
    private void TouchTrunk()
    {
        if (Scene.Current is not { CurrentState: Scene.eGameState.E_WON_AND_WAIT_INTERACTION, mGOObject: { } trunk } || !trunk.Owner.ActiveInTree) return;
        if (trunk.Owner.GetBelow<BoxShape>() is not { } box || BattleCameraManager.SharedInstance.Eye is not { } eye) return;
        var at = eye.WorldToScreen(box.WorldBounds.Centre);
        InputState.Current.Press(new(at.X, at.Y));
        host.World.Loop.RunFrame();
        InputState.Current.Release(new(at.X, at.Y));
    }

    private void Press(Key key)
    {
        InputState.Current.PressKey(key);
        host.World.Loop.RunFrame();
        InputState.Current.ReleaseKey(key);
    }
}
