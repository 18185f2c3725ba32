using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.TIngredientModifier;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>The stat from which an effect takes its percentage: one of the launcher's or of the target's.</summary>
public readonly record struct StatShare(bool Mine, eBaseStat Stat)
{
    public static bool TryRead(IngredientParameters given, out StatShare share)
    {
        var found = TryParseOwnedStat(given["baseStat"], out var mine, out var stat);
        share = new StatShare(mine, stat);
        return found;
    }

    public float Of(CharacterActions launcher, Creature target) => !Mine ? target.getStat(Stat) : launcher is Creature creature ? creature.getStat(Stat) : 0;
}
