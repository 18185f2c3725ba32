namespace Stonewake.Game.Core;

public static class MathUtils
{
    /// <summary>Looks from start up to, not including, end.</summary>
    public static bool containsArray<T>(T[] array, T value, int start, int end) where T : struct, IEquatable<T>
    {
        end = Math.Min(end, array.Length);
        return start < end && array.AsSpan(start, end - start).Contains(value);
    }
}
