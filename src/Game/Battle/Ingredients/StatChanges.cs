using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.eType;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Changes one stat of its holder by an amount, a share of the stat, or both.</summary>
public abstract class StatBuff : BuffIngredient
{
    protected override bool __configure(IngredientParameters given) => TakeTurns(given) && TakeChange(given);

    protected virtual bool TakeChange(IngredientParameters given) => TakeAmountOrPercentage(given);

    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) =>
        QueueBySign(receivers, hasBlind, "ACTION_RECEIVE_STAT_DEBUFF", "ACTION_RECEIVE_STAT_BUFF");
}

/// <summary>Stores its values negated, so that an increase and a decrease of one stat add up.</summary>
public abstract class StatDebuff : DebuffIngredient
{
    protected override bool __configure(IngredientParameters given)
    {
        if (!TakeTurns(given) || !TakeChange(given)) return false;
        (Amount, Percentage) = (-Amount, -Percentage);
        return true;
    }

    protected virtual bool TakeChange(IngredientParameters given) => TakeAmountOrPercentage(given);

    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) =>
        QueueBySign(receivers, hasBlind, "ACTION_RECEIVE_STAT_DEBUFF", "ACTION_RECEIVE_STAT_BUFF");
}

[Ingredient("increaseAttack", E_INCREASE_ATTACK, "TID_BATTLE_TEXT_INCREASE_ATK")]
public sealed class SpellIngredientBuffPositiveIncreaseAttack : StatBuff;

[Ingredient("increaseDefense", E_INCREASE_DEFENSE, "TID_BATTLE_TEXT_INCREASE_DEF")]
public sealed class SpellIngredientBuffPositiveIncreaseDefense : StatBuff;

[Ingredient("increaseSpeed", E_INCREASE_SPEED, "TID_BATTLE_TEXT_INCREASE_SPD")]
public sealed class SpellIngredientBuffPositiveIncreaseSpeed : StatBuff;

[Ingredient("increaseCriticalChance", E_INCREASE_CRITICAL_CHANCE, "TID_BATTLE_TEXT_INCREASE_CRITCHANCE")]
public sealed class SpellIngredientBuffPositiveIncreaseCriticalChance : StatBuff
{
    /// <summary>A chance has no share of itself.</summary>
    protected override bool TakeChange(IngredientParameters given) => TakeAmount(given);
}

[Ingredient("increaseCriticalDamage", E_INCREASE_CRITICAL_DAMAGE, "TID_BATTLE_TEXT_INCREASE_CRITDMG")]
public sealed class SpellIngredientBuffPositiveIncreaseCriticalDamage : StatBuff;

[Ingredient("increaseAccuracy", E_INCREASE_ACCURACY, "TID_BATTLE_TEXT_INCREASE_ACC")]
public sealed class SpellIngredientBuffPositiveIncreaseAccuracy : StatBuff;

[Ingredient("increaseResistance", E_INCREASE_RESISTANCE, "TID_BATTLE_TEXT_INCREASE_RES")]
public sealed class SpellIngredientBuffPositiveIncreaseResistance : StatBuff;

[Ingredient("decreaseAttack", E_DECREASE_ATTACK, "TID_BATTLE_TEXT_DECREASE_ATK")]
public sealed class SpellIngredientDebuffNegativeDecreaseAttack : StatDebuff;

[Ingredient("decreaseDefense", E_DECREASE_DEFENSE, "TID_BATTLE_TEXT_DECREASE_DEF")]
public sealed class SpellIngredientDebuffNegativeDecreaseDefense : StatDebuff;

[Ingredient("decreaseSpeed", E_DECREASE_SPEED, "TID_BATTLE_TEXT_DECREASE_SPD")]
public sealed class SpellIngredientDebuffNegativeDecreaseSpeed : StatDebuff;

[Ingredient("decreaseCriticalChance", E_DECREASE_CRITICAL_CHANCE, "TID_BATTLE_TEXT_DECREASE_CRITCHANCE")]
public sealed class SpellIngredientDebuffNegativeDecreaseCriticalChance : StatDebuff
{
    public override bool canUse(CharacterActions character) => CanTakeBuffs(character) && base.canUse(character);
    protected override bool TakeChange(IngredientParameters given) => TakeAmount(given);
}

[Ingredient("decreaseCriticalDamage", E_DECREASE_CRITICAL_DAMAGE, "TID_BATTLE_TEXT_DECREASE_CRITDMG")]
public sealed class SpellIngredientDebuffNegativeDecreaseCriticalDamage : StatDebuff
{
    public override bool canUse(CharacterActions character) => CanTakeBuffs(character) && base.canUse(character);
}

[Ingredient("decreaseAccuracy", E_DECREASE_ACCURACY, "TID_BATTLE_TEXT_DECREASE_ACC")]
public sealed class SpellIngredientDebuffNegativeDecreaseAccuracy : StatDebuff;

[Ingredient("decreaseResistance", E_DECREASE_RESISTANCE, "TID_BATTLE_TEXT_DECREASE_RES")]
public sealed class SpellIngredientDebuffNegativeDecreaseResistance : StatDebuff;

/// <summary>A lower chance helps, so the shown arrow points down.</summary>
[Ingredient("decreaseChanceReceiveCritical", E_DECREASE_CHANCE_RECEIVE_CRITICAL, "TID_BATTLE_TEXT_DECREASECHANCERECEIVECRIT")]
public sealed class SpellIngredientBuffPositiveDecreaseChanceReceiveCritical : StatBuff
{
    protected override bool TakeChange(IngredientParameters given) => TakeAmount(given) && Amount != 0;

    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) =>
        QueueBySign(receivers, hasBlind, "ACTION_RECEIVE_STAT_BUFF", "ACTION_RECEIVE_STAT_DEBUFF");
}

/// <summary>A higher chance harms, so the shown arrow points up.</summary>
[Ingredient("increaseChanceReceiveCritical", E_INCREASE_CHANCE_RECEIVE_CRITICAL, "TID_BATTLE_TEXT_INCREASECHANCERECEIVECRIT")]
public sealed class SpellIngredientDebuffNegativeIncreaseChanceReceiveCritical : StatDebuff
{
    public override bool canUse(CharacterActions character) => CanTakeBuffs(character);
    protected override bool TakeChange(IngredientParameters given) => TakeAmount(given) && Amount != 0;

    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) =>
        QueueBySign(receivers, hasBlind, "ACTION_RECEIVE_STAT_BUFF", "ACTION_RECEIVE_STAT_DEBUFF");
}

/// <summary>Raises the attack by a share that grows with each turn of the holder.</summary>
[Ingredient("increaseAttackIncremental", E_INCREASE_ATTACK_INCREMENTAL,
    "TID_BATTLE_TEXT_INCREASE_ATTACK_INCREMENTAL", "ACTION_RECEIVE_ATTACK_INCREMENTAL_BUFF")]
public sealed class SpellIngredientBuffPositiveIncreaseAttackIncremental : BuffIngredient
{
    public int TurnsActive { get; set; }

    public override bool OnlyIfNew => true;

    /// <summary>What it begins with grows with the steps of an amount, too.</summary>
    protected override bool __configure(IngredientParameters given)
    {
        if (!TakePercentage(given) || !TakeSecAmount(given) || !TakeTurns(given)) return false;
        Percentage += given.Raise(Spells.ISpellIngredientSkillUp.eType.E_AMOUNT);
        return true;
    }
}
