/*
 * Adds, removes or moves build and wound points on a target in one step. Each class fills in
 * Apply, which InstantReceiver.execute calls once the target has passed its tests, and then plays
 * Reaction. Amounts go through WholeAmount, which cuts off fractions, so 2.9 counts as 2.
 */
namespace Stonewake.Game.Battle.Spells;

public sealed class ReceiverBuild(CharacterActions attacker, Creature creature, ISpellIngredient ingredient) : InstantReceiver(attacker, creature, ingredient)
{
    protected override string Reaction => "ACTION_RECEIVE_BUILD_POINTS";

    protected override bool Apply()
    {
        Creature.addBuildPoints(WholeAmount);
        return true;
    }
}

/// <summary>The caster takes build points from the target.</summary>
public sealed class ReceiverBuildAbsorb(CharacterActions attacker, Creature creature, ISpellIngredient ingredient)
    : InstantReceiver(attacker, creature, ingredient)
{
    protected override string Reaction => "ACTION_RECEIVE_BUILD_POINTS";

    protected override bool Apply()
    {
        // The caster can't gain more than the target holds: with 3 wanted and 2 there, 2 change
        // hands.
        var points = Math.Min(WholeAmount, Creature.getBuildPoints());
        Creature.addBuildPoints(-points);
        // The attacker can't be null here, as execute has already stopped without one.
        Attacker!.addBuildPoints(points);
        __playAction(Attacker, Reaction);
        return true;
    }
}

public sealed class ReceiverPurgeBuild(CharacterActions attacker, Creature creature, ISpellIngredient ingredient, bool miss)
    : InstantReceiver(attacker, creature, ingredient, miss)
{
    protected override string Reaction => "ACTION_RECEIVE_PURGE";

    protected override bool Apply()
    {
        // The minus makes this a removal, so Amount is prepared as a positive number.
        Creature.addBuildPoints(-WholeAmount);
        Creature.removeAllParticleSpells();
        return true;
    }
}

public sealed class ReceiverWound(CharacterActions attacker, Creature creature, ISpellIngredient ingredient) : InstantReceiver(attacker, creature, ingredient)
{
    protected override string Reaction => "ACTION_RECEIVE_WOUND_POINTS";

    protected override bool Apply()
    {
        Creature.addWoundPoints(WholeAmount);
        return true;
    }
}
