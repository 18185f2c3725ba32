using System.Diagnostics.CodeAnalysis;

namespace Stonewake.Engine.Objects;

/// <summary>Anything that can be destroyed. A destroyed object equals null in every comparison, yet still equals itself.</summary>
public abstract class EngineObject
{
    private static int lastId;

    public int InstanceId { get; } = Interlocked.Increment(ref lastId);

    public bool WasDestroyed { get; internal set; }

    public static bool operator ==(EngineObject? a, EngineObject? b)
    {
        if (ReferenceEquals(a, b)) return true;
        if (a is null) return b!.WasDestroyed;
        return b is null && a.WasDestroyed;
    }

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    public sealed override bool Equals(object? other) => ReferenceEquals(this, other);
    public sealed override int GetHashCode() => InstanceId;
}

public static class EngineObjectExtensions
{
    /// <summary>Neither null nor destroyed.</summary>
    public static bool Exists([NotNullWhen(true)] this EngineObject? target) => target is { WasDestroyed: false };

    /// <summary>The same, and gives the object a name: <c>if (thing.Get&lt;Door&gt;().Exists(out var door)) door.Open();</c></summary>
    public static bool Exists<T>(this T? target, [NotNullWhen(true)] out T? found) where T : EngineObject
    {
        found = target is { WasDestroyed: false } ? target : null;
        return found is not null;
    }
}
