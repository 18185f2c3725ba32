using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.eType;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Gives life: an amount, a share of a stat, or both.</summary>
[Ingredient("heal", E_HEAL, "TID_BATTLE_TEXT_HEAL")]
public sealed class SpellIngredientCastPositiveHeal : PositiveCast
{
    private StatShare share;

    public override bool canUse(CharacterActions character) => AnyTarget(character, static target => target.Life < target.TotalLife);

    protected override bool __configure(IngredientParameters given)
    {
        TakeAmount(given);
        return (!TakePercentage(given) || StatShare.TryRead(given, out share)) && (Amount != 0 || Percentage != 0);
    }

    public override void UpdateValues(CharacterActions launcher, Creature target)
    {
        Amount += share.Of(launcher, target) * Percentage;
        GrowWithHealer(launcher);
    }

    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastHeal(Chosen, this, receivers);
}

/// <summary>Brings the dead back with an amount of life, a share of their own, or both.</summary>
[Ingredient("revive", E_REVIVE, "TID_BATTLE_TEXT_REVIVE")]
public sealed class SpellIngredientCastPositiveRevive : PositiveCast
{
    public override bool canUse(CharacterActions character) => AnyTarget(character, static target => target.IsDead && !target.hasBlockRevive());

    protected override bool __configure(IngredientParameters given) => TakeAmountOrPercentage(given);
    public override void UpdateValues(CharacterActions launcher, Creature target) => GrowWithHealer(launcher);
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastRevive(Chosen, this, receivers);
}

/// <summary>Raises the dead in another form, under the launcher's command.</summary>
[Ingredient("zombieCall", E_ZOMBIE_CALL, "TID_BATTLE_TEXT_ZOMBIE_CALL")]
public sealed class SpellIngredientCastPositiveZombieCall : PositiveCast
{
    public override bool canUse(CharacterActions character) => AnyTarget(character, static target => target.IsDead);

    protected override bool __configure(IngredientParameters given) => TakeAnimation(given) && TakePercentage(given);

    public override void UpdateValues(CharacterActions launcher, Creature target)
    {
        GrowWithHealer(launcher);
        TargetCharacter = launcher as Creature;
    }

    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastZombieCall(Chosen, this, receivers);
}

/// <summary>The target gives up a share of its life, but not below the second amount.</summary>
[Ingredient("sacrifice", E_SACRIFICE, "TID_BATTLE_TEXT_SACRIFICE", NotForAvatar = true)]
public sealed class SpellIngredientCastPositiveSacrifice : PositiveCast
{
    protected override bool __configure(IngredientParameters given)
    {
        TakeSecAmount(given);
        return TakeAmount(given);
    }

    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastSacrifice(Chosen, this, receivers);
}

/// <summary>Strikes and gives the launcher the life that was lost.</summary>
public abstract class InstantLifeSteal : CastIngredient
{
    public override eFamily Family => eFamily.E_INSTANT;

    protected override bool __configure(IngredientParameters given)
    {
        if (given.Has("ignoreDef")) IgnoreDefense = given.Number("ignoreDef");
        return TakeAmount(given);
    }

    public override void UpdateValues(CharacterActions launcher, Creature target) => TargetCharacter = launcher as Creature;
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastLifeStealInstant(Chosen, this, Reaction, receivers);
}

/// <summary>As strong as the launcher's attack.</summary>
[Ingredient("lifeStealInstant", E_LIFE_STEAL_INSTANT, reaction: "ACTION_RECEIVE_LIFE_STEAL_INSTANT", NotForAvatar = true)]
public sealed class SpellIngredientCastPositiveLifeStealInstant : InstantLifeSteal;

/// <summary>As strong as the launcher's total life.</summary>
[Ingredient("lifeStealInstantHP", E_LIFE_STEAL_INSTANT_HP, reaction: "ACTION_RECEIVE_LIFE_STEAL_INSTANT_HP", NotForAvatar = true)]
public sealed class SpellIngredientCastPositiveLifeStealInstantHP : InstantLifeSteal;

/// <summary>Sets life to a share of the total life.</summary>
[Ingredient("resetHP", E_RESET_HP, "TID_BATTLE_TEXT_RESET_HP")]
public sealed class SpellIngredientCastPositiveResetHP : PositiveCast
{
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastMatchHP(Chosen, this, receivers);
}

[Ingredient("matchHP", E_MATCH_HP, "TID_BATTLE_TEXT_MATCH_HP")]
public sealed class SpellIngredientCastNegativeMatchHP : PositiveCast
{
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastMatchHP(Chosen, this, receivers);
}

[Ingredient("matchHPEnemy", E_MATCH_HP, "TID_BATTLE_TEXT_MATCH_HP")]
public sealed class SpellIngredientCastNegativeMatchHPEnemy : NegativeCast
{
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastMatchHP(Chosen, this, receivers);
}

/// <summary>Raises everybody to the best share of life among launcher and targets.</summary>
[Ingredient("duplicateHP", E_DUPLICATE_HP, "TID_BATTLE_TEXT_DUPLCIATE_HP")]
public sealed class SpellIngredientCastPositiveDuplicateHP : PositiveCast
{
    protected override bool __configure(IngredientParameters given) => true;
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastDuplicateHP(Chosen, this, receivers);
}

/// <summary>Launcher and target swap their shares of life.</summary>
[Ingredient("exchangeHP", E_EXCHANGE_HP_ENEMY, "TID_BATTLE_TEXT_EXCHANGE_HP")]
public sealed class SpellIngredientCastNegativeExchangeHP : NegativeCast
{
    protected override bool __configure(IngredientParameters given) => true;
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastExchangeHP(Chosen, this, receivers);
}

/// <summary>Brings launcher and targets to their average share of life.</summary>
public abstract class ISpellIngredientCastBalanceHP : CastIngredient
{
    protected override bool __configure(IngredientParameters given) => true;
    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) => Launcher.prepareCastBalanceHP(Chosen, this, receivers);
}

[Ingredient("balanceHPAllies", E_BALANCE_HP_ALLIES, "TID_BATTLE_TEXT_BALANCE_HP")]
public sealed class SpellIngredientCastPositiveBalanceHPAllies : ISpellIngredientCastBalanceHP
{
    public override eFamily Family => eFamily.E_CAST_POSITIVE;
}

[Ingredient("balanceHPEnemy", E_BALANCE_HP_ENEMIES, "TID_BATTLE_TEXT_BALANCE_HP")]
public sealed class SpellIngredientCastNegativeBalanceHPEnemies : ISpellIngredientCastBalanceHP
{
    public override eFamily Family => eFamily.E_CAST_NEGATIVE;
}
