using System.Numerics;
using Stonewake.Engine.Graphics;
using Mesh = Stonewake.Engine.Graphics.Mesh;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>Houses and other things that have stood still for a while: while the scenery is kept as a picture, they belong to it.</summary>
internal sealed class RestingThings
{
    /// <summary>In frames. Each change costs a new picture, so what only pauses doesn't count.</summary>
    private const int LongEnough = 10;

    /// <summary>Less than a tenth of a point in the small pictures that are kept.</summary>
    private const float Unseen = 0.0008f;

    private sealed class Thing
    {
        public Matrix4x4 Place;
        public (Mesh, int, SurfaceMaterial?, int) Look;
        public float Sway;
        public int Since, LastSeen;
    }

    private readonly Dictionary<MeshView, Thing> known = [];
    private readonly HashSet<SurfaceView> resting = [];
    private int frame;

    /// <summary>Moves when another thing rests, or one no longer does.</summary>
    public int Version { get; private set; }

    public bool Contains(SurfaceView view) => resting.Contains(view);

    /// <summary>How far the wind moves cloth and leaves of a house, which therefore never rest.</summary>
    public float SwayOf(MeshView view) => known.TryGetValue(view, out var thing) ? thing.Sway : 0;

    /// <summary>Called once a frame with what may rest.</summary>
    public void Watch(IEnumerable<SurfaceView> seen)
    {
        frame++;
        foreach (var view in seen)
        {
            if (view is not MeshView { Mesh: { } mesh } still) continue;
            var look = (mesh, mesh.Version, still.SharedMaterial, still.SharedMaterial?.Stamp() ?? 0);
            if (!known.TryGetValue(still, out var thing)) known[still] = thing = new Thing { Sway = mesh.Places.Length == 0 ? 0 : MathF.Max(0, mesh.Places.Max(static place => place.X)) };
            thing.LastSeen = frame;
            if (thing.Look != look || !IsNear(thing.Place, still.Node.ToWorld))
            {
                (thing.Place, thing.Look, thing.Since) = (still.Node.ToWorld, look, frame);
                if (resting.Remove(still)) Version++;
            }
            else if (thing.Sway == 0 && frame - thing.Since >= LongEnough && resting.Add(still)) Version++;
        }
        foreach (var (view, thing) in known)
        {
            if (thing.LastSeen == frame) continue;
            known.Remove(view);
            if (resting.Remove(view)) Version++;
        }
    }

    private static bool IsNear(in Matrix4x4 a, in Matrix4x4 b)
    {
        var far = a - b;
        for (var row = 0; row < 4; row++)
            for (var column = 0; column < 3; column++)
                if (MathF.Abs(far[row, column]) > Unseen) return false;
        return true;
    }
}
