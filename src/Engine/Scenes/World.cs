using Stonewake.Engine.Assets;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Platform;
using Stonewake.Engine.Time;

namespace Stonewake.Engine.Scenes;

/// <summary>Everything that exists while the program runs. The only static of the engine is the current one;
/// each thread sees the world of the code that started it, so tests can run side by side.</summary>
public sealed class World
{
    private static readonly AsyncLocal<World?> Flow = new(static change => current = change.CurrentValue);
    [ThreadStatic] private static World? current;
    private static int slots;

    private readonly Lock serviceGate = new();
    private volatile object?[] services = new object?[64];
    private readonly List<(EngineObject Target, double At)> doomed = [];

    public World(ClockSource clock, AssetStore assets, PreferenceStore preferences, EngineLog log, IWindow window)
    {
        Clock = new GameClock(clock);
        Assets = assets;
        Preferences = preferences;
        Log = log;
        Window = window;
        Steps = new StepLists(this);
        Routines = new RoutineList(this);
        Loop = new FrameLoop(this);
        Scenes = new SceneList(this);
        Flow.Value = this;
    }

    public static World Current => current ?? throw new InvalidOperationException("No host has made a world yet.");

    public GameClock Clock { get; }
    public FrameLoop Loop { get; }
    public SceneList Scenes { get; }
    public AssetStore Assets { get; }
    public PreferenceStore Preferences { get; }
    public EngineLog Log { get; }
    public IWindow Window { get; }
    public Device Device { get; } = new();
    public UniformRandom Random { get; } = new();

    internal StepLists Steps { get; }
    internal RoutineList Routines { get; }

    public LoadedScene ActiveScene => Scenes.Active;

    /// <summary>The one object of this type in this world, made on first use. Keeps managers out of statics.</summary>
    public T Service<T>() where T : class, new()
    {
        var slot = ServiceSlot<T>.Index;
        return (T)(At(slot) ?? Keep(slot, new T()));
    }

    /// <summary>What this world keeps in a place that <see cref="NewSlot"/> has given out.</summary>
    internal object? At(int slot)
    {
        var known = services;
        return slot < known.Length ? known[slot] : null;
    }

    internal static int NewSlot() => Interlocked.Increment(ref slots) - 1;

    /// <summary>Several threads may want their first services at once. Nothing is made inside the lock, since that may wait for another thread.</summary>
    internal object Keep(int slot, object made)
    {
        lock (serviceGate)
        {
            if (slot >= services.Length) services = [.. services, .. new object?[slot]];
            return services[slot] ??= made;
        }
    }

    public bool HasService<T>() where T : class, new() => At(ServiceSlot<T>.Index) is not null;

    /// <summary>The roots of the persistent objects, then those of all open scenes.</summary>
    public IEnumerable<SceneObject> Roots => Scenes.Persistent.Roots.Concat(Scenes.Loaded.SelectMany(scene => scene.Roots)).ToArray();

    /// <summary>Removes an object or a component at the end of the frame in which so many seconds of game time have passed.</summary>
    public void DestroyLater(EngineObject target, double gameSeconds = 0)
    {
        if (target.Exists()) doomed.Add((target, Clock.GameTime + gameSeconds));
    }

    public void DestroyNow(EngineObject target)
    {
        if (target is SceneObject thing) ComponentLife.Destroy(thing);
        else if (target is Component component) ComponentLife.Destroy(component);
        else target.WasDestroyed = true;
    }

    /// <summary>A paused program may be ended without another word, so what is not on the disk yet goes there.</summary>
    public void Pause(bool paused)
    {
        Tell(component => component.OnPaused(paused));
        if (paused) Preferences.Save();
    }

    public void Quit()
    {
        Tell(component => component.OnQuit());
        Preferences.Save().Wait();
    }

    internal void DestroyDue()
    {
        for (var i = 0; i < doomed.Count; i++)
        {
            if (doomed[i].At > Clock.GameTime) continue;
            DestroyNow(doomed[i].Target);
            doomed.RemoveAt(i--);
        }
    }

    private void Tell(Action<Component> what)
    {
        foreach (var component in ObjectSearch.FindAll<Component>())
            if (component.IsRunning) ComponentLife.Guard(this, component, what);
    }
}

file static class ServiceSlot<T>
{
    public static readonly int Index = World.NewSlot();
}
