/*
 * Loads shaders as usual but puts stricter versions of pow, smoothstep and sqrt ahead of their
 * fragment code, so that a shader relying on an undefined result shows it in the picture on any
 * graphics card.
 */
using Stonewake.Engine.Assets;

namespace Stonewake.Play.Tests;

/// <summary>Shaders in which a function answers "not a number" wherever the standard leaves its answer open. Some graphics cards do just that.</summary>
internal sealed class StrictShaders : IAssetLoader
{
    /// <summary>
    /// The macros come after the functions, so that inside these the names still mean the built-in
    /// ones. strictPow(0, 2) is 0 as usual, while strictPow(0, 0) and strictPow(-1, 2) are not a
    /// number.
    /// </summary>
    private const string Functions = """
        const float nothing = intBitsToFloat(0x7FC00000);
        float strictPow(float x, float y) { return x < 0.0 || x == 0.0 && y <= 0.0 ? nothing : pow(x, y); }
        vec3 strictPow(vec3 x, vec3 y) { return vec3(strictPow(x.x, y.x), strictPow(x.y, y.y), strictPow(x.z, y.z)); }
        float strictStep(float low, float high, float x) { return low >= high ? nothing : smoothstep(low, high, x); }
        vec2 strictStep(float low, float high, vec2 x) { return low >= high ? vec2(nothing) : smoothstep(low, high, x); }
        float strictRoot(float x) { return x < 0.0 ? nothing : sqrt(x); }
        #define pow strictPow
        #define smoothstep strictStep
        #define sqrt strictRoot

        """;

    private readonly ShaderLoader loader = new();

    public Type AssetType => loader.AssetType;

    public Asset? Load(AssetStore store, string path)
    {
        // Those of the interface begin with their version.
        if (loader.Load(store, path) is not ShaderProgram shader || shader.Fragment.StartsWith('#')) return null;
        // The vertex code stays as it is. The new program starts without the other settings, so
        // they are copied one by one below.
        var strict = new ShaderProgram(shader.Vertex, Functions + shader.Fragment) { Name = shader.Name, Blend = shader.Blend };
        strict.Defines.AddRange(shader.Defines);
        foreach (var (name, value) in shader.Values) strict.Values[name] = value;
        strict.Textures.UnionWith(shader.Textures);
        strict.Matrices.UnionWith(shader.Matrices);
        strict.Keywords.UnionWith(shader.Keywords);
        return strict;
    }
}
