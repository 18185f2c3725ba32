using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.eType;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Makes the target's spells ready.</summary>
[Ingredient("resetCooldown", E_RESET_COOLDOWN, "TID_BATTLE_TEXT_RESET_CD")]
public sealed class SpellIngredientCastPositiveResetCooldown : PositiveCast
{
    protected override bool __configure(IngredientParameters given) => true;
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastResetCooldown(Chosen, this, receivers);
}

[Ingredient("decreaseCooldown", E_DECREASE_COOLDOWN, "TID_BATTLE_TEXT_DECREASE_CD")]
public sealed class SpellIngredientCastPositiveDecreaseCooldown : PositiveCast
{
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) =>
        Launcher.prepareCastDecreaseCooldown(Chosen, this, receivers, (int)Amount);
}

/// <summary>Never beyond a spell's full cooldown, unless told to overflow.</summary>
[Ingredient("increaseCooldown", E_INCREASE_COOLDOWN, "TID_BATTLE_TEXT_INCREASE_CD")]
public sealed class SpellIngredientCastNegativeIncreaseCooldown : NegativeCast
{
    private bool overflow;

    protected override bool __configure(IngredientParameters given)
    {
        overflow = given.Has("overflow") && bool.Parse(given["overflow"]);
        return TakeAmount(given);
    }

    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) =>
        Launcher.prepareCastIncreaseCooldown(Chosen, this, receivers, (int)Amount, hasBlind, overflow);
}

/// <summary>Starts all cooldowns of the target.</summary>
[Ingredient("activateCooldown", E_ACTIVATE_COOLDOWN, "TID_BATTLE_TEXT_ACTIVATE_CD")]
public sealed class SpellIngredientCastNegativeActivateCooldown : NegativeCast
{
    protected override bool __configure(IngredientParameters given) => true;
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastActivateCooldown(Chosen, this, receivers, hasBlind);
}

/// <summary>Adds turns to some effects of the target; the second amount says to how many.</summary>
public abstract class DurationCast : CastIngredient
{
    private const int AllEffects = 8;

    protected override bool __configure(IngredientParameters given)
    {
        if (!TakeSecAmount(given)) SecAmount = AllEffects;
        return TakeAmount(given);
    }
}

[Ingredient("increaseBuffDuration", E_INCREASE_BUFF_DURATION, "TID_BATTLE_TEXT_INCREASE_BUFF_DURATION")]
public sealed class SpellIngredientCastPositiveIncreaseBuffDuration : DurationCast
{
    public override eFamily Family => eFamily.E_BUFF_AFFECTATION_POSITIVE;

    public override bool canUse(CharacterActions character) => AnyTarget(character, static target => target.hasBuffs());
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastIncreaseBuffDuration(Chosen, this, receivers);
}

[Ingredient("increaseDebuffDuration", E_INCREASE_DEBUFF_DURATION, "TID_BATTLE_TEXT_INCREASE_DEBUFF_DURATION")]
public sealed class SpellIngredientCastNegativeIncreaseDebuffDuration : DurationCast
{
    public override eFamily Family => eFamily.E_BUFF_AFFECTATION_NEGATIVE;

    public override bool canUse(CharacterActions character) => AnyTarget(character, static target => target.hasDebuffs());

    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) =>
        Launcher.prepareCastIncreaseDebuffDuration(Chosen, this, receivers, hasBlind);
}

/// <summary>An amount of 1 is a full turn bar.</summary>
[Ingredient("fillBar", E_FILL_BAR, "TID_BATTLE_TEXT_FILLBAR")]
public sealed class SpellIngredientCastPositiveFillBar : PositiveCast
{
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastFillBar(Chosen, false, this, receivers, hasBlind);
}

[Ingredient("unfillBar", E_UNFILL_BAR, "TID_BATTLE_TEXT_UNFILLBAR")]
public sealed class SpellIngredientCastNegativeUnfillBar : NegativeCast
{
    protected override bool __configure(IngredientParameters given)
    {
        if (!TakeAmount(given)) return false;
        Amount = -Amount;
        return true;
    }

    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastFillBar(Chosen, true, this, receivers, hasBlind);
}

/// <summary>The launcher gains what the target loses.</summary>
[Ingredient("stealBar", E_STEAL_BAR, "TID_BATTLE_TEXT_STEALBAR", NotForAvatar = true)]
public sealed class SpellIngredientCastNegativeStealBar : NegativeCast
{
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastStealBar(Chosen, this, receivers, hasBlind);
}

/// <summary>An extra turn at once.</summary>
[Ingredient("return", E_RETURN, "TID_BATTLE_TEXT_RETURN")]
public sealed class SpellIngredientCastPositiveReturn : PositiveCast
{
    protected override bool __configure(IngredientParameters given) => true;
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastReturn(Chosen, this, receivers);
}
