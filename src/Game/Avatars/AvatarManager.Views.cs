namespace Stonewake.Game.Avatars;

/// <summary>How the player sees his spell.</summary>
public sealed partial class AvatarManager
{
    /// <summary>The picture of a house's spell: that of the last step which the player has taken in its tree.</summary>
    public string getIconPath(string? house = null) => getMainNodeAtPosition(getHighestPosition(house), house) is { } step
        ? "Scene/Avatar/UI/" + step.ImageSpell
        : "Scene/Avatar/UI/Spells/" + getSpell(house ?? HouseSku)?.ImagePath;

    /// <summary>What the player's spell does, and what each step of the tree adds to it. A step without an effect of its own has its picture.</summary>
    public IEnumerable<(string Text, ISpellIngredient? Effect, string Picture)> getBattleTexts()
    {
        var texts = TranslationsManager.Instance;
        // Content may give a spell to members of a house alone.
        if (getSpell() is not { SpellIngredients.Count: > 0 } spell)
        {
            yield return (texts.get("TID_NO_HOUSE_DESC"), null, "UI/Art/Icons/House");
            yield break;
        }
        yield return (texts.SpellUpdatedTIDValue(spell),
            spell.SpellIngredients.Take(2).LastOrDefault(), "Scene/Avatar/UI/Spells/" + spell.ImagePath);
        foreach (var step in MainNodes)
        {
            if (step.MagicHouse != HouseSku || step.TIDBattle == "" || countObtained(step.Column, step.Row) == 0) continue;
            var effect = spell.AddedAt(step.Position);
            yield return (effect is null ? texts.get(step.TIDBattle) : texts.IngredientUpdatedTIDValue(effect, step.TIDBattle),
                effect, "Scene/Avatar/UI/" + step.ImageSpell);
        }
    }
}
