using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.eType;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Attacks and instant life steals do no damage.</summary>
[Ingredient("avoidDamage", E_AVOID_DAMAGE, "TID_BATTLE_TEXT_AVOID_DMG", "ACTION_RECEIVE_AVOID")]
public sealed class SpellIngredientBuffPositiveAvoidDamage : BuffIngredient;

/// <summary>The holder keeps its last point of life.</summary>
[Ingredient("avoidDeath", E_AVOID_DEATH, "TID_BATTLE_TEXT_AVOID_DEATH", "ACTION_RECEIVE_AVOID")]
public sealed class SpellIngredientBuffPositiveAvoidDeath : BuffIngredient;

/// <summary>Nobody strikes the holder back.</summary>
[Ingredient("avoidCounterAttack", E_AVOID_COUNTER_ATTACK, "TID_BATTLE_TEXT_AVOID_COUNTER_ATTACK", "ACTION_RECEIVE_AVOID")]
public sealed class SpellIngredientBuffPositiveAvoidCounterAttack : BuffIngredient;

/// <summary>Nothing does damage.</summary>
[Ingredient("invincible", E_INVINCIBLE, "TID_BATTLE_TEXT_INVINCIBLE", "ACTION_RECEIVE_INVINCIBLE")]
public sealed class SpellIngredientBuffPositiveInvincible : BuffIngredient
{
    public override bool canUse(CharacterActions character) => true;
}

/// <summary>Life neither falls nor rises. Cast on friends and on foes, with a keyword for each.</summary>
public abstract class SpellIngredientBuffAvoidLifeChange : BuffIngredient;

[Ingredient("avoidLifeChangeAllies", E_AVOID_LIFE_CHANGE, "TID_BATTLE_TEXT_AVOID_LIFE_CHANGE", "ACTION_RECEIVE_AVOID")]
public sealed class SpellIngredientBuffPositiveAvoidLifeChangeAllies : SpellIngredientBuffAvoidLifeChange;

[Ingredient("avoidLifeChangeEnemies", E_AVOID_LIFE_CHANGE, "TID_BATTLE_TEXT_AVOID_LIFE_CHANGE", "ACTION_RECEIVE_AVOID")]
public sealed class SpellIngredientDebuffNegativeAvoidLifeChangeEnemies : SpellIngredientBuffAvoidLifeChange;

/// <summary>No harmful effect lands.</summary>
[Ingredient("immuneToAll", E_IMMUNE_TO_ALL, "TID_BATTLE_TEXT_IMMUNETOALL", "ACTION_RECEIVE_IMMUNE")]
public sealed class SpellIngredientBuffPositiveImmuneToAll : BuffIngredient
{
    protected override bool __configure(IngredientParameters given)
    {
        IsWillPassive = given["willPassive"] == "true";
        return TakeTurns(given);
    }
}

/// <summary>The listed effects don't land, be they good or bad.</summary>
[Ingredient("immuneToX", E_IMMUNE_TO_X, "TID_BATTLE_TEXT_IMMUNETOX", "ACTION_RECEIVE_IMMUNE_TO_X")]
public sealed class SpellIngredientBuffPositiveImmuneToX : BuffIngredient
{
    private string[] keywords = [];

    public override bool Covers(string keyword) => keywords.Contains(keyword);

    protected override bool __configure(IngredientParameters given)
    {
        Ingredients = given["ingredients"];
        keywords = Ingredients.Split('/');
        return TakeTurns(given) && Ingredients != "";
    }
}

/// <summary>The other side can't choose the holder as a target.</summary>
[Ingredient("invisible", E_INVISIBILITY, "TID_BATTLE_TEXT_INVISIBLE", "ACTION_RECEIVE_INVISIBLE")]
public sealed class SpellIngredientBuffPositiveInvisibility : BuffIngredient;

/// <summary>The amount is the chance, in each turn, that attacks and harmful effects miss.</summary>
[Ingredient("dodge", E_DODGE, "TID_BATTLE_TEXT_DODGE", "ACTION_RECEIVE_DODGE")]
public sealed class SpellIngredientBuffPositiveDodge : BuffIngredient
{
    protected override bool __configure(IngredientParameters given) => TakeTurns(given) && TakeAmount(given);
}

/// <summary>Nobody dodges the holder.</summary>
[Ingredient("blockDodge", E_BLOCK_DODGE, "TID_BATTLE_TEXT_BLOCK_DODGE", "ACTION_RECEIVE_BLOCK")]
public sealed class SpellIngredientBuffPositiveBlockDodge : BuffIngredient;

/// <summary>The amount is the chance that a harmful effect lands on who sent it.</summary>
[Ingredient("mirror", E_MIRROR, "TID_BATTLE_TEXT_MIRROR", "ACTION_RECEIVE_MIRROR")]
public sealed class SpellIngredientBuffPositiveMirror : BuffIngredient
{
    protected override bool __configure(IngredientParameters given) => TakeAmount(given) && TakeTurns(given);
}
