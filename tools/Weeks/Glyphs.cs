using Stonewake.Tests;

namespace Stonewake.Weeks;

/// <summary>The team wears the best glyphs that it has, and they are raised while there are Clinks to spare.</summary>
internal sealed class Glyphs(PlayedGame game, Training training)
{
    private const int Highest = 15, Reserve = 2500, MostADay = 60;

    /// <summary>Places in the drawer for what a day brings, and how many glyphs go when there are fewer.</summary>
    private const int Room = 50, SoldAtOnce = 100;

    private static RuneManager Runes => RuneManager.Instance;

    public void Wear()
    {
        if (!AvatarManager.Instance.IsFeatureObtained("runes")) return;
        foreach (var creature in Team.Best())
            if (!Team.IsAway(creature)) Fill(creature);
        game.Settle();
        for (var steps = 0; steps < MostADay && Raise(); steps++) { }
        game.Settle();
        Sell();
    }

    /// <summary>A full drawer would keep trunks closed.</summary>
    private void Sell()
    {
        if (LimitationsManager.Instance.isFreeUnderLimit(Room)) return;
        string[] weakest = [.. Runes.Obtained.Values.Where(static rune => !CreatureManager.Instance.Obtained.isRuneEngraved(rune.ID))
            .OrderBy(static rune => rune.Stars)
            .ThenBy(static rune => rune.RaritySku)
            .Take(SoldAtOnce)
            .Select(static rune => rune.ID)];
        ManagerGameFlow.getThis().addActionRuneSell(weakest, null);
        game.Settle();
    }

    /// <summary>Every free place gets the best glyph that fits, and one that is worn goes for a better one.</summary>
    private static void Fill(CreatureData creature)
    {
        foreach (var slot in creature.RuneHoles.Where(static slot => slot.IsFree).ToArray())
            if (Spare(slot.RuneShapeSku, creature).FirstOrDefault() is { } best)
                Put(creature, best);
        if (Purse.Clinks < Reserve) return;
        foreach (var old in Worn(creature).OrderBy(static rune => rune.Stars).ToArray())
            if (Spare(old.ShapeSku, creature).MaxBy(static rune => rune.Stars) is { } better && better.Stars > old.Stars)
            {
                Change(creature, old, better);
                return;
            }
    }

    /// <summary>In the drawer, the best first.</summary>
    private static IEnumerable<TRune> Spare(string shape, CreatureData creature)
    {
        var kinds = Worn(creature).Select(static rune => rune.TypeSku).ToArray();
        return Runes.Obtained.Values.Where(rune => rune.ShapeSku == shape && !CreatureManager.Instance.Obtained.isRuneEngraved(rune.ID))
            .OrderByDescending(rune => kinds.Contains(rune.TypeSku) || rune.TypeSku == FirstWeeks.Asked?.Goal.Category)
            .ThenByDescending(static rune => rune.Stars)
            .ThenByDescending(static rune => rune.RaritySku);
    }

    public static IEnumerable<TRune> Worn(CreatureData creature) => creature.getNonEmptyRunes().Select(static id => Runes.getRune(id)!);

    public static void Put(CreatureData creature, TRune rune)
    {
        creature.addRuneSku(rune.ID);
        if (creature.hasRune(rune.ID)) ManagerGameFlow.getThis().addActionCreatureRuneCouple(rune.ID, creature.ID);
    }

    /// <returns>False if he can't pay for taking the old one off.</returns>
    public static bool Change(CreatureData creature, TRune old, TRune better)
    {
        if (!Purse.Pay($"sc:{Runes.getRarity(old.RaritySku)!.UngraveSC}")) return false;
        creature.removeRuneSku(old.ID);
        ManagerGameFlow.getThis().addActionCreatureRuneDecouple(old.ID, creature.ID);
        Put(creature, better);
        return true;
    }

    private bool Raise()
    {
        var worn = Team.Best().SelectMany(Worn);
        // "First weeks" wants one that is raised far; otherwise all grow together.
        var asked = FirstWeeks.WantedGlyphLevel;
        var next = asked > 0
            ? worn.Concat(Runes.Obtained.Values).Where(rune => rune.Level < asked).MaxBy(static rune => rune.Level)
            : worn.Where(static rune => rune.Level < Highest).MinBy(static rune => rune.Level);
        if (next is null || Runes.getRuneUpgradeAtLevelAndRarity(next.Level, next.RaritySku) is not { } step
            || Purse.Clinks < Reserve + (asked > 0 ? 0 : training.Saved) || !Purse.Pay(step.Price)) return false;
        ManagerGameFlow.getThis().addActionRuneUpgradeSingle(next.ID, null, null);
        return true;
    }
}
