using System.Numerics;
using Raylib_cs;
using Stonewake.Engine.Platform;

namespace Stonewake.Engine.Desktop;

/// <summary>The program's window.</summary>
public sealed class DesktopWindow : IWindow
{
    private volatile bool showWanted;

    public bool CloseWanted { get; private set; }

    public Vector2 Size => new(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());

    public bool IsFocused => Raylib.IsWindowFocused() && !Raylib.IsWindowMinimized();

    public bool IsFullScreen
    {
        get => Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);
        set { if (value != IsFullScreen) Raylib.ToggleBorderlessWindowed(); }
    }

    /// <summary>0 for as many as possible.</summary>
    public int TargetFrameRate { get; set; } = 60;

    public string Clipboard
    {
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }

    public void Close() => CloseWanted = true;
    public void Show() => showWanted = true;

    /// <summary>After every look of the library for events: the next one forgets that somebody wanted to close the window.</summary>
    internal void Notice()
    {
        CloseWanted |= Raylib.WindowShouldClose();
        if (!showWanted) return;
        showWanted = false;
        Raylib.RestoreWindow();
        Raylib.SetWindowFocused();
    }
}
