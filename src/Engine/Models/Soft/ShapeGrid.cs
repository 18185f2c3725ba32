using System.Numerics;

namespace Stonewake.Engine.Models.Soft;

/// <summary>Cuts space into cells that know which shapes can matter there. Most points then ask three shapes instead of forty.</summary>
internal sealed class ShapeGrid
{
    private const float Cell = .13f, Margin = .4f;
    private const float Half = Cell * .87f;         // from the middle of a cell to its corner
    private const float Steepness = 1.6f;           // ellipsoids only estimate their distance

    private readonly SoftShape[] shapes;
    private readonly Vector3 low;
    private readonly int nx, ny, nz;
    private readonly SoftShape[]?[] cells;

    public ShapeGrid(SoftShape[] shapes, Vector3 low, Vector3 high)
    {
        (this.shapes, this.low) = (shapes, low - new Vector3(Margin));
        var size = (high - low + new Vector3(Margin * 2)) / Cell;
        (nx, ny, nz) = ((int)size.X + 1, (int)size.Y + 1, (int)size.Z + 1);
        cells = new SoftShape[nx * ny * nz][];
    }

    /// <summary>None outside the grid, where nothing is near.</summary>
    public SoftShape[]? Near(Vector3 point)
    {
        var place = (point - low) / Cell;
        if (place.X < 0 || place.Y < 0 || place.Z < 0) return null;
        int x = (int)place.X, y = (int)place.Y, z = (int)place.Z;
        if (x >= nx || y >= ny || z >= nz) return null;
        if (shapes.Length < 3) return shapes;
        // Two threads may fill a cell at the same time; both find the same.
        return cells[(z * ny + y) * nx + x] ??= Fill(low + (new Vector3(x, y, z) + new Vector3(.5f)) * Cell);
    }

    private SoftShape[] Fill(Vector3 middle)
    {
        Span<float> atLeast = stackalloc float[shapes.Length];
        var nearest = float.MaxValue;
        for (var i = 0; i < shapes.Length; i++)
        {
            var distance = shapes[i].Distance(middle);
            atLeast[i] = MathF.Max(distance - Half * Steepness, (middle - shapes[i].Centre).Length() - shapes[i].Reach - Half);
            // Far from a flat ellipsoid the estimate is too small. Held against it, every shape would seem too far away.
            if (!shapes[i].Carves) nearest = MathF.Min(nearest, MathF.Max(distance + Half * Steepness, atLeast[i]));
        }
        var found = new List<SoftShape>();
        for (var i = 0; i < shapes.Length; i++)
            if (atLeast[i] < (shapes[i].Carves ? Margin : nearest + MathF.Max(shapes[i].Blend, BodyField.FarMark))) found.Add(shapes[i]);
        return found.ToArray();
    }
}
