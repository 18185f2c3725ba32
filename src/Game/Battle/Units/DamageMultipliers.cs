using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Battle.Units;

/// <summary>Effects that make a unit deal more damage to some opponents, or take less from them.</summary>
internal static class DamageMultipliers
{
    /// <summary>Everything on both sides that makes a blow stronger or weaker.</summary>
    public static float Between(CharacterActions attacker, Creature target)
    {
        var caster = attacker as Creature;
        return (1 + attacker.getIncreasedDamageMultiplierAgainst(target) + (caster == null ? 0 : target.getDecreasedDamageMultiplierFrom(caster)))
            * (1 + target.getFormValueDefensive() + target.getMarkValue() + (caster == null ? 0 : caster.getFormValueOffensive()));
    }

    public static float Dealt(Creature unit, Creature? target)
    {
        var sum = unit.AuraPercentage(eType.E_INCREASE_DAMAGE_DEALT, target);
        if (target == null) return sum;
        foreach (var effect in unit.Effects)
            if (effect.Type == eType.E_INCREASE_DAMAGE_DEALT && effect.isExecutable(unit, target)) sum += effect.Percentage * Matches(effect, target);
        return sum;
    }

    public static float Spared(Creature unit, Creature? attacker)
    {
        var sum = unit.AuraPercentage(eType.E_DECREASE_DAMAGE_RECEIVED, attacker) - unit.AuraPercentage(eType.E_INCREASE_DAMAGE_RECEIVED, attacker);
        if (attacker == null) return sum;
        foreach (var effect in unit.Effects)
        {
            if (effect.Type is not (eType.E_DECREASE_DAMAGE_RECEIVED or eType.E_INCREASE_DAMAGE_RECEIVED)) continue;
            if (!effect.isExecutable(unit, attacker) || !attacker.IsTaggedAs(effect.ReceiverTags)) continue;
            sum += effect.Type == eType.E_DECREASE_DAMAGE_RECEIVED ? effect.Percentage : -effect.Percentage;
        }
        return sum;
    }

    /// <summary>Once for a creature with one of the tags, else once for each tag that names an effect it holds.</summary>
    private static int Matches(ISpellIngredient effect, Creature target)
    {
        if (effect.ReceiverTags is not { } tags) return 0;
        if (target.IsTaggedAs(tags)) return 1;
        var held = 0;
        foreach (var tag in tags)
            if (target.hasIngredient(GetIngredientType(tag), true)) held++;
        return held;
    }
}
