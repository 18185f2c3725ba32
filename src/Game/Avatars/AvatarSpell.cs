namespace Stonewake.Game.Avatars;

/// <summary>The spell of a magic house, with what its caster has bought in the tree.</summary>
public sealed class AvatarSpell : Spell
{
    /// <summary>All steps are bought one by one: none waits for a level.</summary>
    private const int AnyLevel = 999;

    private readonly List<string> parameters = [];

    /// <param name="nodes">First column first: the steps count the effects in this order.</param>
    public AvatarSpell(TAvatarBaseSpell house, IEnumerable<SpellNode> nodes)
    {
        (ImagePath, NameTID, DescriptionTID) = (house.Image, house.Names[0], house.Names.ElementAtOrDefault(1) ?? "");
        var own = house.Parameters.Split(';');
        Add(house.Ingredient0, house.Ingredient0Target, own[0]);
        Add(house.Ingredient1, house.Ingredient1Target, own.ElementAtOrDefault(1) ?? "");
        foreach (var node in nodes)
        {
            Add(node.Ingredient0, node.Ingredient0Target, node.Ingredient0Parameters);
            if (StepOf(node) is { } step) SpellSkillUps.Add(step);
        }
        configureIngredients(string.Join(';', parameters), AnyLevel);
    }

    /// <summary>The effect that a purchase adds, not configured yet.</summary>
    public static ISpellIngredient? EffectOf(SpellNode node) => Make(node.Ingredient0, node.Ingredient0Target);

    /// <summary>How a purchase strengthens an effect.</summary>
    public static ISpellIngredientSkillUp? StepOf(SpellNode node) => ISpellIngredientSkillUp.Parse(node.SkillUp0, node.SkillUp0TID, node.SkillUp0Suffix);

    private static ISpellIngredient? Make(string effect, string target) =>
        effect == "" ? null : ISpellIngredient.GetIngredient(effect, target, asAvatar: true, status: "", permanent: false, avoidAccRes: false);

    private void Add(string effect, string target, string values)
    {
        if (Make(effect, target) is not { } made) return;
        SpellIngredients.Add(made);
        parameters.Add(values);
    }
}
