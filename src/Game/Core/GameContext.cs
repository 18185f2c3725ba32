namespace Stonewake.Game.Core;

/// <summary>The object that carries the framework's managers. It exists from the first time that one of them is asked for.</summary>
public sealed class GameContext
{
    private readonly SceneObject m_pGameContext = new("GameContext");
    private readonly Dictionary<Type, Component> managers = [];

    public GameContext() => World.Current.Scenes.Keep(m_pGameContext);

    public static GameContext SharedInstance => SingletonManager.Get<GameContext>();

    /// <summary>The manager of this type, added when it is missing.</summary>
    public T AddMainComponent<T>() where T : Component => m_pGameContext.GetOrAdd<T>();

    /// <summary>A manager on an object of its own, which outlives the scenes too.</summary>
    public static T Manager<T>(string objectName) where T : Component => SharedInstance.FindManager<T>(objectName);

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
