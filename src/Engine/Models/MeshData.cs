using System.Numerics;
using System.Runtime.InteropServices;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Models;

/// <summary>One corner of a model's mesh.</summary>
public struct SkinVertex
{
    public Vector3 Position, Normal;
    public Vector4 Marks;       // areas of the slots second, third, accent, glow; positive inside
    public float DarkMark;      // area of the slot dark
    public float Openness;      // baked soft shadow
    public Vector2 Surface;     // eyes: place on the eye disc, -1 to 1
    public float Side;          // eyes: 1 for the left eye, -1 for the right one
    public BoneWeights Weights;

    /// <summary>Paints the whole vertex in one slot; tip parts pass their distance to the colour edge.</summary>
    public void Paint(int slot, float inside = 1)
    {
        switch (slot)
        {
            case 1: Marks.X = inside; break;
            case 2: Marks.Y = inside; break;
            case 3: Marks.Z = inside; break;
            case 4: Marks.W = inside; break;
            case 5: DarkMark = inside; break;
        }
    }

    public static SkinVertex Blank => new() { Marks = new Vector4(-1), DarkMark = -1, Openness = 1 };
}

public enum MeshRole { Body, EyesOpen, EyesClosed }

/// <summary>Triangles that are drawn with one material.</summary>
public sealed class MeshData(string name, MeshRole role, RecipePart part, string[] only, RecipeLine first)
{
    private readonly List<SkinVertex> vertices = [];
    private readonly List<int> triangles = [];

    public string Name => name;
    public MeshRole Role => role;
    public RecipePart Part => part;         // whose colours it wears
    public string[] Only => only;           // the element, house or mood for which it is shown; empty: always
    public RecipeLine First => first;       // the line that began it; eyes take their look from it
    public bool IsEmpty => triangles.Count == 0;
    public ReadOnlySpan<SkinVertex> Vertices => CollectionsMarshal.AsSpan(vertices);
    public ReadOnlySpan<int> Triangles => CollectionsMarshal.AsSpan(triangles);

    public void Append(IReadOnlyList<SkinVertex> more, IReadOnlyList<int> corners)
    {
        var start = vertices.Count;
        vertices.AddRange(more);
        foreach (var index in corners) triangles.Add(start + index);
    }

    /// <summary>The mesh in the game's world, where x runs to the creature's right.</summary>
    public Mesh ToMesh(Matrix4x4[] toBones)
    {
        var mirror = new Vector3(-1, 1, 1);
        var mesh = new Mesh
        {
            Name = name, ToBones = toBones,
            Positions = new Vector3[vertices.Count], Normals = new Vector3[vertices.Count],
            Places = new Vector2[vertices.Count], Extras = new Vector4[vertices.Count], Weights = new BoneWeights[vertices.Count],
            // Seen from its front a triangle runs the same way round in both worlds.
            Triangles = triangles.ToArray(),
        };
        for (var i = 0; i < vertices.Count; i++)
        {
            var vertex = vertices[i];
            mesh.Positions[i] = vertex.Position * mirror;
            mesh.Normals[i] = vertex.Normal * mirror;
            mesh.Extras[i] = role == MeshRole.Body ? vertex.Marks : new Vector4(vertex.Surface, vertex.Side, 0);
            mesh.Places[i] = new Vector2(vertex.DarkMark, vertex.Openness);
            mesh.Weights[i] = vertex.Weights;
        }
        return mesh;
    }
}
