/*
 * Answers whether an effect is spared, shielded, resisted, missed or cast. `__canCast` goes
 * through its tests in a fixed order and the first that applies decides: exceptions, divine
 * shield, resistance, then the ingredient's own condition. A launcher that is not a `Creature`
 * skips exceptions and resistance. `WillNegativeEffectMiss` and `IsResistedByBoss` are separate
 * questions that `__canCast` does not ask.
 */
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using static Stonewake.Game.Battle.Spells.Spell;
using static Stonewake.Game.Battle.Units.CharacterActions;

namespace Stonewake.Game.Battle.Units;

/// <summary>Decides whether an effect reaches its target.</summary>
public static class CastResolution
{
    extension(CharacterActions)
    {
        /// <summary>The ingredient learns whether its launcher should play it.</summary>
        public static ECastResult __canCast(CharacterActions launcher, Creature? target, ISpellIngredient? spell, bool calculateAccuracyResistance)
        {
            if (spell is null || target == null) return ECastResult.NO_EFFECT;
            var byCreature = launcher as Creature;
            // Stays true when a target is spared, shielded or resists; only the ingredient's own
            // condition at the end can turn it false. `NO_EFFECT` therefore comes with either
            // value.
            spell.WillExecuteIngredient = true;
            if (byCreature != null && IsSpared(byCreature, target, spell.Exception)) return ECastResult.NO_EFFECT;
            // Tested before resistance, so a shielded target makes no resistance roll. Sacrifice
            // and purge pass through the shield.
            if (spell.IsNegative && spell.Type is not (eType.E_SACRIFICE or eType.E_PURGE) && target.hasDivineShield()) return ECastResult.DIVINE_SHIELD;
            if (calculateAccuracyResistance && byCreature != null && Resists(byCreature, target, spell)) return ECastResult.RESISTED;
            spell.WillExecuteIngredient = spell.CanExecuteIngredient();
            return spell.WillExecuteIngredient ? ECastResult.CAN_CAST : ECastResult.NO_EFFECT;
        }

        /// <param name="miss">The caster is blinded.</param>
        public static bool WillNegativeEffectMiss(CharacterActions caster, Creature target, ISpellIngredient ingredient, bool miss)
        {
            if (miss) return true;
            // An aura from the target's own side cannot be dodged, but a blinded caster misses
            // even then.
            if (caster.IsEnemy == target.IsEnemy && ingredient.FromAura) return false;
            return target.hasDodge() && !(caster is Creature creature && creature.hasBlockDodge());
        }

        // Looks at the type alone; whether the target is a boss is for the caller to check.
        public static bool IsResistedByBoss(eType type) => type is eType.E_POLYMORPH or eType.E_MADNESS or eType.E_SLEEP or eType.E_STUN
            or eType.E_FROST or eType.E_FEAR or eType.E_STONE or eType.E_PARALYZE or eType.E_CONFUSE;
    }

    /// <summary>
    /// The exception by creature compares the base evolution and never spares the launcher itself.
    /// </summary>
    private static bool IsSpared(Creature launcher, Creature target, SpellException exception) => exception.type switch
    {
        SpellException.TYPE_TAG => target.IsTaggedAs(exception.value),
        SpellException.TYPE_ELEMENT => exception.value.Contains(target.Element),
        SpellException.TYPE_CREATURE => target != launcher
            && exception.value.Contains(CreatureManager.Instance.FindBaseEvolutionFast(target.CreatureSku, true)),
        _ => false
    };

    private static bool Resists(Creature launcher, Creature target, ISpellIngredient spell)
    {
        // Only negative effects cast across sides can be resisted, and an ingredient may opt out.
        if (launcher.IsEnemy == target.IsEnemy || spell.AvoidAccuracyResistance || spell.Family is not (eFamily.E_BUFF_NEGATIVE or eFamily.E_CAST_NEGATIVE))
            return false;
        var limits = GlobalVariablesManager.Instance;
        var chance = target.getTotalResistance() + limits.ResistanceAccuracyBalancer - launcher.getTotalAccuracy(spell) + target.GetResistanceFrom(spell.Name);
        // With a resistance of 0.4, a balancer of 0.15, an accuracy of 0.25 and nothing specific
        // to the spell, the chance is 0.3. An accuracy of 0.6 would give -0.05, which the floor
        // lifts. The floor must not exceed the roof, or `Math.Clamp` throws.
        return StatusQueries.Happens(Math.Clamp(chance, limits.ResistanceAccuracyFloor, limits.ResistanceAccuracyRoof));
    }
}
