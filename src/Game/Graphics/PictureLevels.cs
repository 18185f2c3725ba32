namespace Stonewake.Game.Graphics;

/// <summary>What the three levels of picture quality mean to the engine.</summary>
internal static class PictureLevels
{
    /// <summary>The lowest level is made for machines that draw without a graphics card.</summary>
    public static void Apply(int level)
    {
        var quality = World.Current.Service<RenderQuality>();
        quality.MostPixels = level switch { <= 0 => 640 * 360, 1 => 1920 * 1080, _ => int.MaxValue };
        quality.KeepsScenery = level <= 0;
        quality.Outlines = quality.Bloom = quality.FineSurfaces = level > 0;
    }
}
