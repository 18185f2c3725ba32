using System.Numerics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Ui;

/// <summary>Moves its content under the pointer and lets it run on.</summary>
public class ScrollView : Component, IBeginDrag, IDrag, IEndDrag, IWheelTurn
{
    private Vector2 grip, lastPosition;

    [TemplateField] public RectNode? Content { get; set; }
    [TemplateField] public bool Horizontal { get; set; }
    [TemplateField] public bool Vertical { get; set; } = true;
    [TemplateField] public bool HasInertia { get; set; } = true;
    /// <summary>The share of its speed that the content keeps for each second.</summary>
    [TemplateField] public float Slowing { get; set; } = 0.135f;
    /// <summary>Lets the content be pulled a little beyond its end.</summary>
    [TemplateField] public bool IsElastic { get; set; } = true;
    /// <summary>Units of one notch of the wheel.</summary>
    [TemplateField] public float WheelStep { get; set; } = 130;

    /// <summary>Units a second; exactly 0 after code has moved the content.</summary>
    public Vector2 Velocity { get; set; }
    public bool IsDragged { get; private set; }

    /// <summary>From 0 to 1: left to right, bottom to top.</summary>
    public Vector2 NormalisedPosition
    {
        get
        {
            if (!Content.Exists()) return new Vector2(0, 1);
            var (low, high) = Range();
            var at = Content.AnchoredPosition;
            return new Vector2(high.X > low.X ? Math.Clamp((high.X - at.X) / (high.X - low.X), 0, 1) : 0,
                high.Y > low.Y ? Math.Clamp((high.Y - at.Y) / (high.Y - low.Y), 0, 1) : 1);
        }
        set
        {
            if (!Content.Exists()) return;
            var (low, high) = Range();
            Velocity = Vector2.Zero;
            Move(high - value * (high - low));
        }
    }

    /// <summary>How much of the content is seen, from 0 to 1.</summary>
    public Vector2 VisibleShare => Content.Exists() ? Vector2.Min(Vector2.One, RectNode.Rect.Size / Vector2.Max(Content.Rect.Size, Vector2.One)) : Vector2.One;

    public virtual void OnBeginDrag(PointerEvent pointer)
    {
        if (!Content.Exists()) return;
        IsDragged = true;
        grip = Content.AnchoredPosition - ToUnits(pointer.Position);
        lastPosition = Content.AnchoredPosition;
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (!IsDragged || !Content.Exists()) return;
        var wanted = grip + ToUnits(pointer.Position);
        var (low, high) = Range();
        var inside = Vector2.Clamp(wanted, low, high);
        Move(IsElastic ? inside + Stretch(wanted - inside) : inside);
    }

    public virtual void OnEndDrag(PointerEvent pointer) => IsDragged = false;

    public virtual void OnWheelTurn(PointerEvent pointer)
    {
        if (!Content.Exists()) return;
        var turn = Vertical ? new Vector2(pointer.Wheel.X, -pointer.Wheel.Y) : new Vector2(pointer.Wheel.X + pointer.Wheel.Y, 0);
        var (low, high) = Range();
        Velocity = Vector2.Zero;
        Move(Vector2.Clamp(Content.AnchoredPosition + turn * WheelStep, low, high));
    }

    /// <summary>True if the content was running fast.</summary>
    internal bool Stop()
    {
        var wasFast = Velocity.Length() > 150;
        Velocity = Vector2.Zero;
        return wasFast;
    }

    protected internal override void OnDisabled() => (IsDragged, Velocity) = (false, Vector2.Zero);

    protected internal override void OnLateFrame()
    {
        if (!Content.Exists()) return;
        var seconds = World.Current.Clock.RealDelta;
        if (seconds <= 0) return;
        if (IsDragged)
        {
            // A hand that rests before it lets go throws nothing.
            var speed = (Content.AnchoredPosition - lastPosition) / seconds;
            Velocity = Vector2.Lerp(Velocity, speed, MathF.Min(1, seconds * 15));
            lastPosition = Content.AnchoredPosition;
            return;
        }
        var at = Content.AnchoredPosition;
        var (low, high) = Range();
        var beyond = at - Vector2.Clamp(at, low, high);
        if (Velocity == Vector2.Zero && beyond == Vector2.Zero) return;
        var next = new Vector2(Run(at.X, beyond.X, 0, seconds), Run(at.Y, beyond.Y, 1, seconds));
        if (!IsElastic) next = Vector2.Clamp(next, low, high);
        Move(next);
    }

    /// <summary>One axis of the free movement: it slows down, and springs back from beyond its end.</summary>
    private float Run(float at, float beyond, int axis, float seconds)
    {
        var speed = Velocity;
        if (MathF.Abs(beyond) > 0.1f)
        {
            speed[axis] *= MathF.Exp(-20 * seconds);
            at -= beyond * (1 - MathF.Exp(-12 * seconds));
        }
        else if (beyond != 0) at -= beyond;
        speed[axis] = HasInertia ? speed[axis] * MathF.Pow(Slowing, seconds) : 0;
        if (MathF.Abs(speed[axis]) < 4) speed[axis] = 0;
        Velocity = speed;
        return at + speed[axis] * seconds;
    }

    /// <summary>The farther, the harder: never more than a third of the view.</summary>
    private Vector2 Stretch(Vector2 beyond)
    {
        var most = Vector2.Max(RectNode.Rect.Size / 3, Vector2.One);
        return new Vector2(Pull(beyond.X, most.X), Pull(beyond.Y, most.Y));

        static float Pull(float way, float most) => MathF.Sign(way) * most * (1 - 1 / (MathF.Abs(way) / most * 0.6f + 1));
    }

    private void Move(Vector2 position)
    {
        var at = Content!.AnchoredPosition;
        position = new Vector2(Horizontal ? position.X : at.X, Vertical ? position.Y : at.Y);
        if (position == at) return;
        Content.AnchoredPosition = position;
    }

    /// <summary>Between which anchored positions the content fills the view. Content that is smaller stays at the left and the top.</summary>
    private (Vector2 Low, Vector2 High) Range()
    {
        var content = Content!;
        Rect view = RectNode.Rect, own = content.Rect;
        Vector2 scale = new(content.LocalScale.X, content.LocalScale.Y), place = new(content.LocalPosition.X, content.LocalPosition.Y);
        // How far the content has to move until its corner meets the view's.
        Vector2 toMin = view.Min - (place + own.Min * scale), toMax = view.Max - (place + own.Max * scale);
        var at = content.AnchoredPosition;
        var high = new Vector2(at.X + toMin.X, at.Y + toMin.Y);
        var low = new Vector2(at.X + toMax.X, at.Y + toMax.Y);
        if (low.X > high.X) low.X = high.X;
        if (low.Y > high.Y) high.Y = low.Y;
        return (low, high);
    }

    private Vector2 ToUnits(Vector2 pixel)
    {
        var at = Node.FromWorld(new Vector3(pixel, 0));
        return new Vector2(at.X, at.Y);
    }
}
