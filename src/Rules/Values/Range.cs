using System.Globalization;

namespace Stonewake.Rules.Values;

/// <summary>Numbers from min to max, both included.</summary>
public sealed class Range(float min = 0, float max = 1)
{
    public float min = min, max = max;

    public float distance => Math.Abs(max - min);
    public float center => Lerp(0.5f);

    public void Set(float from, float to) => (min, max) = (from, to);
    public float Lerp(float share) => min + (max - min) * Math.Clamp(share, 0, 1);
    public float InverseLerp(float value) => min == max ? 0 : Math.Clamp((value - min) / (max - min), 0, 1);
    public float Clamp(float value) => value < min ? min : value > max ? max : value;
    public bool Contains(float value) => min <= value && value <= max;

    public static Range operator +(Range range, float number) => new(range.min + number, range.max + number);
    public static Range operator *(Range range, float number) => new(range.min * number, range.max * number);

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"[{min} - {max}]");
}

/// <summary>Whole numbers from min to max, both included.</summary>
public sealed class RangeInt(int min = 0, int max = 1)
{
    public int min = min, max = max;

    public int distance => Math.Abs(max - min);
    public int center => Lerp(0.5f);

    public void Set(int from, int to) => (min, max) = (from, to);
    public int Lerp(float share) => (int)(min + (max - min) * Math.Clamp(share, 0, 1));
    public float InverseLerp(int value) => min == max ? 0 : Math.Clamp((value - min) / (float)(max - min), 0, 1);
    public bool Contains(int value) => min <= value && value <= max;

    public override string ToString() => $"[{min} - {max}]";
}

/// <summary>Large whole numbers from min to max, both included. Its shares may lie outside 0 to 1.</summary>
public sealed class RangeLong(long min = 0, long max = 1)
{
    public long min = min, max = max;

    public long distance => Math.Abs(max - min);
    public long center => Lerp(0.5f);

    public void Set(long from, long to) => (min, max) = (from, to);
    public long Lerp(float share) => min + (long)((max - min) * share);
    public bool Contains(long value) => min <= value && value <= max;
}
