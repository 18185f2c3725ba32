using System.Numerics;
using Stonewake.Engine.Assets;

namespace Stonewake.Engine.Graphics;

/// <summary>Triangles with what a shader may want to know of each corner. Lists that are not used stay empty.</summary>
public sealed class Mesh : Asset
{
    private Bounds? bounds;

    public Vector3[] Positions { get; set; } = [];
    public Vector3[] Normals { get; set; } = [];
    public Vector2[] Places { get; set; } = [];         // on the texture
    public Vector4[] Extras { get; set; } = [];
    public Colour32[] Colours { get; set; } = [];
    public BoneWeights[] Weights { get; set; } = [];
    public int[] Triangles { get; set; } = [];

    /// <summary>Carry a corner at rest into the space of each bone.</summary>
    public Matrix4x4[] ToBones { get; set; } = [];

    /// <summary>Nobody reads or changes its corners once the backend has them.</summary>
    public bool IsOnlyShown { get; init; }

    /// <summary>Raise this after changing anything, so that the backend sends it again.</summary>
    public int Version { get; private set; }

    public Bounds Bounds
    {
        get => bounds ??= Bounds.Around(Positions);
        set => bounds = value;
    }

    public void Changed()
    {
        Version++;
        bounds = null;
    }

    /// <summary>The backend has the corners; most of those that stand in a place are needed no second time.</summary>
    public void Sent()
    {
        if (!IsOnlyShown) return;
        Bounds = Bounds;
        (Positions, Normals, Places, Extras, Colours, Triangles) = ([], [], [], [], [], []);
    }
}

public readonly record struct Colour32(byte R, byte G, byte B, byte A);

/// <summary>Up to four bones that move a corner; their weights sum to 1.</summary>
public readonly record struct BoneWeights(byte A, byte B, byte C, byte D, Vector4 Shares);
