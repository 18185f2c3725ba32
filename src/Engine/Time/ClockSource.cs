using System.Diagnostics;

namespace Stonewake.Engine.Time;

/// <summary>Where real time and the date come from.</summary>
public abstract class ClockSource
{
    public abstract double Seconds { get; }
    public abstract DateTime UtcNow { get; }
}

public sealed class SystemClock : ClockSource
{
    private readonly long start = Stopwatch.GetTimestamp();

    public override double Seconds => Stopwatch.GetElapsedTime(start).TotalSeconds;
    public override DateTime UtcNow => DateTime.UtcNow;
}

/// <summary>Stands still until somebody moves it on, so that a whole battle takes no real time.</summary>
public sealed class ManualClock(DateTime? start = null) : ClockSource
{
    private readonly DateTime start = start ?? new DateTime(2030, 1, 1, 12, 0, 0, DateTimeKind.Utc);
    private double seconds, asleep;

    public override double Seconds => Volatile.Read(ref seconds);
    public override DateTime UtcNow => start.AddSeconds(Seconds + Volatile.Read(ref asleep));

    public void Advance(double by) => Volatile.Write(ref seconds, seconds + by);

    /// <summary>Only the date moves on, as while a machine sleeps.</summary>
    public void Skip(TimeSpan time) => Volatile.Write(ref asleep, asleep + time.TotalSeconds);
}
