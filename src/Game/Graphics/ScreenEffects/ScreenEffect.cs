namespace Stonewake.Game.Graphics.ScreenEffects;

/// <summary>An effect on the picture of a camera that draws with shaders of its own.</summary>
public abstract class ScreenEffect : CameraEffect
{
    /// <summary>By the type of the effect and the name that its shaders know.</summary>
    private static readonly PerWorld<Dictionary<Type, Dictionary<string, float>>> shared = new(static () => []);

    private readonly Dictionary<string, SurfaceMaterial?> materials = [];

    /// <summary>All cameras with the same effect show the values that were set last. Change them here while the game runs.</summary>
    public Dictionary<string, float> Shared
    {
        get
        {
            var all = shared.Value;
            return all.TryGetValue(GetType(), out var values) ? values : all[GetType()] = [];
        }
    }

    /// <summary>What this camera's own settings are.</summary>
    protected virtual (string Name, float Value)[] OwnValues => [];

    protected void Share()
    {
        foreach (var (name, value) in OwnValues) Shared[name] = value;
    }

    protected void Send(SurfaceMaterial material)
    {
        foreach (var (name, value) in Shared) material.Set(name, value);
    }

    /// <summary>None if the shader is missing.</summary>
    protected SurfaceMaterial? MaterialFor(string shader)
    {
        if (materials.TryGetValue(shader, out var known)) return known;
        var found = ShaderProgram.Find(shader);
        return materials[shader] = found == null ? null : new SurfaceMaterial(found);
    }

    protected override void OnFirstFrame()
    {
        Share();
        if (World.Current.Service<GraphicsDevice>().Backend is { RunsEffects: false }) ComponentEnabled = false;
    }

    protected override void OnDisabled() => materials.Clear();
}
