using Stonewake.Engine.Effects;

namespace Stonewake.Game.Presentation.Controllers;

/// <summary>Makes the particles of an effect larger or smaller, with their speed and their room.</summary>
public sealed class ParticleScaler : Component
{
    public enum WhenScale { START, ENABLE, AFTER_ENABLE, MANUALLY }

    [TemplateField] public float m_scale { get; set; } = 1;
    [TemplateField] public bool m_scaleLifetime { get; set; }
    [TemplateField] public WhenScale m_whenScale { get; set; } = WhenScale.MANUALLY;

    public void DoScale() => Scale(m_scale);

    /// <summary>Factors of several calls add up.</summary>
    public void Scale(float scale)
    {
        m_scale = scale;
        foreach (var emitter in Owner.GetAllBelow<Emitter>()) Scale(emitter, scale);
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

    private void Scale(Emitter emitter, float scale)
    {
        emitter.SizeFactor *= scale;
        emitter.SpeedFactor *= scale;
        emitter.GravityFactor *= scale;
        emitter.NoiseFactor *= scale;
        emitter.VelocityFactor *= scale;
        emitter.ForceFactor *= scale;
        emitter.Radius *= scale;
        emitter.Length *= scale;
        emitter.Box *= scale;
        if (m_scaleLifetime) emitter.LifetimeFactor *= scale;
    }
}
