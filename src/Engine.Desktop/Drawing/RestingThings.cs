using System.Numerics;
using System.Runtime.CompilerServices;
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
        public SwayingParts Parts = null!;
        public int Since, LastSeen;
    }

    private readonly Dictionary<MeshView, Thing> known = [];
    private readonly HashSet<SurfaceView> resting = [];
    private int frame;

    /// <summary>Moves when another thing rests, or one no longer does.</summary>
    public int Version { get; private set; }

    public bool Contains(SurfaceView view) => resting.Contains(view);

    /// <summary>Marks where something that doesn't rest looks different. Of a house that stands still, that is only where the wind moves it.</summary>
    /// <param name="now">Differs in each frame.</param>
    public void Mark(MeshView view, TileMarks marks, in Matrix4x4 toPicture, ulong now)
    {
        if (!known.TryGetValue(view, out var thing) || thing.Since == frame)
        {
            marks.Add(view.WorldBounds, thing?.Parts.Sway ?? 0, toPicture, now);
            return;
        }
        marks.Add(view.WorldBounds, thing.Parts.Sway, toPicture, (ulong)HashCode.Combine(RuntimeHelpers.GetHashCode(view), thing.Since));
        foreach (var part in thing.Parts.Boxes) marks.Add(part.Moved(view.Node.ToWorld), thing.Parts.Sway, toPicture, now);
    }

    /// <summary>Called once a frame with what may rest.</summary>
    public void Watch(IEnumerable<SurfaceView> seen)
    {
        frame++;
        foreach (var view in seen)
        {
            if (view is not MeshView { Mesh: { } mesh } still) continue;
            var look = (mesh, mesh.Version, still.SharedMaterial, still.SharedMaterial?.Stamp() ?? 0);
            if (!known.TryGetValue(still, out var thing)) known[still] = thing = new Thing();
            thing.LastSeen = frame;
            if (thing.Look != look || !IsNear(thing.Place, still.Node.ToWorld))
            {
                if (thing.Look.Item1 != mesh || thing.Look.Item2 != mesh.Version) thing.Parts = SwayingParts.Of(mesh);
                (thing.Place, thing.Look, thing.Since) = (still.Node.ToWorld, look, frame);
                if (resting.Remove(still)) Version++;
            }
            else if (thing.Parts.Sway == 0 && frame - thing.Since >= LongEnough && resting.Add(still)) Version++;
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
