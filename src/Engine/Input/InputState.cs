using System.Numerics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Input;

/// <summary>Pointer and keys as they are in this frame. There is one pointer, from the mouse or the first touch.
/// The host, or a test, reports what happens at any time; it is seen from the next frame on and holds for that whole frame.</summary>
public sealed class InputState
{
    private readonly HashSet<Key> held = [], pressed = [], repeated = [], nextPressed = [], nextRepeated = [], nextReleased = [];
    private readonly List<(bool Down, Vector2 At, (bool, SceneObject?) Aim)> changes = [];
    private Vector2 nextPosition, nextWheel, lastPress;
    private string nextText = "";

    public static InputState Current => World.Current.Service<InputState>();

    /// <summary>In pixels from the bottom left.</summary>
    public Vector2 Position { get; private set; }
    public bool WentDown { get; private set; }
    public bool IsHeld { get; private set; }
    public bool WentUp { get; private set; }
    /// <summary>Seconds for which the press has been seen, or the last one was: none if a slow frame had room for all of it.</summary>
    public double HeldFor { get; private set; }
    /// <summary>Notches of the wheel; up is positive.</summary>
    public Vector2 Wheel { get; private set; }
    /// <summary>The characters typed since the last frame.</summary>
    public string Typed { get; private set; } = "";

    public bool IsKeyHeld(Key key) => held.Contains(key);
    public bool WasKeyPressed(Key key) => pressed.Contains(key);
    /// <summary>Pressed, or held so long that it repeats.</summary>
    public bool WasKeyTyped(Key key) => pressed.Contains(key) || repeated.Contains(key);

    /// <summary>What could be clicked where this press was when it came, if it had to wait for others. They may have changed it.</summary>
    internal (bool HasWaited, SceneObject? On) Aim { get; private set; }

    /// <summary>Whoever has used a press hides it from the rest of the frame.</summary>
    public void Swallow(Key key) => pressed.Remove(key);

    public void Move(Vector2 position) => nextPosition = position;

    public void Press(Vector2 at)
    {
        nextPosition = at;
        // Who presses once more before anything could answer to the first time wants it once.
        if (changes is [.., (false, var left, _)] && IsSame(left) && IsSame(lastPress)) changes.RemoveAt(changes.Count - 1);
        else changes.Add((true, at, changes.Count == 0 ? default : (true, PointerRouter.Clickable(PointerRouter.Current.Hit(at)))));
        lastPress = at;

        bool IsSame(Vector2 place) => Vector2.Distance(at, place) < PointerRouter.Trembling;
    }

    public void Release(Vector2 at)
    {
        nextPosition = at;
        changes.Add((false, at, default));
    }

    public void Turn(Vector2 notches) => nextWheel += notches;
    public void Type(string text) => nextText += text;

    public void PressKey(Key key)
    {
        nextReleased.Remove(key);
        nextPressed.Add(key);
    }

    public void RepeatKey(Key key) => nextRepeated.Add(key);
    public void ReleaseKey(Key key) => nextReleased.Add(key);

    internal void BeginFrame()
    {
        Position = nextPosition;
        WentDown = WentUp = false;
        // One change a frame, so that the quickest tap is still seen as a press and a release.
        if (changes is [var change, ..])
        {
            changes.RemoveAt(0);
            Aim = change.Aim;
            Position = change.At;
            WentDown = change.Down && !IsHeld;
            WentUp = !change.Down && IsHeld;
            IsHeld = change.Down;
        }
        HeldFor = WentDown ? 0 : IsHeld ? HeldFor + World.Current.Clock.RealDelta : HeldFor;
        (Wheel, Typed) = (nextWheel, nextText);
        nextWheel = default;
        nextText = "";

        pressed.Clear();
        repeated.Clear();
        pressed.UnionWith(nextPressed);
        repeated.UnionWith(nextRepeated);
        held.ExceptWith(nextReleased);
        held.UnionWith(nextPressed);
        nextReleased.IntersectWith(nextPressed);
        nextPressed.Clear();
        nextRepeated.Clear();
    }
}
