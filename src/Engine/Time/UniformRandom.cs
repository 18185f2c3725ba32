using System.Numerics;

namespace Stonewake.Engine.Time;

/// <summary>Everyday random numbers. Battles and everything that the server repeats have generators of their own.</summary>
public sealed class UniformRandom
{
    private Random random = new();

    public void Seed(int seed) => random = new Random(seed);

    /// <summary>Both ends included.</summary>
    public float Range(float from, float to) => from + (to - from) * (random.Next(0, 0x1000001) / (float)0x1000000);

    /// <summary>The upper end excluded; with no room between the ends, the lower one.</summary>
    public int Range(int from, int to) => to <= from ? from : random.Next(from, to);

    /// <summary>Both ends included.</summary>
    public long Long(long from, long to) => to <= from ? from : random.NextInt64(from, Math.Min(to, long.MaxValue - 1) + 1);

    /// <summary>0 to 1.</summary>
    public float Value => Range(0f, 1f);

    public void Shuffle<T>(T[] items) => random.Shuffle(items);

    /// <summary>Any direction, of length 1.</summary>
    public Vector3 Direction()
    {
        var y = Range(-1f, 1f);
        var (sin, cos) = MathF.SinCos(Range(0f, MathF.Tau));
        var flat = MathF.Sqrt(1 - y * y);
        return new Vector3(sin * flat, y, cos * flat);
    }
}
