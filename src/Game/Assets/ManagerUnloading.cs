using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Assets;

/// <summary>Puts a loading screen before the way out of a battle, so that its place is given up behind it.</summary>
public sealed class ManagerUnloading : Component
{
    private const float SECONDS_TO_UNLOAD = 3;
    private const float SECONDS_TO_LET_GO = 2;
    private const float SECONDS_TO_UNLOAD_SHORT = 0.1f;

    private Routine? running;

    public static ManagerUnloading getThis() => GameContext.Manager<ManagerUnloading>("UnloadingManager");

    /// <summary>Does nothing while another change is under way.</summary>
    /// <param name="isShort">For the way into the next battle, which has a loading screen of its own.</param>
    public void unload(ManagerGameFlow.TTransition change, bool isShort)
    {
        if (running is { IsDone: false }) return;
        if (!ScreenManager.Instance.exists("ScenarioUnloader")) ScreenManager.Instance.open<ScreenScenarioUnloader>();
        change.mNeedsVisualTransition = change.mTo == E_PLAYING ? FadeBlocker.FADE_NONE : FadeBlocker.FADE_BASIC;
        running = Run(Unload(change, isShort ? SECONDS_TO_UNLOAD_SHORT : SECONDS_TO_UNLOAD));
    }

    private static IEnumerator<Wait?> Unload(ManagerGameFlow.TTransition change, float seconds)
    {
        var flow = ManagerGameFlow.getThis();
        if (seconds > SECONDS_TO_LET_GO)
        {
            World.Current.Assets.UnloadUnused();
            if (change.mTo == E_CITY_BUILDING) ScreenCityBuilding.Prepare();
            yield return Wait.Seconds(SECONDS_TO_LET_GO);
            ManagerMemory.Compact();
            seconds -= SECONDS_TO_LET_GO;
        }
        yield return Wait.Seconds(seconds);
        // The way on may be refused for now, and nobody else would ask again.
        while (flow.CurrentState == E_EXITING_BATTLE && !flow.changeStateFromExiting(change)) yield return null;
    }
}
