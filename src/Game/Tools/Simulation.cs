using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tools;

/// <summary>The way into a battle that a developer has put together, and out of it.</summary>
public static class Simulation
{
    /// <summary>Whatever is open makes room. Only the stage of another such battle stays: the next one may need it.</summary>
    public static ScreenScenarioLoader Enter()
    {
        if (Scene.Current is { Mode: TrialMode }) ScreenManager.Instance.leaveOnly("UI");
        else ScreenManager.Instance.closeAll();
        PopupManager.Instance.closeAll(UIManager.eUILayer.E_NORMAL_UI);
        World.Current.Clock.TimeScale = 1;
        ManagerGameFlow.getThis().CurrentState = E_PLAYING;
        return ScreenManager.Instance.open<ScreenScenarioLoader>();
    }

    /// <summary>From such a battle back to the town. False if the game is on its way to somewhere else.</summary>
    public static bool Leave()
    {
        if (Scene.Current is not { Mode: TrialMode }) return true;
        var flow = ManagerGameFlow.getThis();
        if (!flow.CanChangeState) return false;
        if (flow.CurrentState == E_PLAYING) flow.CurrentState = E_VICTORY;
        return flow.changeState(E_CITY_BUILDING);
    }
}
