namespace Stonewake.Game.Core;

/// <summary>Makes the game's managers on first use and knows which of them exist.
/// A manager's accessor reads: public static XManager Instance => SingletonManager.Get&lt;XManager&gt;();</summary>
public sealed class SingletonManager
{
    private readonly HashSet<Type> mSingletonTypes = [];

    public static SingletonManager Instance => World.Current.Service<SingletonManager>();

    public static T Get<T>() where T : class, new() => World.Current.Service<T>();

    /// <summary>For managers that are not made by <see cref="Get{T}"/>.</summary>
    public void addSingleton(Type? type)
    {
        if (type is not null) mSingletonTypes.Add(type);
    }

    public bool isManagerAdded<T>() where T : class, new() => World.Current.HasService<T>() || mSingletonTypes.Contains(typeof(T));
}
