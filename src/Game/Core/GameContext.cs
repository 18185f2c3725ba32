namespace Stonewake.Game.Core;

/// <summary>The object that carries the framework's managers. It exists from the first time that one of them is asked for.</summary>
public sealed class GameContext
{
    private readonly SceneObject m_pGameContext = new("GameContext");

    public GameContext() => World.Current.Scenes.Keep(m_pGameContext);

    public static GameContext SharedInstance => SingletonManager.Get<GameContext>();

    /// <summary>The manager of this type, added when it is missing.</summary>
    public T AddMainComponent<T>() where T : Component => m_pGameContext.GetOrAdd<T>();
}
