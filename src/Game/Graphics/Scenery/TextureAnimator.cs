namespace Stonewake.Game.Graphics.Scenery;

/// <summary>Lets textures run over a surface.</summary>
public sealed class TextureAnimator : Component
{
    private SurfaceView? m_kRenderer;

    [TemplateField] public float m_fGlobalSpeedH { get; set; }
    [TemplateField] public float m_fGlobalSpeedV { get; set; }
    [TemplateField] public bool m_bDiffuseSpecific { get; set; }
    [TemplateField] public float m_fDiffuseSpeedH { get; set; }
    [TemplateField] public float m_fDiffuseSpeedV { get; set; }
    [TemplateField] public bool m_bEmissiveSpecific { get; set; }
    [TemplateField] public float m_fEmissiveSpeedH { get; set; }
    [TemplateField] public float m_fEmissiveSpeedV { get; set; }

    protected override void OnCreated() => m_kRenderer = Get<SurfaceView>();

    protected override void OnFrame()
    {
        var all = new Vector2(m_fGlobalSpeedH, m_fGlobalSpeedV);
        Scroll("_MainTex", m_bDiffuseSpecific ? new Vector2(m_fDiffuseSpeedH, m_fDiffuseSpeedV) : all);
        Scroll("_EmissiveTex", m_bEmissiveSpecific ? new Vector2(m_fEmissiveSpeedH, m_fEmissiveSpeedV) : all);
    }

    private void Scroll(string texture, Vector2 speed)
    {
        if (speed == Vector2.Zero || m_kRenderer == null || !m_kRenderer.Material.Exists(out var material) || !material.Has(texture)) return;
        var place = material.TexturePlace(texture);
        var offset = new Vector2(place.Z, place.W) + speed * World.Current.Clock.GameDelta;
        material.SetTexturePlace(texture, new Vector2(place.X, place.Y), new Vector2(Wrap(offset.X), Wrap(offset.Y)));
    }

    private static float Wrap(float offset) => offset > 1 ? offset - 1 : offset < -1 ? offset + 1 : offset;
}
