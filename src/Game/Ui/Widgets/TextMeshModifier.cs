using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Gives one text strokes, a shadow or a picture of its own where the looks of the theme do not do.</summary>
public sealed class TextMeshModifier : Component
{
    private TextView? m_kText;
    private TextLook plain = TextLook.Plain;

    [TemplateField] public bool _innerStroke { get; set; }
    [TemplateField] public Colour _innerStrokeColor { get; set; } = Colour.Black;
    [TemplateField] public float _innerStrokeAmount { get; set; }

    [TemplateField] public bool _shadow { get; set; }
    [TemplateField] public float _shadowDistance { get; set; }
    [TemplateField] public Vector2 _shadowDirection { get; set; } = new(0, -1);
    [TemplateField] public Colour _shadowColor { get; set; } = Colour.Black;
    /// <summary>The shadow begins in this colour at its top.</summary>
    [TemplateField] public bool _shadowGradient { get; set; }
    [TemplateField] public Colour _shadowGradientColor { get; set; } = Colour.Black;

    [TemplateField] public bool _overlayTexture { get; set; }
    [TemplateField] public Texture? _overlayTextureObject { get; set; }

    [TemplateField] public bool _stroke { get; set; }
    [TemplateField] public Colour _strokeColor { get; set; } = Colour.Black;
    [TemplateField] public float _strokeAmount { get; set; }
    [TemplateField] public bool _strokeGradient { get; set; }
    [TemplateField] public Colour _strokeGradientColor { get; set; } = Colour.Black;

    /// <summary>Called after a value has changed.</summary>
    public void ForceUpdate()
    {
        if (m_kText == null) return;
        var look = plain;
        if (_innerStroke) look = look with { InnerLine = _innerStrokeAmount, InnerColour = _innerStrokeColor };
        if (_stroke)
        {
            look = look with { Outline = _strokeAmount, LineColour = _strokeColor, LineTop = _strokeGradient ? _strokeGradientColor : null };
            UIManager.GetTextRenderCanvas().Owner.GetBelow<CameraStrokeRenderer>()!._text = m_kText;
        }
        if (_shadow)
        {
            var way = _shadowDirection * _shadowDistance;
            look = look with { DropSide = way.X, Drop = -way.Y, DropColour = _shadowColor, DropTop = _shadowGradient ? _shadowGradientColor : null };
        }
        m_kText.Look = look;
        m_kText.Fill = _overlayTexture && _overlayTextureObject.Exists(out var picture) ? new TextFill(picture, Colour.White, OverWholeText: true) : null;
    }

    protected override void OnEnabled()
    {
        m_kText = Get<TextView>();
        if (m_kText == null) return;
        plain = m_kText.Look;
        ForceUpdate();
    }

    protected override void OnDisabled()
    {
        if (m_kText.Exists()) (m_kText.Look, m_kText.Fill) = (plain, null);
    }
}
