using System.Numerics;
using Stonewake.Engine.Models.Soft;

namespace Stonewake.Engine.Models.Crisp;

/// <summary>A sheet laid around an axis: skirts, capes, coats, collars, sleeves, hats and their brims.</summary>
public sealed record Cloth
{
    public Vector3 Top { get; init; }
    public Vector3 Axis { get; init; } = -Vector3.UnitY;    // from the top to the hem
    public Vector3 Front { get; init; } = Vector3.UnitZ;    // where it opens
    public Vector3 Bend { get; init; }                      // added towards the hem
    public float Length { get; init; } = .4f;
    public float[] Radii { get; init; } = [.2f, .3f];       // from the top to the hem, any number
    public float Depth { get; init; } = 1f;                 // below 1 it is flatter from front to back
    public float Covered { get; init; } = 1f;               // share of the way around
    public int Folds { get; init; }
    public float FoldDepth { get; init; } = .06f;
    public float Thick { get; init; } = .02f;
    public int Slot { get; init; }
    public int TrimSlot { get; init; }                      // a band along the hem and the opening
    public float TrimStart { get; init; } = .88f;

    public void Build(MeshData mesh, int[] bones, BodyField field)
    {
        const int rows = 7;
        int columns = Math.Max(30, Folds * 6);
        Vector3 front = Vector3.Normalize(Front - Axis * Vector3.Dot(Front, Axis)), side = Vector3.Cross(Axis, front);
        float trim = (1f - TrimStart) * Length;

        // The outer face runs down to the hem, the inner one back up.
        int ring = 2 * (rows + 1);
        var vertices = new SkinVertex[(columns + 1) * ring];
        var triangles = new List<int>();
        for (int column = 0; column <= columns; column++)
            for (int step = 0; step < ring; step++)
            {
                bool inner = step > rows;
                float down = (inner ? ring - 1 - step : step) / (float)rows, around = column / (float)columns;
                float angle = MathF.Tau * (.5f + (around - .5f) * Covered), opening = MathF.Min(around, 1f - around) * MathF.Tau * Covered;
                float fold = 1f + FoldDepth * down * MathF.Cos(angle * Folds);
                float radius = SoftMath.Run(Radii, down) * fold;
                float thick = Thick * (Covered < 1f ? SoftMath.Step(0f, .12f, opening) : 1f) * (inner ? -.5f : .5f);
                var outward = front * (MathF.Cos(angle) * Depth) + side * MathF.Sin(angle);

                var vertex = SkinVertex.Blank;
                vertex.Position = Top + Axis * (Length * down) + outward * (radius + thick) + Bend * (down * down);
                float inside = down * Length - TrimStart * Length;
                if (Covered < 1f) inside = MathF.Max(inside, trim - opening * radius);
                vertex.Paint(Slot, -inside);
                if (TrimSlot != Slot) vertex.Paint(TrimSlot, inside); else vertex.Paint(Slot);
                SkinWeights.Along(bones, down, ref vertex);
                vertices[column * ring + step] = vertex;
                if (column == columns) continue;
                int a = column * ring + step, b = column * ring + (step + 1) % ring;
                triangles.AddRange([a, b + ring, b, a, a + ring, b + ring]);
            }
        Normals.Append(mesh, vertices, triangles, false, field);
    }
}
