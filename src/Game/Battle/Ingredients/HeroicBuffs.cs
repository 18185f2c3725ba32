using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.eType;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Raises attack, critical damage and accuracy by the game's own figures.</summary>
[Ingredient("heroism", E_HEROISM, "TID_BATTLE_TEXT_HEROISM", "ACTION_RECEIVE_HEROISM")]
public sealed class SpellIngredientBuffPositiveHeroism : BuffIngredient
{
    public override bool CanDurationIncrease => false;

    public static SpellIngredientBuffPositiveHeroism create(int turns) => new() { Target = TIngredient.eTarget.E_TARGET_ALLY, Turns = turns };
}

/// <summary>Does nothing until its last turn, which makes its holder a hero.</summary>
[Ingredient("divinity", E_DIVINITY, "TID_BATTLE_TEXT_DIVINITY")]
public sealed class SpellIngredientBuffPositiveDivinity : BuffIngredient
{
    public override eKeepLatestLogic KeepOnlyLatest => eKeepLatestLogic.SHORTEST_DURATION;
    public override bool CanDurationIncrease => false;

    protected override bool __configure(IngredientParameters given) => TakeTurns(given) && TakeSecTurns(given);
}

/// <summary>Hits as hard as the best element counter.</summary>
[Ingredient("elementalAttack", E_ELEMENTAL_ATTACK, "TID_BATTLE_TEXT_ELEMENTAL_ATTACK", "ACTION_RECEIVE_ATTACK_ELEMENTAL")]
public sealed class SpellIngredientBuffPositiveElementalAttack : BuffIngredient;

/// <summary>Is hit as softly as by the worst element counter.</summary>
[Ingredient("elementalDefense", E_ELEMENTAL_DEFENSE, "TID_BATTLE_TEXT_ELEMENTAL_DEFENSE", "ACTION_RECEIVE_DEFENSE_ELEMENTAL")]
public sealed class SpellIngredientBuffPositiveElementalDefense : BuffIngredient;
