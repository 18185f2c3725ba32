using System.Numerics;

namespace Stonewake.Engine.Graphics;

/// <summary>How much work the backend puts into a picture. The game's quality settings write it.</summary>
public sealed class RenderQuality
{
    /// <summary>The scene's picture has no more points than this; a larger window shows it enlarged.</summary>
    public int MostPixels { get; set; } = int.MaxValue;

    /// <summary>
    /// While the camera rests, the scenery is drawn once and then copied; nothing in it moves. Of the interface, too, only what changes is drawn.
    /// </summary>
    public bool KeepsScenery { get; set; }

    /// <summary>Off while scenery moves or is lit in a way that has to be seen.</summary>
    public bool SceneryRests { get; set; } = true;

    /// <summary>Nothing hurries in the scene: while its scenery rests, the interface over it is shown twice as often as smoke, cloth and leaves.</summary>
    public bool IsLeisurely { get; set; }

    /// <summary>Shadows that the sun throws.</summary>
    public bool Shadows { get; set; } = true;

    /// <summary>How many points along each side soften their edges, up to 5; 0 for a few spread ones.</summary>
    public int ShadowFilter { get; set; }

    /// <summary>Light that runs over the edges of bright things.</summary>
    public bool Bloom { get; set; } = true;

    public bool Outlines { get; set; } = true;

    /// <summary>Softens the stair steps along edges.</summary>
    public bool SmoothEdges { get; set; } = true;

    /// <summary>The fine unevenness of skins and soft edges of shadows.</summary>
    public bool FineSurfaces { get; set; } = true;

    /// <summary>How many bones may move one corner of a model: 2 or 4.</summary>
    public int BonesPerCorner { get; set; } = 4;

    /// <summary>How large the scene is drawn for a window.</summary>
    public (int Width, int Height) PictureSize(Vector2 window)
    {
        var sharpness = MathF.Min(1, MathF.Sqrt(MostPixels / MathF.Max(window.X * window.Y, 1)));
        return (Math.Max(1, (int)(window.X * sharpness)), Math.Max(1, (int)(window.Y * sharpness)));
    }
}
