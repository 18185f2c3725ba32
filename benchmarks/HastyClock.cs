using Stonewake.Engine.Time;

namespace Stonewake.Benchmarks;

/// <summary>Runs as fast as it is told, so that nobody waits for what a battle shows at its own pace.</summary>
internal sealed class HastyClock : ClockSource
{
    private readonly SystemClock real = new();
    private double begun, before;

    public double Haste
    {
        get;
        set => (before, begun, field) = (Seconds, real.Seconds, value);
    } = 1;

    public override double Seconds => before + (real.Seconds - begun) * Haste;
    public override DateTime UtcNow => real.UtcNow;
}
