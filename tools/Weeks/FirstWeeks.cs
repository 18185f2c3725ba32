using Stonewake.Tests;

namespace Stonewake.Weeks;

/// <summary>Does on purpose what the current task of "First weeks" asks, where it would not happen by itself.</summary>
internal sealed class FirstWeeks(PlayedGame game)
{
    private const int SpareGlyphs = 6, SetSize = 3;

    private static MissionsManager Missions => MissionsManager.Instance;
    private static RuneManager Runes => RuneManager.Instance;

    /// <summary>What is asked for now; none when all is done.</summary>
    public static IMission? Asked => Missions.CurrentMissionOf(Missions.getCurrentBubbleTaskSku());

    /// <summary>A new star for anybody.</summary>
    public static bool WantsStar => Asked?.Goal.Type == "rankUpCreature";

    /// <summary>The level that a glyph is to reach; 0 if none is.</summary>
    public static int WantedGlyphLevel =>
        Asked is { Goal: { Type: "upgradeRune" } goal } ? int.Parse(goal.Level, System.Globalization.CultureInfo.InvariantCulture) : 0;

    public static bool WantsTea => WantsStar || Asked is { Goal: { Type: "useItem", Category: "potion" } or { Type: "reachCreatureLevel" } };

    public static bool WantsLesson => Asked is { Goal: { Type: "upgrade", Category: "spell" } };

    /// <summary>The region that is to be won on the second road, before the story goes on.</summary>
    public static string WantedRegion => Asked is { Goal: { Type: "completeRegion", Difficulty: "medium" } goal } ? goal.Region : "";

    public void SellGlyphs()
    {
        if (Asked?.Goal.Type != "sellGlyph") return;
        string[] spare = [.. RuneManager.Instance.Obtained.Values.Where(static rune => !CreatureManager.Instance.Obtained.isRuneEngraved(rune.ID))
            .OrderBy(static rune => rune.Stars)
            .Select(static rune => rune.ID)];
        if (spare.Length < SpareGlyphs) return;
        ManagerGameFlow.getThis().addActionRuneSell(spare[..3], null);
        game.Settle();
    }

    /// <summary>Glyphs of the kind that is asked for, even where others sit.</summary>
    public void FitGlyphs()
    {
        if (Asked is not { Goal: { Type: "equipRune" or "completeRuneSet" } goal }) return;
        foreach (var creature in Team.Best().Where(static creature => !Team.IsAway(creature)))
            foreach (var kind in Runes.Obtained.Values.Where(static rune => !CreatureManager.Instance.Obtained.isRuneEngraved(rune.ID))
                .GroupBy(static rune => rune.TypeSku)
                .ToArray())
            {
                var worn = goal.Type == "equipRune"
                    ? []
                    : creature.getNonEmptyRunes().Select(static id => Runes.getRune(id)!).Where(rune => rune.TypeSku == kind.Key).ToArray();
                var missing = (goal.Type == "equipRune" ? 1 : SetSize) - worn.Length;
                var places = creature.RuneHoles.ConvertAll(static slot => slot.RuneShapeSku);
                foreach (var rune in worn) places.Remove(rune.ShapeSku);
                var fitting = kind.Where(rune => places.Remove(rune.ShapeSku)).Take(missing).ToArray();
                if (missing > 0 && fitting.Length == missing && (goal.Category.Length == 0 || goal.Category == kind.Key)
                    && Array.TrueForAll(fitting, rune => Fit(creature, rune))) return;
            }
    }

    private bool Fit(CreatureData creature, TRune rune)
    {
        if (creature.RuneHoles.Exists(slot => slot.RuneShapeSku == rune.ShapeSku && slot.IsFree)) Glyphs.Put(creature, rune);
        else if (Glyphs.Worn(creature).FirstOrDefault(worn => worn.ShapeSku == rune.ShapeSku && worn.TypeSku != rune.TypeSku) is not { } other
            || !Glyphs.Change(creature, other, rune)) return false;
        game.Settle();
        return true;
    }
}
