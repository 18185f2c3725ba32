using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

/// <summary>Opacity and touches of everything at and below its object. Alphas multiply; a flag holds only if every group above agrees.</summary>
public sealed class AlphaGroup : Component
{
    private float alpha = 1;

    [TemplateField]
    public float Alpha
    {
        get => alpha;
        set
        {
            if (alpha == value) return;
            alpha = value;
            RectNode.Redraw();
        }
    }

    internal override void Attached() => RectNode.Group = this;

    /// <summary>Whether the controls below can be used.</summary>
    [TemplateField] public bool Interactable { get; set; } = true;

    /// <summary>Whether the pictures below catch touches.</summary>
    [TemplateField] public bool BlocksTouches { get; set; } = true;
}
