using System.Globalization;
using Stonewake.Rules.Creatures;
using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Avatars;

/// <summary>Something that stands in the tree of a magic house.</summary>
/// <param name="Position">The column, which is a step of the tree, and the row, which is one of the ways to take there: "2,1".</param>
public abstract record TreePlace(string Position, string MagicHouse)
{
    public int Column { get; } = Part(Position, 0);
    public int Row { get; } = Part(Position, 1);

    /// <summary>Whatever is no position stands at 0, where no step leads.</summary>
    private static int Part(string position, int index) =>
        position.Split(',') is { Length: 2 } parts && int.TryParse(parts[index], NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0;
}

/// <summary>
/// One purchase. It gives the avatar's spell another effect, strengthens one that it
/// has, or fills the turn bar faster. Purchases at the same position follow each other.
/// </summary>
/// <param name="IsNewIngredient">It gives an effect, and nothing else.</param>
/// <param name="TID">Says to the player what it does.</param>
/// <param name="SpeedAdd">A purchase that has this strengthens no effect.</param>
[Table("avatarNodesDefinitions")]
public sealed record ISpellNode(
    string Sku, string Position, string MagicHouse, bool IsNewIngredient, [Column("TID")] string TID,
    [Numbered(0)] IReadOnlyList<EffectRow> Effects, [WhenEmpty(1)] float? SpeedAdd = null, string Ingredient0Parameters = "",
    string SkillUp0 = "", [Column("skillUp0TID")] string SkillUp0TID = "", string SkillUp0Suffix = "") : TreePlace(Position, MagicHouse)
{
    /// <summary>What it adds to the speed of the turn bar.</summary>
    public float Speed => IsNewIngredient ? 0 : SpeedAdd ?? 0;
    public bool IsStep => !IsNewIngredient && SpeedAdd is null;
}

/// <summary>What the player sees of a position.</summary>
[Table("avatarMainNodesDefinitions")]
public sealed record TSpellMainNode(
    string Sku, string Position, [Names(typeof(MagicHouse))] string MagicHouse, [Column("TID")] string TID, [Column("TIDDesc")] string TIDDesc,
    [Column("TIDDescBattle")] string TIDBattle = "",
    [Names("UI/Assets/Avatar and Magic Houses/Spell Upgrade/Upgrade Icons/Anima/{0}")] string ImageSpell = "",
    [Names("UI/Assets/Avatar and Magic Houses/Spell Upgrade/{0}")] string ImageNode = "") : TreePlace(Position, MagicHouse);

[Table("avatarProgressionPricesDefinitions")]
public sealed record TPrices(string Sku, [Column("hcChangeHouse")] int HCPerHouseChange,
    [Column("scRemoveNode")] int SCPerNodeRemove, int SpellPointPerNode);

/// <summary>The spell of a house, or of an avatar without one.</summary>
/// <param name="Names">Its name and what it does.</param>
/// <param name="Parameters">Those of each effect, ";" between them.</param>
[Table("avatarBasicSpellDefinitions")]
public sealed record TAvatarBaseSpell(
    string Sku, [Names("Scene/Avatar/UI/Spells/{0}")] string Image, [Column("TID"), Separated(',')] IReadOnlyList<string> Names,
    [Numbered(0)] IReadOnlyList<EffectRow> Effects,
    string Parameters = "", [Names(typeof(MagicHouse))] string MagicHouse = "");
