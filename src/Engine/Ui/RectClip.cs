using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

/// <summary>Nothing below its object is seen or touched outside the object's rectangle. With a picture on the same object,
/// the picture's shape cuts instead.</summary>
public sealed class RectClip : Component
{
    private bool usesPicture;

    /// <summary>Cuts along the shape of the object's own image, which is then not drawn itself.</summary>
    [TemplateField]
    public bool UsesPicture
    {
        get => usesPicture;
        set
        {
            usesPicture = value;
            RectNode.Redraw();
        }
    }

    internal override void Attached() => RectNode.Clip = this;
    protected internal override void OnEnabled() => RectNode.Redraw();
    protected internal override void OnDisabled() => RectNode.Redraw();
}
