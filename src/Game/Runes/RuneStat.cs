using Stonewake.Engine.Ui;

namespace Stonewake.Game.Runes;

/// <summary>Writes a stat of a rune, or what a whole set adds, into a row with the parts "StatName", "Value" and maybe "Icon" and "ValueDark".</summary>
public static class RuneStat
{
    public static void configAsMainStat(SceneObject? row, TRune rune) => Fill(row, rune.MainStatName, rune.getMainStatValue(rune.MainStatName));

    /// <param name="index">Among its different secondary stats.</param>
    public static void configAsSecondaryStat(SceneObject? row, TRune rune, int index)
    {
        var stat = rune.getSecondaryStats()[index].Key;
        Fill(row, stat, rune.getSecStatValue(stat));
    }

    /// <param name="extra">What midnight runes add to a set.</param>
    public static void Fill(SceneObject? row, string stat, float value, float extra = 0)
    {
        var shown = Find(stat);
        // Some runes and sets have none, and the row may still tell of another one.
        UIUtils.setAlpha(row, shown is null ? 0 : 1);
        if (row == null || shown is null) return;
        UIUtils.setText(row.FindBelow("StatName"), shown.TID.Length > 0 ? TranslationsManager.Instance.get(shown.TID) : "");
        UIUtils.setText(row.FindBelow("Value"), Text(stat, value));
        UIUtils.setText(row.FindBelow("ValueDark"), extra == 0 ? "" : $"({Text(stat, extra)})");
        if (!row.FindBelow("Icon").Exists(out var place) || !place.Get<ImageView>().Exists(out var icon)) return;
        icon.Owner.SetActive(shown.Icon.Length > 0);
        if (shown.Icon.Length > 0) icon.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/" + shown.Icon);
    }

    /// <summary>Players read it without decimals, and miss nothing.</summary>
    public static bool IsWhole(string stat, float value) =>
        Find(stat) is not { } shown || MathF.Abs(value * shown.Multiplier % 1) is < 0.05f or > 0.95f;

    /// <summary>A value as players read it.</summary>
    /// <param name="exact">With a tenth, where whole numbers would hide a small step.</param>
    public static string Text(string stat, float value, bool exact = false)
    {
        if (Find(stat) is not { } shown) return "";
        value *= shown.Multiplier;
        return (value > 0 ? "+" : "") + shown.With(exact
            ? StringUtils.FormatNumber(value, 1, thousandsSeparators: false, forceDecimals: true)
            : UIUtils.formatNumber(value, UIUtils.eNumberFormatType.E_NONE, false, 0));
    }

    /// <summary>A stat that nobody has described for players has only its icon.</summary>
    private static StatsManager.UIData? Find(string stat) => RuneManager.getStatByName(stat) is not { } kind ? null
        : StatsManager.Instance.getRuneStatByName(stat) ?? new(stat, "", 1, kind.Path, stat.Contains('%') ? "%" : "");
}
