namespace Stonewake.Tests;

/// <summary>Lets a server go by the clock of a test's game. No two looks at it see the same moment, as with any clock.</summary>
public sealed class ServerClock(ManualClock clock) : TimeProvider
{
    private long looks;

    public override DateTimeOffset GetUtcNow() => new(clock.UtcNow.AddTicks(Interlocked.Increment(ref looks)), TimeSpan.Zero);
}
