namespace Stonewake.Game.Battle.Ingredients;

/// <summary>An effect that stays on its holder for some of the holder's turns.
/// A unit queues all of them alike, by their <see cref="ISpellIngredient.Reaction"/>: none needs a preparation of its own.</summary>
public abstract class LastingIngredient : CastIngredient
{
    public override eUpdateType UpdateType => eUpdateType.E_TURNS;
    public override eKeepLatestLogic KeepOnlyLatest => eKeepLatestLogic.LONGER_DURATION;

    protected override bool __configure(IngredientParameters given) => TakeTurns(given);

    protected static bool CanTakeBuffs(CharacterActions character) => character is not Creature creature || !creature.hasBlockBuff();

    /// <summary>For effects whose values, not their class, tell whether they help or harm.</summary>
    protected void QueueBySign(ReceiverQueue receivers, bool hasBlind, string whenNegative, string otherwise)
    {
        if (isNegative)
            Launcher.prepareCastGenericDebuff(Chosen, this, receivers, whenNegative, hasBlind, needsTargetCharacter: false, cleanPreviousActions: false);
        else Launcher.prepareCastGenericBuff(Chosen, this, receivers, otherwise);
    }
}

/// <summary>A lasting effect that helps its holder.</summary>
public abstract class BuffIngredient : LastingIngredient
{
    public override eFamily Family => eFamily.E_BUFF_POSITIVE;

    public override bool canUse(CharacterActions character) => CanTakeBuffs(character);

    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) =>
        Launcher.prepareCastGenericBuff(Chosen, this, receivers, Reaction);
}

/// <summary>A lasting effect that harms its holder. It can be resisted, and it can miss.</summary>
public abstract class DebuffIngredient : LastingIngredient
{
    public override eFamily Family => eFamily.E_BUFF_NEGATIVE;

    /// <summary>The holder must know who cast it.</summary>
    protected virtual bool NeedsCaster => false;

    /// <summary>Whatever the holder is playing ends.</summary>
    protected virtual bool StopsActions => false;

    public override bool canUse(CharacterActions character) => AnyTarget(character, static target => !target.hasImmune());

    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) =>
        Launcher.prepareCastGenericDebuff(Chosen, this, receivers, Reaction, hasBlind, NeedsCaster, StopsActions);
}
