using Stonewake.Engine.Animation;
using Stonewake.Engine.Effects;

namespace Stonewake.Game.Graphics.Scenery;

/// <summary>
/// Battle cameras often rest. Then the arena needs to be drawn only once, and only what moves in front of it is drawn in every frame.
/// This decides when; the drawing itself is the engine's, and only cheap picture levels allow it.
/// </summary>
public sealed class SceneOptimiser : Component
{
    private const int c_iDefaultStepsBeingTheSame = 4;

    private (Vector3, Quaternion) m_kPreviousCamera;
    private int m_iStepsBeingTheSame;
    private bool m_bIsForced, m_bNeedToCheckScene = true;

    public static SceneOptimiser SharedInstance
    {
        get
        {
            var loop = ObjectSearch.Find("GameLoop");
            return loop == null ? GameContext.SharedInstance.AddMainComponent<SceneOptimiser>() : loop.GetOrAdd<SceneOptimiser>();
        }
    }

    public bool m_IsEnabled { get; set; } = true;

    /// <summary>A flash of lightning needs the whole scene.</summary>
    public bool m_bSceneMakingRay { get; set; }

    /// <summary>The picture of the arena is in use.</summary>
    public bool m_bIsCameraOptimizationEnabled
    {
        get => World.Current.Service<RenderQuality>().SceneryRests;
        private set => World.Current.Service<RenderQuality>().SceneryRests = value;
    }

    /// <summary>Keeps the picture, whatever the camera does.</summary>
    public void SetIsForced(bool value)
    {
        m_bIsForced = value;
        if (!value) ProcessCameraChangeOptimization(true);
    }

    public void ProcessCameraChangeOptimization(bool isChanging) => m_bIsCameraOptimizationEnabled = !isChanging;

    /// <summary>Moving pieces of scenery stop with everything that they show.</summary>
    public static void SetAnimatedObjectEnabled(SceneObject thing, bool enabled)
    {
        UIUtils.setLayer(thing, enabled ? "Scene Animations" : "Scene");
        foreach (var player in thing.GetAllBelow<ClipPlayer>()) player.ComponentEnabled = enabled;
        foreach (var scroller in thing.GetAllBelow<TextureAnimator>()) scroller.ComponentEnabled = enabled;
        foreach (var emitter in thing.GetAllBelow<Emitter>())
            if (enabled) emitter.Play();
            else emitter.Stop();
    }

    protected override void OnCreated() => World.Current.Scenes.Opened += SetSweetReinit;

    /// <summary>Another arena stands there.</summary>
    private void SetSweetReinit(LoadedScene scene) => m_bNeedToCheckScene = true;

    protected override void OnLateFrame()
    {
        if (Scene.Current is null) return;
        if (m_bNeedToCheckScene) CheckScene();
        if (!m_IsEnabled && !m_bIsForced)
        {
            if (m_bIsCameraOptimizationEnabled) ProcessCameraChangeOptimization(true);
            m_iStepsBeingTheSame = 0;
            return;
        }
        var camera = ViewCamera.Main;
        if (camera == null) return;
        var view = (camera.Node.Position, camera.Node.Rotation);
        var moved = view != m_kPreviousCamera;
        if (moved) (m_kPreviousCamera, m_iStepsBeingTheSame) = (view, 0);
        if (m_bIsForced) ProcessCameraChangeOptimization(false);
        else if (moved || m_bSceneMakingRay) ProcessCameraChangeOptimization(true);
        else if (++m_iStepsBeingTheSame >= c_iDefaultStepsBeingTheSame && !SecondaryLightManager.IsLit) ProcessCameraChangeOptimization(false);
    }

    protected override void OnDestroyed()
    {
        World.Current.Scenes.Opened -= SetSweetReinit;
        ProcessCameraChangeOptimization(false);
    }

    /// <summary>To save power, nothing moves in the air and nothing stands there only to be pretty.</summary>
    private void CheckScene()
    {
        var arena = ObjectSearch.Find("Arena");
        if (arena == null) return;
        m_bNeedToCheckScene = false;
        if (!GlobalConfiguration.POWER_SAVING_MODE) return;
        foreach (var path in (ReadOnlySpan<string>)["Decorations", "Model/Air"])
            if (arena.FindChild(path).Exists(out var pretty)) pretty.SetActive(false);
    }
}
