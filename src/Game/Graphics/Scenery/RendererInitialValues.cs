namespace Stonewake.Game.Graphics.Scenery;

/// <summary>Remembers tint and glow of a surface, so that a highlight can be taken back.</summary>
public sealed class RendererInitialValues : Component
{
    public Colour TintColor { get; private set; } = Colour.White;
    public float Emissive { get; private set; } = 1;

    protected override void OnFirstFrame()
    {
        if (!Get<SurfaceView>().Exists(out var view) || !view.SharedMaterial.Exists(out var material)) return;
        if (material.Has("_TintColor")) TintColor = material.Colour("_TintColor");
        if (material.Has("_EmissiveBehaviour")) Emissive = material.Float("_EmissiveBehaviour");
    }
}
