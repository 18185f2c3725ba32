using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Tooltips;

/// <summary>One text.</summary>
public sealed class ShortDescTooltip : ITooltip
{
    [Part("Text")] private TextView text = null!;
    private string mTIDText = "";

    public override void configure(string[] parameters)
    {
        if (parameters is [var tid]) mTIDText = tid;
    }

    public override void translate() => UIUtils.setText(text, Translate(mTIDText));
}

/// <summary>A title, a text, and after how many turns it can be used again. Some templates have room for icons, and for a second heading and text.</summary>
public class TitleTextTooltip : ITooltip
{
    [Part("Title")] private TextView title = null!;
    [Part("Text")] private TextView text = null!;
    [Part("SubTitle")] private TextView? second = null;
    [Part("TextDarkBonus")] private TextView? secondText = null;
    [Part("EffectsHolder")] private SceneObject? icons = null;
    [Part("Glyph")] private SceneObject? glyph = null;
    private string[] texts = ["", "", ""];

    public override void configure(string[] parameters)
    {
        if (parameters.Length is 3 or 5) texts = parameters;
    }

    public override void translate()
    {
        UIUtils.setText(title, Translate(texts[0]));
        UIUtils.setText(text, WithTurns(texts[1], texts[2], isGreen: icons == null));
        UIUtils.setText(second, Translate(texts.ElementAtOrDefault(3) ?? ""));
        UIUtils.setText(secondText, Translate(texts.ElementAtOrDefault(4) ?? ""));
        // Nothing is said below the first text: no room is left there.
        foreach (var part in (ReadOnlySpan<TextView?>)[second, secondText])
            if (part.Exists(out var shown)) shown.Owner.SetActive(shown.Text.Length > 0);
        if (glyph != null) glyph.SetActive(texts.Length == 5);
    }

    public override void setIcons(IReadOnlyList<string> paths)
    {
        if (icons == null) return;
        icons.SetActive(paths.Count > 0);
        icons.Node.DestroyChildren();
        foreach (var path in paths)
            icons.Node.Make<ImageView>("UI/Prefabs/Tooltips/TitleTextTooltip Items/TooltipIcon").Sprite = World.Current.Assets.Load<Sprite>(path);
    }
}

/// <summary>A title, a text and an amount.</summary>
public sealed class TitleTextAmountTooltip : ITooltip
{
    [Part("Title")] private TextView title = null!;
    [Part("Text")] private TextView text = null!;
    [Part("Amount")] private TextView amount = null!;
    private string[] texts = ["", "", ""];

    public override void configure(string[] parameters)
    {
        if (parameters.Length == 3) texts = parameters;
    }

    public override void translate()
    {
        UIUtils.setText(title, Translate(texts[0]));
        UIUtils.setText(text, Translate(texts[1]));
        UIUtils.setText(amount, Translate(texts[2]));
    }
}

/// <summary>What a reward is, with its picture and how many there are.</summary>
public sealed class LongDescTooltip : ITooltip
{
    [Part("Text")] private TextView text = null!;
    [Part("Amount")] private TextView amount = null!;
    [Part("Icon")] private SceneObject icon = null!;
    private string mTIDText = "";
    private int mAmount;

    public override void configure(string[] parameters)
    {
        if (parameters is [var tid, var number] && int.TryParse(number, CultureInfo.InvariantCulture, out var count)) (mTIDText, mAmount) = (tid, count);
    }

    public override void setReward(TSingleReward reward) => reward.loadIconInGO(icon);

    public override void translate()
    {
        UIUtils.setText(text, Translate(mTIDText));
        UIUtils.setText(amount, mAmount.ToString(CultureInfo.InvariantCulture));
    }
}
