using System.Numerics;
using Stonewake.Engine.Input;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Ui;

/// <summary>Finds what lies under the pointer and tells it what the pointer does.</summary>
public sealed class PointerRouter
{
    /// <summary>Something that answers to the pointer goes down.</summary>
    public event Action<SceneObject>? Pressed;

    /// <summary>Pixels that a held pointer may tremble before it drags, on a window of the reference size.</summary>
    private const float DragStart = 14;

    /// <summary>Seconds, and on a slow machine frames, in which a second click is still meant for what the first one has hit.</summary>
    private const double DoubleClick = 0.35;
    private const long Unseen = 2;

    /// <summary>The same after a gift: who takes one after the other in peace doesn't know which was the last.</summary>
    private const double NextGift = 1;

    /// <summary>The same before an answer that costs something: nobody reads faster.</summary>
    private const double Reading = 1;

    /// <summary>Seconds in which nobody can have seen what has come, and still stop his finger.</summary>
    private const double Surprise = 0.45;

    private readonly PointerEvent pointer = new();
    private readonly List<SceneObject> entered = [];
    private readonly List<SceneObject> hits = [];
    private bool mayDrag;
    private SceneObject? pressedOn;
    private (double Time, long Frame) surprised = (double.MinValue, long.MinValue / 2);

    /// <summary>What a click began on. It can lie on a button that was pressed with it.</summary>
    private SceneObject? clickable;

    private (SceneObject? On, ScrollView? List, bool HasNext, Vector2 At, double Time, long Frame) last =
        (null, null, false, default, double.MinValue, long.MinValue / 2);

    public static PointerRouter Current => World.Current.Service<PointerRouter>();

    /// <summary>The field that gets what is typed.</summary>
    public TextField? Focused { get; internal set; }

    /// <summary>All graphics under a point in pixels, front to back: the objects exactly as hit.</summary>
    public List<SceneObject> HitAll(Vector2 point)
    {
        var found = new List<SceneObject>();
        HitTest.Collect(point, found, firstOnly: false);
        return found;
    }

    /// <summary>The front one of them.</summary>
    public SceneObject? Hit(Vector2 point)
    {
        hits.Clear();
        HitTest.Collect(point, hits, firstOnly: true);
        return hits.Count > 0 ? hits[0] : null;
    }

    /// <summary>The front object under the pointer in this frame.</summary>
    public SceneObject? Under => pointer.Hit.Exists() ? pointer.Hit : null;

    /// <summary>The last press was meant for what lay there a moment before. Whoever reads presses by himself leaves it alone, too.</summary>
    public bool IsStray { get; private set; }

    /// <summary>Something has opened that nobody asked for. What is pressed in this moment was meant for what it covers.</summary>
    public void Surprised() => surprised = (World.Current.Clock.RealTime, World.Current.Clock.Frame);

    internal static float Trembling => DragStart * World.Current.Window.Size.Y / UiCanvas.ReferenceSize.Y;

    internal void Route(InputState input)
    {
        pointer.Delta = input.Position - pointer.Position;
        pointer.Position = input.Position;
        pointer.Wheel = input.Wheel;
        pointer.Hit = Hit(input.Position);

        Hover(pointer.Hit);
        if (input.WentDown) Press(input.Aim);
        else if (input.IsHeld || input.WentUp) Drag();
        if (input.WentUp) Release();
        if (Focused.Exists()) Focused.ReadKeys(input);
        if (input.Wheel != Vector2.Zero) Tell<IWheelTurn>(pointer.Hit, static (handler, e) => handler.OnWheelTurn(e));
    }

    /// <summary>Everything from the hit object up to its canvas counts as under the pointer.</summary>
    private void Hover(SceneObject? hit)
    {
        for (var i = entered.Count - 1; i >= 0; i--)
        {
            var thing = entered[i];
            if (thing.Exists() && hit.Exists() && IsAtOrAbove(thing, hit)) continue;
            entered.RemoveAt(i);
            if (thing.Exists()) TellOne<IPointerExit>(thing, static (handler, e) => handler.OnPointerExit(e));
        }
        for (var node = hit.Exists() ? hit.Node : null; node is not null; node = node.Parent)
        {
            if (entered.Contains(node.Owner)) break;
            entered.Add(node.Owner);
            TellOne<IPointerEnter>(node.Owner, static (handler, e) => handler.OnPointerEnter(e));
        }
    }

    private void Press((bool HasWaited, SceneObject? On) aim)
    {
        pointer.PressPosition = pointer.Position;
        pointer.Delta = Vector2.Zero;
        pointer.MayClick = mayDrag = true;
        pointer.Dragged = null;
        pressedOn = pointer.Hit;
        if (Focused.Exists() && (!pointer.Hit.Exists() || !IsAtOrAbove(Focused.Owner, pointer.Hit))) Focused.EndEditing();
        // The touch that stops a running list means nothing else.
        if (pointer.Hit.Exists() && pointer.Hit.GetAbove<ScrollView>() is { } list && list.Stop()) pointer.MayClick = false;
        var clock = World.Current.Clock;
        clickable = Clickable(pointer.Hit);
        IsStray = clock.RealTime - surprised.Time < Surprise || clock.Frame - surprised.Frame <= Unseen || aim.HasWaited && !ReferenceEquals(aim.On, clickable);
        if (IsStray) pointer.MayClick = false;
        pointer.Pressed = !pointer.MayClick
            ? null
            : Tell<IPointerDown>(pointer.Hit, static (handler, e) => handler.OnPointerDown(e)) ?? clickable;
        // Something else has come under the pointer meanwhile.
        var wait = last.HasNext ? NextGift : Button(clickable) is { IsAnswer: true } ? Reading : DoubleClick;
        if (clickable != last.On && !(last.HasNext && HasNext(clickable))
            && (clock.RealTime - last.Time < wait || clock.Frame - last.Frame <= Unseen)
            && Vector2.Distance(pointer.Position, last.At) < Trembling)
        {
            pointer.MayClick = false;
            // In a list the next one may have moved up.
            IsStray |= last.List == null || ListOf(pointer.Hit) != last.List;
        }
        if (pointer.Pressed.Exists()) Pressed?.Invoke(pointer.Pressed);
    }

    private void Drag()
    {
        if (mayDrag && !pointer.Dragged.Exists())
        {
            if (Vector2.Distance(pointer.Position, pointer.PressPosition) < Trembling) return;
            mayDrag = false;
            // From what was hit: a list may lie inside something that can be pressed.
            var dragged = Handler<IDrag>(pressedOn.Exists() ? pressedOn : Hit(pointer.PressPosition));
            if (!dragged.Exists()) return;
            pointer.Dragged = dragged;
            // Where the pointer began to move it: in a slow frame it has long gone on.
            var (now, way) = (pointer.Position, pointer.Position - pointer.PressPosition);
            pointer.Position = pointer.PressPosition + way * MathF.Min(1, Trembling / way.Length());
            TellOne<IBeginDrag>(dragged, static (handler, e) => handler.OnBeginDrag(e));
            pointer.Position = now;
            // Dragging what lies behind a button takes the press away from it.
            if (dragged != pointer.Pressed)
            {
                pointer.MayClick = false;
                if (pointer.Pressed.Exists()) TellOne<IPointerUp>(pointer.Pressed, static (handler, e) => handler.OnPointerUp(e));
                pointer.Pressed = null;
            }
        }
        if (pointer.Dragged.Exists() && pointer.Delta != Vector2.Zero) TellOne<IDrag>(pointer.Dragged, static (handler, e) => handler.OnDrag(e));
    }

    private void Release()
    {
        if (pointer.Pressed.Exists())
        {
            TellOne<IPointerUp>(pointer.Pressed, static (handler, e) => handler.OnPointerUp(e));
            var clicked = Clickable(pointer.Hit);
            if (pointer.MayClick && clicked.Exists() && clicked == clickable)
            {
                var (hasNext, list) = (HasNext(clicked), ListOf(clicked));
                TellOne<IPointerClick>(clicked, static (handler, e) => handler.OnPointerClick(e));
                // Taken after the click was handled, which may have taken long.
                last = (clicked, list, hasNext, pointer.Position, World.Current.Clock.RealTime, World.Current.Clock.Frame);
            }
        }
        if (pointer.Dragged.Exists()) TellOne<IEndDrag>(pointer.Dragged, static (handler, e) => handler.OnEndDrag(e));
        pointer.Pressed = pointer.Dragged = null;
        pointer.MayClick = mayDrag = false;
    }

    internal static SceneObject? Clickable(SceneObject? hit) => Handler<IPointerClick>(hit);

    private static ScrollView? ListOf(SceneObject? thing) => thing.Exists() ? thing.GetAbove<ScrollView>() : null;

    private static PushButton? Button(SceneObject? thing) => thing.Exists() ? thing.Get<PushButton>() : null;
    private static bool HasNext(SceneObject? thing) => Button(thing) is { HasNext: true };

    private SceneObject? Tell<T>(SceneObject? start, Action<T, PointerEvent> call) where T : class
    {
        var handler = Handler<T>(start);
        if (handler.Exists()) TellOne(handler, call);
        return handler;
    }

    /// <summary>The nearest object, itself or above, that handles such an event. What has nothing to scroll leaves it to the list in which it lies.</summary>
    private static SceneObject? Handler<T>(SceneObject? start) where T : class
    {
        for (var node = start.Exists() ? start.Node : null; node is not null; node = node.Parent)
            foreach (var component in node.Owner.ComponentList)
                if (component is T && component.IsRunning && component is not ScrollView { Horizontal: false, Vertical: false }) return node.Owner;
        return null;
    }

    private void TellOne<T>(SceneObject target, Action<T, PointerEvent> call) where T : class
    {
        foreach (var component in target.Components.ToArray())
        {
            if (component is not T handler || !component.IsRunning) continue;
            try { call(handler, pointer); }
            catch (Exception error) { World.Current.Log.Exception(error, component); }
        }
    }

    private static bool IsAtOrAbove(SceneObject upper, SceneObject lower)
    {
        for (var node = lower.Node; node is not null; node = node.Parent)
            if (ReferenceEquals(node.Owner, upper)) return true;
        return false;
    }
}
