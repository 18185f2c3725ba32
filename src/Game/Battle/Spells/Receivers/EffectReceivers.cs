/*
 * Carries out single effects on a target when their hit lands: taking away, moving or prolonging
 * buffs and debuffs, changing form, and setting off bombs and lightning. Most derive from
 * InstantReceiver and put their work into Apply, with Reaction, ShowsName and StopsAtImmunity as
 * settings. ReceiverResisted and ReceiverDivineShielded derive from IReceiver directly and stand
 * in for an effect that was stopped. ReceiverBombReduction can start a ReceiverExplode by itself.
 */
namespace Stonewake.Game.Battle.Spells;

public sealed class ReceiverClean(CharacterActions attacker, Creature creature, ISpellIngredient ingredient) : InstantReceiver(attacker, creature, ingredient)
{
    protected override string Reaction => "ACTION_RECEIVE_CLEAN";

    protected override bool Apply()
    {
        // The amount of the effect limits how many debuffs go, whereas ReceiverResetAffectations
        // passes EffectList.MaxTimed.
        Creature.removeNegativeModifiers(WholeAmount, "");
        Creature.removeAllParticleSpells();
        return true;
    }
}

/// <summary>Takes buffs away; all of them when something other than a purge brings it.</summary>
public sealed class ReceiverPurge(CharacterActions attacker, Creature creature, ISpellIngredient ingredient, bool miss)
    : InstantReceiver(attacker, creature, ingredient, miss)
{
    protected override string Reaction => "ACTION_RECEIVE_PURGE";

    protected override bool Apply()
    {
        // The type of the ingredient decides, because other effects bring this receiver too and
        // their amount doesn't count buffs.
        Creature.removePositiveModifiers(Ingredient is SpellIngredientCastNegativePurge ? WholeAmount : EffectList.MaxTimed);
        Creature.removeAllParticleSpells();
        return true;
    }
}

public sealed class ReceiverResetAffectations(CharacterActions attacker, Creature creature, ISpellIngredient ingredient)
    : InstantReceiver(attacker, creature, ingredient)
{
    protected override string Reaction => "ACTION_RECEIVE_CLEAN";

    protected override bool Apply()
    {
        // Both kinds go, helpful and harmful, so the target can lose by this as well as gain.
        Creature.removeNegativeModifiers(EffectList.MaxTimed, "");
        Creature.removePositiveModifiers(EffectList.MaxTimed);
        Creature.removeAllParticleSpells();
        return true;
    }
}

public sealed class ReceiverIncreaseBuffDuration(CharacterActions attacker, Creature creature, ISpellIngredient ingredient)
    : InstantReceiver(attacker, creature, ingredient)
{
    protected override string Reaction => "ACTION_RECEIVE_INCREASE_BUFF_DURATION";

    protected override bool Apply()
    {
        // Two numbers of the effect are used: the whole amount first, then SecAmount, whose
        // fraction the cast cuts off, so 2.9 counts as 2.
        Creature.increaseBuffDuration(WholeAmount, (int)Ingredient.SecAmount);
        return true;
    }
}

public sealed class ReceiverIncreaseDebuffDuration(CharacterActions attacker, Creature creature, ISpellIngredient ingredient, bool miss)
    : InstantReceiver(attacker, creature, ingredient, miss)
{
    protected override string Reaction => "ACTION_RECEIVE_INCREASE_DEBUFF_DURATION";

    protected override bool Apply()
    {
        Creature.increaseDebuffDuration(WholeAmount, (int)Ingredient.SecAmount);
        return true;
    }
}

/// <summary>Buffs move from the target to the caster.</summary>
public sealed class ReceiverStealBuff(CharacterActions attacker, Creature creature, ISpellIngredient ingredient, bool miss)
    : InstantReceiver(attacker, creature, ingredient, miss)
{
    protected override string Reaction => "ACTION_RECEIVE_STEAL_BUFF";

    protected override bool Apply()
    {
        // Stops at the amount or when the target has no buffs left, whichever comes first: with an
        // amount of 3 and two buffs, two are moved. A caster that is not a Creature is passed on
        // as null.
        for (var left = WholeAmount; left > 0 && Creature.hasBuffs(); left--) Creature.transferBuffTo(Attacker as Creature);
        return true;
    }
}

/// <summary>Debuffs move from the caster to the target.</summary>
public sealed class ReceiverTransferDebuff(CharacterActions attacker, Creature creature, ISpellIngredient ingredient, bool miss)
    : InstantReceiver(attacker, creature, ingredient, miss)
{
    protected override string Reaction => "ACTION_RECEIVE_TRANSFER_DEBUFF";
    protected override bool StopsAtImmunity => true;

    protected override bool Apply()
    {
        // The mirror image of ReceiverStealBuff: here the caster is the one that runs out. A
        // caster that is not a Creature has nothing to give, so nothing moves, yet Apply still
        // returns true.
        for (var left = WholeAmount; left > 0 && Attacker is Creature giver && giver.hasDebuffs(); left--) giver.transferDebuffTo(Creature);
        return true;
    }
}

public sealed class ReceiverChangeForm(CharacterActions attacker, Creature creature, ISpellIngredient ingredient)
    : InstantReceiver(attacker, creature, ingredient)
{
    protected override bool ShowsName => false;

    protected override bool Apply()
    {
        Creature.changeForm(Ingredient.Animation, fromDead: false);
        // Played by hand after the change of form, as this class sets no Reaction of its own.
        Creature.playAction(null, "ACTION_RECEIVE_POLYMORPH", false, 1, 0);
        return true;
    }
}

/// <summary>Brings the target's bomb closer to its end.</summary>
public sealed class ReceiverBombReduction(CharacterActions attacker, Creature creature, ISpellIngredient ingredient, bool miss)
    : InstantReceiver(attacker, creature, ingredient, miss)
{
    protected override string Reaction => "ACTION_RECEIVE_BOMB_REDUCTION";

    protected override bool Apply()
    {
        // Without a bomb there is nothing to shorten, and the target gets neither tint nor text.
        if (!Creature.hasBomb()) return false;
        Creature.Tint(AnimatorManager.eTint.E_HIT);
        var left = Creature.reduceBombTurns(WholeAmount);
        // Called here and not left to the base class, so that the reduction is shown before a
        // possible explosion. That is why Apply returns false even when it worked.
        Show();
        // A bomb with 2 turns left and an amount of 2 comes to 0 and goes off at once. The
        // explosion keeps the caster, the effect and the miss flag of this receiver.
        if (left == 0) new ReceiverExplode(Attacker!, Creature, Ingredient, mMiss).execute();
        return false;
    }
}

public sealed class ReceiverExplode(CharacterActions attacker, Creature creature, ISpellIngredient ingredient, bool miss)
    : InstantReceiver(attacker, creature, ingredient, miss)
{
    protected override bool ShowsName => false;

    protected override bool Apply()
    {
        // The first argument is null because no new bomb is brought; AttackAnswers does the
        // reverse and passes its bomb first. The effect that sets it off comes second.
        Creature.ExecuteBomb(null, Ingredient, ownTurn: false);
        return true;
    }
}

public sealed class ReceiverLightning(CharacterActions attacker, Creature creature, ISpellIngredient ingredient, bool miss)
    : InstantReceiver(attacker, creature, ingredient, miss)
{
    protected override bool ShowsName => false;

    protected override bool Apply()
    {
        // Like ReceiverExplode, passes null first and the triggering effect second.
        Creature.ExecuteElectricField(null, Ingredient, recursive: true);
        return true;
    }
}

/// <summary>In place of an effect that the target resists.</summary>
public sealed class ReceiverResisted(CharacterActions? attacker, Creature creature) : IReceiver(attacker, creature)
{
    public override void execute()
    {
        // An earlier hit may have killed the target before this one lands; the dead show no text
        // and send no messages.
        if (Creature.IsDead) return;
        Creature.generateResistedText();
        // The text above needs no scene, but the messages do.
        if (Scene.Current is not { } scene) return;
        // The target stands on both sides of the message, since the caster may be null here.
        scene.AddBattleMessage(Spell.eLaunchCondition.SELF_RESISTED_DEBUFF, Creature, Creature);
        scene.AddBattleMessagesToTeams(Spell.eLaunchCondition.ALLY_RESISTED_DEBUFF, Spell.eLaunchCondition.ENEMY_RESISTED_DEBUFF, Creature);
    }
}

/// <summary>In place of an effect that a divine shield stops.</summary>
public sealed class ReceiverDivineShielded(CharacterActions? attacker, Creature creature) : IReceiver(attacker, creature)
{
    public override void execute()
    {
        if (Creature.IsDead) return;
        // Uses the shield up even though no effect comes through. AttackAnswers runs this directly
        // for its own effects, with the struck unit as the attacker.
        Creature.useDivineShield();
        Creature.generateShieldedText();
    }
}
