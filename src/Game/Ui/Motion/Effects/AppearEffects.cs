/*
 * Holds the effects with which an element comes into view or leaves it. Calling execute makes a
 * new VisualFXManager and, if Time is above 0, calls Build, which registers one animation that
 * does not loop; the frame updates of the base class then drive it. With a Time of 0 Build is
 * skipped, so not even the starting state is set.
 */
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Motion;

public sealed class UIFXAppearFade : IUIFXAppear
{
    protected override void Build(VisualFXManager fxs)
    {
        // Set at once, so that the element is already invisible before the animation has its first
        // update.
        Owner.GetOrAdd<AlphaGroup>().Alpha = 0;
        fxs.addAlpha(Owner, Time, Delay, Ease, false, false, 0, 1);
    }
}

public sealed class UIFXDisappearFade : IUIFXDisappear
{
    protected override void Build(VisualFXManager fxs)
    {
        Owner.GetOrAdd<AlphaGroup>().Alpha = 1;
        fxs.addAlpha(Owner, Time, Delay, Ease, false, false, 1, 0);
    }
}

/// <summary>Comes from so many widths and heights of the screen away.</summary>
public sealed class UIFXAppearMove : IUIFXAppear
{
    [TemplateField] public float X { get; set; }
    [TemplateField] public float Y { get; set; }

    protected override void Build(VisualFXManager fxs)
    {
        // The present place is taken as the goal, so the element must stand at rest when this
        // runs. With X at 1 in a window 1920 wide it starts 1920 to the left and moves right.
        var place = Node.Position;
        Node.Position = place - new Vector3(new Vector2(X, Y) * World.Current.Window.Size, 0);
        fxs.addMovement(Owner, Time, Delay, Ease, false, false, Node.Position, place);
    }
}

public sealed class UIFXDisappearMove : IUIFXDisappear
{
    [TemplateField] public float X { get; set; }
    [TemplateField] public float Y { get; set; }

    /// <summary>
    /// The offset is subtracted as in UIFXAppearMove, so equal values send the element back to
    /// where it would have come from.
    /// </summary>
    protected override void Build(VisualFXManager fxs) =>
        fxs.addMovement(Owner, Time, Delay, Ease, false, false, Node.Position - new Vector3(new Vector2(X, Y) * World.Current.Window.Size, 0));
}

/// <summary>Grows from this share of its size.</summary>
public sealed class UIFXAppearScale : IUIFXAppear
{
    [TemplateField] public float From { get; set; }

    protected override void Build(VisualFXManager fxs)
    {
        fxs.addScale(Owner, Time, Delay, Ease, false, false, new Vector3(From), Vector3.One);
        // Applies the first step now instead of at the next frame, so that the full size is not
        // seen first.
        fxs.update();
    }
}

public sealed class UIFXDisappearScale : IUIFXDisappear
{
    [TemplateField] public float To { get; set; }

    protected override void Build(VisualFXManager fxs) => fxs.addScale(Owner, Time, Delay, Ease, false, false, Vector3.One, new Vector3(To));
}

/// <summary>The first one set decides.</summary>
[Flags]
public enum eRotateFX { CounterClockWiseX = 1, ClockWiseX = 2, CounterClockWiseY = 4, ClockWiseY = 8, CounterClockWiseZ = 16, ClockWiseZ = 32, Random = 64 }

public sealed class UIFXAppearRotate : IUIFXAppear
{
    [TemplateField] public eRotateFX FX { get; set; } = eRotateFX.CounterClockWiseX;

    protected override void Build(VisualFXManager fxs)
    {
        var way = FX.Way();
        // About x and y it begins edge-on.
        if (way.Z == 0) Node.LocalAngles = way;
        var start = Node.LocalAngles;
        // CounterClockWiseX starts at 90 and turns by 3 * 90 to 360, which is upright again. About
        // z the way is a whole turn from the present angle, which therefore ends as it began.
        fxs.addRotation(Owner, Time, Delay, Ease, false, false, start, start + (way.Z == 0 ? 3 * way : way), false);
    }
}

public sealed class UIFXDisappearRotate : IUIFXDisappear
{
    [TemplateField] public eRotateFX FX { get; set; } = eRotateFX.CounterClockWiseX;

    protected override void Build(VisualFXManager fxs)
    {
        var way = FX.Way();
        // About x and y an upright element turns by 270 degrees and ends edge-on; about z it makes
        // one whole turn.
        fxs.addRotation(Owner, Time, Delay, Ease, false, false, Node.LocalAngles - (way.Z == 0 ? 3 * way : way), false);
    }
}

file static class Rotations
{
    private static readonly (eRotateFX FX, Vector3 Way)[] Ways =
    [
        (eRotateFX.CounterClockWiseX, new(90, 0, 0)), (eRotateFX.ClockWiseX, new(-90, 0, 0)), (eRotateFX.CounterClockWiseY, new(0, 90, 0)),
        (eRotateFX.ClockWiseY, new(0, -90, 0)), (eRotateFX.CounterClockWiseZ, new(0, 0, 360)), (eRotateFX.ClockWiseZ, new(0, 0, -360)),
    ];

    public static Vector3 Way(this eRotateFX fx)
    {
        // The table's order settles which flag wins, and any direction set beats Random. With no
        // flag at all the way is zero.
        foreach (var (flag, way) in Ways)
            if (fx.HasFlag(flag)) return way;
        return fx.HasFlag(eRotateFX.Random) ? Ways[World.Current.Random.Range(0, Ways.Length)].Way : default;
    }
}
