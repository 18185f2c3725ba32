using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Creatures;

/// <summary>What a creature is, as far as the server has to know it.</summary>
/// <param name="Rank">The stars with which it is found.</param>
/// <param name="GetInGatcha">Napstones may hold it.</param>
[Table("creaturesDefinitions", IsPartial = true)]
public sealed record CreatureRow(
    string Sku, string Element, string Class, int Rank, string MagicHouseSku, string CreatureType, [Numbered(0)] IReadOnlyList<string> Spell,
    bool Playable = false, bool GetInGatcha = false, [Column("inPVP")] bool InPVP = true, string EvolvesTo = "", string EvolvePattern = "", string CreatureTag = "")
{
    /// <summary>The order in which its spells keep their levels: those that it casts, then those that work by themselves.</summary>
    public IReadOnlyList<string> SpellsByLevel { get; } = [.. Spell.OrderBy(static sku => sku.Contains("_passive_"))];
}

/// <summary>Whoever can stand on the other side, bosses too.</summary>
[Table("creaturesDefinitions", "bossCreaturesDefinitions", IsPartial = true)]
public sealed record EnemyRow(string Sku, string CreatureType);

[Table("creatureSpellsDefinitions", "creaturePassiveSpellsDefinitions", IsPartial = true)]
public sealed record SpellRow(string Sku, [Numbered(0)] IReadOnlyList<string> Ingredient, string SpellUpgradeSku = "");

/// <summary>The steps in which spells grow.</summary>
[Table("creatureSpellIngredientUpgradesDefinitions", IsPartial = true)]
public sealed record SpellUpgrades(string Sku, [Numbered(0)] IReadOnlyList<string> SkillUp);
