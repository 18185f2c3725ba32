/*
 * Keeps, sets off and places bombs and electric fields on a unit. `ExecuteBomb` and
 * `ExecuteElectricField` decide whether the held effect goes off, then use `GoOff` for the damage
 * and `Land` for a new effect. `ExecuteElectricFieldPropagation` deals the leap damage to a mate,
 * may create a weaker or stronger field from the original values, and hands it to
 * `ExecuteElectricField` with `recursive` false, so a leap does not report another leap.
 */
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using static Stonewake.Game.Battle.Spells.Spell;
using static Stonewake.Game.Battle.Units.Creature;

namespace Stonewake.Game.Battle.Units;

/// <summary>Effects that wait on a unit and then go off.</summary>
public static class Bombs
{
    extension(Creature unit)
    {
        /// <summary>A bomb goes off in its last turn, when something explodes it, or when a new one lands.</summary>
        public void ExecuteBomb(ISpellIngredient? newBomb, ISpellIngredient? explode, bool ownTurn)
        {
            // Either argument makes the first bomb go off whatever its turns: a bomb with 3 turns
            // left stays if both are null and explodes if one is given.
            var forced = newBomb is not null || explode is not null;
            var due = unit.Effects.All(eType.E_BOMB).FirstOrDefault(bomb => forced || bomb.Turns == 1);
            if (due is not null)
            {
                // The old bomb is found and removed before the new one lands, so the new one
                // cannot be the one that goes off. Only `explode` scales the damage; a new bomb
                // does not.
                GoOff(unit, due, explode, "ACTION_RECEIVE_EXPLODE");
                unit.feedback(due);
                Scene.Current?.onBombExploded(unit);
            }
            if (newBomb is not null) Land(unit, newBomb);
            // The one-turn paralysis follows only a bomb that went off, not one that merely
            // landed, and spares bosses and immune units. `MakeEffect` may also answer null.
            if (due is null || unit.IsBoss || unit.hasImmune("paralyze") || unit.MakeEffect("paralyze", "turns:1,prob:1") is not { } shock) return;
            shock.CanSubstractOnThisTurn = !ownTurn;
            unit.addActiveIngredient(shock);
        }

        /// <summary>A field that goes off leaps over to the unit's mates; one that comes with it is used up.</summary>
        public void ExecuteElectricField(ISpellIngredient? newField, ISpellIngredient? lightning, bool recursive)
        {
            var field = unit.Effects.First(eType.E_ELECTRIC_FIELD);
            // A new field lands only where none is held. With a held field of 3 turns, two null
            // arguments leave it alone, while a new field or lightning sets it off; at 1 turn it
            // goes off by itself.
            if (field is null || newField is null && lightning is null && field.Turns != 1)
            {
                if (newField is not null) Land(unit, newField);
                return;
            }
            GoOff(unit, field, lightning, "ACTION_RECEIVE_ELECTRICBOMB");
            // `GoOff` has taken the field off the unit, but the object still carries the values
            // for the leap. A `SecAmount` of 0 means no leap.
            if (recursive && field.SecAmount != 0) Scene.Current?.onElectricFieldExploded(unit, (SpellIngredientDebuffNegativeElectricField)field);
        }

        public void ExecuteElectricFieldPropagation(ISpellIngredient? original, bool ownTurn)
        {
            if (original is not SpellIngredientDebuffNegativeElectricField field) return;
            // The shield stops both the damage and the follow-up field; its receiver is executed
            // at once instead of being queued.
            if (unit.hasDivineShield())
            {
                new ReceiverDivineShielded(field.TargetCharacter, unit).execute();
                return;
            }
            // The leap deals `SecAmount` as it is, without the factors that `GoOff` applies.
            unit.changeLife(field, field.SecAmount, eLifeAddType.E_BY_BOMB);
            unit.React("ACTION_RECEIVE_ELECTRICBOMB");
            unit.Tint(AnimatorManager.eTint.E_HIT);

            SpellIngredientDebuffNegativeElectricField? next = null;
            if (RandomCombatGenerator.Range(0, 1) < field.ThdAmount)
            {
                // Built from the original values, not from the current amount: an original attack
                // value of 200 and a `FthAmount` of 0.5 give -100.
                next = SpellIngredientDebuffNegativeElectricField.create(-field.mOriginalAttackValue * field.FthAmount,
                    field.mOriginalSecAmount, field.SecTurns);
                next.CanSubstractOnThisTurn = !ownTurn;
            }
            // With a new field, a field already held goes off and the new one is used up; without
            // one, the held field goes off only in its last turn.
            unit.ExecuteElectricField(next, null, recursive: false);
        }

        // The bare amount, before the factors that `GoOff` multiplies in.
        public float getBombDamage() => unit.Effects.First(eType.E_BOMB)?.Amount ?? 0;
        public void removeBomb() => unit.Effects.RemoveAll(eType.E_BOMB);

        /// <summary>Answers the turns that the bomb has left.</summary>
        public int reduceBombTurns(int turns)
        {
            // `int.MaxValue` stands for no bomb, so a comparison with few turns left fails.
            if (unit.Effects.First(eType.E_BOMB) is not { } bomb) return int.MaxValue;
            bomb.decTurns(turns);
            unit.Effects.Dirty = true;
            return bomb.Turns;
        }
    }

    private static void GoOff(Creature unit, ISpellIngredient bomb, ISpellIngredient? trigger, string reaction)
    {
        // Removed before the damage, so that whatever the loss of life triggers does not find the
        // same effect and set it off again.
        unit.Effects.Remove(bomb);
        // Without a trigger the last factor is 1. An amount of -100, a damage factor of 1 and a
        // trigger of 1.5 give -150.
        unit.changeLife(bomb, bomb.Amount * TurnTicks.DamageFactor(unit, bomb) * (trigger?.Amount ?? 1), eLifeAddType.E_BY_BOMB);
        unit.React(reaction);
        unit.Tint(AnimatorManager.eTint.E_HIT);
    }

    private static void Land(Creature unit, ISpellIngredient bomb)
    {
        // The battle messages are sent only if the unit accepted the effect.
        if (!unit.addActiveIngredient(bomb) || Scene.Current is not { } scene) return;
        scene.AddBattleMessage(eLaunchCondition.SELF_RECEIVED_DEBUFF, null, unit);
        scene.AddBattleMessagesToTeams(eLaunchCondition.ALLY_RECEIVED_DEBUFF, eLaunchCondition.ENEMY_RECEIVED_DEBUFF, unit);
    }
}
