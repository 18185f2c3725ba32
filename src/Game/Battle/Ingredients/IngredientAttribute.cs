namespace Stonewake.Game.Battle.Ingredients;

/// <summary>Makes a class the effect that content calls by this keyword.</summary>
/// <param name="feedback">Id of the text that floats over a creature when the effect reaches it.</param>
/// <param name="reaction">Action that a creature plays when the effect lands.</param>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class IngredientAttribute(string keyword, ISpellIngredient.eType type, string feedback = "", string reaction = "") : Attribute
{
    public string Keyword { get; } = keyword;
    public ISpellIngredient.eType Type { get; } = type;
    public string Feedback { get; } = feedback;
    public string Reaction { get; } = reaction;

    /// <summary>The avatar's spells leave this effect out.</summary>
    public bool NotForAvatar { get; init; }
}
