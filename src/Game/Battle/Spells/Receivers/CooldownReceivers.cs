/*
 * Changes the cooldowns of one target, with one call on Creature in each Apply. The steps around
 * it belong to InstantReceiver, which the classes steer through Reaction and StopsAtImmunity. The
 * two with the debuff reaction stop at immunity and pass on a miss; the two with the buff reaction
 * do neither.
 */
namespace Stonewake.Game.Battle.Spells;

public sealed class ReceiverActivateCooldown(CharacterActions attacker, Creature creature, ISpellIngredient ingredient, bool miss)
    : InstantReceiver(attacker, creature, ingredient, miss)
{
    protected override string Reaction => "ACTION_RECEIVE_COOLDOWN_DEBUFF";
    protected override bool StopsAtImmunity => true;

    protected override bool Apply()
    {
        Creature.activateCooldown();
        return true;
    }
}

public sealed class ReceiverIncreaseCooldown(CharacterActions attacker, Creature creature, ISpellIngredient ingredient, int turns, bool miss, bool overflow)
    : InstantReceiver(attacker, creature, ingredient, miss)
{
    protected override string Reaction => "ACTION_RECEIVE_COOLDOWN_DEBUFF";
    protected override bool StopsAtImmunity => true;

    protected override bool Apply()
    {
        // The number of turns is fixed when the receiver is made and not read from the ingredient
        // here. The overflow flag goes on unchanged, as the limit is not applied here.
        Creature.increaseCooldown(turns, overflow);
        return true;
    }
}

public sealed class ReceiverDecreaseCooldown(CharacterActions attacker, Creature creature, ISpellIngredient ingredient, int turns)
    : InstantReceiver(attacker, creature, ingredient)
{
    protected override string Reaction => "ACTION_RECEIVE_COOLDOWN_BUFF";

    protected override bool Apply()
    {
        // Takes a positive count: the direction lies in the method, not in the sign.
        Creature.decreaseCooldown(turns);
        return true;
    }
}

public sealed class ReceiverResetCooldown(CharacterActions attacker, Creature creature, ISpellIngredient ingredient)
    : InstantReceiver(attacker, creature, ingredient)
{
    protected override string Reaction => "ACTION_RECEIVE_COOLDOWN_BUFF";

    protected override bool Apply()
    {
        Creature.resetCooldown(false);
        return true;
    }
}
