using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Altar;

/// <summary>Asks before somebody leaves for good whom the player might miss.</summary>
public sealed class PopupFarewell : PopupDialogConfirm
{
    [Part("Missed")] private SceneObject place = null!;

    private List<(CreatureData Creature, List<eMissed> Why)> missed = [];

    /// <summary>Goes on at once if nobody would be missed.</summary>
    /// <param name="leaving">The ids of all who would go together.</param>
    public static void Ask(IReadOnlyList<string> leaving, Action goOn)
    {
        var missed = CreatureManager.Instance.Missed(leaving);
        if (missed.Count == 0)
        {
            goOn();
            return;
        }
        var question = PopupManager.Instance.open<PopupFarewell>(missed.TrueForAll(static one => one.Why is [eMissed.Glyphs])
            ? "TID_SELLING_CREATURES_GLYPHS_DIALOG_DESC,TID_SELLING_CREATURES_GLYPHS_DIALOG_TITLE"
            : "TID_FAREWELL_BODY,TID_FAREWELL_TITLE");
        question.setCallbacks(goOn, null);
        question.missed = missed;
        question.translate();
    }

    public override void translate()
    {
        base.translate();
        foreach (var old in place.Node.Children.ToArray()) old.Owner.DestroyNow();
        foreach (var (creature, why) in missed)
        {
            var column = place.Node.Make("UI/Popups/PopupFarewell Items/Missed");
            AltarCards.Make(column.FindBelow("Card")!, creature.ID, CreatureStats.eMode.E_CLASS_LEVEL);
            UIUtils.setText(column.FindBelow("Why"), string.Join('\n', why.Select(reason => Write(reason, creature))));
        }
    }

    private static string Write(eMissed reason, CreatureData creature) => TranslationsManager.Instance.get(reason switch
    {
        eMissed.Team => "TID_MISSED_TEAM",
        eMissed.Raised => "TID_MISSED_RAISED",
        eMissed.Stars => "TID_MISSED_STARS",
        eMissed.Glyphs => "TID_MISSED_GLYPHS",
        _ => "TID_MISSED_LAST",
    }, creature.Rank.ToString(CultureInfo.InvariantCulture));
}
