using Stonewake.Engine.Ui;

namespace Stonewake.Game.Graphics;

/// <summary>Fills the letters of a text with a picture, line by line or as a whole. Screens may change the tint at any time.</summary>
public sealed class StonewakeFontEffects : Component
{
    private TextView? m_kTextComponent;
    private TextFill? shown;

    [TemplateField] public Texture? FillTexture { get; set; }
    /// <summary>Takes the place of the other one, for a while.</summary>
    [TemplateField] public Texture? EffectTexture { get; set; }
    [TemplateField] public Colour EffectTintColor { get; set; } = Colour.White;
    [TemplateField] public bool MultiLineEffect { get; set; }
    [TemplateField] public bool FlipX { get; set; }
    [TemplateField] public bool FlipY { get; set; }

    protected override void OnFrame()
    {
        if (m_kTextComponent == null) m_kTextComponent = Get<TextView>();
        if (m_kTextComponent == null) return;
        var picture = EffectTexture.Exists() ? EffectTexture : FillTexture;
        var wanted = picture.Exists() ? new TextFill(picture, EffectTintColor, MultiLineEffect, FlipX, FlipY) : null;
        if (wanted == shown) return;
        m_kTextComponent.Fill = shown = wanted;
    }

    protected override void OnDisabled()
    {
        if (m_kTextComponent != null) m_kTextComponent.Fill = shown = null;
    }
}
