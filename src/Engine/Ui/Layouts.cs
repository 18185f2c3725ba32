using System.Numerics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

/// <summary>Places the children of its object. A child whose anchors span the parent shares the room that is left;
/// its anchored position shifts it from its place.</summary>
public abstract class LayoutGroup : Component
{
    [TemplateField] public Vector2 Gap { get; set; }
    /// <summary>Room left free at the sides, and above and below.</summary>
    [TemplateField] public Vector2 Pad { get; set; }
    [TemplateField] public TextAlign Align { get; set; } = TextAlign.Centre;
    [TemplateField] public TextLevel Level { get; set; } = TextLevel.Middle;
}

public sealed class RowLayout : LayoutGroup;
public sealed class ColumnLayout : LayoutGroup;
/// <summary>Rows of equal elements.</summary>
public sealed class GridLayout : LayoutGroup;

/// <summary>Lets a layout pass over its object.</summary>
public sealed class IgnoreLayout : Component;

/// <summary>Makes its object as large as what it shows: its text, or the children that a layout places.</summary>
public sealed class FitContent : Component
{
    [TemplateField] public bool Width { get; set; } = true;
    [TemplateField] public bool Height { get; set; }
}

public enum AspectMode { WidthFromHeight, HeightFromWidth, FitInParent, CoverParent }

/// <summary>Keeps the ratio of width to height.</summary>
public sealed class AspectFitter : Component
{
    [TemplateField] public AspectMode Mode { get; set; }
    [TemplateField] public float Ratio { get; set; } = 1;
}
