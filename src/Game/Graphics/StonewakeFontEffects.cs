using Stonewake.Engine.Ui;

namespace Stonewake.Game.Graphics;

/// <summary>
/// Fills the letters of a text with a picture and lays a tinted one over it, line by line or over the whole text. Screens may change the tint at any time.
/// </summary>
public sealed class StonewakeFontEffects : Component
{
    private TextView? m_kTextComponent;
    private TextFill? shown;

    [TemplateField] public Texture? FillTexture { get; set; }
    [TemplateField] public Texture? EffectTexture { get; set; }
    [TemplateField] public Colour EffectTintColor { get; set; } = Colour.White;
    [TemplateField] public bool MultiLineEffect { get; set; }
    [TemplateField] public bool FlipX { get; set; }
    [TemplateField] public bool FlipY { get; set; }

    protected override void OnFrame()
    {
        if (m_kTextComponent == null) m_kTextComponent = Get<TextView>();
        if (m_kTextComponent == null) return;
        // Below an effect the fill has the letters' colour; alone it takes the tint.
        var effect = Layer(EffectTexture, EffectTintColor, null);
        var wanted = Layer(FillTexture, effect is null ? EffectTintColor : m_kTextComponent.Colour.WithAlpha(1), effect) ?? effect;
        if (wanted == shown) return;
        m_kTextComponent.Fill = shown = wanted;
    }

    protected override void OnDisabled()
    {
        if (m_kTextComponent != null) m_kTextComponent.Fill = shown = null;
    }

    private TextFill? Layer(Texture? picture, Colour tint, TextFill? above) =>
        picture.Exists() ? new TextFill(picture, tint, MultiLineEffect, FlipX, FlipY, above) : null;
}
