using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Says in colour and words how hard a level is.</summary>
public sealed class DifficultyFlag : Component
{
    private static readonly Colour Easy = Colour.FromBytes(0, 252, 255), Medium = Colour.FromBytes(255, 180, 0), Hard = Colour.FromBytes(255, 0, 246);

    /// <summary>Takes the colour.</summary>
    [TemplateField] public ImageView? Sign { get; set; }
    [TemplateField] public TextView? Word { get; set; }

    public void setUp(DungeonContent content, string difficultyLevelSku)
    {
        var (tid, colour) = Of(content, difficultyLevelSku);
        if (Sign.Exists()) Sign.Colour = colour;
        UIUtils.setText(Word, tid.Length > 0 ? TranslationsManager.Instance.get(tid) : "");
    }

    public static (string TID, Colour Colour) Of(DungeonContent content, string difficultyLevelSku)
    {
        if (content is LevelManager campaign) return Named(campaign.getDifficultyStrForDifficultyLevelSku(difficultyLevelSku));
        if (content.getRegionWithDifficultyLevel(difficultyLevelSku) is { Difficulty: { Length: > 0 } difficulty }) return Named(difficulty);
        // Of the twin towers the first is the easier one.
        return SpecialDungeonManager.Instance.getGroupAvailableRegionSkus("GroupTwinTowers")
            .IndexOf(content.getRegionWithDifficultyLevel(difficultyLevelSku)?.Sku ?? "") switch
        {
            0 => ("TID_NORMAL", Medium),
            1 => ("TID_HARD", Hard),
            _ => ("", Medium),
        };

        static (string, Colour) Named(string difficulty) => difficulty switch
        {
            "easy" => ("TID_EASY", Easy),
            "medium" => ("TID_NORMAL", Medium),
            "hard" => ("TID_HARD", Hard),
            _ => ("", Hard),
        };
    }
}
