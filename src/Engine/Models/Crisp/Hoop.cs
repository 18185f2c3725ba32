using System.Numerics;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Models.Crisp;

/// <summary>A ring: halos, collars, bracelets.</summary>
public static class Hoop
{
    public static void Build(MeshData mesh, int bone, Vector3 middle, Vector3 axis, float radius, float thick, int slot)
    {
        const int around = 36, sides = 8;
        axis = Vector3.Normalize(axis);
        Vector3 first = Vector3.Normalize(Vector3.Cross(axis, MathF.Abs(axis.X) > .9f ? Vector3.UnitY : Vector3.UnitX));
        Vector3 second = Vector3.Cross(axis, first);
        var vertices = new SkinVertex[around * sides];
        var triangles = new List<int>();
        for (int i = 0; i < around; i++)
            for (int s = 0; s < sides; s++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.Tau * i / around);
                (float lift, float reach) = MathF.SinCos(MathF.Tau * s / sides);
                var vertex = SkinVertex.Blank;
                vertex.Position = middle + (first * cos + second * sin) * (radius + reach * thick) + axis * (lift * thick);
                vertex.Paint(slot);
                vertex.Weights = new BoneWeights((byte)bone, 0, 0, 0, Vector4.UnitX);
                vertices[i * sides + s] = vertex;
                int a = i * sides + s, b = i * sides + (s + 1) % sides, next = (i + 1) % around * sides;
                int c = next + s, d = next + (s + 1) % sides;
                triangles.AddRange([a, d, b, a, c, d]);
            }
        Normals.Append(mesh, vertices, triangles, false, null);
    }
}
