/*
 * Collects the materials of the model and brings them up to date. CheckAllRendererMaterials
 * switches shader keywords and, when m_bFirstTime is set, rebuilds the list of materials with one
 * ShaderConstants for each. UpdateShaders then compares every material with its ShaderConstants
 * and writes mostly what differs. Changes that run over time belong to three VisualFXManager
 * objects, which are created on first use and moved on by UpdateGlows.
 */
namespace Stonewake.Game.Graphics;

/// <summary>The materials and what is written to them.</summary>
public sealed partial class StonewakeShadersUpdater
{
    private const float GlowPeriod = 3, LongestDelay = 1, NoiseTime = 1, DeathTime = 2;

    /// <summary>How much red, green and blue count for the eye.</summary>
    private static readonly Vector3 Luminance = new(0.3086f, 0.6094f, 0.082f);

    /// <summary>What stays as it is when the hue turns.</summary>
    private static readonly Vector3 Greys = Vector3.Normalize(Vector3.One);

    private VisualFXManager? mShadeColorFXs, mEmissiveFXs, mAnimatedFXs;
    /// <summary>
    /// Once Fade has set it, UpdateShadeColorEffect and UpdateEmissiveEffect return at once, so a
    /// later change of the material does not start a glow again that was faded out.
    /// </summary>
    private bool m_bFXsDisabled;

    /// <summary>Shows or hides the noise that runs over some models.</summary>
    public void TurnAnimatedFXs(bool bOn)
    {
        if (!m_kModelUsingMaterials.Exists(static material => UsesShader(material, "Models Noise Animated"))) return;
        Fade(ref mAnimatedFXs, NoiseTime, bOn ? 1 : 0, "_AlphaColor");
    }

    /// <summary>The glows of a fallen model go out.</summary>
    public void TurnFXsOff()
    {
        if (m_kModelUsingMaterials.Exists(static material => UsesShader(material, "Ghost"))) return;
        Fade(ref mEmissiveFXs, DeathTime, 0, "_EmissiveVal");
        Fade(ref mShadeColorFXs, DeathTime, 0, "_LightShadeVal");
    }

    public void CheckAllRendererMaterials()
    {
        // The surfaces are searched for once and kept; later calls walk the same list and pass
        // over those that are gone.
        views ??= [.. Owner.GetAllBelow<SkinnedMeshView>(), .. Owner.GetAllBelow<MeshView>()];
        if (m_bFirstTime)
        {
            m_kModelUsingMaterials.Clear();
            m_kModelUsingShaderConstants.Clear();
        }
        foreach (var view in views)
        {
            if (view == null || !(UsingSharedMaterials ? view.SharedMaterial : view.Material).Exists(out var material)) continue;
            SetMaterialKeywords(material);
            // Keywords are renewed in each call, but the lists grow only while they are being
            // rebuilt. Surfaces that share a material add it once.
            if (!m_bFirstTime || m_kModelUsingMaterials.Contains(material)) continue;
            m_kModelUsingMaterials.Add(material);
            m_kModelUsingShaderConstants.Add(new ShaderConstants());
        }
        m_bFirstTime = false;
    }

    private void SetMaterialKeywords(SurfaceMaterial material)
    {
        bool Wears(string texture) => material.Texture(texture) != null;
        // Saving power costs the model its bumps, except for an avatar.
        var saves = GlobalConfiguration.POWER_SAVING_MODE && !m_bIsAvatarModel;
        var masked = Wears("_MaskTex");
        material.SetKeyword("STONEWAKE_NORMAL", Wears("_BumpingMap") && !saves);
        // A texture alone is not enough: the strongest of red, green and blue must also be above
        // 0.1 / 255, about 0.0004. Alpha does not count.
        material.SetKeyword("STONEWAKE_EMISSIVE",
            Wears("_EmissiveTex") && material.Has("_EmissiveColor") && ShouldBeEnabled(material.Colour("_EmissiveColor")));
        material.SetKeyword("STONEWAKE_OLD_FRESNEL", material.Has("_UsingOldFresnel") && material.Float("_UsingOldFresnel") == 1);
        material.SetKeyword("STONEWAKE_MASK_GRADIENT", masked && Wears("_MaskGradientTex"));
        // At most one of the two mask keywords is on; a gradient texture decides which, and
        // without a mask both are off.
        material.SetKeyword("STONEWAKE_MASK", masked && !Wears("_MaskGradientTex"));
    }

    private static bool ShouldBeEnabled(Colour colour) => Math.Max(Math.Max(colour.R, colour.G), colour.B) > BlackestGlow;
    private static bool UsesShader(SurfaceMaterial material, string name) => material.Shader.Exists(out var shader) && shader.Name.Contains(name);

    /// <summary>Writes what has changed.</summary>
    public void UpdateShaders(bool bProcessUpdate)
    {
        if (!bProcessUpdate) return;
        for (var i = 0; i < m_kModelUsingMaterials.Count; i++)
            if (m_kModelUsingMaterials[i] != null) Update(m_kModelUsingMaterials[i], m_kModelUsingShaderConstants[i]);
        // Models wait for the air and light of their arena.
        if (m_kArenaModelUpdaterRef == null && IsBattleOpen) return;
        // Requests wear off only here. While a battle is open and the arena is not found, the
        // return above keeps both counts, so the writing goes on in the next frame.
        m_bNeedToUpdateForced = Math.Max(m_bNeedToUpdateForced - 1, 0);
        m_bNeedToUpdateSweet = Math.Max(m_bNeedToUpdateSweet - 1, 0);
    }

    private void Update(SurfaceMaterial material, ShaderConstants known)
    {
        float Value(string name) => known.Has(material, name) ? material.Float(name) : 0;
        void Write(string name, float value)
        {
            if (known.Has(material, name)) material.Set(name, value);
        }

        var colours = new Vector4(Value("_BrightnessVal"), Value("_ContrastVal"), Value("_SaturationVal"), Value("_HueVal"));
        // After a Reset the remembered values are float.MinValue, which real settings do not
        // match, so the first comparison leads to a writing.
        if (known.Has(material, "_BrightnessVal") && colours != known.Colours)
        {
            known.Colours = colours;
            var matrix = ColourMatrix(colours.X, colours.Y, colours.Z);
            // The hue is a part of a full turn: 0.25 gives a quarter turn, with cosine 0 and sine
            // 1.
            var hue = colours.W * MathF.Tau;
            if (material.Has("_HueValCos")) material.Set("_HueValCos", MathF.Cos(hue));
            // The else below belongs to this test alone: a material without _HueValSin has the
            // turn multiplied into its matrix, whether or not it has _HueValCos.
            if (material.Has("_HueValSin")) material.Set("_HueValSin", MathF.Sin(hue));
            // Shaders that don't turn the colours themselves get it with the rest.
            else if (hue != 0) matrix = Matrix4x4.CreateFromAxisAngle(Greys, hue) * matrix;
            material.Set("_ColorSpaceMtx", matrix);
        }
        // The six values are compared as one, so a difference in a single one writes all that the
        // material has.
        if (Aerial != known.Aerial)
        {
            known.Aerial = Aerial;
            if (known.Has(material, "_AerialColor")) material.Set("_AerialColor", m_kAerialColor);
            Write("_AerialColorEnabled", m_kAerialColorEnabled ? 1 : 0);
            Write("_AerialColorBaseDistance", m_kAerialColorBaseDistance);
            Write("_AerialColorDistance", m_kAerialColorDistance);
            Write("_AerialColorPower", m_kAerialColorPower);
            Write("_AerialColorOpacity", m_kAerialColorOpacity);
        }
        var behaviours = (new Vector3(material.Colour("_LightShadeColor").A, Value("_LightShadeRefValue"), Value("_LightShadeBehaviour")),
            new Vector3(material.Colour("_EmissiveColor").A, Value("_EmissiveRefValue"), Value("_EmissiveBehaviour")));
        if (behaviours != known.Behaviours)
        {
            known.Behaviours = behaviours;
            UpdateShadeColorEffect(material);
            UpdateEmissiveEffect(material);
        }
        // FakeLight is null as long as no light is known, and the material then keeps its
        // direction.
        if (FakeLight is { } light && known.Has(material, "_LightFakeDirection") && light != known.m_kModelsFakeLightDir)
        {
            known.m_kModelsFakeLightDir = light;
            material.Set("_LightFakeDirection", new Vector4(light, 1));
        }
        // Compared with the material itself, because m_kHitColor holds the wanted colour and not
        // the last one written. A Reset puts NoHit there, so a forced update also ends a flash.
        if (known.Has(material, "_HitColor") && material.Colour("_HitColor") != known.m_kHitColor) material.Set("_HitColor", known.m_kHitColor);
        // The two depth values are written in each update without a comparison.
        Write("_DepthMinDistance", m_DOFDistanceMin);
        Write("_DepthEncodedDistance", m_DOFDistanceEncoded);
    }

    /// <summary>Towards the light that this model is shown in.</summary>
    private Vector3? FakeLight =>
        m_bIsPopupModel ? m_bLightPopup == null ? null : Vector3.Transform(-Vector3.UnitZ, m_bLightPopup.Node.Rotation)
        : m_kArenaModelUpdaterRef == null ? null : Vector3.Transform(-Vector3.UnitZ, m_kArenaModelUpdaterRef.m_kReferenceLightRotationBase);

    /// <summary>Turns a row (red, green, blue, 1) into the corrected colour.</summary>
    private static Matrix4x4 ColourMatrix(float brightness, float contrast, float saturation)
    {
        // The weights add up to 1, so greys keep their brightness at any saturation. At saturation
        // 0 the three results are the same weighted sum; at 1 this part is zero and each colour
        // keeps to itself.
        var grey = Luminance * (1 - saturation) * contrast;
        var own = contrast * saturation;
        // Contrast turns around the middle: with brightness 1 and contrast 0.5 the offset is 0.25,
        // and 0.5 stays 0.5 * 0.5 + 0.25 = 0.5. With all three settings at 1 the matrix changes
        // nothing.
        var offset = brightness - 1 + (1 - contrast) * 0.5f;
        return new Matrix4x4(
            grey.X + own, grey.X, grey.X, 0,
            grey.Y, grey.Y + own, grey.Y, 0,
            grey.Z, grey.Z, grey.Z + own, 0,
            offset, offset, offset, 1);
    }

    private void UpdateGlows()
    {
        mEmissiveFXs?.update();
        mShadeColorFXs?.update();
        mAnimatedFXs?.update();
    }

    /// <summary>The shade on lit sides comes and goes; a model has one such change.</summary>
    private void UpdateShadeColorEffect(SurfaceMaterial material)
    {
        if (m_bFXsDisabled || !material.Has("_LightShadeBehaviour")) return;
        // Cleared before the behaviour is looked at, so that setting it to 0 ends a running
        // change. With several materials the last one that has a behaviour keeps the change.
        mShadeColorFXs?.clear();
        if (material.Float("_LightShadeBehaviour") == 0) return;
        Breathe(mShadeColorFXs ??= new VisualFXManager(), material, "_LightShadeBehaviour",
            1 - material.Colour("_LightShadeColor").A, material.Float("_LightShadeRefValue"), "_LightShadeVal");
    }

    private void UpdateEmissiveEffect(SurfaceMaterial material)
    {
        if (m_bFXsDisabled || !material.Has("_EmissiveVal") || material.Float("_EmissiveBehaviour") == 0) return;
        mEmissiveFXs ??= new VisualFXManager();
        // Glows are told apart by the name of the material, and one that already runs is left
        // alone instead of being restarted.
        if (!mEmissiveFXs.containMaterial(material.Name))
            Breathe(mEmissiveFXs, material, "_EmissiveBehaviour", material.Float("_EmissiveRefValue"), material.Colour("_EmissiveColor").A, "_EmissiveVal");
    }

    /// <summary>
    /// The size of the pace is what counts, not its sign: 0.5 gives a length of 1.5. The random
    /// delay of up to 1 keeps models that appear together from glowing in step.
    /// </summary>
    private void Breathe(VisualFXManager changes, SurfaceMaterial material, string pace, float from, float to, string property) =>
        changes.addMaterialProperty(Owner, material.Name, MathF.Abs(material.Float(pace)) * GlowPeriod,
            World.Current.Service<UniformRandom>().Range(0, LongestDelay),
            IEaseFunction.eType.E_PERIODIC_LINEAL, loop: true, setInitialValueWhenRestart: true, from, to, property);

    /// <summary>
    /// Taken by reference because the manager may be created here for the field of the caller. What
    /// ran in it is dropped first, or a looping glow would go on writing the same property.
    /// </summary>
    private void Fade(ref VisualFXManager? changes, float seconds, float to, string property)
    {
        changes ??= new VisualFXManager();
        changes.clear();
        changes.addMaterialProperty(Owner, seconds, 0, IEaseFunction.eType.E_LINEAL, loop: false, setInitialValueWhenRestart: false, to, property);
        m_bFXsDisabled = true;
    }
}
