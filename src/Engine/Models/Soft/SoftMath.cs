using System.Numerics;

namespace Stonewake.Engine.Models.Soft;

public static class SoftMath
{
    /// <summary>Smallest of two distances, rounded off over the width <paramref name="seam"/>.</summary>
    public static float Union(float a, float b, float seam)
    {
        if (seam <= 0f) return MathF.Min(a, b);
        float overlap = MathF.Max(seam - MathF.Abs(a - b), 0f) / seam;
        return MathF.Min(a, b) - overlap * overlap * seam * .25f;
    }

    /// <summary>A smooth curve from b to c that also looks at the points before and after.</summary>
    public static Vector3 Curve(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
        .5f * (2f * b + (c - a) * t + (2f * a - 5f * b + 4f * c - d) * (t * t) + (3f * b - a - 3f * c + d) * (t * t * t));

    /// <summary>Reads a list of any length as a smooth run from 0 to 1.</summary>
    public static float Run(float[] values, float along)
    {
        float place = along * (values.Length - 1);
        int first = Math.Min((int)place, values.Length - 1), next = Math.Min(first + 1, values.Length - 1);
        return values[first] + (values[next] - values[first]) * (place - first);
    }

    public static float Step(float low, float high, float value)
    {
        float t = Math.Clamp((value - low) / (high - low), 0f, 1f);
        return t * t * (3f - 2f * t);
    }
}
