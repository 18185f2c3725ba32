using Stonewake.Engine.Effects;
using Stonewake.Engine.Places;

namespace Stonewake.Engine.Graphics;

/// <summary>Everything in the world that can be seen or hit at this moment, for the backend and for rays.</summary>
public sealed class SceneViews
{
    public List<ViewCamera> Cameras { get; } = [];
    public List<LightSource> Lights { get; } = [];
    public List<SurfaceView> Surfaces { get; } = [];
    public List<TouchShape> Shapes { get; } = [];
    public List<ViewShake> Shakes { get; } = [];

    /// <summary>The places whose light and air hold; the last one counts.</summary>
    public List<PlaceView> Places { get; } = [];
}
