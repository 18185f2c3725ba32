namespace Stonewake.Tests;

/// <summary>Lets a server go by the clock of a test's game.</summary>
public sealed class ServerClock(ManualClock clock) : TimeProvider
{
    public override DateTimeOffset GetUtcNow() => new(clock.UtcNow, TimeSpan.Zero);
}
