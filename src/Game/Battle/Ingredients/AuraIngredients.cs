using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.eType;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Its creature acts before the others. The probability switches it on and off during the battle.</summary>
[Ingredient("attackFirst", E_ATTACK_FIRST, "TID_BATTLE_TEXT_ATTACK_FIRST")]
public sealed class SpellIngredientBuffPositiveAttackFirst : SilentIngredient
{
    public override eFamily Family => eFamily.E_SPECIAL;
    public override eKeepLatestLogic KeepOnlyLatest => eKeepLatestLogic.LONGER_DURATION;

    public override bool canUse(CharacterActions character) => !character.IsAvatar;

    protected override bool __configure(IngredientParameters given)
    {
        Amount = 1;
        return true;
    }
}

/// <summary>Changes the maximum life for a wave.</summary>
public abstract class MaxLifeIngredient : SilentIngredient
{
    public override eUpdateType UpdateType => eUpdateType.E_TURNS;
    public override eKeepLatestLogic KeepOnlyLatest => eKeepLatestLogic.LONGER_DURATION;
    public override bool NeedsIcon => false;

    protected override bool __configure(IngredientParameters given) => TakePercentage(given);
}

[Ingredient("increaseHP", E_INCREASE_MAX_HP)]
public sealed class SpellIngredientBuffPositiveIncreaseMaxHP : MaxLifeIngredient
{
    public override eFamily Family => eFamily.E_BUFF_POSITIVE;
}

[Ingredient("decreaseHP", E_DECREASE_MAX_HP)]
public sealed class SpellIngredientDebuffNegativeDecreaseMaxHP : MaxLifeIngredient
{
    public override eFamily Family => eFamily.E_BUFF_NEGATIVE;

    protected override bool __configure(IngredientParameters given)
    {
        if (!base.__configure(given)) return false;
        Percentage = -Percentage;
        return true;
    }
}

/// <summary>The amount is the chance, at the start of a wave, that the other side's auras are gone.</summary>
[Ingredient("removeEnemyAuras", E_REMOVE_ENEMY_AURAS)]
public sealed class SpellIngredientSpecialRemoveEnemyAuras : SilentIngredient
{
    public override eFamily Family => eFamily.E_SPECIAL;
    public override eKeepLatestLogic KeepOnlyLatest => eKeepLatestLogic.LONGER_DURATION;

    public override bool canUse(CharacterActions character) => !character.IsAvatar;
    protected override bool __configure(IngredientParameters given) => TakeAmount(given);
}
