using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.eType;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Heals a share of its holder's life at the end of each of its turns.</summary>
[Ingredient("regen", E_REGEN, "TID_BATTLE_TEXT_REGEN", "ACTION_RECEIVE_REGEN")]
public sealed class SpellIngredientBuffPositiveRegen : BuffIngredient
{
    protected override bool __configure(IngredientParameters given) => TakeAmount(given) && TakeTurns(given);

    public override void UpdateValues(CharacterActions launcher, Creature target) => GrowWithHealer(launcher);
}

/// <summary>Its holder gains more from every heal.</summary>
[Ingredient("increaseHealingEffects", E_INCREASE_HEALING_EFFECTS, "TID_BATTLE_TEXT_INCREASE_HEALING_EFFECT", "ACTION_RECEIVE_INCREASE_HEALING_EFFECTS")]
public sealed class SpellIngredientBuffPositiveIncreaseHealingEffects : BuffIngredient
{
    protected override bool __configure(IngredientParameters given) => TakeAmount(given) && TakeTurns(given);
}
