using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Graphics;

public enum LightKind { Directional, Point, Spot }

/// <summary>Lights the layers of its mask; a directional one along its node's forward axis.</summary>
public sealed class LightSource : Component
{
    [TemplateField] public LightKind Light { get; set; }
    [TemplateField] public Colour Colour { get; set; } = Colour.White;
    [TemplateField] public float Intensity { get; set; } = 1;
    [TemplateField] public float Range { get; set; } = 10;
    [TemplateField] public int LayerMask { get; set; } = Layers.All;
    /// <summary>Its light is painted on the place once.</summary>
    [TemplateField] public bool IsBaked { get; set; }

    [TemplateField] public bool CastsShadows { get; set; } = true;

    /// <summary>From 0, no shadows, to 1. The weakest directional light decides for the shadows of a place.</summary>
    [TemplateField] public float ShadowStrength { get; set; } = 1;

    protected internal override void OnEnabled() => World.Current.Service<SceneViews>().Lights.Add(this);
    protected internal override void OnDisabled() => World.Current.Service<SceneViews>().Lights.Remove(this);
}
