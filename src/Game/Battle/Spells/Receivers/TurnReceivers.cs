/*
 * Changes who acts next: extra turns, shifts of the turn bar, and a forced spell.
 * InstantReceiver.execute does the common tests and calls Apply, which hands the work to the
 * current Scene or to CharacterHitManager. Without a scene nothing is changed, yet Apply may still
 * answer true and the effect is shown.
 */
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Battle.Spells;

/// <summary>Gives the target another turn.</summary>
public sealed class ReceiverReturn(CharacterActions attacker, Creature creature, ISpellIngredient ingredient) : InstantReceiver(attacker, creature, ingredient)
{
    protected override string Reaction => "ACTION_RECEIVE_RETURN";

    protected override bool Apply()
    {
        Scene.Current?.reTurn(Creature);
        return true;
    }
}

/// <summary>Moves the target's turn bar forwards or back.</summary>
public sealed class ReceiverFillUnfillBar(CharacterActions attacker, Creature creature, ISpellIngredient ingredient, string action, bool miss)
    : InstantReceiver(attacker, creature, ingredient, miss)
{
    protected override string Reaction => action;
    /// <summary>
    /// Only the harmful direction is stopped by immunity, so an immune creature can still be
    /// helped.
    /// </summary>
    protected override bool StopsAtImmunity => Ingredient.Family == ISpellIngredient.eFamily.E_CAST_NEGATIVE;

    protected override bool Apply()
    {
        if (Ingredient.Type == eType.E_FILL_BAR && Creature.hasBlockFillBar())
        {
            Creature.generateImmuneText(Immune);
            // False keeps Show from running, so the immunity text appears without the reaction or
            // the effect's name.
            return false;
        }
        // Amount is a fraction and the scene takes percent: 0.3 becomes 30. Its sign is passed on
        // unchanged.
        Scene.Current?.incCreatureSpeedPercentage(Creature, Ingredient.Amount * 100);
        return true;
    }
}

/// <summary>Gives a part of the target's turn bar to the caster.</summary>
public sealed class ReceiverStealBar(CharacterActions attacker, Creature creature, ISpellIngredient ingredient, bool miss)
    : InstantReceiver(attacker, creature, ingredient, miss)
{
    protected override string Reaction => "ACTION_RECEIVE_BAR_DEBUFF";
    protected override bool StopsAtImmunity => true;

    protected override bool Apply()
    {
        if (Attacker is Creature thief) Scene.Current?.exchangeSpeedPercentage(Creature, thief, Ingredient.Amount * 100);
        return true;
    }
}

/// <summary>The target turns its first spell on one of its friends.</summary>
public sealed class ReceiverMadness(CharacterActions attacker, Creature creature, ISpellIngredient ingredient, bool miss)
    : InstantReceiver(attacker, creature, ingredient, miss)
{
    protected override string Reaction => "ACTION_RECEIVE_MADNESS";
    protected override bool StopsAtImmunity => true;

    protected override bool Apply()
    {
        if (Creature.getActiveSpellAt(0) is not { } spell || Scene.Current is not { } scene) return true;
        // The side is chosen from the target's own point of view, so an enemy strikes among the
        // Enemies.
        var victim = AI.selectAliveCreature(Creature.IsEnemy ? scene.Enemies : scene.Allies, avoidInvisible: true);
        // The spell is only queued here, with the target as its caster. If no victim is found,
        // nothing is queued, but the effect is still shown.
        if (victim != null) CharacterHitManager.Instance.addPending(spell, Creature, victim.Owner, reset: false, markAsExecuting: false);
        return true;
    }
}
