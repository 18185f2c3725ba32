using Stonewake.Engine.Ui;

namespace Stonewake.Game.Runes;

/// <summary>What a rune does for the creature that carries it.</summary>
public sealed class RuneTooltip : ITooltip
{
    private const string Secondary = "RuneStatSecondary";

    [Part("Title")] private TextView mGOTitle = null!;
    [Part("Icon")] private ImageView icon = null!;
    [Part("RuneStatMain")] private SceneObject main = null!;

    private string mRuneSku = "";

    public override void configure(string[] parameters)
    {
        if (parameters is [var id]) mRuneSku = id;
    }

    public override void translate()
    {
        var runes = RuneManager.Instance;
        if (runes.getRune(mRuneSku) is not { } rune || runes.getType(rune.TypeSku) is not { } type) return;
        UIUtils.setText(mGOTitle, TranslationsManager.Instance.get("PID_TYPE_GLYPH~" + type.Name));
        if (World.Current.Assets.Load<Sprite>("UI/Assets/Icons/icon-glyph-" + type.IconName).Exists(out var picture)) icon.Sprite = picture;
        Fill(main, rune.MainStatName, rune.getMainStatValue(rune.MainStatName));
        string[] stats = [.. rune.SecondaryStats.Select(static roll => roll.Stat).Distinct()];
        for (var i = 0; Owner.FindBelow(Secondary + (i + 1)).Exists(out var row); i++)
        {
            row.SetActive(i < stats.Length);
            if (i < stats.Length) Fill(row, stats[i], rune.getSecStatValue(stats[i]));
        }
    }

    private static void Fill(SceneObject? row, string stat, float value)
    {
        if (row == null || StatsManager.Instance.getRuneStatByName(stat) is not { } shown) return;
        value *= shown.Multiplier;
        UIUtils.setText(row.FindBelow("StatName"), Translate(shown.TID));
        UIUtils.setText(row.FindBelow("Value"), (value > 0 ? "+" : "") + UIUtils.formatNumber(value, UIUtils.eNumberFormatType.E_NONE, useDecimals: false, 0) + shown.Suffix);
    }
}
