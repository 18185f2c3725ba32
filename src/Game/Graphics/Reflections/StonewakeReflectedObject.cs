namespace Stonewake.Game.Graphics.Reflections;

/// <summary>Scenery that shiny floors mirror; fighters always are.</summary>
public sealed class StonewakeReflectedObject : Component
{
    [TemplateField] public float m_fReflectionScaleModel { get; set; } = 0.8f;
    [TemplateField] public float m_fYReflectionDistance { get; set; } = 1.3f;
    [TemplateField] public float m_fYReflectionPower { get; set; } = 2;
    /// <summary>Instead of those of the arena.</summary>
    [TemplateField] public bool m_bUseLocalReflectionValues { get; set; }

    protected override void OnCreated() => CreateReflectedObject();

    public void CreateReflectedObject()
    {
        if (!StonewakeReflectionReceiver.IsPossible) return;
        UIUtils.setLayer(Owner, "Scene Reflections");
        if (!m_bUseLocalReflectionValues) return;
        foreach (var view in Owner.GetAllBelow<SurfaceView>())
            foreach (var material in view.Materials)
                material.Set("_Mirror", new Vector4(m_fReflectionScaleModel, m_fYReflectionDistance, m_fYReflectionPower, 0));
    }
}
