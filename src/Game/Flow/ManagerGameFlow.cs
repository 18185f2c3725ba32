namespace Stonewake.Game.Flow;

/// <summary>Leads the player through the game and speaks for it to the server.</summary>
public sealed partial class ManagerGameFlow : Component
{
    public static ManagerGameFlow getThis() => GameContext.Manager<ManagerGameFlow>("GameFlowManager");

    protected override void OnFrame()
    {
        if (CurrentState == eGameState.E_INIT) startGame();
        __updateActions();
    }

    private void startGame()
    {
        changeState(eGameState.E_PREPARING_RESOURCES);
        ManagerFirstInitialization.getThis().startGame();
    }
}
