using Stonewake.Game.Ui;

namespace Stonewake.Game.Core;

/// <summary>From the start of the game flow to the splash screen: the stored language, and shaders if this device has not seen them yet.</summary>
public sealed class ManagerFirstInitialization : Component
{
    public enum eState { E_INIT, E_WAITING_SHADERS, E_WAITING_PERFORMANCE_TEST, E_FINISH }

    public static ManagerFirstInitialization getThis() => GameContext.Manager<ManagerFirstInitialization>("ManagerQualitySettings");

    public eState State { get; private set; }

    /// <summary>For the progress screen, from 0 to 1.</summary>
    public float CurrentProgress { get; private set; }

    public void startGame()
    {
        if (State != eState.E_INIT) return;
        TranslationsManager.Instance.setLanguageFromISOString(PersistenceManager.Instance.ISOLanguage, persist: true);
        if (ShadersPreloaderManager.GetShadersAreCached())
        {
            unloadUI();
            return;
        }
        State = eState.E_WAITING_SHADERS;
        ScreenManager.Instance.enqueue("PerformanceUI", "", UIManager.eUILayer.E_FRONT_UI);
        ShadersPreloaderManager.SharedInstance.Initialise(progress => CurrentProgress = progress, unloadUI);
    }

    /// <summary>Hands over to the splash screen and the login.</summary>
    public void unloadUI()
    {
        ScreenManager.Instance.close("PerformanceUI");
        ScreenManager.Instance.enqueue("Splash", "", UIManager.eUILayer.E_NORMAL_UI);
        ManagerLogin.getThis().init();
        State = eState.E_FINISH;
        ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_SPLASH);
    }
}
