using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Places;

/// <summary>Lends its light, sky and air to everything around it. Lies on the root of a place's template.</summary>
public sealed class PlaceView : Component
{
    [TemplateField] public Place Place { get; set; } = new();

    protected internal override void OnEnabled() => Owner.World!.Service<SceneViews>().Places.Add(this);
    protected internal override void OnDisabled() => Owner.World!.Service<SceneViews>().Places.Remove(this);
}
