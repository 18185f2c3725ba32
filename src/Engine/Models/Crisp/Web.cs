using System.Numerics;
using Stonewake.Engine.Models.Soft;

namespace Stonewake.Engine.Models.Crisp;

/// <summary>A skin stretched between fingers: bat and dragon wings, fins, frills.</summary>
public sealed record Web
{
    public Vector3 Base { get; init; }
    public Vector3 From { get; init; } = Vector3.UnitY;     // first finger
    public Vector3 To { get; init; } = Vector3.UnitX;       // last finger
    public Vector3 Bend { get; init; }
    public float FirstLength { get; init; } = .8f;
    public float LastLength { get; init; } = .5f;
    public int Fingers { get; init; } = 4;
    public float Scallop { get; init; } = .2f;              // how deep the edge is cut between fingers
    public float Thick { get; init; } = .02f;
    public int Slot { get; init; }
    public int FingerSlot { get; init; }

    public void Build(MeshData mesh, int[] bones, BodyField field)
    {
        const int stepsOut = 10, stepsPerGap = 8;
        int gaps = Fingers - 1, columns = gaps * stepsPerGap + 1;
        Vector3 from = Vector3.Normalize(From), to = Vector3.Normalize(To);
        float opening = MathF.Acos(Math.Clamp(Vector3.Dot(from, to), -1f, 1f));
        Vector3 flat = Vector3.Normalize(Vector3.Cross(from, to));

        int sheet = columns * (stepsOut + 1);
        var vertices = new SkinVertex[sheet * 2];
        for (int column = 0; column < columns; column++)
        {
            float along = column / (float)(columns - 1), gap = along * gaps, inGap = gap - MathF.Floor(gap);
            float edge = 1f - Scallop * MathF.Sin(MathF.PI * inGap);
            var direction = (from * MathF.Sin((1f - along) * opening) + to * MathF.Sin(along * opening)) / MathF.Sin(opening);
            float length = (FirstLength + (LastLength - FirstLength) * along) * edge;
            float angleToFinger = MathF.Min(inGap, 1f - inGap) / gaps * opening;
            for (int row = 0; row <= stepsOut; row++)
            {
                float t = row / (float)stepsOut;
                var middle = Base + direction * (length * t) + Bend * (t * t);
                float toFinger = angleToFinger * length * t, fingerWidth = Thick * (1.9f - t);
                float half = Thick * (.25f + .75f * MathF.Max(0f, 1f - toFinger / fingerWidth)) * (1.05f - t * .75f);
                for (int face = 0; face < 2; face++)
                {
                    var vertex = SkinVertex.Blank;
                    vertex.Position = middle + flat * (face == 0 ? half : -half);
                    vertex.Paint(Slot, toFinger - fingerWidth);
                    vertex.Paint(FingerSlot, fingerWidth - toFinger);
                    SkinWeights.Along(bones, t, ref vertex);
                    vertices[face * sheet + column * (stepsOut + 1) + row] = vertex;
                }
            }
        }

        var triangles = new List<int>();
        for (int column = 0; column + 1 < columns; column++)
            for (int row = 0; row < stepsOut; row++)
            {
                int a = column * (stepsOut + 1) + row, b = a + 1, c = a + stepsOut + 1, d = c + 1;
                triangles.AddRange([a, b, d, a, d, c]);
                triangles.AddRange([sheet + a, sheet + d, sheet + b, sheet + a, sheet + c, sheet + d]);
            }
        Normals.Append(mesh, vertices, triangles, false, field);
    }
}
