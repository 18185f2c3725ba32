using Stonewake.Rules.Altar;
using Stonewake.Rules.Avatars;
using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Creatures;

/// <summary>What a creature is.</summary>
/// <param name="Rank">The stars with which it is found.</param>
/// <param name="Animation">Group and folder of its model.</param>
/// <param name="Status">"enabled", or the game doesn't know the creature.</param>
/// <param name="CreatureTag">With "," between them.</param>
/// <param name="GetInGatcha">Napstones may hold it.</param>
/// <param name="EvolvesTo">As <see cref="EvolutionTargets"/> reads it.</param>
/// <param name="EvolvePattern">What evolving costs.</param>
/// <param name="MorphSku">The shapes into which a polymorph can turn others.</param>
[Table("creaturesDefinitions")]
public record CreatureRow(
    string Sku, int Rank, string Animation, CreatureStats Stats, [Numbered(0)] IReadOnlyList<CreatureSpellRow> Spells,
    string Name = "", [Names("elementsDefinitions.name")] string Element = "", [Names("classesDefinitions.name")] string Class = "",
    [Names(typeof(MagicHouse))] string MagicHouseSku = "", [Names("creaturesTypeDefinitions.sku")] string CreatureType = "",
    string Status = "", string Lore = "", string TrackingName = "", string Family = "",
    string CreatureTag = "", string Behaviour = "", bool CanDoFunnyAnimInGame = false, string MorphSku = "",
    bool Playable = false, bool GetInGatcha = false, [Column("inPVP")] bool InPVP = true, bool InMenagerie = true,
    [Names(typeof(CreatureRow))] string EvolvesTo = "", [Names(typeof(CreatureRow))] string EvolveFrom = "",
    [Names(typeof(EvolutionPrice))] string EvolvePattern = "", string EvolveStat = "", string EvolveTID = "",
    [Names("creaturesAuraStatsDefinitions.sku")] string HeroicStat = "", [Names(typeof(AuraRow))] string Aura = "", string AuraTID = "", string AuraIcon = "")
{
    public bool IsEnabled => Status == "enabled";

    public IReadOnlyList<string> Spell { get; } = [.. Spells.Select(static spell => spell.Sku)];

    /// <summary>The order in which its spells keep their levels: those that it casts, then those that work by themselves.</summary>
    public IReadOnlyList<string> SpellsByLevel { get; } = [.. Spells.Select(static spell => spell.Sku).OrderBy(static sku => sku.Contains("_passive_"))];
}

/// <summary>Whoever can stand on the other side, bosses too.</summary>
[Table("creaturesDefinitions", "bossCreaturesDefinitions")]
public sealed record EnemyRow(CreatureRow Row) : CreatureRow(Row);

/// <param name="InitialSpeed">How full the turn bar is when a battle begins.</param>
/// <param name="EvoStatHP">The part that evolution gave, as with the next ones. Rank and level don't make it grow.</param>
public sealed record CreatureStats(
    float Hp = 1, float Attack = 1, float Defense = 1, float Speed = 1, float CriticalChance = 1,
    float CriticalDamage = 1, float Accuracy = 1, float Resistance = 1,
    float Lifesteal = 0, float IncreaseHealing = 0, float ReduceCooldown = 0, float ImmuneAll = 0,
    float InitialSpeed = 1, float EvoStatHP = 0, float EvoStatAttack = 0, float EvoStatDefense = 0, float EvoStatCriticalChance = 0);

/// <summary>A spell as a creature knows it.</summary>
/// <param name="Params">The strength of its effects, ";" between them.</param>
/// <param name="Texts">Its name and what it does.</param>
/// <param name="OverrideImage">Shown instead of the spell's own image.</param>
public sealed record CreatureSpellRow(
    [Column("spell#"), Names(typeof(SpellRow))] string Sku, [Column("spell#Params"), Names("action", "bossCreaturesDefinitions.morphSku", After = "animation")] string Params = "",
    [Column("spell#TIDS")] string Texts = "", [Column("spell#OverrideImage")] string OverrideImage = "");
