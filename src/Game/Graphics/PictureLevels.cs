namespace Stonewake.Game.Graphics;

/// <summary>What the three levels of picture quality mean to the engine.</summary>
internal static class PictureLevels
{
    private const int SmallPicture = 640 * 360, FullPicture = 1920 * 1080;

    /// <summary>Milliseconds for a test picture. From <c>WeakCard</c> on the graphics card is weak, from <c>NoCard</c> on the processor draws, and with
    /// <c>Struggling</c> it can just keep up with the small picture.</summary>
    private const double WeakCard = 1, NoCard = 3, Struggling = 20;

    private static readonly PerWorld<int> limit = new(static () => int.MaxValue);

    private static double ProbeTime => World.Current.Service<GraphicsDevice>().Backend?.ProbeTime ?? 0;

    /// <summary>Which of the built-in configurations suits this machine.</summary>
    public static int Rating => ProbeTime < WeakCard ? 3 : ProbeTime < NoCard ? 1 : 0;

    private static bool HasGraphicsCard => LaunchSettings.Current.PictureQuality is { } forced ? forced > 0 : ProbeTime < NoCard;

    /// <summary>The lowest level has a second face for machines that draw without a graphics card.</summary>
    public static void Apply(int level)
    {
        var quality = World.Current.Service<RenderQuality>();
        var isSlow = level <= 0 && !HasGraphicsCard;
        var pixels = isSlow ? (int)(SmallPicture * Math.Clamp(Struggling / ProbeTime, 1, 4)) : level <= 1 ? FullPicture : int.MaxValue;
        quality.MostPixels = Math.Min(pixels, limit.Value);
        quality.KeepsScenery = isSlow;
        quality.Outlines = quality.FineSurfaces = !isSlow;
        // A world without a window may share the assets of one that draws.
        if (World.Current.Service<GraphicsDevice>().Backend is not null) World.Current.Assets.HasSmallPictures = isSlow;
        quality.Bloom = level > 0;
    }

    /// <summary>No picture of the scene has more points from now on.</summary>
    public static void LimitTo(int pixels)
    {
        limit.Value = pixels;
        Apply(GlobalConfiguration.QUALITY_SETTINGS_LEVEL);
    }
}
