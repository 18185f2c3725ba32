using System.Numerics;

namespace Stonewake.Engine.Models.Soft;

/// <summary>All soft shapes of a piece as one signed distance, plus the paint on its skin.</summary>
public sealed class BodyField
{
    private const int SlotCount = 6;

    /// <summary>Colour areas farther away than this are not told apart.</summary>
    internal const float FarMark = .1f;

    private readonly SoftShape[] shapes, paints;
    private readonly ShapeGrid grid;

    public BodyField(IEnumerable<SoftShape> shapes, IEnumerable<SoftShape> paints, int boneCount)
    {
        (this.shapes, this.paints, BoneCount) = (shapes.ToArray(), paints.ToArray(), boneCount);
        (Low, High) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var shape in this.shapes)
        {
            if (shape.Carves) continue;
            Low = Vector3.Min(Low, shape.Centre - new Vector3(shape.Reach));
            High = Vector3.Max(High, shape.Centre + new Vector3(shape.Reach));
        }
        if (IsEmpty) Low = High = Vector3.Zero;
        grid = new ShapeGrid(this.shapes, Low, High);
    }

    public int BoneCount { get; }
    public bool IsEmpty => shapes.Length == 0;
    public bool IsStone => shapes.All(shape => shape is Boulder);

    /// <summary>The corners of the box around all shapes.</summary>
    public Vector3 Low { get; }
    public Vector3 High { get; }

    public float Distance(Vector3 point)
    {
        if (IsEmpty) return 1e9f;
        // Far away, the distance to the box around everything will do.
        return grid.Near(point) is { } near ? Distance(near, point) : (Vector3.Clamp(point, Low, High) - point).Length();
    }

    private static float Distance(SoftShape[] near, Vector3 point)
    {
        var result = 1e9f;
        foreach (var shape in near)
            result = shape.Carves ? -SoftMath.Union(-result, shape.Distance(point), shape.Blend) : SoftMath.Union(result, shape.Distance(point), shape.Blend);
        return result;
    }

    public Vector3 Normal(Vector3 point)
    {
        // Four samples at the corners of a tetrahedron give the slope.
        const float e = .004f;
        Vector3 a = new(1, -1, -1), b = new(-1, -1, 1), c = new(-1, 1, -1), d = new(1, 1, 1);
        var near = grid.Near(point) ?? shapes;
        var normal = a * Distance(near, point + a * e) + b * Distance(near, point + b * e)
            + c * Distance(near, point + c * e) + d * Distance(near, point + d * e);
        return normal.LengthSquared() < 1e-12f ? Vector3.UnitY : Vector3.Normalize(normal);
    }

    /// <summary>Where the skin is when looking from outside towards a point within.</summary>
    public Vector3 SkinPoint(Vector3 centre, Vector3 direction)
    {
        direction = Vector3.Normalize(direction);
        const float far = 2.5f;
        var travelled = 0f;
        for (var i = 0; i < 96 && travelled < far; i++)
        {
            var distance = Distance(centre + direction * (far - travelled));
            if (distance < .001f) break;
            travelled += distance * .8f;
        }
        return centre + direction * MathF.Max(far - travelled, 0);
    }

    /// <summary>How open the surroundings are: 1 in the open, near 0 in a crease.</summary>
    public float Openness(Vector3 point, Vector3 normal)
    {
        float closed = 0, weight = 1;
        ReadOnlySpan<float> steps = [.04f, .1f, .2f, .36f];
        foreach (var step in steps)
        {
            closed += weight * MathF.Max(step - Distance(point + normal * step), 0) / step;
            weight *= .75f;
        }
        return Math.Clamp(1 - closed * .55f, 0, 1);
    }

    /// <summary>
    /// For every palette slot, how far inside (positive) or outside (negative) of its area a skin point lies.
    /// The shader cuts at zero, which gives sharp colour edges on a coarse mesh.
    /// </summary>
    public void Marks(Vector3 point, Span<float> marks)
    {
        Span<float> nearest = stackalloc float[SlotCount];
        nearest.Fill(FarMark);
        foreach (var shape in grid.Near(point) ?? shapes)
        {
            var distance = shape.Carves ? -shape.Distance(point) + .02f : shape.Distance(point);
            if (shape.Carves && distance > .05f) continue;
            nearest[shape.Slot] = MathF.Min(nearest[shape.Slot], distance);
        }
        for (var slot = 0; slot < SlotCount; slot++)
        {
            var others = FarMark;
            for (var other = 0; other < SlotCount; other++)
                if (other != slot) others = MathF.Min(others, nearest[other]);
            marks[slot] = (others - nearest[slot]) * .5f;
        }
        foreach (var paint in paints)
        {
            var inside = -paint.Distance(point);
            for (var slot = 0; slot < SlotCount; slot++)
                marks[slot] = slot == paint.Slot ? MathF.Max(marks[slot], inside) : MathF.Min(marks[slot], -inside);
        }
    }

    /// <summary>Binds a vertex to the bones that move the skin at a point, so that parts stay on the skin.</summary>
    public void Bind(Vector3 point, ref SkinVertex vertex)
    {
        Span<float> weights = stackalloc float[BoneCount];
        Weights(point, weights);
        SkinWeights.Apply(weights, ref vertex);
    }

    public void Weights(Vector3 point, Span<float> weights)
    {
        weights.Clear();
        var near = grid.Near(point) ?? shapes;
        Span<float> distances = stackalloc float[near.Length];
        var nearest = float.MaxValue;
        for (var i = 0; i < near.Length; i++)
        {
            distances[i] = near[i].Carves ? float.MaxValue : near[i].Distance(point);
            nearest = MathF.Min(nearest, distances[i]);
        }
        for (var i = 0; i < near.Length; i++)
        {
            float behind = distances[i] - nearest, reach = .05f + near[i].Blend * .6f;
            if (behind >= reach) continue;
            var share = 1 - behind / reach;
            near[i].AddWeights(point, share * share, weights);
        }
    }
}
