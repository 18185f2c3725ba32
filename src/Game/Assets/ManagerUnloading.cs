namespace Stonewake.Game.Assets;

/// <summary>Puts a loading screen before a heavy change of state, so that the old scene is given up behind it.</summary>
public sealed class ManagerUnloading : Component
{
    private const float SECONDS_TO_UNLOAD = 3;
    private const float SECONDS_TO_UNLOAD_SHORT = 0.1f;

    private Routine? running;

    public static ManagerUnloading getThis() => GameContext.Manager<ManagerUnloading>("UnloadingManager");

    /// <summary>Does nothing while another change is under way.</summary>
    /// <param name="change">Has the game flow enter the new state.</param>
    /// <param name="isShort">For the way into a battle, which has a loading screen of its own.</param>
    public void unload(Action change, bool isShort)
    {
        if (running is { IsDone: false }) return;
        if (!ScreenManager.Instance.exists("ScenarioUnloader")) ScreenManager.Instance.enqueue("ScenarioUnloader", "", UIManager.eUILayer.E_NORMAL_UI);
        running = Run(Unload(change, isShort ? SECONDS_TO_UNLOAD_SHORT : SECONDS_TO_UNLOAD));
    }

    private static IEnumerator<Wait?> Unload(Action change, float seconds)
    {
        yield return Wait.Seconds(seconds);
        change();
    }
}
