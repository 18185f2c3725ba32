using eSkillUp = Stonewake.Game.Battle.Spells.ISpellIngredientSkillUp.eType;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Values that most effects read from their parameters. Each answers false when its parameter is missing.</summary>
public abstract partial class ISpellIngredient
{
    protected bool TakeAmount(IngredientParameters given)
    {
        if (!given.Has("amount")) return false;
        Amount = given.Number("amount") + given.Raise(eSkillUp.E_AMOUNT);
        return true;
    }

    protected bool TakeSecAmount(IngredientParameters given)
    {
        if (!given.Has("amount2")) return false;
        SecAmount = given.Number("amount2") + given.Raise(eSkillUp.E_SEC_AMOUNT);
        return true;
    }

    protected bool TakePercentage(IngredientParameters given)
    {
        if (!given.Has("percentage")) return false;
        Percentage = given.Number("percentage") + given.Raise(eSkillUp.E_PERCENTAGE);
        return true;
    }

    /// <summary>One of them must be there and say something.</summary>
    protected bool TakeAmountOrPercentage(IngredientParameters given) => (TakeAmount(given) | TakePercentage(given)) && (Amount != 0 || Percentage != 0);

    protected bool TakeTurns(IngredientParameters given)
    {
        if (!given.Has("turns")) return false;
        Turns = given.Whole("turns") + given.RaiseTurns();
        return true;
    }

    protected bool TakeSecTurns(IngredientParameters given)
    {
        if (!given.Has("ingredientTurns")) return false;
        SecTurns = given.Whole("ingredientTurns");
        return true;
    }

    protected bool TakeAnimation(IngredientParameters given)
    {
        Animation = given["animation"];
        return Animation != "";
    }
}
