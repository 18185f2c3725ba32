using Stonewake.Rules.Creatures;

namespace Stonewake.Game.Avatars;

/// <summary>The spell of a magic house, with what its caster has bought in the tree.</summary>
public sealed class AvatarSpell : Spell
{
    /// <summary>All steps are bought one by one: none waits for a level.</summary>
    private const int AnyLevel = 999;

    private readonly List<string> parameters = [];
    private readonly Dictionary<string, ISpellIngredient> added = [];

    /// <param name="nodes">First column first: the steps count the effects in this order.</param>
    public AvatarSpell(TAvatarBaseSpell house, IEnumerable<ISpellNode> nodes)
    {
        (ImagePath, NameTID, DescriptionTID) = (house.Image, house.Names.ElementAtOrDefault(0) ?? "", house.Names.ElementAtOrDefault(1) ?? "");
        var own = house.Parameters.Split(';');
        foreach (var (place, effect) in house.Effects.Index()) Add(Make([effect]), own.ElementAtOrDefault(place) ?? "");
        foreach (var node in nodes)
        {
            var effect = EffectOf(node);
            Add(effect, node.Ingredient0Parameters);
            if (effect is not null) added[node.Position] = effect;
            if (StepOf(node) is { } step) SpellSkillUps.Add(step);
        }
        configureIngredients(string.Join(';', parameters), AnyLevel);
    }

    /// <summary>What the purchases at a place of the tree have added, with the values that it has now.</summary>
    public ISpellIngredient? AddedAt(string position) => added.GetValueOrDefault(position);

    /// <summary>The effect that a purchase adds, not configured yet.</summary>
    public static ISpellIngredient? EffectOf(ISpellNode node) => node.IsNewIngredient ? Make(node.Effects) : null;

    /// <summary>How a purchase strengthens an effect.</summary>
    public static ISpellIngredientSkillUp? StepOf(ISpellNode node) =>
        node.IsStep ? ISpellIngredientSkillUp.addSpellSkillUp(node.SkillUp0, node.SkillUp0TID, node.SkillUp0Suffix) : null;

    /// <summary>None for several: they would share one set of values.</summary>
    private static ISpellIngredient? Make(IEnumerable<EffectRow> effects)
    {
        var made = new List<ISpellIngredient>();
        ISpellIngredient.addIngredients(asAvatar: true, made, effects);
        return made is [var effect] ? effect : null;
    }

    private void Add(ISpellIngredient? effect, string values)
    {
        if (effect is null) return;
        SpellIngredients.Add(effect);
        parameters.Add(values);
    }
}
