using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.eType;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Answers an attack on its holder with an effect on the attacker. The amount is the chance, the second turns are those of the answer.</summary>
public abstract class MailBuff : BuffIngredient
{
    protected override bool __configure(IngredientParameters given) => TakeAmount(given) && TakeTurns(given) && TakeSecTurns(given);
}

[Ingredient("blindMail", E_BLIND_MAIL, "TID_BATTLE_TEXT_BLINDMAIL", "ACTION_RECEIVE_BLIND_MAIL")]
public sealed class SpellIngredientBuffPositiveBlindMail : MailBuff;

[Ingredient("freezeMail", E_FREEZE_MAIL, "TID_BATTLE_TEXT_FREEZEMAIL", "ACTION_RECEIVE_FREEZE_MAIL")]
public sealed class SpellIngredientBuffPositiveFreezeMail : MailBuff;

[Ingredient("tauntMail", E_TAUNT_MAIL, "TID_BATTLE_TEXT_TAUNTMAIL", "ACTION_RECEIVE_TAUNT_MAIL")]
public sealed class SpellIngredientBuffPositiveTauntMail : MailBuff;

/// <summary>Here the second amount is the chance, and the amount is the strength of the answer.</summary>
[Ingredient("bombMail", E_BOMB_MAIL, "TID_BATTLE_TEXT_BOMBMAIL", "ACTION_RECEIVE_BOMB_MAIL")]
public sealed class SpellIngredientBuffPositiveBombMail : MailBuff
{
    protected override bool __configure(IngredientParameters given) => base.__configure(given) && TakeSecAmount(given);
}

/// <summary>Like the bomb mail; the strength of a poison is negative.</summary>
[Ingredient("poisonMail", E_POISON_MAIL, "TID_BATTLE_TEXT_POISONMAIL", "ACTION_RECEIVE_POISON_MAIL")]
public sealed class SpellIngredientBuffPositivePoisonMail : MailBuff
{
    protected override bool __configure(IngredientParameters given)
    {
        if (!base.__configure(given) || !TakeSecAmount(given)) return false;
        Amount = -Amount;
        return true;
    }
}

/// <summary>Attackers lose a share of their own life.</summary>
[Ingredient("thornMail", E_THORN_MAIL, "TID_BATTLE_TEXT_THORNMAIL", "ACTION_RECEIVE_THORN_MAIL")]
public sealed class SpellIngredientBuffPositiveThornMail : BuffIngredient
{
    protected override bool __configure(IngredientParameters given) => TakeAmount(given) && TakeTurns(given);
}

/// <summary>Attackers get a share of their damage back.</summary>
[Ingredient("reflectDamage", E_REFLECT_DAMAGE, "TID_BATTLE_TEXT_REFLECTDMG", "ACTION_RECEIVE_REFLECT_DAMAGE")]
public sealed class SpellIngredientBuffPositiveReflectDamage : BuffIngredient
{
    protected override bool __configure(IngredientParameters given) => TakeAmount(given) && TakeTurns(given);
}

/// <summary>Heals its holder whenever its caster is hurt.</summary>
[Ingredient("reflectHeal", E_REFLECT_HEAL, "TID_BATTLE_TEXT_REFLECT_HEAL", "ACTION_RECEIVE_REFLECT_HEAL")]
public sealed class SpellIngredientBuffPositiveReflectHeal : BuffIngredient
{
    protected override bool __configure(IngredientParameters given) => TakeTurns(given) && TakeAmountOrPercentage(given);

    public override void UpdateValues(CharacterActions launcher, Creature target) => TargetCharacter = launcher as Creature;
}

/// <summary>The amount is the chance to answer an attack with the holder's first spell.</summary>
[Ingredient("counterAttack", E_COUNTER_ATTACK, "TID_BATTLE_TEXT_COUNTERATTACK", "ACTION_RECEIVE_COUNTER_ATTACK")]
public sealed class SpellIngredientBuffPositiveCounterAttack : BuffIngredient
{
    protected override bool __configure(IngredientParameters given) => TakeAmount(given) && TakeTurns(given);
}
