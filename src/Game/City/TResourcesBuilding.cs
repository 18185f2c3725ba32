namespace Stonewake.Game.City;

/// <summary>Makes a good at an even pace, from a moment on, until a whole step lies there. How much that is follows from the clock.</summary>
/// <param name="max">Up to which amount a good comes back by itself, if nobody else says it.</param>
public sealed class TResourcesBuilding(Currency.eType type, double step, double perSecond, double max = 0)
{
    private double mStartTime = TimeUtils.NowUTCDouble;

    public Currency.eType CurrencyType => type;
    public double Step => step;
    public double Max => max;
    public double ResourcesPerSecond => perSecond;

    /// <summary>It rests while the player has enough.</summary>
    public bool Enabled { get; set; } = true;

    /// <summary>For a whole step.</summary>
    public double MaxSeconds => step / perSecond;
    public double CurrentAmount => Math.Min(step, (TimeUtils.NowUTCDouble - mStartTime) * perSecond);
    public bool IsFull => TimeUtils.NowUTCDouble > mStartTime + MaxSeconds;

    public double SecondsLeft
    {
        get => Math.Max(0, mStartTime + MaxSeconds - TimeUtils.NowUTCDouble);
        set => mStartTime = TimeUtils.NowUTCDouble - MaxSeconds + value;
    }

    public void startCollecting() => mStartTime = TimeUtils.NowUTCDouble;

    /// <summary>It takes the place of another one, which may have been slower.</summary>
    public void GoOnFrom(TResourcesBuilding other) => (SecondsLeft, Enabled) = (Math.Min(other.SecondsLeft, MaxSeconds), other.Enabled);

    /// <summary>One step has been taken out.</summary>
    public void addMax() => mStartTime += MaxSeconds;
}
