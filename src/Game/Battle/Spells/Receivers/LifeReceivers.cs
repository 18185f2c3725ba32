/*
 * Changes the life of a target in one step: healing, draining, killing or bringing back. Most
 * classes only fill in Apply and leave the tests for death, taunt, charm and miss to
 * InstantReceiver.execute, which then shows the effect. Those that work on the dead replace
 * execute, since the inherited one turns dead targets away. Throughout, changeLife takes a signed
 * difference, negative for a loss.
 */
using static Stonewake.Game.Battle.Units.Creature;

namespace Stonewake.Game.Battle.Spells;

public sealed class ReceiverHeal(CharacterActions attacker, Creature creature, ISpellIngredient ingredient) : InstantReceiver(attacker, creature, ingredient)
{
    protected override string Reaction => "ACTION_RECEIVE_HEAL";

    protected override bool Apply()
    {
        // The target's bonus is added to 1: an Amount of 200 with a bonus of 0.25 heals 250.
        Creature.changeLife(Ingredient, Ingredient.Amount * (1 + Creature.getIncreaseHealingEffectsValue()), eLifeAddType.E_NORMAL);
        Creature.Tint(AnimatorManager.eTint.E_HEAL);
        return true;
    }
}

/// <summary>Brings the target's life to a value that was worked out when the effect was prepared.</summary>
public sealed class ReceiverMatchHP(CharacterActions attacker, Creature creature, ISpellIngredient ingredient) : InstantReceiver(attacker, creature, ingredient)
{
    protected override string Reaction => "ACTION_RECEIVE_MATCH_HP";

    protected override bool Apply()
    {
        // Amount is passed on as a difference, not as the life to reach, so the target's life must
        // already have been subtracted when it was prepared.
        Creature.changeLife(Ingredient, Ingredient.Amount, eLifeAddType.E_BY_MATCH_HP);
        Creature.Tint(AnimatorManager.eTint.E_HIT);
        return true;
    }
}

public sealed class ReceiverSacrifice(CharacterActions attacker, Creature creature, ISpellIngredient ingredient)
    : InstantReceiver(attacker, creature, ingredient)
{
    protected override string Reaction => "ACTION_RECEIVE_SACRIFICE";

    protected override bool Apply()
    {
        // Amount keeps its sign here, so a loss has to be prepared as a negative number.
        Creature.changeLife(Ingredient, Ingredient.Amount, eLifeAddType.E_SACRIFICE);
        Creature.Tint(AnimatorManager.eTint.E_HIT);
        return true;
    }
}

/// <summary>All the damage that the target's poison would still do comes at once.</summary>
public sealed class ReceiverBlow(CharacterActions attacker, Creature creature, ISpellIngredient ingredient, bool miss)
    : InstantReceiver(attacker, creature, ingredient, miss)
{
    protected override string Reaction => "ACTION_RECEIVE_BLOW";
    protected override bool ShowsName => false;

    protected override bool Apply()
    {
        var damage = Ingredient.Amount * Creature.GetDamageVariationsFrom("poison") * Creature.getPoisonDamage(withTurns: true);
        // Poison damage is expected to be negative. The cap at 0 keeps a positive product from
        // healing: -120 stays -120, while 30 becomes 0. The poison must be removed only after it
        // has been read.
        Creature.changeLife(Ingredient, Math.Min(damage, 0), eLifeAddType.E_BY_POISON);
        Creature.Tint(AnimatorManager.eTint.E_HIT);
        Creature.removePoison();
        return true;
    }
}

/// <summary>The target was made ready when the effect was prepared.</summary>
public sealed class ReceiverRevive(CharacterActions attacker, Creature creature, ISpellIngredient ingredient) : InstantReceiver(attacker, creature, ingredient)
{
    public override void execute()
    {
        // A blocked revival ends silently, before the taunt and charm test can show its text.
        // Neither a miss nor immunity is looked at.
        if (!Creature.hasBlockRevive() && !CheckExecuteDefaultBehavior() && Apply()) Show();
    }

    protected override bool Apply()
    {
        Creature.revive(Ingredient.Amount, animation: true);
        return true;
    }
}

/// <summary>Brings the dead back in another form, for good.</summary>
public sealed class ReceiverZombieCall(CharacterActions attacker, Creature creature, ISpellIngredient ingredient)
    : InstantReceiver(attacker, creature, ingredient)
{
    public override void execute()
    {
        if (!CheckExecuteDefaultBehavior() && Apply()) Show();
    }

    protected override bool Apply()
    {
        // The form changes while the creature is still dead, and revive then plays the action
        // itself; Reaction stays empty, so Show adds only the name.
        Creature.changeForm(Ingredient.Animation, fromDead: true);
        Creature.revive(Ingredient.Amount, "ACTION_RECEIVE_ZOMBIE_CALL", animation: true);
        Creature.IsCreatureSummonedAfterStart = true;
        Creature.Summoner = Ingredient.TargetCharacter;
        return true;
    }
}

/// <summary>
/// Kills without going through changeLife. It has no ingredient, so it can't build on
/// InstantReceiver, and it skips the taunt and charm test.
/// </summary>
public sealed class ReceiverDeath(CharacterActions attacker, Creature creature) : IReceiver(attacker, creature)
{
    public override eFamily Family => eFamily.E_ATTACK;

    public override void execute()
    {
        if (Creature.Exists() && !Creature.IsDead) Creature.Fall();
    }
}

/// <summary>Drains the target for the caster, which bears what protects the target.</summary>
public sealed class ReceiverLifeStealInstant(CharacterActions attacker, Creature creature, ISpellIngredient ingredient, string action)
    : InstantReceiver(attacker, creature, ingredient)
{
    protected override string Reaction => action;

    protected override bool Apply()
    {
        if (Attacker is not Creature caster) return true;
        var before = Creature.Life;
        Drain(caster);
        var thief = Ingredient.TargetCharacter;
        // What was stolen is measured as the life really lost, so anything that lessened the drain
        // also lessens the gain. The receiver of the life is the ingredient's TargetCharacter,
        // which need not be the attacker.
        if (thief != null && !thief.IsDead) Feed(thief, before - Creature.Life);
        return true;
    }

    private void Drain(Creature caster)
    {
        var damage = Ingredient.Amount * FormFactor(caster);
        if (Ingredient is SpellIngredientCastPositiveLifeStealInstant) damage *= caster.getTotalAttack(Ingredient);
        if (Ingredient is SpellIngredientCastPositiveLifeStealInstantHP) damage *= caster.TotalLife;
        // Leaving before the shield is tested keeps an empty drain from using it up.
        if (damage <= 0) return;
        if (Creature.hasBufferShield())
        {
            Creature.useBufferShield();
            Creature.React("ACTION_USE_BUFFER_SHIELD");
            return;
        }
        Creature.changeLife(Ingredient, -damage, eLifeAddType.E_LIFE_STEAL_INSTANT, ignoreDefense: Ingredient.IgnoreDefense);
        Creature.Tint(AnimatorManager.eTint.E_HIT);
    }

    private void Feed(Creature thief, float stolen)
    {
        thief.onOwnAttackDealtDamage(stolen, Creature);
        if (stolen > 0 && Creature.tryGetReflectDamageAmount(out var reflected))
            Strike(thief, reflected * thief.GetDamageVariationsFrom("reflectDamage") * FormFactor(thief) * stolen, eLifeAddType.E_BY_REFLECT_DAMAGE);
        // Thorns count from the thief's own total life, not from what was stolen, so they strike
        // even when a shield stopped the drain: 0.1 of 1000 costs 100 with neutral modifiers.
        if (Creature.getThornMail() is { } thorns)
            Strike(thief, thorns.Amount * thief.GetDamageVariationsFrom("thornMail") * FormFactor(thief) * thief.TotalLife, eLifeAddType.E_BY_THORN_MAIL);
        // Both bonuses are added before multiplying: 200 stolen with 0.1 and 0.2 heals 260.
        thief.changeLife(
            Ingredient, stolen * (1 + thief.getIncreaseHealingEffectsValue() + thief.getTotalIncreaseHealingDealtStat(Ingredient)),
            eLifeAddType.E_BY_POISON, ignoreDefense: 1);
        thief.Tint(AnimatorManager.eTint.E_HEAL);
    }

    private float FormFactor(Creature caster) => 1 + caster.getFormValueOffensive() + Creature.getFormValueDefensive();

    private void Strike(Creature thief, float damage, eLifeAddType type)
    {
        if (damage <= 0) return;
        thief.changeLife(Ingredient, -damage, type);
        thief.Tint(AnimatorManager.eTint.E_HIT);
        __playAction(thief, "ACTION_RECEIVE_HIT");
    }
}
