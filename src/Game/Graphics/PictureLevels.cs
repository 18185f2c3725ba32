namespace Stonewake.Game.Graphics;

/// <summary>What the three levels of picture quality mean to the engine.</summary>
internal static class PictureLevels
{
    private const int SmallPicture = 640 * 360, FullPicture = 1920 * 1080;

    private sealed class Limit
    {
        public int Pixels = int.MaxValue;
    }

    /// <summary>The lowest level has a second face for machines that draw without a graphics card.</summary>
    public static void Apply(int level)
    {
        var quality = World.Current.Service<RenderQuality>();
        var isSlow = level <= 0 && World.Current.Service<GraphicsDevice>().Backend is { IsSlow: true };
        quality.MostPixels = Math.Min(isSlow ? SmallPicture : level <= 1 ? FullPicture : int.MaxValue, SingletonManager.Get<Limit>().Pixels);
        quality.KeepsScenery = isSlow;
        quality.Outlines = quality.FineSurfaces = !isSlow;
        quality.Bloom = level > 0;
    }

    /// <summary>No picture of the scene has more points from now on.</summary>
    public static void LimitTo(int pixels)
    {
        SingletonManager.Get<Limit>().Pixels = pixels;
        Apply(GlobalConfiguration.QUALITY_SETTINGS_LEVEL);
    }
}
