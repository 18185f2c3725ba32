namespace Stonewake.Rules.Runes;

/// <summary>How the value of a secondary stat is rolled.</summary>
public static class RuneRoll
{
    /// <summary>A whole number of steps above the least value; the greatest is never reached. Small ranges are cut into finer steps.</summary>
    /// <param name="draw">0 to below its bound.</param>
    public static float Value(float min, float max, Func<int, int> draw)
    {
        var scale = 1;
        while ((min * scale < 1 || max * scale < 1) && scale < 1_000_000) scale *= 10;
        var (low, high) = ((int)(scale * min), (int)(scale * max));
        return (low + draw(high - low)) / (float)scale;
    }

    /// <summary>The value that content shows for a rune that nobody has rolled yet.</summary>
    public static float Middle(float min, float max) => Value(min, max, bound => bound / 2);
}
