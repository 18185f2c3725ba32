using System.Globalization;

namespace Stonewake.Game.Guilds.Raids;

/// <summary>The great beasts that a whole guild fights.</summary>
public sealed partial class RaidsManager : DungeonContent
{
    private readonly Dictionary<string, long> mBattleDamage = [];

    public static RaidsManager Instance => SingletonManager.Get<RaidsManager>();

    /// <summary>What each creature did to the beast in the running battle; "0" is the avatar, "-1" is nobody.</summary>
    public IReadOnlyDictionary<string, long> RaidCreatureDamages => mBattleDamage;
    public long TotalDamageDealt => mBattleDamage.Values.Sum();

    /// <summary>By raid id; those that wait for their reward too.</summary>
    public Dictionary<string, RaidInstance> Instances { get; } = [];

    /// <summary>How often a battle tells the guild how it goes.</summary>
    public int SyncTurns { get; set; } = 5;
    public float SyncSeconds { get; set; } = 15;

    /// <summary>Seconds after the end in which a running battle still counts.</summary>
    public float GraceTime { get; private set; }

    /// <summary>The raid that the guild fights now or has fought last; none before the first.</summary>
    public RaidInstance? Current => Instances.Values.FirstOrDefault();

    /// <summary>One is under way that the player has not seen.</summary>
    public bool hasNewRaids() => Current is { IsOver: false } raid && PersistenceManager.Instance.SeenRaids?.Contains(raid.RaidId) != true;

    public void generateSeenRaids()
    {
        if (hasNewRaids()) PersistenceManager.Instance.SeenRaids = [Current!.RaidId];
    }

    public void addContentCategories()
    {
        addContentCategories("raidsDungeonRegionsDefinitions", "raidsDungeonLevelsDefinitions",
            "raidsDungeonDifficultyLevelsDefinitions", "raidsDungeonWavesDefinitions");
        mLadderRewards = GameContentManager.Instance.addContent<ILookup<string, TLadderReward>>(FillLadder, "Content/guildRaidLadderRewardDefinitions");
    }

    public void update()
    {
        if (Current is not { Ends: < double.MaxValue } raid) return;
        var (wasOn, wasHeld) = (raid.GraceTimeLeft > GraceTime, raid.GraceTimeLeft > 0);
        raid.GraceTimeLeft = (float)raid.TimeLeft + GraceTime;
        if (wasOn && raid.IsOver || !raid.IsOver && raid.cleanCreatures()) handleRefresh(raid);
        else if (wasHeld && raid.GraceTimeLeft <= 0) ManagerGuilds.handleRaidChangeState();
    }

    /// <summary>What the server says about all raids.</summary>
    public void configure(JsonObject configs) => (SyncTurns, SyncSeconds, GraceTime) =
        (configs.Int("raidBattleSyncEveryXTurns", SyncTurns), (float)configs.Number("raidBattleSyncEveryXSeconds", SyncSeconds),
            (float)configs.Number("raidBattleGracePeriodSeconds", GraceTime));

    /// <summary>Whoever looks at the raid sees what has changed.</summary>
    private static void handleRefresh(RaidInstance raid)
    {
        if (!ScreenManager.Instance.get("CharacterSelection").Exists(out var open) || !open.Get<ScreenCharacterSelection>().Exists(out var selection))
            ManagerGuilds.handleRaidChangeState();
        else if (!selection.IsForRaid) return;
        else if (raid.IsOver) selection.expired();
        else selection.refreshCreatures();
    }

    /// <summary>Takes over what the server knows of the guild's raid.</summary>
    public void createInstance(JsonObject status)
    {
        Instances.Clear();
        if (status.Members("raid") is not { } raid) return;
        var made = new RaidInstance
        {
            RaidId = raid.Text("raidId"), RegionSku = raid.Text("raidSku"),
            Ends = TimeUtils.NowUTCDouble + raid.Long("timeToExpire") / 1000.0, StartTime = TimeUtils.NowUTCDouble - raid.Long("timeActive") / 1000.0,
            IsFinal = raid.Long("timeToExpire") <= 0, Attempts = status.Int("attempts"), Rewarded = status.Flag("rewarded"),
            Fighting = [.. (status.Items("fighting") ?? []).Select(static uid => uid.AsText())],
            Leaderboard = [.. (status.Items("leaderboard") ?? []).Select(static helper => (helper.Text("uid"), helper.Long("score")))],
        };
        made.setDamage(raid.Long("totalDamageDealt"), getWaveLives(made.RegionSku));
        foreach (var (id, used) in status.Members("creatures") ?? []) made.CreaturesUsed[id] = new((float)used.Number("hp"), Turns(used.Items("cooldowns")));
        foreach (var (wave, cooldowns) in status.Members("bossCooldownsPerWave") ?? [])
            if (int.TryParse(wave, CultureInfo.InvariantCulture, out var number)) made.CooldownsPerWave[number] = Turns(cooldowns as JsonArray);
        Instances[made.RaidId] = made;
    }

    private static int[] Turns(JsonArray? cooldowns) => [.. (cooldowns ?? []).Select(static turns => turns.AsInt())];

    /// <summary>The life of the beast in each wave of a raid.</summary>
    public long[] getWaveLives(string regionSku) =>
        [.. (getRegion(regionSku)?.Levels ?? [])
            .SelectMany(static level => level.DifficultyLevels)
            .SelectMany(getWaves)
            .Select(static wave => wave.Enemies.Split(';').Sum(LifeOfBoss))];

    private static long LifeOfBoss(string description)
    {
        if (EnemyDescription.Read(description) is not { InBattleType: CreatureData.eInBattleType.E_BOSS } boss) return 0;
        var factor = description.Split(',').Select(static pair => pair.Split(':')).FirstOrDefault(static pair => pair is ["xHp", _]) is [_, var number]
            ? float.Parse(number, CultureInfo.InvariantCulture)
            : 1;
        return (long)(boss.getStat(CreatureData.eStatType.hp) * factor);
    }

    public void resetRaidBattleStats() => mBattleDamage.Clear();

    public void setRaidBattleCreatureDamage(string raidId, string creatureId, long damage) =>
        mBattleDamage[creatureId] = mBattleDamage.GetValueOrDefault(creatureId) + damage;
}
