namespace Stonewake.Game.Core;

/// <summary>From the start of the game flow to the splash screen: the stored language, and shaders if this device has not seen them yet.
/// It also runs the battle that rates the device, when somebody asks for it.</summary>
public sealed class ManagerFirstInitialization : Component
{
    public enum eState { E_INIT, E_WAITING_SHADERS, E_WAITING_PERFORMANCE_TEST, E_FINISH }

    private sealed class QualitySettingsListener(ManagerFirstInitialization owner) : QualitySettingsManager.QualitySettingsListenerBase
    {
        public override void onQualitySettingsRetrieved(bool needToRunPerformanceTest)
        {
            if (needToRunPerformanceTest) owner.StartBattle();
            else owner.unloadUI();
        }
    }

    private sealed class PerformanceTestListener(ManagerFirstInitialization owner) : PerformanceTestManager.PerformanceTestListenerBase
    {
        public override void onUpdateProgress(float progress) => owner.CurrentProgress = progress;
        public override void onPerformanceTestFinished() => owner.unloadUI();
    }

    private (float Music, float Effects)? volumes;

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
        __loadUI();
        ShadersPreloaderManager.SharedInstance.Initialise(progress => CurrentProgress = progress, unloadUI);
    }

    /// <summary>Takes over what the server knows of such devices, or lets a battle find it out.</summary>
    public void initPerformanceTest()
    {
        State = eState.E_WAITING_PERFORMANCE_TEST;
        CurrentProgress = 0;
        __loadUI();
        QualitySettingsManager.SharedInstance.SetListener(new QualitySettingsListener(this));
        QualitySettingsManager.SharedInstance.RetrieveQualitySettingsFromServer();
    }

    /// <summary>Hands over to the splash screen and the login.</summary>
    public void unloadUI()
    {
        if (volumes is { } kept)
        {
            ScreenManager.Instance.close("UI");
            World.Current.Clock.TimeScale = 1;
            (GameAudioManager.SharedInstance.globalMusicVolume, GameAudioManager.SharedInstance.globalSfxVolume) = kept;
            volumes = null;
        }
        ScreenManager.Instance.close("PerformanceUI");
        State = eState.E_FINISH;
        // From the middle of the game only a new login leads back.
        if (GameSessionManager.SharedInstance.IsLogged())
        {
            PersistenceManager.Instance.ShowOOS = false;
            GameSessionManager.SharedInstance.LogOutFromServer(false, false);
            return;
        }
        UIManager.Instance.moveElementDownInLayer(ScreenManager.Instance.open<ScreenSplash>().Owner, UIManager.eUILayer.E_NORMAL_UI, toBottom: false);
        ManagerLogin.getThis().init();
        ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_SPLASH);
    }

    private static void __loadUI() => ScreenManager.Instance.open<ScreenPerformanceUI>(layer: UIManager.eUILayer.E_FRONT_UI);

    /// <summary>Without a sound, behind the progress screen.</summary>
    private void StartBattle()
    {
        var audio = GameAudioManager.SharedInstance;
        volumes = (audio.globalMusicVolume, audio.globalSfxVolume);
        audio.globalMusicVolume = audio.globalSfxVolume = 0;
        ScreenManager.Instance.open<ScreenUI>()
            .loadLevel("level_performance_test", "difficulty_level_performance_test", null, enemyAvatar: true, performanceTest: true);
        PerformanceTestManager.SetListener(new PerformanceTestListener(this));
    }
}
