using System.Numerics;
using Stonewake.Engine.Models.Soft;

namespace Stonewake.Engine.Models.Crisp;

/// <summary>Gives crisp parts their normals, smooth or faceted, and the soft shadow of the body they grow from.</summary>
public static class Normals
{
    public static void Append(MeshData mesh, SkinVertex[] vertices, List<int> triangles, bool faceted, BodyField? field)
    {
        if (faceted)
        {
            var split = new SkinVertex[triangles.Count];
            for (int i = 0; i < split.Length; i++) split[i] = vertices[triangles[i]];
            vertices = split;
            triangles = Enumerable.Range(0, split.Length).ToList();
        }
        for (int i = 0; i < triangles.Count; i += 3)
        {
            int a = triangles[i], b = triangles[i + 1], c = triangles[i + 2];
            Vector3 normal = Vector3.Cross(vertices[b].Position - vertices[a].Position, vertices[c].Position - vertices[a].Position);
            vertices[a].Normal += normal;
            vertices[b].Normal += normal;
            vertices[c].Normal += normal;
        }
        for (int i = 0; i < vertices.Length; i++)
        {
            ref var vertex = ref vertices[i];
            vertex.Normal = vertex.Normal.LengthSquared() < 1e-16f ? Vector3.UnitY : Vector3.Normalize(vertex.Normal);
            if (field != null) vertex.Openness = .25f + .75f * SoftMath.Step(-.04f, .12f, field.Distance(vertex.Position));
        }
        mesh.Append(vertices, triangles);
    }
}
