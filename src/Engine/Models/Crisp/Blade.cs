using System.Numerics;
using Stonewake.Engine.Models.Soft;

namespace Stonewake.Engine.Models.Crisp;

/// <summary>
/// A crisp part drawn along a bent line: horns, claws, leaves, feathers, petals, flames and crystals
/// are all the same sweep with another outline.
/// </summary>
public sealed record Blade
{
    public BladeOutline Outline { get; init; } = BladeOutline.Horn;
    public Vector3 Base { get; init; }
    public Vector3 Aim { get; init; } = Vector3.UnitY;      // where it grows
    public Vector3 Bend { get; init; }                      // added towards the tip
    public float Curl { get; init; }                        // degrees it rolls up towards its face
    public Vector3 Face { get; init; } = Vector3.UnitZ;     // flat side of leaves and feathers
    public float Length { get; init; } = .3f;
    public float Width { get; init; } = .08f;
    public float Thick { get; init; } = .08f;
    public int Sides { get; init; } = 10;
    public int Slot { get; init; }
    public bool FollowsSkin { get; init; }                  // moves with the skin under its base
    public int TipSlot { get; init; } = -1;
    public float TipStart { get; init; } = .6f;

    public void Build(MeshData mesh, int[] bones, BodyField field)
    {
        int rings = Outline.Facets is { } facets ? facets.Length - 1 : Curl != 0f ? 26 : Outline.IsPlain ? 9 : Width > .2f ? 20 : 11;
        Vector3 aim = Vector3.Normalize(Aim);
        Vector3 side = Vector3.Cross(Face, aim);
        side = side.LengthSquared() < 1e-4f ? Vector3.Normalize(Vector3.Cross(Vector3.UnitX + aim * .1f, aim)) : Vector3.Normalize(side);

        var points = new Vector3[(rings + 1) * Sides];
        for (int ring = 0; ring <= rings; ring++)
        {
            float t = Along(ring, rings);
            var centre = Spine(t, aim, side);
            Vector3 forward = Vector3.Normalize(Spine(t + .02f, aim, side) - Spine(t - .02f, aim, side));
            Vector3 across = Vector3.Normalize(side - forward * Vector3.Dot(side, forward));
            Vector3 flat = Vector3.Cross(forward, across);
            float width = Outline.Width(t);
            for (int s = 0; s < Sides; s++)
            {
                float angle = MathF.Tau * s / Sides;
                points[ring * Sides + s] = centre + across * (MathF.Cos(angle) * width * Width)
                                                  + flat * (MathF.Sin(angle) * MathF.Sqrt(width) * MathF.Min(1f, width * 3f) * Thick);
            }
        }

        var triangles = new List<int>();
        for (int ring = 0; ring < rings; ring++)
            for (int s = 0; s < Sides; s++)
            {
                int a = ring * Sides + s, b = ring * Sides + (s + 1) % Sides, c = a + Sides, d = b + Sides;
                triangles.AddRange([a, b, d, a, d, c]);
            }

        var bound = SkinVertex.Blank;
        bool follows = FollowsSkin && bones.Length == 1;
        if (follows) field.Bind(Base, ref bound);
        var vertices = new SkinVertex[points.Length];
        for (int i = 0; i < points.Length; i++)
        {
            float t = Along(i / Sides, rings);
            var vertex = bound;
            vertex.Position = points[i];
            vertex.Paint(Slot);
            if (TipSlot >= 0)
            {
                float across = MathF.Cos(MathF.Tau * (i % Sides) / Sides);
                float rim = Outline.Border * across * across;
                float inside = (t + rim - TipStart) * Length;
                vertex.Paint(Slot, -inside);
                vertex.Paint(TipSlot, inside);
            }
            if (!follows) SkinWeights.Along(bones, t, ref vertex);
            vertices[i] = vertex;
        }
        Normals.Append(mesh, vertices, triangles, Outline.Facets is not null, field);
    }

    private float Along(int ring, int rings)
    {
        if (Outline.Facets is { } facets) return facets[ring];
        float even = ring / (float)rings;
        return Outline.HasRoundTip ? 1f - MathF.Pow(1f - even, 1.7f) : even;    // round tips need more rings
    }

    private Vector3 Spine(float t, Vector3 aim, Vector3 side)
    {
        var point = Base + (Curl == 0f ? aim * (Length * t) : Rolled(t, aim, side)) + Bend * (t * t);
        return Outline.Flickers ? point + side * (MathF.Sin(t * 5.5f) * t * Length * .16f) : point;
    }

    /// <summary>A spiral that tightens towards the tip.</summary>
    private Vector3 Rolled(float t, Vector3 aim, Vector3 side)
    {
        Vector3 towards = Vector3.Cross(aim, side), point = Vector3.Zero;
        const int steps = 24;
        for (int i = 0; i < steps; i++)
        {
            float along = t * (i + .5f) / steps, angle = Curl * MathF.PI / 180 * along;
            point += (aim * MathF.Cos(angle) + towards * MathF.Sin(angle)) * (Length * t / steps * (1.25f - .5f * along));
        }
        return point;
    }
}
