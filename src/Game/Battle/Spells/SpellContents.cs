/*
 * Answers questions about a spell from its effects and its price, without changing it. The
 * contains methods search the current SpellIngredients for a type or a family, while revivesTarget
 * and targetsOpponent look at the first effect alone. getCostPointsForIngredient and
 * TryGetCastAllyInfo read OriginalSpellIngredients, so effects that replaced others don't alter
 * their answers.
 */
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Battle.Spells;

/// <summary>What a spell is good for.</summary>
public static class SpellContents
{
    extension(Spell spell)
    {
        public bool containsAttack() => spell.Contains(eType.E_ATTACK);
        public bool containsHeal() => spell.Contains(eType.E_HEAL);
        public bool containsRegen() => spell.Contains(eType.E_REGEN);
        public bool containsRevive() => spell.Contains(eType.E_REVIVE);

        /// <summary>It is aimed at the dead. A spell that also revives somebody else is not.</summary>
        public bool revivesTarget() => spell.SpellIngredients is [{ Type: eType.E_REVIVE }, ..];

        public bool containsDebuffRemoval() => spell.Contains(eType.E_CLEAN);
        public bool containsBuffRemoval() => spell.Contains(eType.E_PURGE);
        public bool containsBuffSteal() => spell.Contains(eType.E_STEAL_BUFF);
        public bool InvolvesCastAlly() => spell.Contains(eType.E_CAST_SPELL_ALLY);
        public bool hasActivateCooldown() => spell.Contains(eType.E_ACTIVATE_COOLDOWN);
        // Goes by family, not type, so different kinds of positive effects count.
        public bool containsBuff() => spell.SpellIngredients.Exists(static effect => effect.Family == eFamily.E_BUFF_POSITIVE);
        public bool containsDebuff() => spell.SpellIngredients.Exists(static effect => effect.Family == eFamily.E_BUFF_NEGATIVE);

        // Null without an attack. The cast relies on effects of type E_ATTACK being of this class
        // and throws otherwise.
        public SpellIngredientAttackAttack? getAttackIngredient() =>
            (SpellIngredientAttackAttack?)spell.SpellIngredients.Find(static effect => effect.Type == eType.E_ATTACK);

        public bool targetsOpponent() => spell.SpellIngredients is [{ Team: eTeam.E_RIVAL or eTeam.E_ALL }, ..];

        // One level with such a price is enough, even if the caster would pay another.
        public bool hasBuildWoundCost() => spell.Cost is { } cost && (cost.Has(SpellCost.Type.BUILD) || cost.Has(SpellCost.Type.WOUND));
        public bool InvolvesBuildWound() => spell.Contains(eType.E_BUILD) || spell.Contains(eType.E_WOUND) || spell.hasBuildWoundCost();

        /// <summary>The points that must be paid for this effect to take part.</summary>
        public int getCostPointsForIngredient(SpellCost.Type type, int index) =>
            spell.OriginalSpellIngredients.ElementAtOrDefault(index) is { } effect ? spell.Cost?.GetAmountPerTypeAndLevel(type, effect.Level) ?? 0 : 0;

        /// <summary>The friend that joins in, and with what.</summary>
        public bool TryGetCastAllyInfo(out CreatureData? ally, out string spellNameTID)
        {
            (ally, spellNameTID) = (null, "");
            foreach (var effect in spell.OriginalSpellIngredients)
            {
                // An effect of another kind, or one whose ally is unknown, is passed over and the
                // search goes on.
                if (effect is not SpellIngredientAttackCastSpellAlly call || CreatureManager.Instance.get(call.AllySku) is not { } found) continue;
                // Set before the ally's spell is looked up, so a caller can get an ally along with
                // false.
                ally = found;
                if (found.getActiveSpellAt(call.SpellIdx) is not { } cast) continue;
                spellNameTID = cast.NameTID;
                return true;
            }
            // The name is still empty here; ally is the last one found, or null.
            return false;
        }

        private bool Contains(eType type)
        {
            foreach (var effect in spell.SpellIngredients)
                if (effect.Type == type) return true;
            return false;
        }
    }
}
