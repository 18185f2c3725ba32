using Stonewake.Tests;

namespace Stonewake.Weeks;

/// <summary>Does on purpose what the current task of "First weeks" asks, where it would not happen by itself.</summary>
internal sealed class FirstWeeks(PlayedGame game)
{
    private const int SpareGlyphs = 6;

    private static MissionsManager Missions => MissionsManager.Instance;

    /// <summary>What is asked for now; none when all is done.</summary>
    public static IMission? Asked => Missions.CurrentMissionOf(Missions.getCurrentBubbleTaskSku());

    /// <summary>The stars that somebody is to reach; 0 if nobody is.</summary>
    public static int WantedStars => Asked is { Goal: { Type: "rankUpCreature" } goal } ? int.Parse(goal.Level, System.Globalization.CultureInfo.InvariantCulture) : 0;

    public void SellGlyphs()
    {
        if (Asked?.Goal.Type != "sellGlyph") return;
        string[] spare = [.. RuneManager.Instance.Obtained.Values.Where(static rune => !CreatureManager.Instance.Obtained.isRuneEngraved(rune.ID)).OrderBy(static rune => rune.Stars).Select(static rune => rune.ID)];
        if (spare.Length < SpareGlyphs) return;
        ManagerGameFlow.getThis().addActionRuneSell(spare[..3], null);
        game.Settle();
    }

    /// <summary>A glyph of the kind that is asked for, even where another one sits.</summary>
    public void FitGlyph()
    {
        if (Asked is not { Goal: { Type: "equipRune" } goal }) return;
        var runes = RuneManager.Instance;
        foreach (var rune in runes.Obtained.Values.Where(rune => rune.TypeSku == goal.Category && !CreatureManager.Instance.Obtained.isRuneEngraved(rune.ID)))
            foreach (var creature in Team.Best().Where(creature => !Team.IsAway(creature) && creature.RuneHoles.Exists(slot => slot.RuneShapeSku == rune.ShapeSku)))
            {
                if (creature.getNonEmptyRunes().FirstOrDefault(id => runes.getRune(id)!.ShapeSku == rune.ShapeSku) is { } worn)
                {
                    if (!Purse.Pay($"sc:{runes.getRarity(runes.getRune(worn)!.RaritySku)!.UngraveSC}")) return;
                    creature.removeRuneSku(worn);
                    ManagerGameFlow.getThis().addActionCreatureRuneDecouple(worn, creature.ID);
                }
                creature.addRuneSku(rune.ID);
                ManagerGameFlow.getThis().addActionCreatureRuneCouple(rune.ID, creature.ID);
                game.Settle();
                return;
            }
    }
}
