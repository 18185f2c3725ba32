namespace Stonewake.Engine.Scenes;

/// <summary>One value for the whole game, held in a static field: `private static readonly PerWorld&lt;int> count = new();`
/// Each world has its own, so it begins anew with a restart, and tests don't see each other's.</summary>
/// <param name="first">Makes the value that a world begins with.</param>
public sealed class PerWorld<T>(Func<T> first)
{
    private sealed class Held(T value)
    {
        public T Value = value;
    }

    private readonly int slot = World.NewSlot();

    /// <summary>Begins with nothing, 0 or false.</summary>
    public PerWorld() : this(static () => default!) { }

    /// <summary>By reference, so that a part of a struct can be changed.</summary>
    public ref T Value
    {
        get
        {
            var world = World.Current;
            return ref ((Held)(world.At(slot) ?? world.Keep(slot, new Held(first())))).Value;
        }
    }
}
