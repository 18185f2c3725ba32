using Stonewake.Engine.Ui;

namespace Stonewake.Game.Runes;

/// <summary>All about one rune.</summary>
public class RuneInfo : Component
{
    private const int Columns = 2, Lines = 3;

    [Part("Rune")] private RunePicture icon = null!;
    [Part("RuneName")] private TextView title = null!;
    [Part("RuneRarity")] private TextView mGORarity = null!;
    [Part("RuneLevel")] private TextView mGOLevel = null!;
    [Part("RuneRank")] private SceneObject rank = null!;
    [Part("RuneStatMain")] private SceneObject mGOMainStat = null!;

    /// <summary>The places for small stats stand in two columns. Few stats have a line each.</summary>
    private (RectNode Row, Vector2 Place, Vector2 Size)[]? rows;

    public bool Visible { get; set { field = value; UIUtils.setGOVisible(Owner, value); } }
    protected string mRuneSku { get; private set; } = "";

    /// <summary>Shows itself, too. An unknown rune changes nothing.</summary>
    public void setRuneSku(string runeId)
    {
        var runes = RuneManager.Instance;
        if (runes.getRune(runeId) is not { } rune || runes.getType(rune.TypeSku) is not { } type || runes.getRarity(rune.RaritySku) is not { } rarity) return;
        mRuneSku = runeId;
        Visible = true;
        icon.show(rune, false);
        UIUtils.setText(title, TranslationsManager.Instance.get(type.Name));
        UIUtils.setText(mGORarity, TranslationsManager.Instance.get(rarity.Name));
        UIUtils.setText(mGOLevel, RunePicture.Write(rune.Level));
        foreach (var (index, star) in rank.Node.Children.Index()) UIUtils.setAlpha(star.Owner.FindBelow("Full"), index < rune.Rank ? 1 : 0);
        RuneStat.configAsMainStat(mGOMainStat, rune);
        var stats = rune.getSecondaryStats().Count;
        rows ??= [.. Rows().Select(static row => (row, row.AnchoredPosition, row.Rect.Size))];
        foreach (var (i, (row, place, size)) in rows.Index())
        {
            UIUtils.setAlpha(row.Owner, i < stats ? 1 : 0);
            if (i >= stats) continue;
            RuneStat.configAsSecondaryStat(row.Owner, rune, i);
            var isAlone = stats <= Lines;
            row.AnchoredPosition = isAlone ? rows[0].Place + i * (rows[Columns].Place - rows[0].Place) : place;
            row.SetSize(isAlone ? size with { X = ((RectNode)mGOMainStat.Node).Rect.Size.X } : size);
        }
    }

    private IEnumerable<RectNode> Rows()
    {
        for (var i = 1; Owner.FindBelow("RuneStatSecondary" + i).Exists(out var row); i++) yield return (RectNode)row.Node;
    }
}
