using System.Collections.Frozen;
using System.Numerics;
using Raylib_cs;
using Stonewake.Engine.Input;
using Stonewake.Engine.Platform;

namespace Stonewake.Engine.Desktop;

/// <summary>Reports mouse, keys and typed characters. The mouse is the finger, Escape the back key.</summary>
public sealed class DesktopInput(InputState input, IWindow window)
{
    private static readonly FrozenDictionary<KeyboardKey, Key> Keys = MakeKeys().ToFrozenDictionary(pair => pair.Item1, pair => pair.Item2);

    private bool isDown;

    /// <summary>Once after each look of the library for events: the next one forgets what this one has seen.</summary>
    public void Read()
    {
        var heard = MainButton.Take();
        foreach (var (down, at) in heard) Report(down, InPixels(at));
        var mouse = InPixels(Raylib.GetMousePosition());
        // The library lets go by itself when the window is left. It knows as much as has been heard only once nothing new has come.
        if (heard.Length == 0 && Raylib.IsMouseButtonDown(MouseButton.Left) != isDown) Report(!isDown, mouse);
        input.Move(mouse);
        Follow(MouseButton.Right, Key.MouseRight);
        Follow(MouseButton.Middle, Key.MouseMiddle);
        var wheel = Raylib.GetMouseWheelMoveV();
        if (wheel != Vector2.Zero) input.Turn(wheel);

        // The queue knows keys that went down and up between two frames as well.
        for (var key = (KeyboardKey)Raylib.GetKeyPressed(); key != 0; key = (KeyboardKey)Raylib.GetKeyPressed()) Press(key);
        foreach (var (key, meaning) in Keys)
        {
            if (Raylib.IsKeyPressedRepeat(key)) input.RepeatKey(meaning);
            if (Raylib.IsKeyReleased(key)) input.ReleaseKey(meaning);
        }
        for (var sign = Raylib.GetCharPressed(); sign > 0; sign = Raylib.GetCharPressed()) input.Type(char.ConvertFromUtf32(sign));
    }

    private void Report(bool down, Vector2 at)
    {
        if (down == isDown) return;
        isDown = down;
        if (down) input.Press(at);
        else input.Release(at);
    }

    /// <summary>From the bottom left.</summary>
    private Vector2 InPixels(Vector2 point)
    {
        var place = point * window.Size / Vector2.Max(Vector2.One, new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight()));
        return place with { Y = window.Size.Y - place.Y };
    }

    private void Press(KeyboardKey key)
    {
        var turnsFullScreen = key == KeyboardKey.F11
            || key == KeyboardKey.Enter && (Raylib.IsKeyDown(KeyboardKey.LeftAlt) || Raylib.IsKeyDown(KeyboardKey.RightAlt));
        if (turnsFullScreen) window.IsFullScreen = !window.IsFullScreen;
        else if (Keys.TryGetValue(key, out var meaning))
        {
            input.PressKey(meaning);
            if (!Raylib.IsKeyDown(key)) input.ReleaseKey(meaning);
        }
    }

    private void Follow(MouseButton button, Key meaning)
    {
        if (Raylib.IsMouseButtonPressed(button)) input.PressKey(meaning);
        if (Raylib.IsMouseButtonReleased(button)) input.ReleaseKey(meaning);
    }

    private static IEnumerable<(KeyboardKey, Key)> MakeKeys()
    {
        yield return (KeyboardKey.Escape, Key.Back);
        yield return (KeyboardKey.KpEnter, Key.Enter);
        yield return (KeyboardKey.LeftShift, Key.Shift);
        yield return (KeyboardKey.RightShift, Key.Shift);
        yield return (KeyboardKey.LeftControl, Key.Control);
        yield return (KeyboardKey.RightControl, Key.Control);
        yield return (KeyboardKey.LeftSuper, Key.Control);
        yield return (KeyboardKey.LeftAlt, Key.Alt);
        yield return (KeyboardKey.RightAlt, Key.Alt);
        yield return (KeyboardKey.Equal, Key.Plus);
        yield return (KeyboardKey.KpAdd, Key.Plus);
        yield return (KeyboardKey.KpSubtract, Key.Minus);
        string[] digits = ["Zero", "One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine"];
        for (var i = 0; i < digits.Length; i++) yield return (Enum.Parse<KeyboardKey>(digits[i]), Key.Digit0 + i);
        // All others are called the same.
        foreach (var key in Enum.GetValues<Key>())
            if (Enum.TryParse<KeyboardKey>(key.ToString(), out var same)) yield return (same, key);
    }
}
