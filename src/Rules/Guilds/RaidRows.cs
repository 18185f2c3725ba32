using Stonewake.Rules.Campaign;
using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Guilds;

/// <param name="Duration">Seconds; 0 where content doesn't say it.</param>
/// <param name="Roster">Seconds after which all creatures are rested and there are new tries; 0 for never.</param>
/// <param name="Attempts">Battles that a member may begin until then; 0 for as many as he likes.</param>
/// <param name="Life">Of the beast, all waves together. Where content doesn't say it, the game does that begins the raid.</param>
/// <param name="Price">Of its beginning, as a formula. Orders come out of the guild's bank.</param>
/// <param name="Restriction">Says who may take part.</param>
/// <param name="Cooldown">Seconds from the beginning of a raid to that of the next one.</param>
[Table("raidsDungeonRegionsDefinitions")]
public sealed record RaidRegion(Region Row, string Price, int Cooldown, int Duration = 0, int Roster = 0, int Attempts = 0, long Life = 0,
    [Column("TIDrestriction")] string Restriction = "") : Region(Row)
{
    public bool HasLimit => Attempts > 0;
}

[Table("raidsDungeonLevelsDefinitions")]
public sealed record RaidLevel(DungeonLevel Row) : DungeonLevel(Row);

[Table("raidsDungeonDifficultyLevelsDefinitions")]
public sealed record RaidFight(Fight Row) : Fight(Row);

[Table("raidsDungeonWavesDefinitions")]
public sealed record RaidWave(Wave Row) : Wave(Row);

/// <summary>What a battle pays from this damage on.</summary>
[Table("guildRaidLadderRewardDefinitions")]
public sealed record RaidRung(string Sku, [Names(typeof(Fight))] string LevelDifficulty, long MinDamage, string Reward);
