namespace Stonewake.Game.Graphics.ScreenEffects;

/// <summary>An effect on the picture of a camera that draws with shaders of its own.</summary>
public abstract class ScreenEffect : CameraEffect
{
    private readonly Dictionary<string, SurfaceMaterial?> materials = [];

    /// <summary>None if the shader is missing.</summary>
    protected SurfaceMaterial? MaterialFor(string shader)
    {
        if (materials.TryGetValue(shader, out var known)) return known;
        var found = ShaderProgram.Find(shader);
        return materials[shader] = found == null ? null : new SurfaceMaterial(found);
    }

    protected override void OnFirstFrame()
    {
        if (World.Current.Service<GraphicsDevice>().Backend is { RunsEffects: false }) ComponentEnabled = false;
    }

    protected override void OnDisabled() => materials.Clear();
}
