using Stonewake.Rules.Campaign;
using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Guilds;

/// <param name="Duration">Seconds.</param>
/// <param name="Roster">Seconds after which all creatures are rested and there are new tries; 0 for never.</param>
/// <param name="Attempts">Battles that a member may begin until then; 0 for as many as he likes.</param>
/// <param name="Life">Of the beast, all waves together.</param>
/// <param name="Price">What the guild's bank pays for the beginning.</param>
/// <param name="Restriction">Says who may take part.</param>
/// <param name="Cooldown">Seconds from the beginning of a raid to that of the next one.</param>
[Table("raidsDungeonRegionsDefinitions")]
public sealed record RaidRegion(Region Row, int Duration, int Roster, int Attempts, long Life, string Price, int Cooldown,
    [Column("TIDrestriction")] string Restriction) : Region(Row)
{
    public bool HasLimit => Attempts > 0;
    public int Orders => int.Parse(Price[(Price.IndexOf(':') + 1)..], System.Globalization.CultureInfo.InvariantCulture);
}

[Table("raidsDungeonLevelsDefinitions")]
public sealed record RaidLevel(DungeonLevel Row) : DungeonLevel(Row);

[Table("raidsDungeonDifficultyLevelsDefinitions")]
public sealed record RaidFight(Fight Row) : Fight(Row);

[Table("raidsDungeonWavesDefinitions")]
public sealed record RaidWave(Wave Row) : Wave(Row);

/// <summary>What a battle pays from this damage on.</summary>
[Table("guildRaidLadderRewardDefinitions")]
public sealed record RaidRung(string Sku, string LevelDifficulty, long MinDamage, string Reward);
