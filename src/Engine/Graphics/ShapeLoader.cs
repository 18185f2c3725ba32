/*
 * Makes meshes by calculation instead of reading them from a file. Load picks the shape by its
 * exact path and gives null for other paths. Grid lays out a square of cells and lets a function
 * place each corner; Together joins several such grids into one mesh, as the shower needs for its
 * streaks.
 */
using System.Numerics;
using Stonewake.Engine.Assets;

namespace Stonewake.Engine.Graphics;

/// <summary>
/// Simple meshes that templates take by name: "Shapes/Ground" lies flat and is one unit wide, "Shapes/Shower" is a handful of thin upright streaks.
/// </summary>
public sealed class ShapeLoader : IAssetLoader
{
    private const int Cells = 4;
    private const float Thickness = 0.022f;

    /// <summary>Where the streaks of a shower begin, scattered over the room that it fills.</summary>
    private static readonly Vector3[] Streaks =
        [
            new(0, 0, 0), new(0.7f, 1.3f, 0.9f), new(1.4f, 2.6f, -0.8f), new(0.3f, 3.3f, 1.6f),
            new(1.8f, 0.6f, 1.9f), new(1.1f, 3.8f, -1.7f), new(0.5f, 2, -1.2f), new(1.6f, 1.8f, 0.3f)
        ];

    public Type AssetType => typeof(Mesh);

    public Asset? Load(AssetStore store, string path) => path switch
    {
        "Shapes/Ground" => Grid(static at => new Vector3(at.X - 0.5f, 0, 0.5f - at.Y), Vector3.UnitY, Cells),
        "Shapes/Shower" => Together(Streaks.Select(static from => Grid(at => from + new Vector3(0, at.Y, (at.X - 0.5f) * Thickness), -Vector3.UnitX, 1))),
        _ => null
    };

    private static Mesh Together(IEnumerable<Mesh> parts)
    {
        var whole = new Mesh();
        foreach (var part in parts)
        {
            // The indices must be shifted before the corners are appended, because the count of
            // corners so far is the shift: the second streak's indices grow by 4, the third's by
            // 8.
            whole.Triangles = [.. whole.Triangles, .. part.Triangles.Select(corner => corner + whole.Positions.Length)];
            (whole.Positions, whole.Places, whole.Normals) = ([.. whole.Positions, .. part.Positions],
                [.. whole.Places, .. part.Places], [.. whole.Normals, .. part.Normals]);
        }
        return whole;
    }

    /// <summary>
    /// The function gets places from 0 to 1 on both axes. Four cells a side need 5 x 5 = 25 corners
    /// and 96 indices.
    /// </summary>
    private static Mesh Grid(Func<Vector2, Vector3> place, Vector3 normal, int cells)
    {
        var side = cells + 1;
        var mesh = new Mesh
        {
            Positions = new Vector3[side * side], Places = new Vector2[side * side], Normals = new Vector3[side * side], Triangles = new int[cells * cells * 6]
        };
        for (var i = 0; i < side * side; i++)
        {
            mesh.Places[i] = new Vector2(i % side, i / side) / cells;
            (mesh.Positions[i], mesh.Normals[i]) = (place(mesh.Places[i]), normal);
        }
        for (var cell = 0; cell < cells * cells; cell++)
        {
            // Rows hold one corner more than cells: with 4 cells a side, cell 5 is row 1, column 1
            // and begins at corner 6.
            var corner = cell / cells * side + cell % cells;
            // Both triangles wind the same way; with the placements used above, the cross product
            // of their edges points against the given normal.
            new[] { corner, corner + side, corner + side + 1, corner, corner + side + 1, corner + 1 }.CopyTo(mesh.Triangles, cell * 6);
        }
        return mesh;
    }
}
