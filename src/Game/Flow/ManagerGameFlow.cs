namespace Stonewake.Game.Flow;

/// <summary>Leads the player through the game and speaks for it to the server.</summary>
public sealed partial class ManagerGameFlow : Component
{
    public static ManagerGameFlow getThis() => GameContext.Manager<ManagerGameFlow>("GameFlowManager");

    /// <summary>Ends the program after this frame.</summary>
    public static void ExitApp() => World.Current.Window.Close();

    protected override void OnCreated()
    {
        GameSessionManager.SharedInstance.SetListener(new GameSessionDelegate(this));
        ListenToContent();
    }

    protected override void OnFrame()
    {
        __updateConnection();
        if (CurrentState == eGameState.E_INIT) startGame();
        __updateActions();
        __updateLoginStatus();
    }

    private void startGame()
    {
        changeState(eGameState.E_PREPARING_RESOURCES);
        ManagerFirstInitialization.getThis().startGame();
    }
}
