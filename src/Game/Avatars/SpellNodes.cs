using Stonewake.Rules.Avatars;

namespace Stonewake.Game.Avatars;

/// <summary>What a purchase in the tree of a magic house does.</summary>
public abstract record ISpellNode(DefinitionNode Definition) : SpellNode(Definition)
{
    /// <summary>Says to the player what it does.</summary>
    public string TID => Definition.Get("TID");

    /// <summary>None for a row that lacks something.</summary>
    public static ISpellNode? Read(DefinitionNode row)
    {
        if (!row.Has("isNewIngredient") || !row.Has("position") || !row.Has("TID") || !row.Has("magicHouse")) return null;
        if (row.GetAsBool("isNewIngredient")) return new TSpellNodeIngredient(row);
        return row.Has("speedAdd") ? new TSpellNodeSpeed(row) : new TSpellNodeSkillUp(row);
    }
}

/// <summary>Gives the avatar's spell one more effect.</summary>
public sealed record TSpellNodeIngredient(DefinitionNode Definition) : ISpellNode(Definition)
{
    public ISpellIngredient? Ingredient { get; } = Only(Definition);
    public string Parameters => Definition.Get("ingredient0Parameters");

    private static ISpellIngredient? Only(DefinitionNode row)
    {
        var effects = new List<ISpellIngredient>();
        ISpellIngredient.addIngredients(asAvatar: true, effects, row);
        return effects is [var effect] ? effect : null;
    }
}

/// <summary>Strengthens one effect of the avatar's spell.</summary>
public sealed record TSpellNodeSkillUp(DefinitionNode Definition) : ISpellNode(Definition)
{
    public ISpellIngredientSkillUp? SkillUp { get; } = ISpellIngredientSkillUp.ReadSpell(Definition) is [var step] ? step : null;
}

/// <summary>Fills the avatar's turn bar faster.</summary>
public sealed record TSpellNodeSpeed(DefinitionNode Definition) : ISpellNode(Definition)
{
    public float Value => Definition.GetAsFloat("speedAdd", 1);
}

/// <summary>What the player sees of a position in the tree.</summary>
public sealed record TSpellMainNode(string Sku, string Position, string MagicHouseSku, string ImageSpell, string ImageNode, string TID, string TIDDesc, string TIDBattle) : SpellNode(Sku, Position, MagicHouseSku);
