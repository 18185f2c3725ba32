/*
 * Keeps a box as centre and full size, and works out its corners from them when they are asked
 * for. Results built from corners go back through FromMinMax, so centre and size stay the one
 * stored form.
 */
using System.Numerics;

namespace Stonewake.Engine.Graphics;

/// <summary>An upright box around something.</summary>
public readonly record struct Bounds(Vector3 Centre, Vector3 Size)
{
    public Vector3 Min => Centre - Size / 2;
    public Vector3 Max => Centre + Size / 2;

    public static Bounds FromMinMax(Vector3 min, Vector3 max) => new((min + max) / 2, max - min);

    public static Bounds Around(ReadOnlySpan<Vector3> points)
    {
        // No points give a box of size 0 at the origin.
        if (points.IsEmpty) return default;
        Vector3 min = points[0], max = points[0];
        foreach (var point in points) (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        return FromMinMax(min, max);
    }

    public Bounds With(Bounds other) => FromMinMax(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    /// <summary>The upright box around this one after it was moved and turned.</summary>
    public Bounds Moved(Matrix4x4 place)
    {
        var half = Size / 2;
        // Signs are dropped so that the three sides add up to the farthest reach along each axis.
        // Half sizes (1, 2, 1) turned a quarter about Z reach (2, 1, 1), so the new size is (4, 2,
        // 2).
        var reach = new Vector3(
            MathF.Abs(place.M11) * half.X + MathF.Abs(place.M21) * half.Y + MathF.Abs(place.M31) * half.Z,
            MathF.Abs(place.M12) * half.X + MathF.Abs(place.M22) * half.Y + MathF.Abs(place.M32) * half.Z,
            MathF.Abs(place.M13) * half.X + MathF.Abs(place.M23) * half.Y + MathF.Abs(place.M33) * half.Z);
        return new Bounds(Vector3.Transform(Centre, place), reach * 2);
    }

    /// <summary>How far along the ray the box begins; none if the ray misses it.</summary>
    public float? Distance(Ray ray)
    {
        // Starting at 0 makes a ray from inside give 0 and leaves out boxes behind it.
        float near = 0, far = float.MaxValue;
        for (var axis = 0; axis < 3; axis++)
        {
            float from = ray.Origin[axis], step = ray.Direction[axis], min = Min[axis], max = Max[axis];
            // A ray along this pair of sides never crosses them, and dividing by its step would be
            // meaningless.
            if (MathF.Abs(step) < 1e-9f)
            {
                if (from < min || from > max) return null;
                continue;
            }
            // A negative step swaps the two: from 5 with step -1, sides 1 and 2 give 4 and 3, and
            // the ray enters at 3.
            float a = (min - from) / step, b = (max - from) / step;
            near = MathF.Max(near, MathF.Min(a, b));
            far = MathF.Min(far, MathF.Max(a, b));
        }
        return near <= far ? near : null;
    }
}

/// <summary>A half line. Its direction has length 1.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;
}
