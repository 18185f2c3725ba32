namespace Stonewake.Game.Ui.Motion;

/// <summary>Measures a span of time. Nothing is called when it is over: its owner asks.</summary>
public abstract class ICrono
{
    /// <summary>Real time, which pauses do not stop, or game time.</summary>
    public enum eType { E_FIXED, E_VARIABLE }

    private double start, length, pausedAfter;
    private bool paused;

    protected ICrono(double length) => (this.length, start) = (length, Now);

    protected abstract double Now { get; }

    public static ICrono newFixedCrono(float seconds) => new Crono(seconds);
    public static ICrono newVariableCrono(float seconds) => new CronoVariable(seconds);
    public static ICrono newCrono(float seconds, eType type) => type == eType.E_FIXED ? newFixedCrono(seconds) : newVariableCrono(seconds);

    public float TotalTime => (float)length;

    /// <summary>Goes on after the end.</summary>
    public float CurrentTime => (float)Elapsed;
    public float ProportionPerOne => paused || length != 0 ? (float)(Elapsed / length) : 0;
    public float ProportionPerOneInv => 1 - ProportionPerOne;
    public bool Finished => !paused && length == 0 || Elapsed > length;

    public bool Paused
    {
        get => paused;
        set
        {
            paused = value;
            if (value) pausedAfter = Now - start;
            else start = Now - pausedAfter;
        }
    }

    /// <summary>Begins again; -1 keeps the length.</summary>
    public void reset(float newLength)
    {
        (start, pausedAfter, paused) = (Now, 0, false);
        if (newLength != -1) length = newLength;
    }

    public void finish() => length = Now - start;

    private double Elapsed => paused ? pausedAfter : length == 0 ? 0 : Now - start;
}

/// <summary>Seconds of real time.</summary>
public sealed class Crono(float seconds) : ICrono(seconds)
{
    protected override double Now => World.Current.Clock.RealTime;
}

/// <summary>Seconds of game time.</summary>
public sealed class CronoVariable(float seconds) : ICrono(seconds)
{
    protected override double Now => World.Current.Clock.GameTime;
}

/// <summary>Milliseconds since the game began.</summary>
public sealed class FixedCronoMilliseconds(double milliseconds) : ICrono(milliseconds)
{
    protected override double Now => TimeUtils.Instance.getMillisecondsFromStart();
}
