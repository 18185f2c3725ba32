using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.eType;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Removes as many harmful effects as the amount says.</summary>
[Ingredient("clean", E_CLEAN, "TID_BATTLE_TEXT_CLEAN")]
public sealed class SpellIngredientCastPositiveClean : PositiveCast
{
    public override bool canUse(CharacterActions character) => AnyTarget(character, static target => target.hasDebuffs());
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastClean(Chosen, this, receivers);
}

/// <summary>Removes good and bad effects alike. Whoever looks for a way to clean finds this one too.</summary>
[Ingredient("resetAffectations", E_CLEAN, "TID_BATTLE_TEXT_RESET_AFFECTATIONS")]
public sealed class SpellIngredientCastPositiveResetAffectations : AffectationCast
{
    public override bool canUse(CharacterActions character) => AnyTarget(character, static target => target.hasDebuffs() || target.hasBuffs());
    protected override bool __configure(IngredientParameters given) => true;
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastResetAffectations(Chosen, this, receivers);
}

/// <summary>Removes as many good effects as the amount says, through a divine shield too.</summary>
[Ingredient("purge", E_PURGE, "TID_BATTLE_TEXT_PURGE")]
public sealed class SpellIngredientCastNegativePurge : AffectationCast
{
    public override bool canUse(CharacterActions character) => AnyTarget(character, static target => target.hasBuffs());
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastPurge(Chosen, this, receivers, hasBlind);
}

/// <summary>Moves good effects of the targets to the launcher.</summary>
[Ingredient("stealBuff", E_STEAL_BUFF, "TID_BATTLE_TEXT_STEAL_BUFF", NotForAvatar = true)]
public sealed class SpellIngredientCastNegativeStealBuff : AffectationCast
{
    public override bool canUse(CharacterActions character) => !character.IsAvatar && AnyTarget(character, static target => target.hasBuffs());
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastStealBuff(Chosen, this, receivers, hasBlind);
}

/// <summary>Moves harmful effects of the launcher to the targets.</summary>
[Ingredient("transferDebuff", E_TRANSFER_DEBUFF, "TID_BATTLE_TEXT_TRANSFER_DEBUFF", NotForAvatar = true)]
public sealed class SpellIngredientCastNegativeTransferDebuff : NegativeCast
{
    public override bool canUse(CharacterActions character) => character is Creature creature && creature.hasDebuffs();
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastTransferDebuff(Chosen, this, receivers, hasBlind);
}

/// <summary>Takes turns off a bomb. One that has none left explodes, as many times as hard as the amount says.</summary>
[Ingredient("bombReduction", E_BOMB_REDUCTION, "TID_BATTLE_TEXT_BOMB_REDUCTION")]
public sealed class SpellIngredientCastNegativeBombReduction : AffectationCast
{
    public override bool canUse(CharacterActions character) => AnyTarget(character, static target => target.hasBomb());
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastBombReduction(Chosen, this, receivers, hasBlind);
}

/// <summary>Sets a bomb off at once; the amount multiplies its damage.</summary>
[Ingredient("explode", E_EXPLODE)]
public sealed class SpellIngredientCastNegativeExplode : AffectationCast
{
    public override bool canUse(CharacterActions character) => AnyTarget(character, static target => target.hasBomb());
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastExplode(Chosen, this, receivers, hasBlind);
}

/// <summary>Sets an electric field off at once; the amount multiplies its damage.</summary>
[Ingredient("lightning", E_LIGHTNING)]
public sealed class SpellIngredientCastNegativeLightning : AffectationCast
{
    public override bool canUse(CharacterActions character) => AnyTarget(character, static target => target.hasIngredient(E_ELECTRIC_FIELD, true));
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastLightning(Chosen, this, receivers, hasBlind);
}

/// <summary>Poisons do a share of all the damage they have left, and are gone.</summary>
[Ingredient("blow", E_BLOW)]
public sealed class SpellIngredientCastNegativeBlow : AffectationCast
{
    public override bool canUse(CharacterActions character) => AnyTarget(character, static target => target.hasPoison());
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastBlow(Chosen, this, receivers, hasBlind);
}

/// <summary>The target casts its first spell on one of its own side.</summary>
[Ingredient("madness", E_MADNESS, "TID_BATTLE_TEXT_MADNESS")]
public sealed class SpellIngredientCastNegativeMadness : NegativeCast
{
    public override bool canUse(CharacterActions character) => AnyTarget(character, static target => target.hasBuffs());
    protected override bool __configure(IngredientParameters given) => true;
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastMadness(Chosen, this, receivers, hasBlind);
}

/// <summary>The launcher takes another form, whatever the targets are.</summary>
[Ingredient("changeForm", E_CHANGE_FORM, "TID_BATTLE_TEXT_CHANGE_FORM")]
public sealed class SpellIngredientCastPositiveChangeForm : PositiveCast
{
    public override bool canUse(CharacterActions character) => AnyTarget(character, static target => target.hasBomb());
    protected override bool __configure(IngredientParameters given) => TakeAnimation(given);
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastChangeForm(Chosen, this, receivers);
}
