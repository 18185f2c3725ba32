using System.Numerics;
using Raylib_cs;
using Stonewake.Engine.Platform;

namespace Stonewake.Engine.Desktop;

/// <summary>The program's window.</summary>
public sealed class DesktopWindow : IWindow
{
    public bool CloseWanted { get; private set; }

    public Vector2 Size => new(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());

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
}
