using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Core;

/// <summary>Starts the game in the main scene and gives the managers their turn in every frame.</summary>
public sealed class GameLoop : Component
{
    private bool mHasPassedSplashScreen;

    public static GameLoop? getThis() => ObjectSearch.FindAny<GameLoop>();

    public static void makeObjectPersistent(SceneObject? thing)
    {
        if (thing.Exists()) World.Current.Scenes.Keep(thing);
    }

    protected override void OnCreated()
    {
        var quality = QualitySettingsManager.SharedInstance;
        quality.ConfigureAntiAlias();
        quality.ConfigureFrameRate();
        quality.ConfigureQualitySettingsLevel();
        quality.ConfigureScreenFXs();
        ContentManager.InitDefinitions();
        GameContentManager.Instance.preloadContent();
        TimeUtils.Instance.setInitialMilliseconds();
        World.Current.Clock.TimeScale = 1;
        World.Current.Window.IsFullScreen = PersistenceManager.Instance.FullScreen;
        World.Current.Clock.FixedStep = 0.005f;
        makeObjectPersistent(Owner);
        makeObjectPersistent(ObjectSearch.Find("Scene Cameras"));
        ServerManager.SharedInstance.Initialise(MakeServerConfig());
        StartManagers();
        World.Current.Loop.Rest += NotificationsManager.SharedInstance.update;
        Owner.Add<FPS>();
        if (LaunchSettings.Current.HasTools) Owner.Add<ToolsKeeper>();
    }

    protected override void OnFrame()
    {
        // A key of the window switches it too.
        if (World.Current.Window.IsFullScreen is var full && full != PersistenceManager.Instance.FullScreen) PersistenceManager.Instance.FullScreen = full;
        ManagerMemory.getThis().Update();
        GameAudioManager.SharedInstance.Update();
        DefinitionsManager.SharedInstance.Update();
        var splash = ScreenManager.Instance.exists("Splash");
        mHasPassedSplashScreen |= splash;
        TowerOfEternityManager.Instance.update();
        PopupManager.Instance.update();
        TooltipManager.Instance.update();
        GameNotificationsManager.Instance.update();
        TrackingStatesManager.Instance.update();
        LogCallbackHandler.Instance.update();
        KeptGameManager.Instance.update();
        CurrenciesManager.Instance.update();

        // These work only after somebody has used them once.
        if (Exists<LimitationsManager>()) LimitationsManager.Instance.update();
        if (Exists<SpecialDungeonManager>()) SpecialDungeonManager.Instance.update();
        if (Exists<RaidsManager>()) RaidsManager.Instance.update();
        if (Exists<SkinsManager>()) SkinsManager.Instance.update();
        if (Exists<ExclusiveStonesManager>()) ExclusiveStonesManager.Instance.update();
        if (mHasPassedSplashScreen && !splash)
        {
            MissionsManager.Instance.update();
            PVPManager.Instance.update();
        }
        if (GlobalConfiguration.TUTORIAL_ENABLED && Exists<TutorialManager>()) TutorialManager.Instance.Update();
    }

    protected override void OnPaused(bool paused)
    {
        if (paused) GameNotificationsManager.Instance.toBackground();
    }

    protected override void OnDestroyed() => World.Current.Loop.Rest -= NotificationsManager.SharedInstance.update;

    private static bool Exists<T>() where T : class, new() => SingletonManager.Instance.isManagerAdded<T>();

    private static ServerConfig MakeServerConfig()
    {
        var launch = LaunchSettings.Current;
        var config = new ServerConfig
        {
            m_bIsNewVersionRestrictive = false,
            m_strClientPlatformBuild = "android",
            m_strApplicationParole = launch.ApplicationSecret,
            m_strExternalFilesParole = launch.ContentArchivePassword,
        };
        if (ZephraSettings.Current is { } settings)
        {
            FontSet.Current.RefusesUnknown = settings.m_bFilterEmojisFromKeyboard;
            var environment = (int)settings.m_iBuildEnvironmentSelected;
            config.m_strServerURL = settings.m_strLocalServerURL.ElementAtOrDefault(environment) ?? config.m_strServerURL;
            config.m_strServerPort = settings.m_strLocalServerPort.ElementAtOrDefault(environment) ?? config.m_strServerPort;
            config.m_strServerDomain = settings.m_strLocalServerDomain.ElementAtOrDefault(environment) ?? config.m_strServerDomain;
            config.m_eBuildEnvironment = settings.m_iBuildEnvironmentSelected;
            config.m_strClientVersion = settings.GetClientBuildVersion();
            config.m_strProfileServiceURL = settings.m_strProfileServiceURL;
            config.m_kEligibleCountries = Array.ConvertAll(settings.m_kDangerousCountries, static country => country.ToLowerInvariant());
            config.m_bIsNewVersionRestrictive = settings.m_iBuildEnvironmentSelected > ZephraConstants.eBuildEnvironments.BUILD_DEV;
        }
        if (launch.ServerPort is { } port)
        {
            config.m_strServerPort = port.ToString(CultureInfo.InvariantCulture);
            // On a machine with much to do it may be slow. It is never away.
            config.m_iConnectTimeOut = config.m_iReadTimeOut = 60_000;
        }
        return config;
    }

    /// <summary>Their first steps run in this order.</summary>
    private static void StartManagers()
    {
        ManagerChat.getThis();
        ManagerGameFlow.getThis();
        ManagerQuests.getThis();
        ManagerBack.getThis();
        LazyObjectLoader.getThis();
        ManagerFirstInitialization.getThis();
        ManagerUnloading.getThis();
        ManagerKeepSessionActive.getThis();
        ManagerBattleLogCache.getThis();
        ManagerEvents.getThis();
        ManagerLogin.getThis();
        RandomCombatGenerator.getThis();
        ManagerLiveEvents.getThis();
        ManagerGuilds.getThis();
    }
}
