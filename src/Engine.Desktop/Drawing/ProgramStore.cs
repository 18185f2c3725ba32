using Stonewake.Engine.Assets;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>Compiled shaders by their keywords. One that does not compile is reported once, and a plain one takes its place.</summary>
internal sealed class ProgramStore(AssetStore assets) : IDisposable
{
    private const string PlainPicture = "in vec2 at; out vec4 result; uniform sampler2D picture; void main() { result = texture(picture, at); }";
    private const string PlainSurface = "out vec4 result; uniform vec4 _Color; void main() { result = _Color * vec4(0.62, 0.58, 0.70, 1.0); }";

    private readonly Dictionary<(ShaderProgram, int, bool), GpuProgram?> programs = [];
    private readonly Dictionary<string, GpuProgram?> own = new(StringComparer.Ordinal);

    public GpuProgram? Find(SurfaceMaterial material, bool plain)
    {
        if (material.Shader is not { } shader) return null;
        var key = Key(material, plain);
        if (programs.TryGetValue(key, out var known)) return known;
        var defines = shader.Keywords.Where(material.IsKeywordOn).ToList();
        if (key.Plain) defines.Add("PLAIN");
        return programs[key] = Compile(shader, defines);
    }

    public bool Knows(SurfaceMaterial material, bool plain) => material.Shader is null || programs.ContainsKey(Key(material, plain));

    public void Prepare(ShaderProgram shader, IEnumerable<string> keywords, bool plain)
    {
        var material = new SurfaceMaterial(shader);
        foreach (var keyword in keywords) material.SetKeyword(keyword, true);
        Find(material, plain);
    }

    /// <summary>A shader that the backend itself needs.</summary>
    public GpuProgram? Find(string path)
    {
        if (own.TryGetValue(path, out var known)) return known;
        if (assets.Load<ShaderProgram>(path) is { } shader) return own[path] = Find(new SurfaceMaterial(shader), plain: false);
        assets.Log.Error($"There is no shader {path}.");
        return own[path] = null;
    }

    public void Dispose()
    {
        foreach (var program in programs.Values) program?.Dispose();
    }

    private static (ShaderProgram Shader, int Keywords, bool Plain) Key(SurfaceMaterial material, bool plain)
    {
        int chosen = 0, bit = 1;
        foreach (var keyword in material.Shader!.Keywords)
        {
            if (material.IsKeywordOn(keyword)) chosen |= bit;
            bit <<= 1;
        }
        return (material.Shader, chosen, plain && material.Shader.HasPlainForm);
    }

    private GpuProgram? Compile(ShaderProgram shader, IEnumerable<string> defines)
    {
        var program = new GpuProgram(shader, defines);
        if (program.IsValid) return program;
        assets.Log.Error($"The shader {shader.Name} does not compile.");
        var plain = new GpuProgram(new ShaderProgram(shader.Vertex, shader.Vertex.Contains("out vec2 at;") ? PlainPicture : PlainSurface), defines);
        return plain.IsValid ? plain : null;
    }
}
