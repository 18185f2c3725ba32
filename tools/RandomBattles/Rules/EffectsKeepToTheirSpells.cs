using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.RandomBattles.Rules;

/// <summary>No effect comes with more turns than its spell says.</summary>
internal sealed class EffectsKeepToTheirSpells : IRule
{
    private readonly HashSet<ISpellIngredient> known = [];
    private bool mayBeLonger;

    public IEnumerable<string> Broken(Scene battle)
    {
        mayBeLonger = mayBeLonger || battle.Everybody().SelectMany(Spells).Any(static spell =>
            spell.SpellIngredients.Exists(static effect => effect.Type is eType.E_INCREASE_BUFF_DURATION or eType.E_INCREASE_DEBUFF_DURATION));
        if (mayBeLonger) yield break;
        foreach (var unit in battle.Everybody())
            foreach (var effect in unit.Effects)
                if (known.Add(effect) && !effect.Permanent && TurnsOf(effect, battle) is { } turns && effect.Turns > turns)
                    yield return $"{effect.Name} on {unit.Name()} has {effect.Turns} turns instead of {turns}";
    }

    /// <summary>None if it comes from somewhere else than from a creature's spell.</summary>
    private static int? TurnsOf(ISpellIngredient effect, Scene battle) =>
        battle.Everybody().SelectMany(Spells).SelectMany(static spell => spell.SpellIngredients).FirstOrDefault(source => source.UID == effect.UID)?.Turns;

    private static IEnumerable<Spell> Spells(Creature unit) => unit.ActiveSpells.Concat<Spell>(unit.PassiveSpells);
}
