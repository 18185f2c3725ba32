using System.Numerics;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>Where the bones of each model stand in this frame, as the shader wants them: three rows for each bone.</summary>
internal sealed class BoneRows
{
    public const int MostBones = 64;

    private readonly Dictionary<Node, Vector4[]> rows = [];
    private readonly Stack<Vector4[]> free = new();

    /// <summary>Forgets the poses of the last frame.</summary>
    public void Clear()
    {
        foreach (var used in rows.Values) free.Push(used);
        rows.Clear();
    }

    /// <summary>All meshes of a model share their bones, so they are read once.</summary>
    public Vector4[] Of(SkinnedMeshView view, Matrix4x4 toPlace)
    {
        var bones = view.Bones;
        if (rows.TryGetValue(bones[0], out var known)) return known;
        var found = free.Count > 0 ? free.Pop() : new Vector4[MostBones * 3];
        var toBones = view.Mesh!.ToBones;
        for (var i = 0; i < Math.Min(bones.Count, MostBones); i++)
        {
            var m = toBones[i] * bones[i].ToWorld * toPlace;
            found[i * 3] = new Vector4(m.M11, m.M21, m.M31, m.M41);
            found[i * 3 + 1] = new Vector4(m.M12, m.M22, m.M32, m.M42);
            found[i * 3 + 2] = new Vector4(m.M13, m.M23, m.M33, m.M43);
        }
        return rows[bones[0]] = found;
    }
}
