namespace Stonewake.Game.Presentation.Canvases;

/// <summary>The painted picture of a place, behind the screen that it lies in, until the place itself can be seen.</summary>
public sealed class PlaceCover : Component
{
    private const float Fade = 0.4f;
    /// <summary>Seconds after which a place is shown even if a part of it is still missing.</summary>
    private const double Patience = 3;

    private readonly VisualFXManager fading = new();
    private double? loaded;
    private bool isOver;

    protected override void OnFrame()
    {
        fading.update();
        if (isOver)
        {
            if (!fading.Updating) Owner.SetActive(false);
            return;
        }
        if (!Owner.GetAbove<Canvas3DPlace>().Exists(out var place) || !place.Loaded) return;
        var now = World.Current.Clock.RealTime;
        loaded ??= now;
        if (World.Current.Service<GraphicsDevice>().Backend is { IsSceneReady: false } && now - loaded < Patience) return;
        isOver = true;
        fading.addAlpha(Owner, Fade, 0, IEaseFunction.eType.E_LINEAL, false, false, 0);
    }
}
