namespace Stonewake.Game.Graphics.Reflections;

/// <summary>A floor that mirrors what stands on it. Only quick machines show this.</summary>
public sealed class StonewakeReflectionReceiver : Component
{
    private const string Rig = "Scene Cameras/Scene Camera/Scene Camera All/", ReceiverShader = "Shaders/Scenes/Scenes With Reflections";
    private const int SlowestMachine = 2;

    /// <summary>The mirrored picture of the world. The first floor makes it and the last one takes it away.</summary>
    private sealed class Shared
    {
        public readonly HashSet<StonewakeReflectionReceiver> Receivers = [];
        public PictureTarget? m_kRenderTexture, m_kRoughnessRenderTexture;
        public ViewCamera? Mirror;
        public bool m_kDOFEffectEnabledPreviously;
    }

    [TemplateField] public Texture? m_kRefectionMaskTexture { get; set; }
    /// <summary>Above 0 the mirrored picture is blurred.</summary>
    [TemplateField] public float m_fReflectionRoughness { get; set; }
    [TemplateField] public float m_fReflectionStrength { get; set; } = 1;
    [TemplateField] public float m_fReflectionStrengthDistance { get; set; } = 1;
    [TemplateField] public float m_fReflectionStrengthPower { get; set; } = 1;
    [TemplateField] public bool m_bReflectionStrengthInverse { get; set; }
    [TemplateField] public float m_fReflectionWaterEffectStrength { get; set; }

    public static bool IsPossible =>
        GlobalConfiguration.SCREEN_FXS_ENABLED && QualitySettingsManager.SharedInstance.GetSavedPerformanceConfiguration() > SlowestMachine;

    /// <summary>A blurred floor would look wrong in a picture that blurs its distance.</summary>
    public static bool s_bReflectionsRoughnessActive => SingletonManager.Get<Shared>().m_kRoughnessRenderTexture.Exists();

    public static PictureTarget? RoughnessTarget => SingletonManager.Get<Shared>().m_kRoughnessRenderTexture;

    /// <summary>The floor mirrors what the scene shows, as large and in the same shape.</summary>
    private static (int Width, int Height) SceneSize => World.Current.Service<RenderQuality>().PictureSize(World.Current.Window.Size);

    public void PrepareReflectionsStates()
    {
        if (!IsPossible) return;
        var shared = SingletonManager.Get<Shared>();
        // It is only found while a battle is open, but outlives it.
        if (shared.Mirror == null && ObjectSearch.Find(Rig + "Scene Camera Reflect").Exists(out var camera)) shared.Mirror = camera.Get<ViewCamera>();
        if (!shared.Mirror.Exists(out var mirror)) return;
        shared.Receivers.Add(this);
        var (width, height) = SceneSize;
        if (shared.m_kRenderTexture.Exists(out var old) && (old.Width, old.Height) != (width, height)) old.Release();
        if (shared.m_kRenderTexture == null) shared.m_kRenderTexture = new PictureTarget(width, height);
        (mirror.Target, mirror.ComponentEnabled) = (shared.m_kRenderTexture, true);
        var look = StonewakeReflectionConfiguration.Current;
        mirror.MirrorLook = look == null
            ? Vector3.One
            : new Vector3(look.m_fReflectionScaleModelGlobal, look.m_fYReflectionDistanceGlobal, look.m_fYReflectionPowerGlobal);
        if (m_fReflectionRoughness > 0 && shared.m_kRoughnessRenderTexture == null)
        {
            shared.m_kRoughnessRenderTexture = new PictureTarget(width / 2, height / 2);
            if (DepthOfField().Exists(out var blur)) (shared.m_kDOFEffectEnabledPreviously, blur.ComponentEnabled) = (blur.ComponentEnabled, false);
        }
        foreach (var receiver in shared.Receivers) receiver.UpdateShaderUniforms();
    }

    public void UpdateShaderUniforms()
    {
        var shared = SingletonManager.Get<Shared>();
        if (!shared.Receivers.Contains(this)) return;
        var shader = ShaderProgram.Find(ReceiverShader);
        foreach (var view in Owner.GetAllBelow<SurfaceView>())
        {
            if (!view.Material.Exists(out var material)) continue;
            material.Shader = shader;
            material.Set("_ReflectionTex", shared.m_kRenderTexture);
            material.Set("_ReflectionRoughnessTex", shared.m_kRoughnessRenderTexture == null ? shared.m_kRenderTexture : shared.m_kRoughnessRenderTexture);
            material.Set("_ReflectionMaskTex", m_kRefectionMaskTexture);
            material.Set("_ReflectionRoughness", m_fReflectionRoughness);
            material.Set("_ReflectionStrength", m_fReflectionStrength);
            material.Set("_ReflectionStrengthDistance", m_fReflectionStrengthDistance);
            material.Set("_ReflectionStrengthPower", m_fReflectionStrengthPower);
            material.Set("_ReflectionStrengthInverse", m_bReflectionStrengthInverse ? 0 : 1);
            material.Set("_ReflectionWaterEffectStrength", m_fReflectionWaterEffectStrength);
        }
    }

    protected override void OnCreated() => PrepareReflectionsStates();

    protected override void OnFrame()
    {
        if (SingletonManager.Get<Shared>().m_kRenderTexture.Exists(out var picture) && (picture.Width, picture.Height) != SceneSize) PrepareReflectionsStates();
    }

    protected override void OnPaused(bool paused)
    {
        if (!paused) UpdateShaderUniforms();
    }

    protected override void OnDestroyed()
    {
        var shared = SingletonManager.Get<Shared>();
        if (!shared.Receivers.Remove(this) || shared.Receivers.Count > 0) return;
        if (shared.Mirror.Exists(out var mirror)) (mirror.Target, mirror.ComponentEnabled) = (null, false);
        if (shared.m_kRoughnessRenderTexture.Exists() && DepthOfField().Exists(out var blur)) blur.ComponentEnabled = shared.m_kDOFEffectEnabledPreviously;
        if (shared.m_kRenderTexture.Exists(out var picture)) picture.Release();
        if (shared.m_kRoughnessRenderTexture.Exists(out var rough)) rough.Release();
    }

    private static StonewakeFXDepthOfField? DepthOfField()
    {
        var camera = ObjectSearch.Find(Rig + "Scene Camera Animated Objects");
        return camera == null ? null : camera.Get<StonewakeFXDepthOfField>();
    }
}
