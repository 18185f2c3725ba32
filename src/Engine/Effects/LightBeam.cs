using System.Numerics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Effects;

/// <summary>A column or ray of light between two points.</summary>
public sealed class LightBeam : TimedView
{
    [TemplateField] public int Sprite { get; set; }
    [TemplateField] public Vector3 Start { get; set; } = new(0, 6, 0);
    [TemplateField] public Vector3 End { get; set; }
    [TemplateField] public LifeCurve Width { get; set; } = new(0.5f);
    [TemplateField] public LifeCurve Alpha { get; set; } = new(0, 1, 0);
}
