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
        UIUtils.setText(mGOTitle, TranslationsManager.Instance.get(type.Name));
        if (World.Current.Assets.Load<Sprite>("UI/Assets/Icons/icon-glyph-" + type.IconName).Exists(out var picture)) icon.Sprite = picture;
        RuneStat.configAsMainStat(main, rune);
        var stats = rune.getSecondaryStats().Count;
        for (var i = 0; Owner.FindBelow(Secondary + (i + 1)).Exists(out var row); i++)
        {
            row.SetActive(i < stats);
            if (i < stats) RuneStat.configAsSecondaryStat(row, rune, i);
        }
    }
}
