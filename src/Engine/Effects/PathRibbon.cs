using System.Numerics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Effects;

/// <summary>A ribbon that runs along a path of its own: up in a spiral, or as the arc of a blow.</summary>
public sealed class PathRibbon : TimedView
{
    [TemplateField] public bool IsBlow { get; set; }
    /// <summary>Seconds that a piece stays.</summary>
    [TemplateField] public float Keep { get; set; } = 0.25f;
    [TemplateField] public float Width { get; set; } = 0.2f;
    [TemplateField] public float Radius { get; set; } = 0.8f;
    [TemplateField] public float Height { get; set; } = 1.8f;
    [TemplateField] public float Turns { get; set; } = 1.5f;
    /// <summary>Spirals share the circle; blows lie beside each other like claws.</summary>
    [TemplateField] public int Count { get; set; } = 1;

    protected override float Fading => Keep;

    /// <summary>The path in the space of the node; moments are seconds since its begin.</summary>
    public Vector3 At(float moment, int copy)
    {
        var t = moment / Duration;
        if (!IsBlow)
        {
            var (sin, cos) = MathF.SinCos(t * Turns * MathF.Tau + copy * MathF.Tau / Count);
            return new Vector3(sin * Radius, t * Height, cos * Radius);
        }
        var angle = (t - 0.5f) * Turns * MathF.Tau;
        return new Vector3(MathF.Sin(angle), MathF.Cos(angle) - 1, 0) * Radius + new Vector3(0, (copy - (Count - 1) / 2f) * 0.30f, 0);
    }
}
