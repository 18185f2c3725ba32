using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.eType;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Hurts its holder later, as hard as its caster's form was at the moment of casting.</summary>
public abstract class DamagingDebuff : DebuffIngredient
{
    public override eKeepLatestLogic KeepOnlyLatest => eKeepLatestLogic.NONE;

    protected override bool __configure(IngredientParameters given) => TakeAmount(given) && TakeTurns(given);

    public override void UpdateValues(CharacterActions launcher, Creature target)
    {
        if (launcher is Creature caster) DamageModifier = caster.getFormValueOffensive();
    }
}

/// <summary>Takes a share of its holder's life at the end of each of its turns.</summary>
[Ingredient("poison", E_POISON, "TID_BATTLE_TEXT_POISON", "ACTION_RECEIVE_POISON")]
public sealed class SpellIngredientDebuffNegativePoison : DamagingDebuff
{
    public static SpellIngredientDebuffNegativePoison create(float amount, int turns) =>
        new() { Target = TIngredient.eTarget.E_TARGET_ENEMY, Amount = amount, Turns = turns };

    protected override bool __configure(IngredientParameters given)
    {
        if (!base.__configure(given)) return false;
        Amount = -Amount;
        return true;
    }
}

/// <summary>A poison that grows by the second amount with every turn.</summary>
[Ingredient("parasite", E_PARASITE, "TID_BATTLE_TEXT_PARASITE", "ACTION_RECEIVE_PARASITE")]
public sealed class SpellIngredientDebuffNegativeParasite : DamagingDebuff
{
    public int TurnsActive { get; set; }

    protected override bool __configure(IngredientParameters given)
    {
        if (!base.__configure(given) || !TakeSecAmount(given)) return false;
        (Amount, SecAmount) = (-Amount, -SecAmount);
        return true;
    }
}

/// <summary>Takes a part of its caster's attack at the end of each of its holder's turns.</summary>
[Ingredient("bleeding", E_BLEEDING, "TID_BATTLE_TEXT_BLEEDING", "ACTION_RECEIVE_BLEEDING")]
public sealed class SpellIngredientDebuffNegativeBleeding : DamagingDebuff;

/// <summary>Counts down and explodes.</summary>
[Ingredient("bomb", E_BOMB, reaction: "ACTION_RECEIVE_BOMB")]
public sealed class SpellIngredientDebuffNegativeBomb : DamagingDebuff
{
    public override eKeepLatestLogic KeepOnlyLatest => eKeepLatestLogic.ALWAYS;
    public override bool CanDurationIncrease => false;

    public static SpellIngredientDebuffNegativeBomb create(float amount, int turns) =>
        new() { Target = TIngredient.eTarget.E_TARGET_ENEMY, Amount = amount, Turns = turns };
}

/// <summary>A bomb that also strikes its holder's friends and may jump over to them.</summary>
[Ingredient("electricField", E_ELECTRIC_FIELD, "TID_BATTLE_TEXT_ELECTRIC_FIELD", "ACTION_RECEIVE_ELECTRICFIELD")]
public sealed class SpellIngredientDebuffNegativeElectricField : DamagingDebuff
{
    /// <summary>The caster's attack, for the fields that spread from this one.</summary>
    public float mOriginalAttackValue { get; set; }

    /// <summary>The share for the friends, before the caster's attack scaled it.</summary>
    public float mOriginalSecAmount { get; private set; }

    public override eKeepLatestLogic KeepOnlyLatest => eKeepLatestLogic.ALWAYS;
    public override bool CanDurationIncrease => false;

    public static SpellIngredientDebuffNegativeElectricField create(float amount, float originalSecAmount, int turns) => new()
    {
        Target = TIngredient.eTarget.E_TARGET_ENEMY, Amount = amount,
        SecAmount = amount * originalSecAmount, mOriginalSecAmount = originalSecAmount, Turns = turns
    };

    protected override bool __configure(IngredientParameters given)
    {
        if (!base.__configure(given) || !TakeSecAmount(given) || !TakeSecTurns(given) || !given.Has("amount3") || !given.Has("amount4")) return false;
        mOriginalSecAmount = SecAmount;
        ThdAmount = given.Number("amount3");
        FthAmount = given.Number("amount4");
        return true;
    }
}

/// <summary>Gathers the damage that its holder does and turns a share of it on the holder when it ends.</summary>
[Ingredient("karmaNegative", E_KARMA_NEGATIVE, "TID_BATTLE_TEXT_KARMA_NEGATIVE", "ACTION_RECEIVE_KARMA")]
public sealed class SpellIngredientDebuffNegativeKarmaNegative : DebuffIngredient
{
    protected override bool __configure(IngredientParameters given) => TakeTurns(given) && TakePercentage(given);
}

/// <summary>Caps its holder's life.</summary>
[Ingredient("curse", E_CURSE, "TID_BATTLE_TEXT_CURSE", "ACTION_RECEIVE_CURSE")]
public sealed class SpellIngredientDebuffNegativeCurse : DebuffIngredient
{
    public override eKeepLatestLogic KeepOnlyLatest => eKeepLatestLogic.NONE;

    protected override bool __configure(IngredientParameters given) => TakeTurns(given) && TakeAmount(given);
}

/// <summary>Drains its holder for its caster at the end of each of the holder's turns.</summary>
public abstract class LifeStealDebuff : DebuffIngredient
{
    public override eKeepLatestLogic KeepOnlyLatest => eKeepLatestLogic.LONGER_DURATION_SAME_CASTER;
    protected override bool NeedsCaster => true;

    public override bool canUse(CharacterActions character) => true;
    protected override bool __configure(IngredientParameters given) => TakeAmount(given) && TakeTurns(given);

    public override void UpdateValues(CharacterActions launcher, Creature target)
    {
        if (launcher is not Creature caster) return;
        TargetCharacter = caster;
        DamageModifier = caster.getFormValueOffensive();
    }
}

/// <summary>Drains a part of the caster's attack.</summary>
[Ingredient("lifeSteal", E_LIFE_STEAL, "TID_BATTLE_TEXT_LIFESTEAL", "ACTION_RECEIVE_LIFE_STEAL", NotForAvatar = true)]
public sealed class SpellIngredientDebuffPositiveLifeSteal : LifeStealDebuff;

/// <summary>Drains a part of the caster's total life.</summary>
[Ingredient("lifeStealHP", E_LIFE_STEAL_HP, "TID_BATTLE_TEXT_LIFESTEAL", "ACTION_RECEIVE_LIFE_STEAL_HP", NotForAvatar = true)]
public sealed class SpellIngredientDebuffPositiveLifeStealHP : LifeStealDebuff
{
    public override void UpdateValues(CharacterActions launcher, Creature target)
    {
        base.UpdateValues(launcher, target);
        if (launcher is Creature caster) Amount *= caster.TotalLife;
    }
}
