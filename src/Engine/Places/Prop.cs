using System.Numerics;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Places;

/// <summary>A light that colours what stands near it, with a soft halo.</summary>
public readonly record struct Lamp(Vector3 At, Vector3 Colour, float Radius, float Halo)
{
    /// <summary>How strongly it lights a point.</summary>
    /// <param name="way">From there to the lamp.</param>
    public float Falling(Vector3 way, Vector3 normal)
    {
        var far = way.LengthSquared() / (Radius * Radius);
        if (far >= 1) return 0;
        var facing = 0.45f + 0.55f * Vector3.Dot(normal, Vector3.Normalize(way + new Vector3(0, 0.001f, 0)));
        return MathF.Max(facing, 0) * (1 - far) * (1 - far);
    }
}

/// <summary>A finished prop: solid parts, thin parts that are seen from both sides, and its lamps.</summary>
public sealed class Prop
{
    public Surface Solid { get; } = new();
    public Surface Thin { get; } = new();
    public List<Lamp> Lamps { get; } = [];
    public float Height { get; private set; }
    public float Radius { get; private set; }

    /// <summary>Measures the prop and darkens what lies close to the ground.</summary>
    public void Finish()
    {
        foreach (var vertex in Solid.Vertices.Concat(Thin.Vertices)) Height = MathF.Max(Height, vertex.Position.Y);
        foreach (var vertex in Solid.Vertices)
            if (vertex.Position.Y < 0.3f * Height) Radius = MathF.Max(Radius, new Vector2(vertex.Position.X, vertex.Position.Z).Length());
        for (var i = 0; i < Solid.Vertices.Count; i++)
        {
            var vertex = Solid.Vertices[i];
            var low = Noise.Step(-0.05f, 0.45f * MathF.Min(Height, 1.2f), vertex.Position.Y);
            vertex.Open *= 0.5f + 0.5f * low;
            vertex.Root = MathF.Max(vertex.Root, 0.35f * (1 - low) * (1 - vertex.Glow));
            Solid.Vertices[i] = vertex;
        }
    }
}
