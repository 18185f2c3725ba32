namespace Stonewake.Game.Core;

/// <summary>A platform's own framework, which begins before the first of the game's managers. This system has none.</summary>
public interface INativeFramework
{
    void ZephraLib_Initialise() { }
    void EngineInitialiseStatics() { }
    void setMarketProviderAndDebug(ZephraConstants.eAndroidMarkets market, bool isDebugBuild) { }
    void EngineInterface_Initialise() { }
    void DeltaTimer_Initialise() { }

    /// <param name="onNativeEvent">Takes whatever happens on the platform's side.</param>
    void NativeEventsManager_Initialise(Action<string> onNativeEvent) { }
}

/// <summary>The object that carries the framework's managers. It exists from the first time that one of them is asked for.</summary>
public sealed class GameContext
{
    private sealed class NoFramework : INativeFramework;

    private static readonly PerWorld<INativeFramework> framework = new(static () => new NoFramework());

    private readonly SceneObject m_pGameContext = new("GameContext");
    private readonly Dictionary<Type, Component> managers = [];
    private bool hasStarted;

    public GameContext() => World.Current.Scenes.Keep(m_pGameContext);

    /// <summary>Whoever brings a platform sets it before the game starts.</summary>
    public static INativeFramework Framework { get => framework.Value; set => framework.Value = value; }

    public static GameContext SharedInstance
    {
        get
        {
            var context = SingletonManager.Get<GameContext>();
            if (!context.hasStarted) context.Start();
            return context;
        }
    }

    /// <summary>The manager of this type, added when it is missing.</summary>
    public T AddMainComponent<T>() where T : Component => m_pGameContext.GetOrAdd<T>();

    /// <summary>A manager on an object of its own, which outlives the scenes too.</summary>
    public static T Manager<T>(string objectName) where T : Component => SharedInstance.FindManager<T>(objectName);

    /// <summary>Whoever asks for a manager meanwhile finds what is there already.</summary>
    private void Start()
    {
        hasStarted = true;
        var platform = Framework;
        platform.ZephraLib_Initialise();
        platform.EngineInitialiseStatics();
        if (ZephraSettings.Current is { } settings) platform.setMarketProviderAndDebug(settings.m_iAndroidMarketSelected, LaunchSettings.Current.HasTools);
        platform.EngineInterface_Initialise();
        platform.DeltaTimer_Initialise();
        platform.NativeEventsManager_Initialise(NativeEventsManager.onNativeEvent);
        _ = DeviceUtilsManager.SharedInstance;
        PermissionsManager.SharedInstance.Initialise();
        _ = ExceptionManager.SharedInstance;
    }

    private T FindManager<T>(string objectName) where T : Component
    {
        if (managers.TryGetValue(typeof(T), out var known) && known.Exists()) return (T)known;
        var thing = new SceneObject(objectName);
        World.Current.Scenes.Keep(thing);
        var made = thing.Add<T>();
        managers[typeof(T)] = made;
        return made;
    }
}
