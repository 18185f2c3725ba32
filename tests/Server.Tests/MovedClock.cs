namespace Stonewake.Server.Tests;

public sealed class MovedClock : TimeProvider
{
    // A Sunday, the last of its month.
    public DateTimeOffset Now { get; set; } = new(2027, 1, 31, 20, 0, 0, TimeSpan.Zero);
    public override DateTimeOffset GetUtcNow() => Now;
}
