namespace Stonewake.Game.Ar;

/// <summary>Holds the battle for a picture, or while the player looks at something else, and takes the picture.</summary>
public sealed class PhotoModeManager : Component
{
    public abstract class PhotoManagerListener
    {
        public abstract void onFinishTakingScreenshot(Picture screenShot);
    }

    private const float Paused = 0.0001f;

    private static readonly PerWorld<bool> isOn = new();

    private PhotoManagerListener? m_kListener;
    private Picture? m_kCurrentScreenShot;

    public static PhotoModeManager SharedInstance => GameContext.SharedInstance.AddMainComponent<PhotoModeManager>();

    public static bool IsPhotoPausedModeActivated() => World.Current.Clock.TimeScale == Paused;
    public static void SetPhotoPausedMode(bool enabled) => World.Current.Clock.TimeScale = enabled ? Paused : 1;

    public static bool IsPhotoModeActivated() => isOn.Value;

    /// <summary>Nothing that hangs over the fighters is seen.</summary>
    public static void EnterPhotoModeState(bool enabled)
    {
        isOn.Value = enabled;
        if (BattleCameraManager.SharedInstance.SceneCamUI.Exists(out var camera)) camera.ComponentEnabled = !enabled;
        UIManager.Instance.set2DElementsVisible(!enabled);
    }

    public void SetListener(PhotoManagerListener? listener) => m_kListener = listener;
    public Picture? GetCurrentScreenshot() => m_kCurrentScreenShot;
    public void CleanScreenshot() => m_kCurrentScreenShot = null;
    public void TakeScreenshot() => Run(Take());

    private IEnumerator<Wait?> Take()
    {
        yield return Wait.EndOfFrame;
        PopupManager.Instance.veilVisible(false);
        yield return null;
        yield return Wait.EndOfFrame;
        // Without a window there is nothing to be seen.
        var size = World.Current.Window.Size;
        var seen = World.Current.Service<GraphicsDevice>().Backend?.Read(null);
        m_kCurrentScreenShot = seen.Exists() ? seen : new Picture((int)size.X, (int)size.Y, new byte[(int)size.X * (int)size.Y * 4]);
        PopupManager.Instance.veilVisible(true);
        m_kListener?.onFinishTakingScreenshot(m_kCurrentScreenShot);
    }
}
