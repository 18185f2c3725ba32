using System.Numerics;
using Stonewake.Engine.Platform;

namespace Stonewake.Engine.Models.Soft;

/// <summary>Turns a distance field into triangles (surface nets: one point per crossed grid cell).</summary>
internal sealed class SurfaceMesher
{
    private const int Block = 4;

    private readonly BodyField field;
    private readonly float cell;
    private readonly Vector3 low;
    private readonly int nx, ny, nz;
    private readonly float[] samples;
    private readonly int[] pointOfCell;
    private readonly List<Vector3> points = [], slopes = [];
    private readonly List<int> triangles = [];

    private SurfaceMesher(BodyField field, float cell)
    {
        (this.field, this.cell) = (field, cell);
        low = field.Low - new Vector3(cell * 4);        // wide seams swell beyond their shapes
        var size = (field.High - low) / cell;
        (nx, ny, nz) = (Cells(size.X), Cells(size.Y), Cells(size.Z));
        samples = new float[nx * ny * nz];
        pointOfCell = new int[samples.Length];
        Array.Fill(pointOfCell, -1);
    }

    public static (Vector3[] Points, List<int> Triangles) Build(BodyField field, float cell)
    {
        var mesher = new SurfaceMesher(field, cell);
        var blocks = mesher.Sample();
        foreach (var block in blocks) mesher.ForCells(block, mesher.SetPoint);
        foreach (var block in blocks) mesher.ForCells(block, mesher.Join);
        return (mesher.Settle(), mesher.triangles);
    }

    private static int Cells(float length) => (int)MathF.Ceiling(length) + 4;

    private int At(int x, int y, int z) => (z * ny + y) * nx + x;

    /// <summary>Measures the distance at all points of the blocks that the surface may pass through and returns these blocks.</summary>
    private List<(int X, int Y, int Z)> Sample()
    {
        int bx = (nx + Block - 1) / Block, by = (ny + Block - 1) / Block, bz = (nz + Block - 1) / Block;
        var crossed = new bool[bx * by * bz];
        var reach = Block * cell * .87f * 1.4f;         // the distance is an estimate
        Parallel.For(0, crossed.Length, QuietThread.Pieces, index =>
        {
            int x0 = index % bx * Block, y0 = index / bx % by * Block, z0 = index / (bx * by) * Block;
            var centre = field.Distance(low + new Vector3(x0 + Block / 2f, y0 + Block / 2f, z0 + Block / 2f) * cell);
            crossed[index] = centre < reach;            // in the middle of a flat shape its skin seems far away
            for (var z = z0; z < Math.Min(z0 + Block, nz); z++)
                for (var y = y0; y < Math.Min(y0 + Block, ny); y++)
                    for (var x = x0; x < Math.Min(x0 + Block, nx); x++)
                        samples[At(x, y, z)] = crossed[index] ? field.Distance(low + new Vector3(x, y, z) * cell) : centre;
        });
        var blocks = new List<(int, int, int)>();
        for (var i = 0; i < crossed.Length; i++)
            if (crossed[i]) blocks.Add((i % bx * Block, i / bx % by * Block, i / (bx * by) * Block));
        return blocks;
    }

    private void ForCells((int X, int Y, int Z) block, Action<int, int, int> action)
    {
        for (var z = block.Z; z < Math.Min(block.Z + Block, nz - 1); z++)
            for (var y = block.Y; y < Math.Min(block.Y + Block, ny - 1); y++)
                for (var x = block.X; x < Math.Min(block.X + Block, nx - 1); x++) action(x, y, z);
    }

    /// <summary>A point in the middle of the places where the surface crosses the cell's edges.</summary>
    private void SetPoint(int x, int y, int z)
    {
        Span<float> corners = stackalloc float[8];
        var inside = 0;
        for (var c = 0; c < 8; c++)
        {
            corners[c] = samples[At(x + (c & 1), y + ((c >> 1) & 1), z + (c >> 2))];
            if (corners[c] < 0) inside++;
        }
        if (inside is 0 or 8) return;
        Vector3 sum = Vector3.Zero, slope = Vector3.Zero;
        var count = 0;
        for (var a = 0; a < 8; a++)
            for (var axis = 1; axis < 8; axis <<= 1)
            {
                var b = a | axis;
                if (b == a) continue;
                Vector3 from = new(a & 1, (a >> 1) & 1, a >> 2), to = new(b & 1, (b >> 1) & 1, b >> 2);
                slope += (to - from) * (corners[b] - corners[a]);
                if (corners[a] < 0 == corners[b] < 0) continue;
                sum += Vector3.Lerp(from, to, corners[a] / (corners[a] - corners[b]));
                count++;
            }
        pointOfCell[At(x, y, z)] = points.Count;
        points.Add(low + (new Vector3(x, y, z) + sum / count) * cell);
        slopes.Add(slope);
    }

    private void Join(int x, int y, int z)
    {
        if (x == 0 || y == 0 || z == 0) return;
        var here = samples[At(x, y, z)] < 0;
        if (here != samples[At(x + 1, y, z)] < 0)
            Quad(At(x, y - 1, z - 1), At(x, y, z - 1), At(x, y, z), At(x, y - 1, z), here);
        if (here != samples[At(x, y + 1, z)] < 0)
            Quad(At(x - 1, y, z - 1), At(x - 1, y, z), At(x, y, z), At(x, y, z - 1), here);
        if (here != samples[At(x, y, z + 1)] < 0)
            Quad(At(x - 1, y - 1, z), At(x, y - 1, z), At(x, y, z), At(x - 1, y, z), here);
    }

    private void Quad(int a, int b, int c, int d, bool outward)
    {
        int p = pointOfCell[a], q = pointOfCell[b], r = pointOfCell[c], s = pointOfCell[d];
        if (p < 0 || q < 0 || r < 0 || s < 0) return;
        if (outward) triangles.AddRange([p, q, r, p, r, s]);
        else triangles.AddRange([p, r, q, p, s, r]);
    }

    /// <summary>Pulls each point onto the true surface; the grid leaves small steps otherwise.</summary>
    private Vector3[] Settle()
    {
        var settled = points.ToArray();
        Parallel.For(0, settled.Length, QuietThread.Pieces, i =>
        {
            var slope = slopes[i].LengthSquared() < 1e-12f ? field.Normal(settled[i]) : Vector3.Normalize(slopes[i]);
            for (var pass = 0; pass < 2; pass++) settled[i] -= slope * Math.Clamp(field.Distance(settled[i]), -cell, cell);
        });
        return settled;
    }
}
