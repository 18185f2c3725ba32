using System.Numerics;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Graphics;

public enum BlendMode { Solid, Mixed, Added }

/// <summary>How a surface is drawn: the texts of its two stages and the values that materials may give it, with their defaults.</summary>
public sealed class ShaderProgram(string vertex, string fragment) : Asset
{
    public string Vertex => vertex;
    public string Fragment => fragment;
    public BlendMode Blend { get; set; }

    /// <summary>For meshes that bones move.</summary>
    public bool HasBones { get; } = vertex.Contains("vertexBones");

    /// <summary>It draws less on machines without a graphics card.</summary>
    public bool HasPlainForm { get; } = fragment.Contains("PLAIN");

    /// <summary>Names that are defined for the compiler, beside the keywords that a material has switched on.</summary>
    public List<string> Defines { get; } = [];

    /// <summary>Numbers, vectors and colours; unused parts are 0.</summary>
    public Dictionary<string, Vector4> Values { get; } = new(StringComparer.Ordinal);
    public HashSet<string> Textures { get; } = new(StringComparer.Ordinal);
    public HashSet<string> Matrices { get; } = new(StringComparer.Ordinal);
    public HashSet<string> Keywords { get; } = new(StringComparer.Ordinal);

    public bool Has(string name) => Values.ContainsKey(name) || Textures.Contains(name) || Matrices.Contains(name);

    /// <summary>By its own name ("Stonewake/Models") or by its path ("Shaders/Models").</summary>
    public static ShaderProgram? Find(string name) =>
        World.Current.Assets.Load<ShaderProgram>(name.StartsWith("Stonewake/", StringComparison.Ordinal) ? "Shaders/" + name["Stonewake/".Length..] : name);
}

/// <summary>Values that every shader may read, whatever its material says.</summary>
public sealed class ShaderGlobals
{
    private readonly Dictionary<string, Vector4> values = new(StringComparer.Ordinal);
    private readonly Dictionary<string, Texture?> textures = new(StringComparer.Ordinal);

    public IReadOnlyDictionary<string, Vector4> Values => values;
    public IReadOnlyDictionary<string, Texture?> Textures => textures;

    public float Float(string name) => values.GetValueOrDefault(name).X;
    public void Set(string name, float value) => values[name] = new Vector4(value, 0, 0, 0);
    public void Set(string name, Vector4 value) => values[name] = value;
    public void Set(string name, Texture? value) => textures[name] = value;
}
