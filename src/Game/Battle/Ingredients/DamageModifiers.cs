using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.eType;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Changes the damage between its holder and creatures with certain tags. It works only as a permanent effect or from an aura.</summary>
public abstract class DamageByTags : SilentIngredient
{
    public override eUpdateType UpdateType => eUpdateType.E_TURNS;
    public override eKeepLatestLogic KeepOnlyLatest => eKeepLatestLogic.LONGER_DURATION;
    public override bool NeedsIcon => false;

    protected override bool __configure(IngredientParameters given)
    {
        if (!TakeTurns(given) || !TakePercentage(given) || !given.Has("tags")) return false;
        ReceiverTags = given["tags"].Split('|');
        return true;
    }
}

/// <summary>A tag can also be the keyword of an effect that the target carries.</summary>
[Ingredient("increaseDamageDealt", E_INCREASE_DAMAGE_DEALT, "TID_BATTLE_TEXT_INCREASE_DAMAGE_DEALT")]
public sealed class SpellIngredientBuffPositiveIncreaseDamageDealt : DamageByTags
{
    public override eFamily Family => eFamily.E_BUFF_POSITIVE;
}

/// <summary>Received damage counts negated, for less as for more.</summary>
public abstract class DamageReceivedByTags : DamageByTags
{
    protected override bool __configure(IngredientParameters given)
    {
        if (!base.__configure(given)) return false;
        Percentage = -Percentage;
        return true;
    }
}

[Ingredient("decreaseDamageReceived", E_DECREASE_DAMAGE_RECEIVED, "TID_BATTLE_TEXT_DECREASE_DAMAGE_RECEIVED")]
public sealed class SpellIngredientBuffPositiveDecreaseDamageReceived : DamageReceivedByTags
{
    public override eFamily Family => eFamily.E_BUFF_POSITIVE;
}

[Ingredient("increaseDamageReceived", E_INCREASE_DAMAGE_RECEIVED, "TID_BATTLE_TEXT_INCREASE_DAMAGE_RECEIVED")]
public sealed class SpellIngredientDebuffNegativeIncreaseDamageReceived : DamageReceivedByTags
{
    public override eFamily Family => eFamily.E_BUFF_NEGATIVE;
}
