using Stonewake.Engine.Ui;

namespace Stonewake.Game.Graphics;

/// <summary>Marks the camera that sees single texts, and knows which one got its strokes last. The strokes themselves come with the letters.</summary>
public sealed class CameraStrokeRenderer : Component
{
    /// <summary>Behind the text, if it has a picture there.</summary>
    public TextureView? _background { get; set; }
    public TextView? _text { get; set; }
}
