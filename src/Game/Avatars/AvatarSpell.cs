namespace Stonewake.Game.Avatars;

/// <summary>The spell of a magic house, with what the tree has added to it.</summary>
public sealed class AvatarSpell : Spell
{
    /// <summary>All steps are bought one by one: none waits for a level.</summary>
    private const int AnyLevel = 999;

    private readonly string parameters;

    public AvatarSpell(DefinitionNode definition)
    {
        ImagePath = definition.Get("image");
        var names = definition.Get("TID").Split(',');
        (NameTID, DescriptionTID) = (names[0], names.ElementAtOrDefault(1) ?? "");
        parameters = definition.Get("parameters");
        __addIngredients(asAvatar: true, definition);
    }

    /// <summary>The spell of one avatar. Its effects are its own.</summary>
    /// <param name="nodes">What was bought in the tree, first column first.</param>
    public AvatarSpell With(IReadOnlyList<ISpellNode> nodes)
    {
        var spell = (AvatarSpell)Copy();
        spell.setSkillUpsFrom(nodes.OfType<TSpellNodeSkillUp>().Select(static node => node.SkillUp).OfType<ISpellIngredientSkillUp>());
        // Each effect reads the piece at its own place.
        var pieces = parameters.Split(';').Take(CountIngredients).ToList();
        while (pieces.Count < CountIngredients) pieces.Add("");
        foreach (var node in nodes.OfType<TSpellNodeIngredient>())
        {
            if (node.Ingredient is not { } effect) continue;
            var own = effect.clone();
            own.newUID();
            spell.SpellIngredients.Add(own);
            pieces.Add(node.Parameters);
        }
        spell.configureIngredients(string.Join(';', pieces), AnyLevel);
        return spell;
    }
}
