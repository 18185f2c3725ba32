using Stonewake.Engine.Animation;

namespace Stonewake.Game.Presentation;

/// <summary>Swings a thing around one axis.</summary>
public sealed class SimpleRotationAnimation : Component
{
    public enum Axis { X, Y, Z }
    public enum PlayMode { Repeat, Clamp, PingPong }

    private float _progress, _direction = 1;
    private Vector3 _originalRotation;

    [TemplateField] public Curve? _animationCurve { get; set; }
    [TemplateField] public Axis _rotationAxis { get; set; } = Axis.Y;

    /// <summary>The share of the curve that each frame goes on.</summary>
    [TemplateField] public float _speed { get; set; } = 0.01f;

    /// <summary>Degrees where the curve is 1.</summary>
    [TemplateField] public float _amplitude { get; set; } = 1;
    [TemplateField] public PlayMode _playMode { get; set; } = PlayMode.Clamp;

    protected override void OnCreated() => _originalRotation = Angles.Of(Node.Rotation);

    protected override void OnFrame()
    {
        var turned = _originalRotation;
        turned[(int)_rotationAxis] += (_animationCurve?.At(_progress) ?? 0) * _amplitude;
        Node.Rotation = Angles.ToRotation(turned);
        _progress += _speed * _direction;
        if (_progress is >= 0 and <= 1) return;
        var isOver = _progress > 1;
        _direction = isOver && _playMode == PlayMode.PingPong ? -1 : 1;
        _progress = isOver && _playMode != PlayMode.Repeat ? 1 : 0;
    }
}
