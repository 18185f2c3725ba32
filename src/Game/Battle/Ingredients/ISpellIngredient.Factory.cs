using Stonewake.Rules.Creatures;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Makes ingredients from what content says.</summary>
public abstract partial class ISpellIngredient
{
    /// <summary>Appends the effects that can be made.</summary>
    public static void addIngredients(bool asAvatar, List<ISpellIngredient> ingredients, IEnumerable<EffectRow> effects)
    {
        foreach (var effect in effects)
            if (TIngredient.targetStrToEnum(effect.Target) != TIngredient.eTarget.E_ERROR && Create(effect, asAvatar) is { } made) ingredients.Add(made);
    }

    /// <summary>One effect by its keyword, not configured yet.</summary>
    public static ISpellIngredient? GetIngredient(string effect, string target, bool asAvatar, string status, bool permanent, bool avoidAccRes)
    {
        var made = Create(new EffectRow(effect, target, status, permanent), asAvatar);
        if (made is not null) made.AvoidAccuracyResistance = avoidAccRes;
        return made;
    }

    public static ISpellIngredient? GetIngredient(string effect, TIngredient.eTarget target, bool asAvatar, string status, bool permanent, bool avoidAccRes) =>
        GetIngredient(effect, TIngredient.targetEnumToStr(target), asAvatar, status, permanent, avoidAccRes);

    public static eType GetIngredientType(string effect) => IngredientKinds.Find(effect)?.Type ?? eType.E_ERROR;

    private static ISpellIngredient? Create(EffectRow entry, bool asAvatar)
    {
        if (IngredientKinds.Create(entry.Keyword, asAvatar) is not { } made) return null;
        made.Target = TIngredient.targetStrToEnum(entry.Target);
        made.TargetTags = TIngredient.targetGetParam(entry.Target)?.Split('|');
        made.Permanent = entry.Permanent;
        made.Status = strToStatusCondition(entry.Status);
        made.StatusParam = strToStatusConditionParam(entry.Status);
        made.LaunchConditions = Spell.strToLaunchConditions(entry.Condition);
        made.Level = entry.CostLevel;
        made.AddException(entry.Exception);
        return made;
    }

    /// <summary>"kind:value,value": the creatures, elements or tags that the effect spares.</summary>
    public void AddException(string text)
    {
        if (text.Split(':') is [var kind, var values, ..]) Exception = new Spell.SpellException(Spell.SpellException.StrToType(kind), values.Split(','));
    }
}
