using System.Numerics;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

/// <summary>Something that can be seen, and touched, on a canvas.</summary>
public abstract class Graphic : Component
{
    private Colour colour = Colour.White;
    private SurfaceMaterial? material;
    private IReadOnlyList<GraphicVertex>? shape;

    [TemplateField]
    public Colour Colour
    {
        get => colour;
        set
        {
            if (colour == value) return;
            colour = value;
            Changed();
        }
    }

    /// <summary>Transparent graphics catch touches as well; those without this flag let them through.</summary>
    [TemplateField] public bool IsTouchTarget { get; set; } = true;

    /// <summary>Replaces the way it is drawn.</summary>
    [TemplateField]
    public SurfaceMaterial? Material
    {
        get => material;
        set
        {
            material = value;
            Changed();
        }
    }

    /// <summary>Triangles to draw instead of its own, for strokes and fills.</summary>
    public IReadOnlyList<GraphicVertex>? Shape
    {
        get => shape;
        set
        {
            shape = value;
            Changed();
        }
    }

    /// <summary>Tells the canvas to draw itself again.</summary>
    public void Changed()
    {
        if (IsRunning) RectNode.Redraw();
    }

    protected internal override void OnEnabled() => RectNode.Redraw();
    protected internal override void OnDisabled() => RectNode.Redraw();
}

/// <summary>A corner in the element's own units, from its middle.</summary>
public readonly record struct GraphicVertex(Vector2 Place, Vector2 Texture, Colour Colour);
