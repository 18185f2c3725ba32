namespace Stonewake.Engine.Time;

/// <summary>Game time, real time and UTC, all from one source.</summary>
public sealed class GameClock(ClockSource source)
{
    /// <summary>A frame never counts for more: after a stall the game runs late instead of jumping.</summary>
    public const double LongestFrame = 0.1;

    private double frameStart = source.Seconds;
    private double fixedTime;

    /// <summary>Speed of game time. Sound and interface tweens do not follow it.</summary>
    public float TimeScale { get; set; } = 1;

    /// <summary>Length of a fixed step in seconds of game time.</summary>
    public float FixedStep { get; set; } = 0.005f;

    /// <summary>Seconds of game time at the begin of this frame.</summary>
    public double GameTime { get; private set; }
    public float GameDelta { get; private set; }

    /// <summary>Unscaled length of the last frame.</summary>
    public float RealDelta { get; private set; }
    public long Frame { get; private set; }

    /// <summary>Seconds since the start, read at the moment of the call.</summary>
    public double RealTime => source.Seconds;
    public DateTime UtcNow => source.UtcNow;

    internal void BeginFrame()
    {
        var now = source.Seconds;
        RealDelta = (float)Math.Min(now - frameStart, LongestFrame);
        frameStart = now;
        GameDelta = RealDelta * TimeScale;
        GameTime += GameDelta;
        Frame++;
    }

    /// <summary>True as long as a fixed step is due in this frame.</summary>
    internal bool NextFixedStep()
    {
        if (TimeScale <= 0 || FixedStep <= 0 || fixedTime + FixedStep > GameTime) return false;
        fixedTime += FixedStep;
        return true;
    }
}
