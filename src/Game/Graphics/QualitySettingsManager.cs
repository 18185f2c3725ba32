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

    private static readonly string[] CalmPlaces = ["PVP", "Forest", "EnchantedF"],
        SandyPlaces = ["Desert", "GrumblesDream"], HotPlaces = ["Volcano", "Firemaze", "KettleCrags"];

    private readonly List<GroundShadowModifier> m_kShadowGroundModifiers = [];
    private SceneObject? m_kGameCameras;
    private List<SceneObject>? m_kSubCamerasGO;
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
        World.Current.Scenes.Opened += _ => CheckNewScene();
        LoadPrefs();
        if (LaunchSettings.Current.PictureQuality is not null || (GetSavedPerformanceConfiguration() < 0 || IsUntouched) && RateAnew())
            SetPerformanceConfiguration(GetSavedPerformanceConfiguration(), false, false);
    }

    /// <summary>For a machine that was never rated, or was busy then, or has another card now. False if nothing has changed.</summary>
    private static bool RateAnew()
    {
        if (World.Current.Service<GraphicsDevice>().Backend is null || PictureLevels.Rating == Preferences.DrawingRating) return false;
        Preferences.PerformanceTestResult = Preferences.DrawingRating = PictureLevels.Rating;
        return true;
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
        if (LaunchSettings.Current.PictureQuality is not null) return;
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
        var (calm, sandy, hot) = (CalmPlaces.Any(scene.Contains), SandyPlaces.Any(scene.Contains), HotPlaces.Any(scene.Contains));
        var effects = m_kGameCameras.GetBelow<StonewakeFXEffects>();
        if (effects != null)
        {
            effects.SetGrainEffectEnabled(allowed && sandy && !calm);
            effects.SetHotEffectEnabled(allowed && hot && !sandy && !calm);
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
        var picture = World.Current.Service<RenderQuality>();
        (picture.Shadows, picture.ShadowFilter) = (type != 0, type > 1 ? type : 0);
        foreach (var modifier in m_kShadowGroundModifiers.ToArray()) modifier.Owner.SetActive(type == 0);
    }

    public void RegistryGroundShadowModifier(GroundShadowModifier modifier)
    {
        m_kShadowGroundModifiers.Add(modifier);
        m_bForceUpdate = true;
    }

    public void UnRegistryGroundShadowModifier(GroundShadowModifier modifier) => m_kShadowGroundModifiers.Remove(modifier);

    /// <summary>Another arena stands before the cameras.</summary>
    public void CheckNewScene()
    {
        m_bForceUpdate = true;
        // The settings may be asked for before there are cameras.
        if (m_kGameCameras == null)
        {
            m_kGameCameras = ObjectSearch.Find("Scene Cameras");
            SetEnabledSubCameras(false);
        }
        ConfigureScreenFXs();
    }

    /// <summary>The cameras that only a battle needs.</summary>
    public void SetEnabledSubCameras(bool enabled)
    {
        var all = m_kGameCameras == null ? null : m_kGameCameras.FindChild(SceneCameraAll);
        if (all != null)
        {
            m_kSubCamerasGO ??= all.GetAllBelow<Component>(inactive: false)
                .Select(static component => component.Owner)
                .Distinct()
                .Where(thing => thing != all)
                .ToList();
            if (all.Get<ViewCamera>().Exists(out var camera)) camera.ComponentEnabled = true;
            foreach (var below in m_kSubCamerasGO) below.SetActive(enabled);
        }
        if (enabled) ConfigureAll();
        var tremble = all == null ? null : all.FindChild("Scene Camera UI PostProcess");
        if (tremble == null || !tremble.Get<StonewakeFXTremble>().Exists(out var effect)) return;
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
