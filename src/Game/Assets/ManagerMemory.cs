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
