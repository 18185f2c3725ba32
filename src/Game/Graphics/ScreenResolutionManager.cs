namespace Stonewake.Game.Graphics;

/// <summary>Knows the shape of the screen, and lowers the resolution on small screens with many pixels.</summary>
public sealed class ScreenResolutionManager : Component
{
    /// <summary>Told when a resolution changes.</summary>
    public class ScreenResolutionListener
    {
        public virtual void onNativeResolutionChanged(Vector2 resolution) { }
        public virtual void onGameReferenceResolutionChanged(Vector2 resolution) { }
    }

    public sealed class ScreenResolutionConfig
    {
        /// <summary>Diagonal in inches from which on the high resolution holds.</summary>
        public float m_fScreenFullReferenceResolutionAtInches { get; set; } = 8;
        public Vector2 m_kScreenReferenceGameResolution { get; set; } = new(1920, 1080);
        public Vector2 m_kScreenReferenceLowResolution { get; set; } = new(1334, 750);
        public Vector2 m_kScreenReferenceHighResolution { get; set; } = new(1920, 1080);
    }

    private const float Tall = 1.9f, VeryTall = 2.2f, HomeIndicatorHeight = 80;
    private const int BesideCutout = 30;

    private ScreenResolutionListener? m_kScreenResolutionListener;
    private ScreenResolutionConfig m_kScreenResolutionConfig = new();
    private Vector2 m_kRealScreenSize, m_kNativeScreenResolution;
    private bool m_bDeviceHasHomeIndicator;

    public static ScreenResolutionManager SharedInstance => GameContext.SharedInstance.AddMainComponent<ScreenResolutionManager>();

    private static Vector2 Screen => World.Current.Window.Size;

    public bool GetIsDevice_2_1() => GetDeviceAspectRatio() is >= Tall and <= VeryTall;
    public bool GetIsDevice_4_3() => GetDeviceAspectRatio() is >= 1.25f and <= 1.4f;
    public bool GetIsDevice_16_9() => !GetIsDevice_2_1() && !GetIsDevice_4_3();
    public float GetDeviceAspectRatio() => MathF.Max(Screen.X, Screen.Y) / MathF.Min(Screen.X, Screen.Y);

    public bool GetDeviceHasHomeIndicator() => m_bDeviceHasHomeIndicator;
    public Vector2 GetRealScreenSize() => m_kRealScreenSize;
    public Vector2 GetNativeScreenResolution() => m_kNativeScreenResolution;
    public float ARMultiplier => m_kNativeScreenResolution.X / m_kRealScreenSize.X;

    public void SetListener(ScreenResolutionListener? listener) => m_kScreenResolutionListener = listener;

    public void Initialise(ScreenResolutionConfig config) =>
        (m_kScreenResolutionConfig, m_kRealScreenSize, m_bDeviceHasHomeIndicator) = (config, Screen, DeviceUtilsManager.SharedInstance.DeviceHasHomeIndicator());

    /// <summary>False if the screen doesn't say how dense it is, as for a window on a desk.</summary>
    public bool GetScreenInches(out float inches)
    {
        var density = World.Current.Window.PixelsPerInch;
        inches = density > 0 ? Screen.Length() / density : 0;
        return density > 0;
    }

    /// <summary>Done once at the start: small or very dense screens need fewer pixels, wide ones a wider interface.</summary>
    public void ChangeResolutionToInchExpected()
    {
        if (!GetScreenInches(out var inches)) return;
        var config = m_kScreenResolutionConfig;
        var size = new Vector2(MathF.Max(Screen.X, Screen.Y), MathF.Min(Screen.X, Screen.Y));
        var isWide = GetIsDevice_2_1();
        if (isWide || DeviceUtilsManager.SharedInstance.DeviceHasCutout())
        {
            config.m_kScreenReferenceGameResolution = config.m_kScreenReferenceGameResolution with
            {
                X = GetDeviceAspectRatio() * config.m_kScreenReferenceGameResolution.Y * (isWide ? 1 : RoomForCutout())
            };
            m_kScreenResolutionListener?.onGameReferenceResolutionChanged(config.m_kScreenReferenceGameResolution);
        }
        var reference = inches < config.m_fScreenFullReferenceResolutionAtInches && !isWide
            ? config.m_kScreenReferenceLowResolution
            : config.m_kScreenReferenceHighResolution;
        if (size.X * size.Y > reference.X * reference.Y && reference.X < size.X) size *= reference.X / size.X;
        SetNativeResolution((int)MathF.Round(size.X), (int)MathF.Round(size.Y), false);
    }

    public void SetNativeResolution(int width, int height, bool revert)
    {
        m_kNativeScreenResolution = revert ? new Vector2(height, width) : new Vector2(width, height);
        PictureLevels.LimitTo(width * height);
        m_kScreenResolutionListener?.onNativeResolutionChanged(m_kNativeScreenResolution);
    }

    /// <summary>Lifts the lower edge of what fills the screen over a home indicator. It is as wide as the screen already.</summary>
    public void SetCustomContainerSize(RectNode? container, bool avoidHeight)
    {
        if (container == null || avoidHeight || !m_bDeviceHasHomeIndicator || !GetIsDevice_2_1()) return;
        container.OffsetMin = container.OffsetMin with { Y = container.OffsetMin.Y + HomeIndicatorHeight };
    }

    /// <summary>By how much wider the interface is laid out, so that nothing stands beside a camera.</summary>
    private static float RoomForCutout()
    {
        if (DeviceUtilsManager.SharedInstance.DeviceGetCutoutSafeArea() is not [var left, var right, ..]) return 1;
        var edge = right != 0 && right > left ? right : left;
        return edge == 0 ? 1 : 1 + (2 * edge + BesideCutout) / Screen.X;
    }
}
