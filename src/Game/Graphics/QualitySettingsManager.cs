namespace Stonewake.Game.Graphics;

/// <summary>Decides how much work a picture may cost on this machine, and brings that to the engine, the cameras and the arena.</summary>
public sealed partial class QualitySettingsManager : Component
{
    /// <summary>Told whether the server knows this machine.</summary>
    public class QualitySettingsListenerBase
    {
        public virtual void onQualitySettingsRetrieved(bool needToRunPerformanceTest) { }
    }

    public const string KEY_ANTIALIAS_ENABLED = "antialiasEnabled", KEY_ANIM_BONES = "animBoneCount", KEY_ANTIALIAS = "antialias",
        KEY_QUALITY_SETTINGS_LEVEL = "qualitySettingsLevel", KEY_FIXED_TO_30_FPS = "fixedFPS", KEY_SCREEN_FXS_ENABLED = "screenFXSEnabled",
        KEY_SHADOW_TYPE = "shadowsType", KEY_POWER_SAVING_MODE = "powerSavingMode";

    private const string SceneCameraAll = "Scene Camera/Scene Camera All";
    private const int SoftestShadows = 5;

    private readonly List<GroundShadowModifier> m_kShadowGroundModifiers = [];
    private SceneObject? m_kGameCameras, m_kLastArenaChecked;
    private List<SceneObject>? m_kSubCamerasGO;
    private LightSource? m_kMainDirectionalSceneLight;
    private List<SurfaceView> m_kRealtimeModelShadowRenderers = [];
    private string m_kLastEnabledPCF = "";
    private int m_iPreviousShadowsTypeSetting = -1;
    private bool m_bForceUpdate, m_bDirty, m_bLastUICheck = true;

    public static QualitySettingsManager SharedInstance => GameContext.SharedInstance.AddMainComponent<QualitySettingsManager>();

    private static PersistenceManager Preferences => PersistenceManager.Instance;
    private static bool IsBattleOpen => ScreenManager.Instance.exists("UI");

    protected override void OnCreated()
    {
        m_kGameCameras = ObjectSearch.Find("Scene Cameras");
        SetEnabledSubCameras(false);
        RegisterEndpoints();
        World.Current.Scenes.Opened += _ => CheckLightsAndShadows();
        LoadPrefs();
    }

    protected override void OnFrame()
    {
        if (IsBattleOpen != m_bLastUICheck)
        {
            m_bLastUICheck = !m_bLastUICheck;
            ConfigureScreenFXs();
        }
        if (GlobalConfiguration.SHADOW_TYPE != m_iPreviousShadowsTypeSetting || m_bForceUpdate)
        {
            ConfigureShadows();
            m_bForceUpdate = false;
            m_iPreviousShadowsTypeSetting = GlobalConfiguration.SHADOW_TYPE;
        }
        if (!m_bDirty) return;
        m_bDirty = false;
        Preferences.QualitySettingsPrefs = CurrentRecord(withBones: true).ToJsonString();
    }

    public void ConfigureAntiAlias()
    {
        if (GlobalConfiguration.ANTIALIAS_ENABLED) GlobalConfiguration.ANTIALIAS = 2;
        World.Current.Service<RenderQuality>().SmoothEdges = GlobalConfiguration.ANTIALIAS_ENABLED;
        m_bDirty = true;
    }

    public void ConfigureFrameRate()
    {
        World.Current.Window.TargetFrameRate = GlobalConfiguration.FIXED_TO_30_FPS ? 30 : 60;
        m_bDirty = true;
    }

    public void ConfigureQualitySettingsLevel()
    {
        PictureLevels.Apply(GlobalConfiguration.QUALITY_SETTINGS_LEVEL);
        ResetBlendWeights();
        m_bDirty = true;
    }

    /// <summary>Grain over deserts, hot air over volcanoes, and a soft far distance.</summary>
    public void ConfigureScreenFXs()
    {
        m_bDirty = true;
        if (m_kGameCameras == null) return;
        var allowed = GlobalConfiguration.SCREEN_FXS_ENABLED && IsBattleOpen;
        var scene = World.Current.ActiveScene.Name;
        var calm = new[] { "PVP", "Forest", "EnchantedF" }.Any(scene.Contains);
        var effects = m_kGameCameras.GetBelow<StonewakeFXEffects>();
        if (effects != null)
        {
            effects.SetGrainEffectEnabled(allowed && !calm && scene.Contains("Desert"));
            effects.SetHotEffectEnabled(allowed && !calm && !scene.Contains("Desert") && (scene.Contains("Volcano") || scene.Contains("Firemaze")));
            effects.ComponentEnabled = allowed;
        }
        var depth = m_kGameCameras.GetBelow<StonewakeFXDepthOfField>();
        if (depth != null) depth.ComponentEnabled = allowed && !StonewakeReflectionReceiver.s_bReflectionsRoughnessActive;
    }

    /// <summary>Blots under the feet, or shadows that the arena's light throws.</summary>
    public void ConfigureShadows()
    {
        var type = GlobalConfiguration.SHADOW_TYPE;
        GlobalConfiguration.QUALITY_SETTINGS_LEVEL = type switch { 0 => 0, 1 => 1, _ => 2 };
        ConfigureQualitySettingsLevel();
        World.Current.Service<RenderQuality>().Shadows = type != 0;
        foreach (var modifier in m_kShadowGroundModifiers.ToArray()) modifier.Owner.SetActive(type == 0);
        if (m_kMainDirectionalSceneLight != null) m_kMainDirectionalSceneLight.CastsShadows = type != 0;
        if (type == 0)
        {
            foreach (var view in m_kRealtimeModelShadowRenderers) view.ComponentEnabled = false;
            return;
        }
        var filter = type is >= 2 and <= 8 ? FormattableString.Invariant($"SF_PCF{Math.Min(type, SoftestShadows)}x{Math.Min(type, SoftestShadows)}") : m_kLastEnabledPCF;
        var shader = ShaderProgram.Find(type == 1 ? "Shaders/Shadows/Shadows Ground" : "Shaders/Shadows/Shadows Ground Soft");
        foreach (var view in m_kRealtimeModelShadowRenderers)
        {
            if (view == null) continue;
            view.ComponentEnabled = true;
            if (view.Material is not { } material) continue;
            material.Shader = shader;
            if (type == 1) continue;
            if (m_kLastEnabledPCF.Length > 0) material.SetKeyword(m_kLastEnabledPCF, false);
            if (filter.Length > 0) material.SetKeyword(filter, true);
        }
        m_kLastEnabledPCF = filter;
    }

    public void RegistryGroundShadowModifier(GroundShadowModifier modifier)
    {
        m_kShadowGroundModifiers.Add(modifier);
        m_bForceUpdate = true;
    }

    public void UnRegistryGroundShadowModifier(GroundShadowModifier modifier) => m_kShadowGroundModifiers.Remove(modifier);

    public void CheckNewScene()
    {
        CheckLightsAndShadows();
        m_kMainDirectionalSceneLight = null;
        m_kRealtimeModelShadowRenderers = [];
    }

    public void CheckLightsAndShadows()
    {
        var arena = ObjectSearch.Find("Arena");
        if (arena != null && arena != m_kLastArenaChecked)
        {
            var light = arena.FindChild("Light_ambient");
            if (light != null) m_kMainDirectionalSceneLight = light.Get<LightSource>();
            var shadows = arena.FindChild("ModelShadows");
            if (shadows != null) m_kRealtimeModelShadowRenderers = shadows.GetAllBelow<SurfaceView>();
            m_bForceUpdate = true;
            m_kLastArenaChecked = arena;
        }
        ConfigureScreenFXs();
    }

    /// <summary>The cameras that only a battle needs.</summary>
    public void SetEnabledSubCameras(bool enabled)
    {
        var all = m_kGameCameras == null ? null : m_kGameCameras.FindChild(SceneCameraAll);
        if (all != null)
        {
            m_kSubCamerasGO ??= all.GetAllBelow<Component>(inactive: false).Select(static component => component.Owner).Distinct().Where(thing => thing != all).ToList();
            if (all.Get<ViewCamera>() is { } camera) camera.ComponentEnabled = true;
            foreach (var below in m_kSubCamerasGO) below.SetActive(enabled);
        }
        if (enabled) ConfigureAll();
        var tremble = all == null ? null : all.FindChild("Scene Camera UI PostProcess");
        if (tremble == null || tremble.Get<StonewakeFXTremble>() is not { } effect) return;
        effect.ComponentEnabled = false;
        effect.SetForceToBlit(false);
    }

    private void ConfigureAll()
    {
        ConfigureAntiAlias();
        ConfigureFrameRate();
        ConfigureQualitySettingsLevel();
        ConfigureScreenFXs();
        ConfigureShadows();
    }
}
