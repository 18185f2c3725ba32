using System.Numerics;
using Raylib_cs;
using Stonewake.Engine.Platform;

namespace Stonewake.Engine.Desktop;

/// <summary>The program's window.</summary>
public sealed class DesktopWindow : IWindow
{
    private volatile bool showWanted;

    public bool CloseWanted { get; private set; }

    /// <summary>In pixels. On some screens a point, in which the pointer is told, has several.</summary>
    public Vector2 Size => new(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());

    public bool IsFocused => Raylib.IsWindowFocused() && !Raylib.IsWindowMinimized();

    public bool IsFullScreen
    {
        get => Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);
        set { if (value != IsFullScreen) Raylib.ToggleBorderlessWindowed(); }
    }

    /// <summary>0 for as many as possible. Up to what every display can show, none is torn.</summary>
    public int TargetFrameRate
    {
        get;
        set
        {
            field = value;
            // Some systems never show a hidden window's picture, and would have it wait for ever.
            if (value is > 0 and <= 60 && !Raylib.IsWindowHidden()) Raylib.SetWindowState(ConfigFlags.VSyncHint);
            else Raylib.ClearWindowState(ConfigFlags.VSyncHint);
        }
    }

    public string Clipboard
    {
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }

    public string Title { set => Raylib.SetWindowTitle(value); }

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
