/*
 * Thins a mesh in three passes: it gives each corner a group, averages the corners of each group
 * into one, and rebuilds the triangles from group numbers. The source is left unchanged. Normals,
 * Places, Extras and Weights must reach as far as Positions, since all are read by the same index.
 */
using System.Numerics;

namespace Stonewake.Engine.Graphics;

/// <summary>Makes a coarse copy of a model's mesh for machines that draw without a graphics card.</summary>
public static class MeshThinner
{
    /// <summary>Corners in the same cell of a grid become one, unless they wear different colours or look to different sides.</summary>
    public static Mesh Thin(Mesh mesh, float cell)
    {
        var groups = new Dictionary<(int, int, int, int), int>();
        var groupOf = new int[mesh.Positions.Length];
        for (var i = 0; i < groupOf.Length; i++)
        {
            var place = mesh.Positions[i] / cell;
            // Floor keeps cells equally wide around 0; a bare cast would put -0.5 and 0.5 into one
            // cell.
            var key = ((int)MathF.Floor(place.X), (int)MathF.Floor(place.Y), (int)MathF.Floor(place.Z), Areas(mesh, i));
            // The count is read before the key is added, so groups are numbered from 0 without
            // gaps and serve as corner indices.
            if (!groups.TryGetValue(key, out var group)) groups[key] = group = groups.Count;
            groupOf[i] = group;
        }

        var count = groups.Count;
        var thin = new Mesh
        {
            Name = mesh.Name, ToBones = mesh.ToBones, Positions = new Vector3[count], Normals = new Vector3[count],
            Places = new Vector2[count], Extras = new Vector4[count], Weights = new BoneWeights[count],
        };
        var sizes = new int[count];
        for (var i = 0; i < groupOf.Length; i++)
        {
            var group = groupOf[i];
            // Bone numbers cannot be averaged, so the first corner of a group lends its weights to
            // all.
            if (sizes[group]++ == 0) thin.Weights[group] = mesh.Weights[i];
            thin.Positions[group] += mesh.Positions[i];
            thin.Normals[group] += mesh.Normals[i];
            thin.Places[group] += mesh.Places[i];
            thin.Extras[group] += mesh.Extras[i];
        }
        for (var group = 0; group < count; group++)
        {
            thin.Positions[group] /= sizes[group];
            thin.Places[group] /= sizes[group];
            thin.Extras[group] /= sizes[group];
            // The corners of a group agree in the signs tested by Areas, so their normals cannot
            // cancel each other out.
            thin.Normals[group] = Vector3.Normalize(thin.Normals[group]);
        }

        var triangles = new List<int>();
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
        {
            int a = groupOf[mesh.Triangles[i]], b = groupOf[mesh.Triangles[i + 1]], c = groupOf[mesh.Triangles[i + 2]];
            // A triangle with two corners in one group, such as 4, 4, 7, has shrunk to a line.
            if (a != b && b != c && c != a) triangles.AddRange([a, b, c]);
        }
        thin.Triangles = triangles.ToArray();
        return thin;
    }

    /// <summary>
    /// Packs eight yes-or-no tests into one number, so corners merge only if all agree. A normal of
    /// (0, 1, 0) with only Extras.X above 0 gives 64 + 1 = 65.
    /// </summary>
    private static int Areas(Mesh mesh, int i)
    {
        var (marks, normal) = (mesh.Extras[i], mesh.Normals[i]);
        var side = (normal.X > 0 ? 32 : 0) | (normal.Y > 0 ? 64 : 0) | (normal.Z > 0 ? 128 : 0);
        return side | (marks.X > 0 ? 1 : 0) | (marks.Y > 0 ? 2 : 0) | (marks.Z > 0 ? 4 : 0) | (marks.W > 0 ? 8 : 0) | (mesh.Places[i].X > 0 ? 16 : 0);
    }
}
