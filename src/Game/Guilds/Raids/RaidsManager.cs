namespace Stonewake.Game.Guilds.Raids;

/// <summary>The great beasts that a whole guild fights.</summary>
public sealed partial class RaidsManager : DungeonContent
{
    private readonly Dictionary<string, long> mBattleDamage = [];

    public static RaidsManager Instance => SingletonManager.Get<RaidsManager>();

    /// <summary>What each creature did to the beast in the running battle; "0" is the avatar, "-1" is nobody.</summary>
    public IReadOnlyDictionary<string, long> BattleDamage => mBattleDamage;
    public long TotalDamageDealt => mBattleDamage.Values.Sum();

    /// <summary>By raid id; those that wait for their reward too.</summary>
    public Dictionary<string, RaidInstance> Instances { get; } = [];

    /// <summary>How often a battle tells the guild how it goes.</summary>
    public int SyncTurns { get; set; } = 5;
    public float SyncSeconds { get; set; } = 60;

    public void addContentCategories()
    {
        addContentCategories("raidsDungeonRegionsDefinitions", "raidsDungeonLevelsDefinitions", "raidsDungeonDifficultyLevelsDefinitions", "raidsDungeonWavesDefinitions");
        mLadderRewards = GameContentManager.Instance.addContent<ILookup<string, TLadderReward>>(FillLadder, "Content/guildRaidLadderRewardDefinitions");
    }

    public void update() { }
    public void resetRaidBattleStats() => mBattleDamage.Clear();
    public void setRaidBattleCreatureDamage(string raidId, string creatureId, long damage) => mBattleDamage[creatureId] = mBattleDamage.GetValueOrDefault(creatureId) + damage;
}
