using static Stonewake.Game.Presentation.Constants.Shaders;
using static Stonewake.Game.Presentation.Constants.TimeLine;

namespace Stonewake.Game.Presentation.Controllers;

/// <summary>What effects do to the materials of one model.</summary>
internal sealed class ModelLooks
{
    /// <param name="Info">The full amount, then what the shader needs.</param>
    private sealed record EModelBlendData(string Diffuse, string Normal, Vector4 Info, Vector4 Colour);

    private static readonly Dictionary<string, EModelBlendData> c_kModelEffectBlendDatas = new()
    {
        [EFFECT_NAME_FROST] = new(Constants.Path.TEXTURE_DIFFUSE_ICE, Constants.Path.TEXTURE_NORMAL_ICE,
            new(0.75f, 0, 0.85f, 0.5f), new(0.14117648f, 0.42745098f, 0.8156863f, 0)),
        [EFFECT_NAME_STONE] = new(Constants.Path.TEXTURE_DIFFUSE_STONE, Constants.Path.TEXTURE_NORMAL_STONE,
            new(0.85f, 0.5f, 0.95f, 1), new(0.2627451f, 0.24313726f, 0.21176471f, 0.8f)),
        [EFFECT_NAME_EVIL] = new(Constants.Path.TEXTURE_DIFFUSE_EVIL, Constants.Path.TEXTURE_NORMAL_EVIL,
            new(0.65f, -0.2f, -0.4f, 1), new(0.627451f, 0.24313726f, 0.24313726f, 0.2f)),
    };

    /// <summary>Kept while a model is invisible or shines; the first four are its rim.</summary>
    private static readonly string[] Changed =
    [
        Properties.FRESNEL_USING_OLD, Properties.FRESNEL_SCALE, Properties.FRESNEL_POW, Properties.FRESNEL_COLOR,
        Properties.EMMISSIVE_VALUE, Properties.EMMISSIVE_BEHAVIOUR, Properties.LIGHT_SHADE_VALUE, Properties.LIGHT_SHADE_BEHAVIOUR
    ];

    private const float HiddenOpacity = 0.25f, ShineLength = 2.5f, LeastShine = 0.4f, ShinePower = 1.89f;

    private readonly SceneObject model;
    private readonly List<SurfaceMaterial> m_kModelAffectedMaterials;
    private readonly VisualFXManager m_kFresnelONFXs = new();
    private Vector4 m_kCurrentBlendInfo;
    private Dictionary<string, Vector4>[] before = [];

    /// <summary>The colours of a model that is invisible. Its ghost gives back most of them, but none to what glows.</summary>
    private Vector4[]? seen;

    public ModelLooks(SceneObject model)
    {
        this.model = model;
        m_kModelAffectedMaterials = [.. model.GetAllBelow<SurfaceView>()
            .Where(static view => view is MeshView or SkinnedMeshView)
            .SelectMany(static view => view.Materials)
            .Where(static material => material.Has(Properties.BLEND_INFO))];
    }

    /// <summary>What was laid over the model last.</summary>
    public string Covering { get; private set; } = "";

    public void update() => m_kFresnelONFXs.update();

    public void StartCover(string effect)
    {
        var look = c_kModelEffectBlendDatas[effect];
        (Covering, m_kCurrentBlendInfo) = (effect, look.Info);
        foreach (var material in m_kModelAffectedMaterials)
        {
            material.SetKeyword(Keywords.BLEND_TEXTURES, true);
            material.Set(Properties.BLEND_DIFFUSE, World.Current.Assets.Load<Texture>(look.Diffuse));
            material.Set(Properties.BLEND_NORMAL, World.Current.Assets.Load<Texture>(look.Normal));
            material.Set(Properties.BLEND_COLOR, look.Colour);
        }
    }

    /// <param name="share">0 to 1 of the full amount.</param>
    public void Cover(float share) =>
        m_kModelAffectedMaterials.ForEach(material => material.Set(Properties.BLEND_INFO, m_kCurrentBlendInfo with { X = share * m_kCurrentBlendInfo.X }));

    public void Uncover() => m_kModelAffectedMaterials.ForEach(static material => material.SetKeyword(Keywords.BLEND_TEXTURES, false));

    /// <summary>A pulsing rim in the colour of the avatar's house, or golden.</summary>
    public void Shine(string house)
    {
        // What a hidden model looks like is not its own look.
        if (seen is null) Remember();
        var colour = house switch
        {
            "materia" => new Colour(0, 1, 0),
            "chimera" => new Colour(1, 0, 0),
            "anima" => new Colour(0, 0.956f, 1),
            _ => new Colour(1, 0.92156863f, 0.015686275f)
        };
        SetRim(colour, 1, ShinePower);
        m_kFresnelONFXs.clear();
        m_kFresnelONFXs.addMaterialProperty(model, Properties.ALL, ShineLength, 0, IEaseFunction.eType.E_ONE_MINUS_ABS_SIN_2_PI,
            true, true, 1, LeastShine, Properties.FRESNEL_SCALE, ICrono.eType.E_VARIABLE);
    }

    public void StopShining()
    {
        m_kFresnelONFXs.clear();
        // What was hidden meanwhile has remembered the rim, too.
        foreach (var look in before) look[Properties.FRESNEL_USING_OLD] = default;
        Restore(Changed.AsSpan(0, 4));
    }

    public void Hide()
    {
        m_kFresnelONFXs.clear();
        Remember();
        seen ??= [.. m_kModelAffectedMaterials.Select(static material => material.Vector(Properties.COLOR))];
        Ghost(static ghost => ghost.changeToGhost());
        SetRim(new Colour(0.5f, 0.5f, 0.5f), 2, 2.5f);
        foreach (var material in m_kModelAffectedMaterials)
        {
            material.Set(Properties.COLOR, material.Colour(Properties.COLOR) with { A = HiddenOpacity });
            foreach (var name in Changed.AsSpan(4)) material.Set(name, 0);
        }
    }

    public void Show()
    {
        m_kFresnelONFXs.clear();
        Ghost(static ghost => ghost.changeToNormal());
        Restore(Changed);
        for (var i = 0; i < seen?.Length; i++) m_kModelAffectedMaterials[i].Set(Properties.COLOR, seen[i]);
        seen = null;
    }

    private void SetRim(Colour colour, float scale, float power)
    {
        foreach (var material in m_kModelAffectedMaterials)
        {
            material.Set(Properties.FRESNEL_USING_OLD, 1);
            material.Set(Properties.FRESNEL_SCALE, scale);
            material.Set(Properties.FRESNEL_POW, power);
            material.Set(Properties.FRESNEL_COLOR, colour);
        }
    }

    private void Ghost(Action<CharacterGhostController> change)
    {
        var ghost = model.GetBelow<CharacterGhostController>();
        if (ghost != null) change(ghost);
    }

    private void Remember() =>
        before = [.. m_kModelAffectedMaterials.Select(static material => Changed.ToDictionary(static name => name, material.Vector))];

    private void Restore(ReadOnlySpan<string> names)
    {
        for (var i = 0; i < before.Length; i++)
            foreach (var name in names) m_kModelAffectedMaterials[i].Set(name, before[i][name]);
    }
}
