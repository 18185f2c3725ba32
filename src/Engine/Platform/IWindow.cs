using System.Numerics;

namespace Stonewake.Engine.Platform;

/// <summary>What the game may ask of its window.</summary>
public interface IWindow
{
    Vector2 Size { get; }
    /// <summary>0 if the screen doesn't say.</summary>
    float PixelsPerInch => 0;
    /// <summary>How far a keyboard on the screen reaches up, in pixels.</summary>
    float KeyboardHeight => 0;
    /// <summary>The player looks at it, and not at another one.</summary>
    bool IsFocused => true;
    bool IsFullScreen { get; set; }
    int TargetFrameRate { get; set; }
    string Clipboard { get; set; }
    /// <summary>What its frame says.</summary>
    string Title { set { } }
    void Close();
    /// <summary>Brings it before all others. May come from any thread.</summary>
    void Show() { }
}

public sealed class NoWindow : IWindow
{
    public Vector2 Size { get; set; } = new(1920, 1080);
    public float PixelsPerInch { get; set; }
    public float KeyboardHeight { get; set; }
    public bool IsFocused { get; set; } = true;
    public bool IsFullScreen { get; set; }
    public int TargetFrameRate { get; set; } = 30;
    public string Clipboard { get; set; } = "";
    public string Title { get; set; } = "";
    public void Close() { }
}
