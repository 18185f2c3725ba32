/*
 * Holds what one material sets on top of its shader: numbers, matrices, textures and keywords,
 * each in its own table by case-sensitive name. Reading a number looks here first, then at the
 * shader's defaults, and ends at zero. Colours, single numbers and texture places share the table
 * of vectors, so Copy and Stamp cover them without extra steps.
 */
using System.Numerics;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Graphics;

/// <summary>A shader with values of its own. A value that was never set is the shader's default.</summary>
public sealed class SurfaceMaterial : Asset
{
    private readonly Dictionary<string, Vector4> values = new(StringComparer.Ordinal);
    private readonly Dictionary<string, Matrix4x4> matrices = new(StringComparer.Ordinal);
    private readonly Dictionary<string, Texture?> textures = new(StringComparer.Ordinal);
    private readonly HashSet<string> keywords = new(StringComparer.Ordinal);

    public SurfaceMaterial(ShaderProgram? shader = null) => Shader = shader;

    public ShaderProgram? Shader { get; set; }

    /// <summary>Higher ones are drawn later.</summary>
    public int Queue { get; set; }

    /// <summary>Seen from its back too.</summary>
    public bool IsTwoSided { get; set; }

    /// <summary>The element or house whose colours it shows; views made for another one stay hidden.</summary>
    public string Look { get; set; } = "";

    public IReadOnlyDictionary<string, Vector4> Values => values;
    public IReadOnlyDictionary<string, Matrix4x4> Matrices => matrices;
    public IReadOnlyDictionary<string, Texture?> Textures => textures;

    /// <summary>
    /// A texture that was set to null still counts, since its name stays in the table.
    /// </summary>
    public bool Has(string name) =>
        Shader.Exists() && Shader.Has(name) || values.ContainsKey(name) || textures.ContainsKey(name) || matrices.ContainsKey(name);

    /// <summary>
    /// Single numbers are kept in X, so reading a vector's name this way gives its first part.
    /// </summary>
    public float Float(string name) => Vector(name).X;
    /// <summary>
    /// The namespace is spelled out because the bare name would mean this method.
    /// </summary>
    public Colour Colour(string name) => Graphics.Colour.FromVector(Vector(name));
    /// <summary>
    /// Without a shader, or with a name that neither side knows, the result is zero rather than an
    /// error.
    /// </summary>
    public Vector4 Vector(string name) =>
        values.TryGetValue(name, out var value) ? value : Shader.Exists() ? Shader.Values.GetValueOrDefault(name) : default;
    /// <summary>
    /// Only this material's own table is asked; a matrix that the shader merely names comes back as
    /// the identity.
    /// </summary>
    public Matrix4x4 Matrix(string name) => matrices.TryGetValue(name, out var value) ? value : Matrix4x4.Identity;
    /// <summary>
    /// A destroyed texture reads as null although its entry stays, so callers need not check for
    /// it.
    /// </summary>
    public Texture? Texture(string name) => textures.GetValueOrDefault(name) is { WasDestroyed: false } texture ? texture : null;

    /// <summary>
    /// Replaces the whole vector: setting 2 gives (2, 0, 0, 0), whatever y, z and w were before.
    /// </summary>
    public void Set(string name, float value) => values[name] = new Vector4(value, 0, 0, 0);
    public void Set(string name, Vector4 value) => values[name] = value;
    public void Set(string name, Colour value) => values[name] = value.ToVector();
    public void Set(string name, Matrix4x4 value) => matrices[name] = value;
    public void Set(string name, Texture? value) => textures[name] = value;

    /// <summary>How a texture lies on the surface: x and y its scale, z and w its offset.</summary>
    public Vector4 TexturePlace(string name) => values.TryGetValue(name + "_ST", out var place) ? place : new Vector4(1, 1, 0, 0);
    /// <summary>
    /// Stored as an ordinary value, so Vector with the "_ST" name reads it too.
    /// </summary>
    public void SetTexturePlace(string name, Vector2 scale, Vector2 offset) => values[name + "_ST"] = new Vector4(scale, offset.X, offset.Y);

    public bool IsKeywordOn(string keyword) => keywords.Contains(keyword);
    public IReadOnlyCollection<string> Keywords => keywords;

    public void SetKeyword(string keyword, bool on)
    {
        if (on) keywords.Add(keyword);
        else keywords.Remove(keyword);
    }

    /// <summary>Another number as soon as one of its values has changed.</summary>
    public int Stamp()
    {
        // Only contents go in, not names, nor Shader, Queue, Look or IsTwoSided. HashCode is
        // seeded anew for each process, so compare stamps within one run and do not store them.
        var stamp = new HashCode();
        foreach (var value in values.Values) stamp.Add(value);
        foreach (var matrix in matrices.Values) stamp.Add(matrix);
        foreach (var texture in textures.Values) stamp.Add(texture);
        foreach (var keyword in keywords) stamp.Add(keyword);
        return stamp.ToHashCode();
    }

    public SurfaceMaterial Copy()
    {
        // The shader and the textures are shared with the copy, but its tables are its own:
        // setting a value on one leaves the other as it was. SurfaceView relies on this for
        // materials of a single view.
        var copy = new SurfaceMaterial(Shader) { Name = Name, Queue = Queue, Look = Look, IsTwoSided = IsTwoSided };
        foreach (var (name, value) in values) copy.values[name] = value;
        foreach (var (name, value) in matrices) copy.matrices[name] = value;
        foreach (var (name, value) in textures) copy.textures[name] = value;
        copy.keywords.UnionWith(keywords);
        return copy;
    }
}
