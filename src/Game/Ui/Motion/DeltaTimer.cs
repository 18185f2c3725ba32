namespace Stonewake.Game.Ui.Motion;

/// <summary>A stopwatch in milliseconds. With the date as its clock it may be read on any one thread.</summary>
public class DeltaTimer(bool usesTicks)
{
    private readonly CustomEase ease = new();
    private double start, stoppedAfter;
    private float given, speed = 1;
    private bool stopped, loops, started;

    public static double GetSystemTime(bool useTicks) =>
        useTicks ? World.Current.Clock.UtcNow.Ticks / 10000.0 : World.Current.Clock.RealTime * 1000;

    public virtual void Start(float duration, bool loop)
    {
        (given, loops, started, stopped) = (duration, loop, true, false);
        start = GetSystemTime(usesTicks);
    }

    public virtual void Restart() => Start(given, loops);

    public virtual void Stop()
    {
        if (stopped) return;
        stopped = true;
        stoppedAfter = GetSystemTime(usesTicks) - start;
    }

    public void Resume()
    {
        if (!stopped) return;
        stopped = false;
        start = GetSystemTime(usesTicks) - stoppedAfter;
    }

    /// <summary>Since the start, or since the start of this lap.</summary>
    public virtual double GetTime()
    {
        var elapsed = stopped ? stoppedAfter : GetSystemTime(usesTicks) - start;
        return loops ? elapsed % Duration : elapsed;
    }

    /// <summary>How far it is, from 0 to 1 along a curve.</summary>
    public float GetDelta(CustomEase.EaseType curve)
    {
        ease.SetType(curve);
        return ease.Get((float)GetTime(), Duration);
    }

    /// <summary>True before the first start; never for a loop.</summary>
    public bool IsFinished() => !started || !loops && GetTime() > Duration;
    public bool IsStopped() => stopped;

    public double GetTimeLeft() => Math.Max(0, Duration - GetTime());
    public float GetDuration() => given;
    public void AddTime(double milliseconds) => start -= milliseconds;
    public void SetSpeedMultiplier(float multiplier) => speed = multiplier;

    public void Finish()
    {
        loops = false;
        start -= Duration;
    }

    private float Duration => given / speed;
}
