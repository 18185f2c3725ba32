using System.Numerics;
using Stonewake.Engine.Assets;

namespace Stonewake.Engine.Graphics;

/// <summary>Simple meshes that templates take by name: "Shapes/Ground" lies flat and is one unit wide, "Shapes/Streak" stands and is one unit high.</summary>
public sealed class ShapeLoader : IAssetLoader
{
    private const int Cells = 4;
    private const float Thickness = 0.01f;

    public Type AssetType => typeof(Mesh);

    public Asset? Load(AssetStore store, string path) => path switch
    {
        "Shapes/Ground" => Grid(static at => new Vector3(at.X - 0.5f, 0, at.Y - 0.5f), Vector3.UnitY, Cells),
        "Shapes/Streak" => Grid(static at => new Vector3(0, at.Y - 0.5f, (at.X - 0.5f) * Thickness), -Vector3.UnitX, 1),
        _ => null
    };

    private static Mesh Grid(Func<Vector2, Vector3> place, Vector3 normal, int cells)
    {
        var side = cells + 1;
        var mesh = new Mesh { Positions = new Vector3[side * side], Places = new Vector2[side * side], Normals = new Vector3[side * side], Triangles = new int[cells * cells * 6] };
        for (var i = 0; i < side * side; i++)
        {
            mesh.Places[i] = new Vector2(i % side, i / side) / cells;
            (mesh.Positions[i], mesh.Normals[i]) = (place(mesh.Places[i]), normal);
        }
        for (var cell = 0; cell < cells * cells; cell++)
        {
            var corner = cell / cells * side + cell % cells;
            new[] { corner, corner + side, corner + side + 1, corner, corner + side + 1, corner + 1 }.CopyTo(mesh.Triangles, cell * 6);
        }
        return mesh;
    }
}
