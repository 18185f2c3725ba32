using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Creatures;

/// <summary>A spell that creatures cast, or one that works by itself.</summary>
/// <param name="Turns">The pause before it can be cast again.</param>
/// <param name="Launch">When it works by itself, like "allyIsKilled;prob:0.35".</param>
/// <param name="SpellUpgradeSku">The steps in which it grows.</param>
/// <param name="Epic">Once in a battle.</param>
/// <param name="InCooldown">The battle begins with the pause.</param>
[Table("creatureSpellsDefinitions", "creaturePassiveSpellsDefinitions")]
public sealed record SpellRow(
    string Sku, [Names("UI/Assets/InGame/In Game Spell/Icons/{0}")] string Image, [Numbered(0)] IReadOnlyList<EffectRow> Effects, int Turns = 0,
    string Launch = "", [Names(typeof(SpellIngredientSkillUp))] string SpellUpgradeSku = "",
    [Names(typeof(SpellCostRow))] string Cost = "", [Names(typeof(SpellConsequenceRow))] string Consequence = "", bool Epic = false, bool InCooldown = false);

/// <param name="Keyword">What the effect is.</param>
/// <param name="Target">Who gets it.</param>
/// <param name="CostLevel">How much of the spell's price must be paid for it.</param>
/// <param name="Exception">Whom it spares, like "element:fire,air".</param>
public sealed record EffectRow(
    [Column("ingredient#"), Names("effect")] string Keyword, [Column("ingredient#Target"), Names("target")] string Target,
    [Column("ingredient#Status")] string Status = "", [Column("ingredient#Permanent")] bool Permanent = false,
    [Column("ingredient#Condition")] string Condition = "", [Column("ingredient#CostLevel")] int CostLevel = 0,
    [Column("ingredient#Exception")] string Exception = "");

/// <summary>The steps in which spells grow.</summary>
[Table("creatureSpellIngredientUpgradesDefinitions")]
public sealed record SpellIngredientSkillUp(string Sku, [Numbered(0)] IReadOnlyList<UpgradeStep> Steps);

/// <summary>The steps in which auras grow.</summary>
[Table("creatureAuraIngredientUpgradesDefinitions")]
public sealed record AuraSkillUp(string Sku, [Numbered(0)] IReadOnlyList<UpgradeStep> Steps);

/// <param name="Ability">The number of an effect, its value and what is added: "0,amount:0.1". Without a number the spell itself is meant.</param>
/// <param name="Suffix">Stands behind the amount where it is shown.</param>
public sealed record UpgradeStep([Column("skillUp#")] string Ability, [Column("skillUp#TID")] string Tid, [Column("skillUp#Suffix")] string Suffix = "");

/// <summary>What a spell asks for.</summary>
[Table("creatureSpellCostsDefinitions")]
public sealed record SpellCostRow(string Sku, [Numbered(0)] IReadOnlyList<SpellCostLevel> Levels);

public sealed record SpellCostLevel([Column("level#Type")] string Type, [Column("level#Amount")] int Amount = 0,
    [Column("level#Effect")] string Effect = "", [Column("level#Params")] string Params = "");

/// <summary>Effects that follow a spell.</summary>
[Table("creatureSpellConsequencesDefinitions")]
public sealed record SpellConsequenceRow(string Sku, [Numbered(0)] IReadOnlyList<FollowingEffect> Effects);

/// <param name="Target">Whoever was chosen for the spell, unless it names somebody else.</param>
public sealed record FollowingEffect([Column("effect#"), Names("effect")] string Effect, [Column("params#")] string Params = "",
    [Column("target#"), Names("target")] string Target = "one_enemy");

/// <summary>A creature's standing effect on a battle.</summary>
/// <param name="SpellUp">The steps in which it grows.</param>
[Table("creatureAurasDefinitions")]
public sealed record AuraRow(string Sku, [Column("spellup"), Names(typeof(AuraSkillUp))] string SpellUp, [Numbered(0)] IReadOnlyList<AuraPartRow> Parts);

/// <summary>An effect for as long as the aura is in force, or a spell that it casts.</summary>
/// <param name="Ref">The effect, or the spell.</param>
/// <param name="Type">"ingredient" or "spell".</param>
/// <param name="Diminishing">What each further holder gives less, like "percentage:0.02".</param>
/// <param name="LaunchCondition">When it casts its spell.</param>
public sealed record AuraPartRow(
    [Column("refSku#"), Names("effect", typeof(SpellRow))] string Ref, [Column("type#")] string Type, [Column("target#"), Names("target")] string Target = "",
    [Column("params#")] string Params = "", [Column("activation#")] string Activation = "",
    [Column("location#")] string Location = "", [Column("multipliers#")] string Multipliers = "", [Column("prob#")] float? Probability = null,
    [Column("status#")] string Status = "always", [Column("diminishing#")] string Diminishing = "", [Column("launchCondition#")] string LaunchCondition = "");
