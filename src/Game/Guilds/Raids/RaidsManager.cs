using System.Globalization;

namespace Stonewake.Game.Guilds.Raids;

/// <summary>The great beasts that a whole guild fights.</summary>
public sealed partial class RaidsManager : DungeonContent
{
    public static RaidsManager Instance => SingletonManager.Get<RaidsManager>();

    public void addContentCategories()
    {
        addContentCategories("raidsDungeonRegionsDefinitions", "raidsDungeonLevelsDefinitions",
            "raidsDungeonDifficultyLevelsDefinitions", "raidsDungeonWavesDefinitions");
        mLadderRewards = GameContentManager.Instance.addContent<ILookup<string, TLadderReward>>(FillLadder, "Content/guildRaidLadderRewardDefinitions");
    }

    /// <summary>A raid is fought in the first level of its region, on the first difficulty.</summary>
    public IEnumerable<TWave> getWavesOfRaid(TRegion? region) =>
        (region?.Levels ?? []).SelectMany(static level => level.DifficultyLevels).Take(1).SelectMany(getWaves);

    /// <summary>The life of the beast in each wave of a raid.</summary>
    public long[] getWaveLives(string regionSku) =>
        [.. getWavesOfRaid(getRegion(regionSku)).Select(static wave => wave.Enemies.Split(';').Sum(LifeOfBoss))];

    public long calculateRaidDamage(string raidSku) => getWaveLives(raidSku).Sum();

    private static long LifeOfBoss(string description)
    {
        if (EnemyDescription.Read(description) is not { InBattleType: CreatureData.eInBattleType.E_BOSS } boss) return 0;
        var factor = description.Split(',').Select(static pair => pair.Split(':')).FirstOrDefault(static pair => pair is ["xHp", _]) is [_, var text]
            && float.TryParse(text, CultureInfo.InvariantCulture, out var number)
            ? number
            : 1;
        return (long)(boss.getStat(CreatureData.eStatType.hp) * factor);
    }

    // What is agreed with all guilds.

    private int mSyncTurns = 5, mSyncSeconds = 15, mGraceTime;

    /// <summary>Turns after which a battle tells the guild how it goes.</summary>
    public static int GetSyncTurns() => Instance.mSyncTurns;
    public static int GetSyncSeconds() => Instance.mSyncSeconds;

    /// <summary>Seconds after the end in which a running battle still counts.</summary>
    public static int GetGraceTime() => Instance.mGraceTime;

    public void configure(JsonObject configs) => (mSyncTurns, mSyncSeconds, mGraceTime) =
        (configs.Int("raidBattleSyncEveryXTurns", mSyncTurns), configs.Int("raidBattleSyncEveryXSeconds", mSyncSeconds),
            configs.Int("raidBattleGracePeriodSeconds", mGraceTime));
}
