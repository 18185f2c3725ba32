namespace Stonewake.Engine.Graphics;

/// <summary>The layers of objects by name. Cameras, lights and rays choose layers by a mask of 32 bits.</summary>
public static class Layers
{
    private static readonly string[] Names =
    [
        "Default", "Text Rendering", "WorldUI", "CanvasOverlay", "CanvasParticles", "UI", "Particles", "Scene Reflections",
        "Ground", "Scene", "GroundShadowSimple", "Canvas3D", "Canvas3Db", "Canvas3Dc", "Models", "Canvas3Dd",
        "Scene Animations", "Canvas3De", "Pickups", "EditorAxis", "Water", "GroundShadow", "ARHitLayer",
    ];

    public const int All = -1;

    /// <summary>-1 for an unknown name.</summary>
    public static int Number(string name) => Array.IndexOf(Names, name);

    public static string Name(int layer) => layer >= 0 && layer < Names.Length ? Names[layer] : "";

    public static int Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
            if (Number(name) is >= 0 and var layer) mask |= 1 << layer;
        return mask;
    }

    public static bool Contains(int mask, int layer) => (mask >> layer & 1) != 0;
}
