/*
 * Keeps the materials of one model in step with the light and air of its arena. OnCreated settles
 * the light map and the resting light, then writes the materials for the first time. After that
 * OnFrame looks for the arena during a battle, and writes only while one of the two request counts
 * is above zero. The updater on the arena's model holds the fog and the light rotation that the
 * others read, and it alone points the scene light at the camera.
 */
using Stonewake.Engine.Places;
using static Stonewake.Game.Graphics.SerializableClasses;

namespace Stonewake.Game.Graphics;

/// <summary>
/// Gives the materials of a model what changes while it is shown: colour correction, light, veil of distance, flashes and glows.
/// It works for a few frames after somebody asked for it. The one of the arena is the reference of all others.
/// </summary>
public sealed partial class StonewakeShadersUpdater : Component
{
    public enum ESceneLight { E_SCENE_LIGHT_MODELS, E_SCENE_LIGHT_MODELS_VICTORY, E_SCENE_LIGHT_SHADOWS, E_SCENE_LIGHT_LIGHTMAP }

    /// <summary>
    /// Each request lasts for two updates.
    /// </summary>
    private const int MIN_UPDATES = 2;
    private const float BlackestGlow = 0.1f / 255;

    /// <summary>
    /// The direction last given to the global shader value, shared by all updaters so that an
    /// unchanged one is not set again.
    /// </summary>
    private static readonly PerWorld<Vector4> s_kGlobalSceneFakeLightDirection = new();

    /// <summary>
    /// The same index in this list and the next belongs together, so both must be cleared and
    /// filled in step.
    /// </summary>
    private readonly List<SurfaceMaterial> m_kModelUsingMaterials = [];
    private readonly List<ShaderConstants> m_kModelUsingShaderConstants = [];
    private List<SurfaceView>? views;
    /// <summary>
    /// While the forced count is above zero OnFrame forgets what was written and checks the
    /// keywords again; the sweet count only has the values compared. Both go down by one in
    /// UpdateShaders.
    /// </summary>
    private int m_bNeedToUpdateForced, m_bNeedToUpdateSweet;
    /// <summary>
    /// m_bFirstTime asks the next CheckAllRendererMaterials to rebuild the lists of materials.
    /// </summary>
    private bool m_bFirstTime = true, m_bIsPopupModel, m_bIsAvatarModel;
    private LightSource? m_bLightPopup;
    private SceneObject? m_kArenaModelRef;
    /// <summary>
    /// Null until FindArena succeeds. On the model of the arena it refers to the component itself,
    /// and OnFrame uses that to tell it from the others.
    /// </summary>
    private StonewakeShadersUpdater? m_kArenaModelUpdaterRef;
    private Quaternion m_kReferenceLightRotationBase = Quaternion.Identity;

    [TemplateField] public bool AvoidUpdateShaders { get; set; }
    [TemplateField] public bool UsingSharedMaterials { get; set; }

    [TemplateField] private Colour m_kAerialColor = Colour.Black;
    [TemplateField] private bool m_kAerialColorEnabled = true;
    [TemplateField] private float m_kAerialColorBaseDistance = 35, m_kAerialColorDistance = 1, m_kAerialColorPower = 1, m_kAerialColorOpacity = 1;
    [TemplateField] private float m_DOFPower = 1.5f, m_DOFScale = 1, m_DOFSmoothness = 1, m_DOFDistanceMin = 4, m_DOFDistanceEncoded = 30;

    /// <summary>Where the light of the scene stands in each situation; unturned for none.</summary>
    [TemplateField] public Vector3Serializer KLightAmbientModelsPosition { get; set; } = Vector3.Zero;
    /// <summary>
    /// Identity stands for a light that was not set: OnCreated then takes one from the sun if there
    /// is a place, and SetCurrentLightAmbient leaves the scene light alone.
    /// </summary>
    [TemplateField] public QuaternionSerializer KLightAmbientModelsRotation { get; set; } = Quaternion.Identity;
    [TemplateField] public Vector3Serializer KLightAmbientModelsVictoryPosition { get; set; } = Vector3.Zero;
    [TemplateField] public QuaternionSerializer KLightAmbientModelsVictoryRotation { get; set; } = Quaternion.Identity;
    [TemplateField] public Vector3Serializer KLightAmbientShadowsPosition { get; set; } = Vector3.Zero;
    [TemplateField] public QuaternionSerializer KLightAmbientShadowsRotation { get; set; } = Quaternion.Identity;
    [TemplateField] public Vector3Serializer KLightAmbientLightmapPosition { get; set; } = Vector3.Zero;
    [TemplateField] public QuaternionSerializer KLightAmbientLightmapRotation { get; set; } = Quaternion.Identity;
    /// <summary>Degrees up and around.</summary>
    [TemplateField] public Vector2Serializer KLightSceneSpecularModifier { get; set; } = Vector2.Zero;

    public LightMapData KLightMapData { get; private set; } = new();
    public bool BUsingLightMap { get; private set; }

    private AerialFog Aerial
    {
        get => new(m_kAerialColor, m_kAerialColorEnabled, m_kAerialColorBaseDistance, m_kAerialColorDistance, m_kAerialColorPower, m_kAerialColorOpacity);
        // Goes through the deconstruction of the record, so the order here has to be that of the
        // parameters of AerialFog.
        set => (m_kAerialColor, m_kAerialColorEnabled, m_kAerialColorBaseDistance, m_kAerialColorDistance, m_kAerialColorPower, m_kAerialColorOpacity) = value;
    }

    public Quaternion GetLightAmbientRotationReferenceBase() => m_kReferenceLightRotationBase;

    /// <summary>Looks again for what has changed.</summary>
    public void SetNeedToUpdateSweet() => m_bNeedToUpdateSweet = Math.Max(m_bNeedToUpdateSweet, MIN_UPDATES);

    /// <summary>Writes everything anew.</summary>
    /// <param name="bSetFirstTime">The model wears other materials.</param>
    public void SetNeedToUpdateForced(bool bSetFirstTime)
    {
        m_bNeedToUpdateForced = Math.Max(m_bNeedToUpdateForced, MIN_UPDATES);
        // Only ever switched on here, so a later request with false does not cancel one that is
        // still waiting.
        m_bFirstTime |= bSetFirstTime;
    }

    public void SetHitColor(Colour colour)
    {
        // The colour is only noted as wanted; Update sees that the material differs and writes it
        // in the next frame.
        for (var i = 0; i < m_kModelUsingMaterials.Count; i++)
            if (m_kModelUsingShaderConstants[i].Has(m_kModelUsingMaterials[i], "_HitColor")) m_kModelUsingShaderConstants[i].m_kHitColor = colour;
        m_bNeedToUpdateSweet = MIN_UPDATES;
    }

    /// <summary>A model in a popup has a light of its own.</summary>
    public void SetIsPopupModel(bool bIsPopupModel, Node? kLight)
    {
        m_bIsPopupModel = bIsPopupModel;
        // Without a light the one from an earlier call stays.
        if (kLight != null) m_bLightPopup = kLight.Owner.Get<LightSource>();
    }

    /// <summary>Moves the light of the scene to its place for this situation.</summary>
    public void SetCurrentLightAmbient(ESceneLight light, SceneObject? kAffectedModel)
    {
        var (position, rotation) = light switch
        {
            ESceneLight.E_SCENE_LIGHT_MODELS => (KLightAmbientModelsPosition, KLightAmbientModelsRotation),
            ESceneLight.E_SCENE_LIGHT_MODELS_VICTORY => (KLightAmbientModelsVictoryPosition, KLightAmbientModelsVictoryRotation),
            ESceneLight.E_SCENE_LIGHT_SHADOWS => (KLightAmbientShadowsPosition, KLightAmbientShadowsRotation),
            ESceneLight.E_SCENE_LIGHT_LIGHTMAP => (KLightAmbientLightmapPosition, KLightAmbientLightmapRotation),
            _ => ((Vector3Serializer)Vector3.Zero, (QuaternionSerializer)Quaternion.Identity),
        };
        var ambient = m_kArenaModelRef == null ? null : m_kArenaModelRef.FindChild("Light_ambient");
        // An unknown situation ends here too, since it gives Identity above.
        if (ambient == null || rotation.Q == Quaternion.Identity) return;
        (ambient.Node.LocalPosition, ambient.Node.Rotation) = (position.V3, rotation.Q);
        // Models of this arena read this rotation for their own light direction, so it changes
        // together with the scene light. The affected model needs only a sweet update, as the
        // comparison finds the new direction.
        m_kReferenceLightRotationBase = rotation.Q;
        var affected = kAffectedModel == null ? null : kAffectedModel.GetBelow<StonewakeShadersUpdater>();
        if (affected != null) affected.SetNeedToUpdateSweet();
    }

    public void ResetLightmapData() => KLightMapData = new();

    /// <summary>For the next surface of this model.</summary>
    /// <param name="iLightMapIdx">Below 0 for none.</param>
    public void SetLightmapData(int iLightMapIdx, Vector4 kLightMapOffsetScale)
    {
        BUsingLightMap = true;
        // The two lists grow together and carry no names: the first call is for the first entry of
        // Surfaces, the second for the next, and so on.
        KLightMapData.m_kLightMapIndices.Add(iLightMapIdx);
        KLightMapData.m_kLightMapScaleOffsets.Add(kLightMapOffsetScale);
    }

    /// <summary>How strong the lightning of the weather is at this moment.</summary>
    public void MakeRayEffect(float fEffectAmount) => World.Current.Service<ShaderGlobals>().Set("_RayLightValue", fEffectAmount);

    protected override void OnCreated()
    {
        m_bIsAvatarModel = Node.Parent.Exists(out var parent) && parent.Owner.Name.Contains("Avatar");
        var place = Get<PlaceView>();
        if (place != null && place.Place.LampLight.Exists()) BakeLightMap();
        if (BUsingLightMap) UseLightMap();
        // Has to come before the reference rotation is stored, or the arena would keep an unturned
        // light although its place has a sun.
        if (place != null && KLightAmbientModelsRotation.Q == Quaternion.Identity) TakeLight(place.Place.Air.Sun);
        m_kReferenceLightRotationBase = KLightAmbientModelsRotation.Q;
        if (IsArena && Node.Parent!.Owner.FindChild("Light_ambient").Exists(out var ambient)) ambient.Node.Rotation = m_kReferenceLightRotationBase;
        // The light map and the scene light are settled even for a model whose materials are to be
        // left alone.
        if (AvoidUpdateShaders) return;
        m_bNeedToUpdateForced = MIN_UPDATES;
        if (IsArena) CheckDOFSceneValues(this);
        CheckAllRendererMaterials();
        // The first writing happens here and does not wait for a frame.
        UpdateShaders(true);
    }

    protected override void OnFrame()
    {
        if (AvoidUpdateShaders) return;
        // Tried again in each frame until the arena has a model with an updater.
        if (m_kArenaModelUpdaterRef == null && IsBattleOpen) FindArena();
        if (m_kArenaModelUpdaterRef == this) PointSceneLight();
        if (m_bNeedToUpdateForced > 0)
        {
            // Must come before UpdateShaders, which would otherwise find the old values unchanged
            // and skip them.
            foreach (var constants in m_kModelUsingShaderConstants) constants.Reset();
            CheckAllRendererMaterials();
        }
        UpdateShaders(m_bNeedToUpdateForced > 0 || m_bNeedToUpdateSweet > 0);
        // Glows run on in frames where nothing else is written.
        UpdateGlows();
    }

    protected override void OnPaused(bool paused)
    {
        if (!paused) SetNeedToUpdateForced(true);
    }

    /// <summary>Plain surfaces first, then those with bones.</summary>
    private IEnumerable<SurfaceView> Surfaces => [.. Owner.GetAllBelow<MeshView>(), .. Owner.GetAllBelow<SkinnedMeshView>()];

    /// <summary>A place has one light map, that of its ground.</summary>
    private void BakeLightMap()
    {
        ResetLightmapData();
        // The ground gets index 0 and the rest -1, which UseLightMap turns into an empty place.
        foreach (var view in Surfaces) SetLightmapData(view.Owner.Name == PlaceLoader.Ground ? 0 : -1, Place.LampLightPlace);
    }

    private void UseLightMap()
    {
        // Pairs by position and stops at the shortest list, so surfaces beyond the stored data
        // keep what they have.
        foreach (var (view, index, place) in Surfaces.Zip(KLightMapData.m_kLightMapIndices, KLightMapData.m_kLightMapScaleOffsets))
            view.LightMapPlace = index < 0 ? Vector4.Zero : place;
    }

    private static bool IsBattleOpen => ScreenManager.Instance.exists("UI");
    private bool IsArena => Node.Parent.Exists(out var parent) && parent.Owner.Name == "Arena" && Owner.Name == "Model";

    /// <summary>The light comes from the sun of the place; after a victory more from where the camera stands.</summary>
    private void TakeLight(Vector3 sun)
    {
        KLightAmbientModelsRotation = Angles.Towards(-Vector3.TransformNormal(sun, Node.ToWorld));
        // Before it is made one long again, a sun of (0.6, 0.8, 0) becomes (0.2, 0.8, -1): a third
        // of the sideways part stays, the height is kept and Z is fixed. The sign is turned
        // because the light looks away from the sun.
        KLightAmbientModelsVictoryRotation = Angles.Towards(-Vector3.TransformNormal(Vector3.Normalize(sun with { X = sun.X / 3, Z = -1 }), Node.ToWorld));
    }

    private void FindArena()
    {
        m_kArenaModelRef = StonewakeGITexture.FindArena();
        var model = m_kArenaModelRef == null ? null : m_kArenaModelRef.FindChild("Model");
        if (model == null) return;
        m_kArenaModelUpdaterRef = model.Get<StonewakeShadersUpdater>();
        // The arena's own updater is the source of the fog and has nothing to copy.
        if (m_kArenaModelUpdaterRef != null && m_kArenaModelUpdaterRef != this) Aerial = m_kArenaModelUpdaterRef.Aerial;
        // The lists are built anew with the next forced update, which is still waiting if the
        // arena was missing until now.
        m_bFirstTime = true;
    }

    /// <summary>Shining grounds reflect a light that seems to stand before the camera.</summary>
    private void PointSceneLight()
    {
        var camera = ViewCamera.Main;
        if (camera == null) return;
        // A camera looking along (0, -0.6, 0.8) is mirrored at the level ground to (0, 0.6, 0.8),
        // and the sign turns that into (0, -0.6, -0.8).
        var away = -Vector3.Reflect(camera.Node.Forward, Vector3.UnitY);
        var (up, aside) = (new Vector3(KLightSceneSpecularModifier.x, 0, 0), new Vector3(0, KLightSceneSpecularModifier.y, 0));
        var turn = Angles.Towards(away) * Angles.ToRotation(up) * Angles.ToRotation(aside);
        var direction = new Vector4(Vector3.Transform(-Vector3.UnitZ, turn), 1);
        // With a camera at rest the method ends here, so neither the direction nor the lightning
        // value is set again.
        if (s_kGlobalSceneFakeLightDirection.Value == direction) return;
        s_kGlobalSceneFakeLightDirection.Value = direction;
        World.Current.Service<ShaderGlobals>().Set("_LightSceneFakeDirection", direction);
        // The camera also moves while there is lightning.
        if (!SceneOptimiser.SharedInstance.m_bSceneMakingRay) MakeRayEffect(0);
    }

    private void CheckDOFSceneValues(StonewakeShadersUpdater updater)
    {
        var cameras = ObjectSearch.Find("Scene Cameras");
        var effect = cameras == null ? null : cameras.GetBelow<StonewakeFXDepthOfField>();
        if (effect == null) return;
        effect.Push(updater.m_DOFPower, updater.m_DOFScale, updater.m_DOFSmoothness);
        // Asks for another round of writing, since the depth values of the materials belong to the
        // same settings; the lists of materials stay.
        SetNeedToUpdateForced(false);
    }
}
