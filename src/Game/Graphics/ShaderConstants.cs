namespace Stonewake.Game.Graphics;

/// <summary>The veil that distance lays over the models of an arena.</summary>
public readonly record struct AerialFog(Colour m_kAerialColor, bool m_kAerialColorEnabled,
    float m_kAerialColorBaseDistance, float m_kAerialColorDistance, float m_kAerialColorPower, float m_kAerialColorOpacity)
{
    public static readonly AerialFog Default = new(Colour.Black, true, 35, 1, 1, 1);
}

/// <summary>What was last written to a material, so that only changes are written again.</summary>
public sealed class ShaderConstants
{
    private const float Unknown = float.MinValue;

    public static readonly IReadOnlyList<string> s_kShaderConstants =
    [
        "_BrightnessVal", "_ContrastVal", "_SaturationVal", "_HueVal", "_AerialColor",
        "_AerialColorEnabled", "_AerialColorBaseDistance", "_AerialColorDistance",
        "_AerialColorPower", "_AerialColorOpacity", "_LightShadeColor", "_LightShadeRefValue", "_LightShadeBehaviour", "_EmissiveColor", "_EmissiveRefValue",
        "_EmissiveBehaviour", "_LightFakeDirection", "_HitColor", "_DepthMinDistance", "_DepthEncodedDistance", "_SpecularValBG",
    ];

    private HashSet<string>? m_kConstantsState;

    /// <summary>Brightness, contrast, saturation and hue.</summary>
    public Vector4 Colours;
    public AerialFog Aerial;
    /// <summary>Strongest, resting and pace of the shade on lit sides, then of the glow.</summary>
    public (Vector3 Shade, Vector3 Emissive) Behaviours;
    public Vector3 m_kModelsFakeLightDir;
    public Colour m_kHitColor;

    public ShaderConstants() => Reset();

    public void Reset()
    {
        (Colours, Behaviours) = (new Vector4(Unknown), (new Vector3(Unknown), new Vector3(Unknown)));
        (Aerial, m_kModelsFakeLightDir, m_kHitColor) = (AerialFog.Default, Vector3.Zero, NoHit);
    }

    public static Colour NoHit => new(1, 1, 1, 0);

    /// <summary>Looked up once for each material.</summary>
    public bool Has(SurfaceMaterial material, string name) => (m_kConstantsState ??= [.. s_kShaderConstants.Where(material.Has)]).Contains(name);
}
