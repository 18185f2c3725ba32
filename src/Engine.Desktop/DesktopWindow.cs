using System.Numerics;
using Raylib_cs;
using Stonewake.Engine.Platform;

namespace Stonewake.Engine.Desktop;

/// <summary>The program's window.</summary>
public sealed class DesktopWindow : IWindow
{
    private int targetFrameRate = 60;

    public bool CloseWanted { get; private set; }

    public Vector2 Size => new(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());

    public bool IsFullScreen
    {
        get => Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);
        set { if (value != IsFullScreen) Raylib.ToggleBorderlessWindowed(); }
    }

    public int TargetFrameRate
    {
        get => targetFrameRate;
        set => Raylib.SetTargetFPS(targetFrameRate = value);
    }

    public string Clipboard
    {
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }

    public void Close() => CloseWanted = true;
}
