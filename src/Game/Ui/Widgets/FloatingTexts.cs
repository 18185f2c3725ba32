using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Rises, fades and is gone.</summary>
public abstract class FloatingText : Component
{
    private readonly VisualFXManager mFXs = new();

    [Part("Text")] protected TextView text = null!;

    /// <summary>Units, and seconds until it begins to fade and until it is gone.</summary>
    [TemplateField] public float Rise { get; set; } = 60;
    [TemplateField] public float Stay { get; set; } = 1.4f;
    [TemplateField] public float Fade { get; set; } = 0.4f;

    /// <summary>Takes it off the screen at once.</summary>
    public void Remove()
    {
        UIManager.Instance.removeElementFromLayer(Owner);
        Owner.DestroyNow();
    }

    protected override void OnFirstFrame()
    {
        mFXs.addMovementOffsetRT(Owner, Stay + Fade, 0, IEaseFunction.eType.E_CUBIC_OUT, false, false, new Vector3(0, Rise, 0));
        mFXs.addAlpha(Owner, Fade, Stay, IEaseFunction.eType.E_LINEAL, false, false, 0);
    }

    protected override void OnFrame()
    {
        mFXs.update();
        if (!mFXs.Updating) Remove();
    }
}

/// <summary>Says shortly why something did not work. There is one at a time.</summary>
public sealed class FloatingFeedbackText : FloatingText
{
    /// <summary>Units that are read in a second.</summary>
    private const float Pace = 350;

    public void configure(string tid)
    {
        UIUtils.setText(text, TranslationsManager.Instance.get(tid));
        Stay = MathF.Max(Stay, text.PreferredWidth / Pace);
    }
}

/// <summary>An amount that was won or lost.</summary>
public sealed class FloatingBattleNumbers : FloatingText
{
    public enum NumberColor { GREEN, WHITE, BLUE, RED, YELLOW }

    private static readonly string[] Shades = ["leaf", "cream", "sky", "ember", "gold"];

    public void configure(int amount, NumberColor colour)
    {
        text.Text = Math.Abs((long)amount).ToString(CultureInfo.InvariantCulture);
        text.Colour = Theme.Current.ColourOf(Shades[(int)colour]);
    }
}
