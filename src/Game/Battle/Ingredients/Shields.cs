using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.eType;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Takes damage in place of its holder's life until it is used up.</summary>
[Ingredient("shield", E_SHIELD, "TID_BATTLE_TEXT_SHIELD", "ACTION_RECEIVE_SHIELD")]
public sealed class SpellIngredientBuffPositiveShield : BuffIngredient
{
    private StatShare share;

    public override eUpdateType UpdateType => eUpdateType.E_TURNS_AND_AMOUNT;
    public override eKeepLatestLogic KeepOnlyLatest => eKeepLatestLogic.NONE;

    protected override bool __configure(IngredientParameters given)
    {
        TakeAmount(given);
        if (TakePercentage(given) && !StatShare.TryRead(given, out share)) return false;
        if (!TakeTurns(given)) Turns = -1;
        return Amount != 0 || Percentage != 0;
    }

    public override void UpdateValues(CharacterActions launcher, Creature target)
    {
        // The avatar has one stat only, and its whole attack counts.
        if (share is { Mine: true, Stat: TIngredientModifier.eBaseStat.attack } && launcher.IsAvatar) Amount += launcher.MinAttack;
        else Amount += share.Of(launcher, target) * Percentage;
        InitialAmount = Math.Max(Amount, InitialAmount);
    }
}

/// <summary>Cancels as many hits as it has charges.</summary>
[Ingredient("buffer", E_BUFFER_SHIELD, "TID_BATTLE_TEXT_BUFFER", "ACTION_RECEIVE_BUFFER_SHIELD")]
public sealed class SpellIngredientBuffPositiveBufferShield : BuffIngredient
{
    public override eKeepLatestLogic KeepOnlyLatest => eKeepLatestLogic.HIGHER_AMOUNT;

    protected override bool __configure(IngredientParameters given)
    {
        TakeAmount(given);
        TakeTurns(given);
        return true;
    }
}

/// <summary>Stops everything harmful until the action under way is over.</summary>
[Ingredient("divineShield", E_DIVINE_SHIELD, "TID_BATTLE_TEXT_DIVINE_SHIELD", "ACTION_RECEIVE_DIVINE_SHIELD")]
public sealed class SpellIngredientBuffPositiveDivineShield : BuffIngredient
{
    protected override bool __configure(IngredientParameters given)
    {
        TakeTurns(given);
        return true;
    }
}

/// <summary>Its caster takes the attacks that are aimed at its holder.</summary>
[Ingredient("humanShield", E_HUMAN_SHIELD, "TID_BATTLE_TEXT_HUMANSHIELD", "ACTION_RECEIVE_HUMAN_SHIELD")]
public sealed class SpellIngredientBuffPositiveHumanShield : BuffIngredient
{
    public override void UpdateValues(CharacterActions launcher, Creature target) => TargetCharacter = launcher as Creature;
}

/// <summary>The holder's living team shares its damage.</summary>
[Ingredient("spreadDamage", E_SPREAD_DAMAGE, "TID_BATTLE_TEXT_SPREAD_DAMAGE", "ACTION_RECEIVE_SPREAD_DAMAGE")]
public sealed class SpellIngredientBuffPositiveSpreadDamage : BuffIngredient;
