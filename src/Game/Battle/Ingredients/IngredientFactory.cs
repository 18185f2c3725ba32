namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Makes ingredients from what content says.</summary>
public abstract partial class ISpellIngredient
{
    private const int MaxEntries = 999;

    /// <summary>Appends the effects of a definition: entries 0, 1, 2 and so on, up to the first gap.</summary>
    public static void addIngredients(bool asAvatar, List<ISpellIngredient> ingredients, DefinitionNode? definition)
    {
        if (definition is null) return;
        for (var n = 0; n < MaxEntries && Read(definition, "ingredient" + n) is { } entry; n++)
            if (entry.TargetEnum != TIngredient.eTarget.E_ERROR && Create(entry, asAvatar) is { } made) ingredients.Add(made);
    }

    /// <summary>One effect by its keyword, not configured yet.</summary>
    public static ISpellIngredient? GetIngredient(string effect, string target, bool asAvatar, string status, bool permanent, bool avoidAccRes)
    {
        var made = Create(new TIngredient(effect, target, status, permanent), asAvatar);
        if (made is not null) made.AvoidAccuracyResistance = avoidAccRes;
        return made;
    }

    public static ISpellIngredient? GetIngredient(string effect, TIngredient.eTarget target, bool asAvatar, string status, bool permanent, bool avoidAccRes) =>
        GetIngredient(effect, TIngredient.targetEnumToStr(target), asAvatar, status, permanent, avoidAccRes);

    public static eType GetIngredientType(string effect) => IngredientKinds.Find(effect)?.Type ?? eType.E_ERROR;

    private static TIngredient? Read(DefinitionNode definition, string key) =>
        definition.Has(key) && definition.Has(key + "Target")
            ? new TIngredient(
                definition.GetAsString(key), definition.GetAsString(key + "Target"), definition.GetAsString(key + "Status"),
                definition.GetAsBool(key + "Permanent"), definition.GetAsString(key + "Condition"),
                definition.GetAsInt(key + "CostLevel"), definition.GetAsString(key + "Exception"))
            : null;

    private static ISpellIngredient? Create(TIngredient entry, bool asAvatar)
    {
        if (IngredientKinds.Create(entry.Type, asAvatar) is not { } made) return null;
        made.Target = entry.TargetEnum;
        made.TargetTags = TIngredient.targetGetParam(entry.Target)?.Split('|');
        made.Permanent = entry.Permanent;
        made.Status = strToStatusCondition(entry.Status);
        made.StatusParam = strToStatusConditionParam(entry.Status);
        made.LaunchConditions = Spell.strToLaunchConditions(entry.LaunchCondition);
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
