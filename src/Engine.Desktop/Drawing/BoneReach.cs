using System.Numerics;
using System.Runtime.CompilerServices;
using Stonewake.Engine.Graphics;
using Mesh = Stonewake.Engine.Graphics.Mesh;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>Finds a box around a model as its bones hold it.</summary>
internal sealed class BoneReach
{
    private readonly ConditionalWeakTable<Mesh, float[]> known = [];
    private bool isBusy;

    /// <summary>Called once a frame: in each, only one new mesh is looked at.</summary>
    public void BeginFrame() => isBusy = false;

    /// <summary>None for a mesh whose turn comes later.</summary>
    public Bounds? Around(SkinnedMeshView view)
    {
        if (view.Mesh is not { } mesh || view.Bones.Count == 0) return null;
        if (!known.TryGetValue(mesh, out var reach))
        {
            if (isBusy) return null;
            isBusy = true;
            known.Add(mesh, reach = Measure(mesh));
        }
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        for (var i = 0; i < Math.Min(reach.Length, view.Bones.Count); i++)
        {
            if (reach[i] == 0) continue;
            var place = view.Bones[i].ToWorld;
            var size = MathF.Max(new Vector3(place.M11, place.M12, place.M13).Length(),
                MathF.Max(new Vector3(place.M21, place.M22, place.M23).Length(), new Vector3(place.M31, place.M32, place.M33).Length()));
            var around = new Vector3(reach[i] * size);
            (low, high) = (Vector3.Min(low, place.Translation - around), Vector3.Max(high, place.Translation + around));
        }
        return low.X > high.X ? null : Bounds.FromMinMax(low, high);
    }

    /// <summary>How far from each bone the farthest corner lies that it moves.</summary>
    private static float[] Measure(Mesh mesh)
    {
        var reach = new float[mesh.ToBones.Length];
        for (var i = 0; i < Math.Min(mesh.Positions.Length, mesh.Weights.Length); i++)
        {
            var (a, b, c, d, shares) = mesh.Weights[i];
            Look(a, shares.X, mesh.Positions[i]);
            Look(b, shares.Y, mesh.Positions[i]);
            Look(c, shares.Z, mesh.Positions[i]);
            Look(d, shares.W, mesh.Positions[i]);
        }
        return reach;

        void Look(int bone, float share, Vector3 corner)
        {
            if (share > 0 && bone < reach.Length) reach[bone] = MathF.Max(reach[bone], Vector3.Transform(corner, mesh.ToBones[bone]).Length());
        }
    }
}
