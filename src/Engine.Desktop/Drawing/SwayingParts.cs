using System.Numerics;
using Stonewake.Engine.Graphics;
using Mesh = Stonewake.Engine.Graphics.Mesh;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>Cloth and leaves of a house: what the wind moves while the rest of it stands still.</summary>
/// <param name="Sway">How far they move; 0 where there are none.</param>
/// <param name="Boxes">Where they are while there is no wind.</param>
internal sealed record SwayingParts(float Sway, Bounds[] Boxes)
{
    /// <summary>Into so many pieces each side of the whole is cut, so that two flags don't share a box.</summary>
    private const int Pieces = 6;

    private static readonly SwayingParts None = new(0, []);

    public static SwayingParts Of(Mesh mesh)
    {
        var sway = mesh.Places.Length == 0 ? 0 : mesh.Places.Max(static place => place.X);
        if (sway <= 0) return None;
        var whole = mesh.Bounds;
        var piece = Vector3.Max(whole.Size / Pieces, new Vector3(0.001f));
        var boxes = new Dictionary<(int, int, int), Bounds>();
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
        {
            var (a, b, c) = (mesh.Triangles[i], mesh.Triangles[i + 1], mesh.Triangles[i + 2]);
            if (mesh.Places[a].X <= 0 && mesh.Places[b].X <= 0 && mesh.Places[c].X <= 0) continue;
            var box = Bounds.Around([mesh.Positions[a], mesh.Positions[b], mesh.Positions[c]]);
            var at = (box.Centre - whole.Min) / piece;
            var key = ((int)at.X, (int)at.Y, (int)at.Z);
            boxes[key] = boxes.TryGetValue(key, out var others) ? others.With(box) : box;
        }
        return new(sway, [.. boxes.Values]);
    }
}
