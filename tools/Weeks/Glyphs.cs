using Stonewake.Tests;

namespace Stonewake.Weeks;

/// <summary>The team wears the best glyphs that it has, and they are raised while there are Clinks to spare.</summary>
internal sealed class Glyphs(PlayedGame game, Training training)
{
    private const int Highest = 15, Spare = 2500, MostADay = 60;

    private static RuneManager Runes => RuneManager.Instance;

    public void Wear()
    {
        if (!AvatarManager.Instance.IsFeatureObtained("runes")) return;
        foreach (var creature in Team.Best())
            if (!Team.IsAway(creature)) Fill(creature);
        game.Settle();
        for (var steps = 0; steps < MostADay && Raise(); steps++) { }
        game.Settle();
    }

    private static void Fill(CreatureData creature)
    {
        foreach (var slot in creature.RuneHoles.ToArray())
        {
            if (creature.getNonEmptyRunes().Any(id => Runes.getRune(id)!.ShapeSku == slot.RuneShapeSku)) continue;
            var worn = creature.getNonEmptyRunes().Select(static id => Runes.getRune(id)!.TypeSku).ToArray();
            var best = Runes.Obtained.Values.Where(rune => rune.ShapeSku == slot.RuneShapeSku && !CreatureManager.Instance.Obtained.isRuneEngraved(rune.ID))
                .OrderByDescending(rune => worn.Contains(rune.TypeSku) || rune.TypeSku == FirstWeeks.Asked?.Goal.Category)
                .ThenByDescending(static rune => rune.Stars)
                .ThenByDescending(static rune => rune.RaritySku)
                .FirstOrDefault();
            if (best is null) continue;
            creature.addRuneSku(best.ID);
            if (creature.hasRune(best.ID)) ManagerGameFlow.getThis().addActionCreatureRuneCouple(best.ID, creature.ID);
        }
    }

    private bool Raise()
    {
        var worn = Team.Best().SelectMany(static creature => creature.getNonEmptyRunes()).Select(static id => Runes.getRune(id)!);
        // "First weeks" wants one that is raised far; otherwise all grow together.
        var asked = FirstWeeks.WantedGlyphLevel;
        var next = asked > 0
            ? worn.Where(rune => rune.Level < asked).MaxBy(static rune => rune.Level)
            : worn.Where(static rune => rune.Level < Highest).MinBy(static rune => rune.Level);
        if (next is null || Runes.getRuneUpgradeAtLevelAndRarity(next.Level, next.RaritySku) is not { } step
            || Purse.Clinks < Spare + (asked > 0 ? 0 : training.Saved) || !Purse.Pay(step.Price)) return false;
        ManagerGameFlow.getThis().addActionRuneUpgradeSingle(next.ID, null, null);
        return true;
    }
}
