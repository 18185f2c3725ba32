/*
 * Answers questions about a unit's protection by reading its effects and, for some answers, its
 * auras and base data. Nothing here changes the unit, so the methods can be called in any order.
 * The try methods return false when there is nothing to apply.
 */
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Battle.Units;

/// <summary>What cannot touch a unit, and what it sends back or takes for others.</summary>
public static class Immunities
{
    extension(Creature unit)
    {
        /// <summary>Immune to everything.</summary>
        public bool hasImmune() => unit.hasIngredient(eType.E_IMMUNE_TO_ALL, true);

        /// <summary>Immune to the effect with this keyword.</summary>
        public bool hasImmune(string ingredient)
        {
            // The list is split at slashes and compared as whole, case-sensitive words: "a/bc"
            // covers "bc" but not "b".
            foreach (var effect in unit.Effects)
                if (effect.Type == eType.E_IMMUNE_TO_X && effect.Ingredients?.Split('/').Contains(ingredient) == true) return true;
            return unit.Auras.HasImmunityTo(ingredient, unit) || unit.Data?.GetImminityTo(ingredient) == true;
        }

        public bool tryGetReflectDamageAmount(out float share)
        {
            share = unit.Effects.Amounts(eType.E_REFLECT_DAMAGE) + unit.AuraAmount(eType.E_REFLECT_DAMAGE);
            // Frost adds its constant on top of effects and auras, so a frozen unit can reflect
            // without a reflect effect.
            if (unit.hasIngredient(eType.E_FROST, true)) share += BattleManager.Instance.IngredientConstants.FreezeDamageReflectionPercentage;
            return share != 0;
        }

        public bool hasHumanShield()
        {
            var protector = unit.getHumanShieldTarget();
            // A frozen protector shields nobody, although getHumanShieldTarget still returns it.
            return protector != null && !protector.isFrozen();
        }

        public Creature? getHumanShieldTarget() => unit.Effects.First(eType.E_HUMAN_SHIELD)?.TargetCharacter;

        public ISpellIngredient? getReflectHealIngredient() => unit.Effects.First(eType.E_REFLECT_HEAL);

        /// <summary>How much the unit heals when a mate that it watches over is damaged.</summary>
        public bool tryGetReflectHealIngredientAmount(Creature target, float damage, out float heal)
        {
            heal = 0;
            if (!unit.Effects.Has(eType.E_REFLECT_HEAL)) return false;
            foreach (var effect in unit.Effects)
            {
                if (effect.Type != eType.E_REFLECT_HEAL || effect.TargetCharacter != target) continue;
                // Only the first effect bound to this target counts. Damage is expected below 0,
                // so the minus adds to the heal: Amount 10, Percentage 0.2 and damage -50 give 20.
                heal = effect.Amount - effect.Percentage * damage;
                return true;
            }
            return false;
        }
    }
}
