namespace Stonewake.Engine.Graphics;

/// <summary>How much work the backend puts into a picture. The game's quality settings write it.</summary>
public sealed class RenderQuality
{
    /// <summary>Size of the scene's picture as a share of the window's.</summary>
    public float Sharpness { get; set; } = 1;

    /// <summary>While the camera rests, the scenery is drawn once and then copied; nothing in it moves.</summary>
    public bool KeepsScenery { get; set; }

    /// <summary>Shadows that the sun throws.</summary>
    public bool Shadows { get; set; } = true;

    /// <summary>Light that runs over the edges of bright things.</summary>
    public bool Bloom { get; set; } = true;

    public bool Outlines { get; set; } = true;

    /// <summary>The fine unevenness of skins and soft edges of shadows.</summary>
    public bool FineSurfaces { get; set; } = true;
}
