using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Effects;

/// <summary>Something drawn for a while, beginning some time after its object was enabled.</summary>
public abstract class TimedView : SurfaceView, ILasting
{
    [TemplateField] public float Delay { get; set; }
    [TemplateField] public float Duration { get; set; } = 0.5f;
    [TemplateField] public LifeColours Colours { get; set; } = new(System.Numerics.Vector3.One);
    /// <summary>1 adds light, 0 covers.</summary>
    [TemplateField] public float Light { get; set; } = 1;

    /// <summary>Seconds since the part began; below 0 before that.</summary>
    public float Age { get; private set; }

    /// <summary>Seconds that it is still seen after its end.</summary>
    protected virtual float Fading => 0;

    public bool IsAlive => Age < Duration + Fading;

    public override Bounds WorldBounds => new(Node.Position, System.Numerics.Vector3.One);

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        Age = -Delay;
    }

    protected internal override void OnAnimate() => Age += Owner.World!.Clock.GameDelta;
}
