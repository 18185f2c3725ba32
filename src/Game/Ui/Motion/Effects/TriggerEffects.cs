/*
 * Holds the effects that run when their trigger name is called. A matching execute leads through
 * Start to Build, which registers the animation with a new VisualFXManager, but only if Time is
 * above 0; OnFrame then advances it. LoopingTrigger adds the choice to repeat, and OffsetTrigger
 * and MovementTo do the shared sums and leave one step to their subclasses. Settings are read in
 * Build, so a change made during a run mostly waits for the next one.
 */
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Motion;

/// <summary>A trigger effect that may begin again at its end.</summary>
public abstract class LoopingTrigger : IUIFXTrigger
{
    [TemplateField] public bool Loop { get; set; }
}

public sealed class UIFXAlpha : LoopingTrigger
{
    /// <summary>
    /// Null until AlphaSrcValue is set. setGDC does not clear it, so a start given earlier still
    /// holds after that call.
    /// </summary>
    private float? source;

    [TemplateField] public float AlphaTo { get; set; }
    /// <summary>Nothing below can be used while it is invisible.</summary>
    [TemplateField] public bool AutoDisable { get; set; }

    public IEaseFunction.eType EaseFunction { set => Ease = value; }
    public bool LoopMode { set => Loop = value; }

    /// <summary>Begins here instead of at the present alpha, and ends at 1.</summary>
    public float AlphaSrcValue { set => (source, AlphaTo) = (value, 1); }

    /// <summary>Hides or shows a part of the battle screen quickly.</summary>
    public void setGDC(float alpha, string trigger) => (AlphaTo, Ease, Time, Trigger) = (alpha, IEaseFunction.eType.E_LINEAL, 0.1f, trigger);

    protected override void Build(VisualFXManager fxs)
    {
        Owner.GetOrAdd<AlphaGroup>();
        // Alpha lies between 0 and 1, so -1 cannot be a real start; it asks for the present alpha.
        fxs.addAlpha(Owner, Time, Delay, Ease, Loop, Loop, source ?? -1, AlphaTo);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // Comes after the base call, so it sees the alpha of this very frame. It is written in
        // each frame, even with no run going on, and overrides what others set; an alpha of 0.01
        // still counts as usable.
        if (AutoDisable && Get<AlphaGroup>().Exists(out var group)) group.Interactable = group.Alpha != 0;
    }
}

public sealed class UIFXScaleTo : LoopingTrigger
{
    [TemplateField] public Vector3 ScaleTo { get; set; } = Vector3.One;

    public IEaseFunction.eType EaseFunction { set => Ease = value; }
    public Vector3 Scale { set => ScaleTo = value; }

    /// <summary>
    /// Only the goal is given, unlike in UIFXScaleFromTo, which names its start too.
    /// </summary>
    protected override void Build(VisualFXManager fxs) => fxs.addScale(Owner, Time, Delay, Ease, Loop, Loop, ScaleTo);
}

public sealed class UIFXScaleFromTo : LoopingTrigger
{
    [TemplateField] public Vector3 ScaleFrom { get; set; } = Vector3.One;
    [TemplateField] public Vector3 ScaleTo { get; set; } = Vector3.One;

    protected override void Build(VisualFXManager fxs) => fxs.addScale(Owner, Time, Delay, Ease, Loop, Loop, ScaleFrom, ScaleTo);
}

/// <summary>Turns to an angle, or by whole turns.</summary>
public sealed class UIFXRotateTo : LoopingTrigger
{
    [TemplateField] public float To { get; set; }

    /// <summary>
    /// The goal is To about z and 0 about both x and y.
    /// </summary>
    protected override void Build(VisualFXManager fxs) => fxs.addRotation(Owner, Time, Delay, Ease, Loop, Loop, new Vector3(0, 0, To), false);
}

public sealed class UIFXMoveFromTo : LoopingTrigger
{
    [TemplateField] public Vector3 MoveFrom { get; set; }
    [TemplateField] public Vector3 MoveTo { get; set; }

    protected override void Build(VisualFXManager fxs)
    {
        // Puts the element at its start right away, so that it does not wait out the delay at its
        // old place.
        Node.LocalPosition = MoveFrom;
        fxs.addMovement(Owner, Time, Delay, Ease, Loop, Loop, MoveFrom, MoveTo, local: true);
    }
}

/// <summary>Moves by a distance, again and again unless it is told otherwise.</summary>
public abstract class OffsetTrigger : LoopingTrigger
{
    /// <summary>
    /// Set in the constructor, so it is only a default that a later setting of Loop replaces.
    /// </summary>
    protected OffsetTrigger() => Loop = true;

    [TemplateField] public float X { get; set; }
    [TemplateField] public float Y { get; set; }

    protected override void Build(VisualFXManager fxs)
    {
        // With no distance no animation is registered, and the subclass is not asked.
        if (X != 0 || Y != 0) Build(fxs, new Vector3(X, Y, 0));
    }

    protected abstract void Build(VisualFXManager fxs, Vector3 way);
}

public sealed class UIFXMovementWithOffset : OffsetTrigger
{
    protected override void Build(VisualFXManager fxs, Vector3 way) => fxs.addMovementOffset(Owner, Time, Delay, Ease, Loop, Loop, way);
}

public sealed class UIFXMovementWithOffsetRT : OffsetTrigger
{
    protected override void Build(VisualFXManager fxs, Vector3 way) => fxs.addMovementOffsetRT(Owner, Time, Delay, Ease, Loop, Loop, way);
}

/// <summary>Drifts across the screen for ever and comes back at the other side, a little higher or lower.</summary>
public sealed class UIFXMovementHorizontalLoop : OffsetTrigger
{
    private const float Spread = 150;

    /// <summary>
    /// The height at the start of the run. Each random shift is measured from it, so the shifts do
    /// not add up over many crossings.
    /// </summary>
    private float height;

    protected override void Build(VisualFXManager fxs, Vector3 way)
    {
        height = Node.LocalPosition.Y;
        // Y is dropped and Ease is ignored: the drift is level and even.
        fxs.addMovementOffset(Owner, Time, Delay, IEaseFunction.eType.E_LINEAL, Loop, Loop, way with { Y = 0 });
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mFXs is null) return;
        var (place, width) = (RectNode.AnchoredPosition.X, RectNode.SizeDelta.X);
        // Goes on until the element has left the screen. If the reference width were 2000 and the
        // element 300 wide, drifting right would turn over past 2150 and begin again at -300;
        // drifting left, past -2000 and again at 300. With X at 0 it never turns over.
        if (X < 0 ? place + UIManager.REFERENCE_RESOLUTION.X >= 0 : X == 0 || place - width / 2 <= UIManager.REFERENCE_RESOLUTION.X) return;
        // The old movement has to go before the jump, or it would act on the element together with
        // the new one.
        mFXs.clear(Owner);
        RectNode.AnchoredPosition = new Vector2(X < 0 ? width : -width, height + World.Current.Random.Range(-Spread, Spread));
        mFXs.addMovementOffset(Owner, Time, Delay, IEaseFunction.eType.E_LINEAL, Loop, Loop, new Vector3(X, 0, 0));
    }
}

public sealed class UIFXMovementSinX : IUIFXTrigger
{
    [TemplateField] public float Amount { get; set; }
    [TemplateField] public bool Local { get; set; }

    /// <summary>
    /// PI covers half a sine wave, which starts and ends at 0.
    /// </summary>
    protected override void Build(VisualFXManager fxs) => fxs.addSinX(Owner, Time, Delay, Ease, false, false, MathF.PI, Amount, Local);
}

/// <summary>Moves along one axis to a place in units of the interface.</summary>
public abstract class MovementTo : IUIFXTrigger
{
    [TemplateField] public float To { get; set; }
    [TemplateField] public bool Local { get; set; }

    /// <summary>
    /// To is multiplied by the parent's scale in the world, so 100 under a parent of scale 0.5
    /// becomes 50; without a parent it stays 100. Whatever Aim returns, z becomes 0.
    /// </summary>
    protected override void Build(VisualFXManager fxs) =>
        fxs.addMovement(Owner, Time, Delay, Ease, false, false,
            Aim(Local ? Node.LocalPosition : Node.Position, To * (Node.Parent == null ? Vector3.One : Node.Parent.WorldScale)) with { Z = 0 }, Local);

    /// <summary>
    /// Gets the present place and the scaled goal, and replaces only the axis it moves along; the
    /// other keeps its value from the start of the run.
    /// </summary>
    protected abstract Vector3 Aim(Vector3 place, Vector3 to);
}

public sealed class UIFXMovementToX : MovementTo
{
    protected override Vector3 Aim(Vector3 place, Vector3 to) => place with { X = to.X };
}

public sealed class UIFXMovementToY : MovementTo
{
    protected override Vector3 Aim(Vector3 place, Vector3 to) => place with { Y = to.Y };
}

public sealed class UIFXWidthFromTo : IUIFXTrigger
{
    [TemplateField] public float WidthFrom { get; set; }
    [TemplateField] public float WidthTo { get; set; }

    protected override void Build(VisualFXManager fxs) => fxs.addWith(Owner, Time, Delay, Ease, WidthFrom, WidthTo);
}

/// <summary>Moves the picture over its element for ever.</summary>
public sealed class UIFXAnimateUVs : IUIFXTrigger
{
    [TemplateField] public float X { get; set; }
    [TemplateField] public float Y { get; set; }

    protected override void Build(VisualFXManager fxs)
    {
        // This type has no Loop setting, so both loop flags are fixed, and stop is what ends the
        // run.
        if (X != 0 || Y != 0) fxs.addUVs(Owner, Time, Delay, Ease, true, true, new Vector2(X, Y));
    }
}
