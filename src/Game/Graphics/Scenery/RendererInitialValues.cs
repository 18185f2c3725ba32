namespace Stonewake.Game.Graphics.Scenery;

/// <summary>Remembers tint and glow of a surface, so that a highlight can be taken back.</summary>
public sealed class RendererInitialValues : Component
{
    private (Colour Tint, float Emissive)? initial;

    public Colour TintColor => Remember().Tint;
    public float Emissive => Remember().Emissive;

    protected override void OnCreated() => Remember();

    /// <summary>Taken when the renderer is first seen or first asked for, before anybody can have changed its colours.</summary>
    private (Colour Tint, float Emissive) Remember()
    {
        if (initial is { } known) return known;
        var (tint, emissive) = (Colour.White, 1f);
        if (Get<SurfaceView>().Exists(out var view) && view.SharedMaterial.Exists(out var material))
        {
            if (material.Has("_TintColor")) tint = material.Colour("_TintColor");
            if (material.Has("_EmissiveBehaviour")) emissive = material.Float("_EmissiveBehaviour");
        }
        initial = (tint, emissive);
        return (tint, emissive);
    }
}
