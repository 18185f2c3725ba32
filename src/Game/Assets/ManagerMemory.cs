namespace Stonewake.Game.Assets;

/// <summary>Has the engine forget what nothing uses any more, in the first quiet frame after screens or 3D views have changed.</summary>
public sealed class ManagerMemory
{
    private bool changed;

    public static ManagerMemory getThis() => SingletonManager.Get<ManagerMemory>();

    /// <summary>A screen or popup is loading or has closed.</summary>
    public void dirtyUI() => changed = true;

    /// <summary>A 3D view has another picture, or another object in it.</summary>
    public void dirtyCanvas() => changed = true;

    public void Update()
    {
        if (!changed || !UIManager.Instance.UIIsLoaded || !LazyObjectLoader.getThis().CanUnload) return;
        UIManager.Instance.UINotDirty();
        changed = false;
        World.Current.Assets.UnloadUnused();
    }

    /// <summary>Names of all that is in memory by their kind, each as often as it is there: for those who look for what nobody has let go.</summary>
    public static ILookup<string, string> getAllLoadedObjects()
    {
        var things = World.Current.Roots.SelectMany(WithAllBelow).ToArray();
        return World.Current.Assets.Inventory().Select(static asset => (Kind: asset.Type.Name, Name: asset.Path))
            .Concat(things.Select(static thing => (Kind: nameof(SceneObject), thing.Name)))
            .Concat(things.SelectMany(static thing => thing.Components).Select(static part => (Kind: nameof(Component), Name: part.GetType().Name)))
            .ToLookup(static entry => entry.Kind, static entry => entry.Name);
    }

    private static IEnumerable<SceneObject> WithAllBelow(SceneObject thing) =>
        thing.Node.Children.SelectMany(static child => WithAllBelow(child.Owner)).Prepend(thing);

    /// <summary>
    /// To build models and places takes far more memory than to keep them.
    /// The game stands still for a moment, so a loading screen has to cover it.
    /// </summary>
    public static void Compact()
    {
        if (World.Current.Service<GraphicsDevice>().Backend is null) return;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
    }
}
