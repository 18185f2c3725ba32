using Stonewake.Engine.Effects;

namespace Stonewake.Game.Presentation.Controllers;

/// <summary>Makes the particles of an effect larger or smaller, with their speed and their room.</summary>
public sealed class ParticleScaler : Component
{
    public enum ScaleOrigin { TRANSFORM_SCALE, ATTRIBUTE_SCALE }
    public enum WhenScale { START, ENABLE, AFTER_ENABLE, MANUALLY }

    /// <summary>What an emitter was like before it was scaled.</summary>
    private readonly record struct PSDataRegistry(
        Vector3 Size, float Speed, float Gravity, float Lifetime, Vector3 Noise, Vector3 Velocity, Vector3 Force, float Radius, float Length, Vector3 Box)
    {
        public static PSDataRegistry Of(Emitter emitter) => new(
            emitter.SizeFactor, emitter.SpeedFactor, emitter.GravityFactor, emitter.LifetimeFactor,
            emitter.NoiseFactor, emitter.VelocityFactor, emitter.ForceFactor,
            emitter.Radius, emitter.Length, emitter.Box);

        public void ScaleTo(Emitter emitter, float scale, bool lifetime)
        {
            (emitter.SizeFactor, emitter.SpeedFactor, emitter.GravityFactor) = (Size * scale, Speed * scale, Gravity * scale);
            (emitter.NoiseFactor, emitter.VelocityFactor, emitter.ForceFactor) = (Noise * scale, Velocity * scale, Force * scale);
            (emitter.Radius, emitter.Length, emitter.Box) = (Radius * scale, Length * scale, Box * scale);
            emitter.LifetimeFactor = lifetime ? Lifetime * scale : Lifetime;
        }
    }

    private readonly Dictionary<Emitter, PSDataRegistry> m_orignialData = [];

    [TemplateField] public ScaleOrigin m_scaleOrigin { get; set; } = ScaleOrigin.ATTRIBUTE_SCALE;
    [TemplateField] public float m_scale { get; set; } = 1;

    /// <summary>Gives the factor if the origin says so.</summary>
    [TemplateField] public SceneObject? m_transform { get; set; }
    [TemplateField] public bool m_scaleLifetime { get; set; }
    [TemplateField] public bool m_scaleAllChildren { get; set; } = true;
    [TemplateField] public WhenScale m_whenScale { get; set; } = WhenScale.MANUALLY;

    /// <summary>Each factor counts from the first state; otherwise factors add up.</summary>
    [TemplateField] public bool m_resetFirst { get; set; }

    private List<Emitter> Emitters => m_scaleAllChildren ? Owner.GetAllBelow<Emitter>() : [.. Owner.GetAll<Emitter>()];

    public void DoScale() => Scale(m_scaleOrigin == ScaleOrigin.TRANSFORM_SCALE && m_transform != null ? m_transform.Node.LocalScale.X : m_scale);

    public void Scale(float scale)
    {
        m_scale = scale;
        foreach (var emitter in Emitters)
            (m_resetFirst && m_orignialData.TryGetValue(emitter, out var first) ? first : PSDataRegistry.Of(emitter)).ScaleTo(emitter, scale, m_scaleLifetime);
    }

    protected override void OnCreated()
    {
        if (!m_resetFirst) return;
        foreach (var emitter in Emitters) m_orignialData[emitter] = PSDataRegistry.Of(emitter);
    }

    protected override void OnFirstFrame()
    {
        if (m_whenScale == WhenScale.START) DoScale();
    }

    protected override void OnEnabled()
    {
        if (m_whenScale == WhenScale.ENABLE) DoScale();
        if (m_whenScale == WhenScale.AFTER_ENABLE) Run(AfterEnable());
    }

    private IEnumerator<Wait?> AfterEnable()
    {
        yield return null;
        DoScale();
    }
}
