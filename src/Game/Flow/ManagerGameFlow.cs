using static Stonewake.Game.Flow.ManagerGameFlow.eInternalState;

namespace Stonewake.Game.Flow;

/// <summary>Leads the player through the game and speaks for it to the server.</summary>
public sealed partial class ManagerGameFlow : Component
{
    public static ManagerGameFlow getThis() => GameContext.Manager<ManagerGameFlow>("GameFlowManager");

    /// <summary>Ends the program after this frame.</summary>
    public static void ExitApp() => DeviceUtilsManager.SharedInstance.ExitGame();

    protected override void OnCreated()
    {
        GameSessionManager.SharedInstance.SetListener(new GameSessionDelegate(this));
        ListenToContent();
    }

    protected override void OnFrame()
    {
        __updateConnection();
        if (mTransition is { } request)
        {
            if (mInternalState == E_CHANGING) __updateChanging(request);
            else if (mInternalState == E_TRANSITION_LOADING) __pollTransitionLoaded(request);
        }
        if (CurrentState == eGameState.E_INIT) startGame();
        if (CurrentState == eGameState.E_CITY_BUILDING_SETTINGS_HLPX && !HLPXManager.SharedInstance.IsViewOpened) changeState(eGameState.E_CITY_BUILDING_SETTINGS);
        __updateActions();
        __updateLoginStatus();
    }

    private void startGame()
    {
        QualitySettingsManager.SharedInstance.ConfigureFrameRate();
        ManagerFirstInitialization.getThis().startGame();
        changeState(eGameState.E_PREPARING_RESOURCES);
    }
}
