using System.Globalization;
using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.Presentation.Decorations;

/// <summary>Places, turns and fades one decoration. What its data leaves out is written into it, so that an editor shows everything.</summary>
public abstract class IDecorationBehaviour
{
    private const int c_iDefaultDecorationCycleDurationMS = 1000;

    private AEEventsController? m_pModelParentEventsController;
    private SceneObject m_pModelParentGO = null!;
    private MeshView[] m_kDecorationMeshRenderers = [];
    private Vector3[] m_kDecorationMeshRenderersOriginScales = [];
    private ParticleEffectComposer[] m_kParticleEffectComposers = [];

    public JsonObject GetJSONData { get; private set; } = [];

    /// <summary>For the sliders of an editor: lowest, highest and first value, and whether it is a whole number.</summary>
    public JsonObject GetJSONParams { get; } = [];

    protected SceneObject m_kDecorationGO { get; private set; } = null!;
    protected Node Place => m_kDecorationGO.Node.Parent!;
    protected float m_fDecorationScale { get; private set; } = 1;
    protected Vector3 m_kPivotPosition { get; private set; }
    protected int m_iDecorationCycleDurationMS { get; set; } = c_iDefaultDecorationCycleDurationMS;

    /// <summary>None for an unknown name: the decoration stays as it is.</summary>
    public static IDecorationBehaviour? Make(string name) => name switch
    {
        nameof(DecorationBehaviourStatic) => new DecorationBehaviourStatic(),
        nameof(DecorationBehaviourFaceToCamera) => new DecorationBehaviourFaceToCamera(),
        nameof(DecorationBehaviourOrbit) => new DecorationBehaviourOrbit(),
        _ => null
    };

    public void ConfigureDecorationBehaviour(SceneObject pModelParentGO, SceneObject pGO, string strJSONParams)
    {
        (m_pModelParentGO, m_kDecorationGO) = (pModelParentGO, pGO);
        m_pModelParentEventsController = pModelParentGO.Get<AEEventsController>();
        GetJSONData = JsonReading.Parse(strJSONParams) as JsonObject ?? [];
        m_kDecorationMeshRenderers = [.. pGO.GetAllBelow<MeshView>(inactive: false)];
        m_kDecorationMeshRenderersOriginScales = Array.ConvertAll(m_kDecorationMeshRenderers, static view => view.Node.LocalScale);
        m_kParticleEffectComposers = [.. pGO.GetAllBelow<ParticleEffectComposer>(inactive: false)];
        ConfigureInternals();
    }

    /// <summary>Reads the data; an editor calls it after each change.</summary>
    public abstract void ConfigureInternals();

    /// <summary>Once a frame.</summary>
    public abstract void UpdateBehaviour();

    /// <param name="box">That of the body, if the decoration hangs on it.</param>
    protected void ReadCommon(string highestScale, BoxShape? box)
    {
        m_fDecorationScale = Read(Keys.SCALE, Values.FLOAT_ONE, $"0.5,{highestScale},1.0,false");
        ScaleMeshes(1);
        var pivot = ParameterReading.ToVector(Text(Keys.PIVOT_POSITION, Values.VECTOR3_ZERO));
        m_kPivotPosition = box == null ? pivot : box.Centre + new Vector3(pivot.X, pivot.Y - 0.5f, pivot.Z) * 2 * box.Size;
    }

    protected float Read(string key, string atFirst, string slider)
    {
        GetJSONParams["Param " + key] = slider;
        return float.Parse(Text(key, atFirst), CultureInfo.InvariantCulture);
    }

    /// <summary>How far the cycle of so many milliseconds is, 0 to 1.</summary>
    protected static float Phase(int milliseconds) => milliseconds < 1 ? 0 : (long)(World.Current.Clock.GameTime * 1000) % milliseconds / (float)milliseconds;

    protected void ScaleMeshes(float factor)
    {
        for (var i = 0; i < m_kDecorationMeshRenderers.Length; i++)
            m_kDecorationMeshRenderers[i].Node.LocalScale = m_kDecorationMeshRenderersOriginScales[i] * m_fDecorationScale * factor;
    }

    protected void Fade(float alpha)
    {
        foreach (var view in m_kDecorationMeshRenderers)
            foreach (var material in view.Materials) material.Set("_Color", Colour.White with { A = alpha });
    }

    /// <param name="at">In units of the world, whatever the size of the model.</param>
    protected void Put(Vector3 at)
    {
        var factor = m_pModelParentEventsController == null ? Vector3.One : m_pModelParentEventsController.CustomLossyScale;
        m_kDecorationGO.Node.LocalPosition = at / (Place.WorldScale / factor);
        var body = m_pModelParentGO.FindChild("Model");
        foreach (var composer in m_kParticleEffectComposers)
            composer.m_Scale = m_fDecorationScale * factor.X * m_pModelParentGO.Node.LocalScale.X * (body == null ? 1 : body.Node.LocalScale.X);
    }

    private string Text(string key, string atFirst)
    {
        if (GetJSONData[key] is null) GetJSONData[key] = atFirst;
        return GetJSONData.Text(key);
    }
}

/// <summary>Stays at its place.</summary>
public sealed class DecorationBehaviourStatic : IDecorationBehaviour
{
    public override void ConfigureInternals()
    {
        var box = Place.Owner.Get<BoxShape>();
        ReadCommon("3.0", box);
    }

    public override void UpdateBehaviour() => Put(m_kPivotPosition);
}
