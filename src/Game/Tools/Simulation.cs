using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tools;

/// <summary>The way into a battle that a developer has put together, and out of it.</summary>
public static class Simulation
{
    /// <summary>Whatever is open makes room, a running battle too. From here on the game is in a battle.</summary>
    public static ScreenScenarioLoader Enter()
    {
        ScreenManager.Instance.closeAll();
        PopupManager.Instance.closeAll(UIManager.eUILayer.E_NORMAL_UI);
        World.Current.Clock.TimeScale = 1;
        ManagerGameFlow.getThis().CurrentState = E_PLAYING;
        return ScreenManager.Instance.open<ScreenScenarioLoader>();
    }

    /// <summary>Back to the town, if the game is still there.</summary>
    public static void Leave()
    {
        if (Scene.Current is not { Mode: TrialMode }) return;
        var flow = ManagerGameFlow.getThis();
        if (flow.CurrentState == E_PLAYING) flow.CurrentState = E_VICTORY;
        flow.changeState(E_CITY_BUILDING);
    }
}
