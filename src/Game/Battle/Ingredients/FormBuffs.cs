using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.eType;
using eSkillUp = Stonewake.Game.Battle.Spells.ISpellIngredientSkillUp.eType;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Less damage taken, less damage dealt.</summary>
[Ingredient("ghostForm", E_GHOST_FORM, "TID_BATTLE_TEXT_GHOST_FORM", "ACTION_RECEIVE_GHOSTFORM")]
public sealed class SpellIngredientBuffPositiveGhostForm : BuffIngredient
{
    protected override bool __configure(IngredientParameters given)
    {
        if (!given.Has("amount") || !given.Has("amount2")) return false;
        Amount = given.Raise(eSkillUp.E_AMOUNT) - given.Number("amount");
        SecAmount = given.Raise(eSkillUp.E_SEC_AMOUNT) - given.Number("amount2");
        return TakeTurns(given);
    }
}

/// <summary>More damage taken, more damage dealt.</summary>
[Ingredient("revenantForm", E_REVENANT_FORM, "TID_BATTLE_TEXT_REVENANT_FORM", "ACTION_RECEIVE_REVENANT_FORM")]
public sealed class SpellIngredientBuffPositiveRevenantForm : BuffIngredient
{
    protected override bool __configure(IngredientParameters given) => TakeAmount(given) && TakeSecAmount(given) && TakeTurns(given);
}

/// <summary>Attacks do less damage to the holder.</summary>
[Ingredient("protectiveMark", E_PROTECTIVE_MARK, "TID_BATTLE_TEXT_PROTECTIVEMARK")]
public sealed class SpellIngredientBuffPositiveProtectiveMark : BuffIngredient
{
    protected override bool __configure(IngredientParameters given) => TakeAmount(given) && TakeTurns(given);

    protected override void __getReceivers(ReceiverQueue receivers, bool hasBlind) =>
        QueueBySign(receivers, hasBlind, "ACTION_RECEIVE_HUNTING_MARK", "ACTION_RECEIVE_PROTECTIVE_MARK");
}

/// <summary>Damage heals the holder, and healing hurts it.</summary>
[Ingredient("reverseAlly", E_REVERSE_ALLY, "TID_BATTLE_TEXT_REVERSE", "ACTION_RECEIVE_REVERSE")]
public sealed class SpellIngredientBuffPositiveReverseAlly : BuffIngredient;

/// <summary>Brings its holder back from death with a share of its life.</summary>
[Ingredient("phoenixSoul", E_PHOENIX_SOUL, "TID_BATTLE_TEXT_PHOENIXSOUL", "ACTION_RECEIVE_PHOENIX_SOUL")]
public sealed class SpellIngredientBuffPositivePhoenixSoul : BuffIngredient
{
    protected override bool __configure(IngredientParameters given) => TakeAmount(given) && TakeTurns(given);

    public override void UpdateValues(CharacterActions launcher, Creature target) => GrowWithHealer(launcher);
}

/// <summary>Whom the holder kills rises on the holder's side.</summary>
[Ingredient("necro", E_NECRO, "TID_BATTLE_TEXT_NECRO")]
public sealed class SpellIngredientBuffPositiveNecro : SilentIngredient
{
    public override eFamily Family => eFamily.E_BUFF_POSITIVE;
    public override eKeepLatestLogic KeepOnlyLatest => eKeepLatestLogic.LONGER_DURATION;

    protected override bool __canExecute() => false;
    protected override bool __configure(IngredientParameters given) => true;
}

/// <summary>Saves its holder from one deadly blow and makes it a hero for as many turns as the second amount says.</summary>
[Ingredient("salvation", E_SALVATION, "TID_BATTLE_TEXT_SALVATION", "ACTION_RECEIVE_AVOID")]
public sealed class SpellIngredientBuffPositiveSalvation : BuffIngredient
{
    protected override bool __configure(IngredientParameters given) => TakeTurns(given) && TakeSecAmount(given);
}
