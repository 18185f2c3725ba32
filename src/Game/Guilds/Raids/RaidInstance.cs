using System.Globalization;
using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Guilds.Raids;

/// <summary>A raid of the guild. Its battles go on where the last one ended.</summary>
public sealed class RaidInstance
{
    public enum eStatus { E_ACTIVE, E_EXPIRED, E_COLLECTED, E_DIE }

    private readonly DateTime? mStartedAt, mFinishesAt;
    private readonly bool mIsToldOfEnd;
    private DateTime? mCreatureRefreshAt;

    /// <summary>A raid that begins now.</summary>
    public RaidInstance(string regionSku, string raidId)
    {
        (Region, RaidId, mStartedAt) = (regionSku, raidId, TimeUtils.Now);
        DamagePerWaves = RaidsManager.Instance.getWaveLives(regionSku);
        if (RegionData is { } region) mFinishesAt = mStartedAt.Value.AddSeconds(region.Duration);
        mCreatureRefreshAt = TimeUtils.Now.AddSeconds(TimeRefresh);
    }

    /// <summary>As the server tells of it. One that it does not tell whole has no region.</summary>
    public RaidInstance(JsonObject regionData)
    {
        string[] needed = ["raidId", "raidSku", "totalDamageDealt", "startedAt", "timeToExpire", "timeActive"];
        if (!needed.All(regionData.Has)) return;
        var now = TimeUtils.Now;
        (Region, RaidId, DamageDone) = (regionData.Text("raidSku"), regionData.Text("raidId"), regionData.Long("totalDamageDealt"));
        mStartedAt = now.AddMilliseconds(-regionData.Long("timeActive"));
        DamagePerWaves = RaidsManager.Instance.getWaveLives(Region);
        if (RegionData is not null) mFinishesAt = now.AddMilliseconds(regionData.Long("timeToExpire"));
        if (regionData.Has("timeSinceFinish")) FinishedAt = now.AddMilliseconds(-regionData.Long("timeSinceFinish"));
        mCreatureRefreshAt = now.AddSeconds(TimeRefresh);
        mIsToldOfEnd = GraceTimeLeft < 0;
    }

    /// <summary>The sku of its region.</summary>
    public string Region { get; } = "";
    public string RaidId { get; } = "";
    public eStatus Status { get; private set; } = eStatus.E_ACTIVE;

    /// <summary>When the beast has fallen; none while it is awake.</summary>
    public DateTime? FinishedAt { get; set; }

    /// <summary>The player has got what his place pays, or there was nothing for him.</summary>
    public bool Rewarded { get; set; }

    public RaidRegion? RegionData => DefinitionsManager.SharedInstance.Table<RaidRegion>()[Region];

    /// <summary>What its beginning costs.</summary>
    public void spendActivate()
    {
        if (RegionData is { } region) RewardsParser.getRewards(region.Price).spend(TrackingStatesManager.eWhere.Raids, "");
    }

    // The beast.

    /// <summary>By the whole guild.</summary>
    public long DamageDone { get; set; }

    /// <summary>The life of the beast in each wave.</summary>
    public IReadOnlyList<long> DamagePerWaves { get; } = [];
    public long TotalDamage => DamagePerWaves.Sum();

    /// <summary>Percent.</summary>
    public float Progress => TotalDamage > 0 ? Math.Min(100, (float)DamageDone / TotalDamage * 100) : 0;

    /// <summary>Counted from 0. A wave whose life is used up is beaten; after the last one it is their number.</summary>
    public int CurrentWave
    {
        get
        {
            var (wave, life) = (0, 0L);
            while (wave < DamagePerWaves.Count && DamageDone >= (life += DamagePerWaves[wave])) wave++;
            return wave;
        }
    }

    public bool IsFinished => DamagePerWaves.Count > 0 && CurrentWave == DamagePerWaves.Count;

    /// <summary>What is left of the boss's life, 0 to 1.</summary>
    public float getBossLifePerWave(int wave)
    {
        if (wave < 0 || wave >= DamagePerWaves.Count || DamagePerWaves[wave] is not (> 0 and var life)) return 0;
        return (float)(life - Math.Clamp(DamageDone - DamagePerWaves.Take(wave).Sum(), 0, life)) / life;
    }

    /// <summary>How long the boss's spells still wait, by wave.</summary>
    public Dictionary<int, int[]> CooldownsPerWave { get; } = [];

    public void setBossCooldowns(JsonObject bossCooldownsPerWave)
    {
        CooldownsPerWave.Clear();
        foreach (var (wave, cooldowns) in bossCooldownsPerWave)
            if (int.TryParse(wave.Replace("\"", ""), CultureInfo.InvariantCulture, out var number)) setBossCooldownsPerWave(number, cooldowns as JsonArray);
    }

    public void setBossCooldownsPerWave(int wave, JsonArray? cooldowns) => CooldownsPerWave[wave] = Turns(cooldowns);

    private static int[] Turns(JsonArray? cooldowns) => [.. (cooldowns ?? []).Select(static turns => turns.AsInt())];

    // Time. All spans are whole seconds.

    public long TimeLeft => Until(mFinishesAt);
    public long TimeLeftWithFinishedAt => Until(FinishedAt ?? mFinishesAt);

    /// <summary>In which a running battle still counts.</summary>
    public long GraceTimeLeft => TimeLeftWithFinishedAt + RaidsManager.GetGraceTime();

    /// <summary>Until the guild may begin another one.</summary>
    public long TimeCooldownLeft => Until(mStartedAt?.AddSeconds(RegionData?.Cooldown ?? 0));

    /// <summary>Until all creatures are rested; 0 if they never are.</summary>
    public long TimeRefresh =>
        RegionData is { Roster: > 0 } region && mStartedAt is { } start ? (long)(region.Roster - (TimeUtils.Now - start).TotalSeconds % region.Roster) : 0;

    /// <summary>Seconds since 1970.</summary>
    public double StartTimeTimeStamp => mStartedAt is { } start ? (start - TimeUtils.Epoch).TotalSeconds : 0;

    /// <summary>It has ended since the server last told of it, and nobody here knows how: the program may have slept.</summary>
    public bool IsOutdated => !mIsToldOfEnd && RaidsManager.GetGraceTime() > 0 && GraceTimeLeft < 0;

    /// <summary>Nobody can begin a battle any more.</summary>
    public bool IsOver => Status != eStatus.E_ACTIVE || IsFinished || TimeLeftWithFinishedAt < 0;

    /// <summary>It is on, or somebody may still fight a last battle.</summary>
    public bool IsHeld => !CanBeCollected && GraceTimeLeft >= 0;

    private static long Until(DateTime? moment) => moment is { } then ? (long)(then - TimeUtils.Now).TotalSeconds : 0;

    public void expire()
    {
        if (Status == eStatus.E_ACTIVE) Status = eStatus.E_EXPIRED;
    }

    public void die()
    {
        if (Status == eStatus.E_EXPIRED) Status = eStatus.E_DIE;
    }

    // The guild.

    /// <summary>Who is in a battle at this moment.</summary>
    public IReadOnlyList<TAttacker> Attackers { get; private set; } = [];

    /// <summary>The beast has fallen, and nobody can add to it.</summary>
    public bool CanBeCollected => Progress >= 100 && (Attackers.Count == 0 || GraceTimeLeft < 0);
    public bool WaitingForOther => Progress >= 100 && Attackers.Count > 0;
    public bool CanBeRemoved => TimeLeft < 0 && Attackers.Count == 0;

    /// <summary>The most damage first.</summary>
    public List<RaidLeaderboardUserSlot> Leaderboard { get; } = [];

    /// <summary>-1 for whoever has done nothing.</summary>
    public int getPositionOfCurrentUser() => Leaderboard.FindIndex(static slot => slot.UserId == ManagerGuilds.OwnId) is >= 0 and var index ? index + 1 : -1;
    public bool iExistInLeaderboard() => getPositionOfCurrentUser() > 0;
    public long OwnScore => getPositionOfCurrentUser() is > 0 and var place ? Leaderboard[place - 1].Score : 0;

    public void setLeaderboard(JsonArray? leaderboard)
    {
        Leaderboard.Clear();
        foreach (var slot in leaderboard ?? [])
            if (slot.Has("uid") && slot.Has("score")) Leaderboard.Add(new(slot.Text("uid"), slot.Long("score")));
        Leaderboard.Sort(RaidLeaderboardUserSlot.sortByScore);
    }

    public void addScoreForCurrentUser(long score)
    {
        if (Leaderboard.Find(static slot => slot.UserId == ManagerGuilds.OwnId) is { } own) own.Score += score;
        else Leaderboard.Add(new(ManagerGuilds.OwnId, score));
        Leaderboard.Sort(RaidLeaderboardUserSlot.sortByScore);
    }

    public void setAttackers(JsonArray? attackers) => Attackers = [.. (attackers ?? [])
        .Where(static attack => attack.Has("userId") && attack.Items("attackers") is not null)
        .Select(static attack => new TAttacker(attack.Int("userId"), [.. attack.Items("attackers")!
            .Select(static creature => new TAttackerCreature(creature.Int("id"), creature.Text("sku"), creature.Int("rank"), creature.Int("level")))]))];

    // The player's creatures.

    /// <summary>Battles that the player has begun since his creatures were last rested.</summary>
    public int Attempts { get; set; }
    public int AttemptsLeft => HasLimit ? Math.Max(0, (RegionData?.Attempts ?? 0) - Attempts) : int.MaxValue;
    public bool HasLimit => RegionData?.HasLimit != false;

    /// <summary>In what state they left the last battle, by id.</summary>
    public Dictionary<string, RaidInstanceCreature> CreaturesUsed { get; } = [];

    public void addCreatures(JsonObject creatures)
    {
        foreach (var (id, used) in creatures)
            if (used.Has("hp")) addCreature(id, (float)used.Number("speedBar"), used.Int("hp"), used.Has("cooldowns") ? Turns(used.Items("cooldowns")) : [0, 0, 0]);
    }

    public void addCreature(string creatureId, float speedBar, int hp, IEnumerable<int> cooldowns) =>
        CreaturesUsed[creatureId] = new(speedBar, hp, [.. cooldowns]);

    /// <summary>The part of its life that a creature still has in this raid, from 0 to 1.</summary>
    public float getLife(CreatureData creature) =>
        CreaturesUsed.TryGetValue(creature.ID, out var used) ? Math.Clamp(used.HP / creature.getStatAndIncrement(CreatureData.eStatType.hp), 0, 1) : 1;

    public bool hasFallen(string id) => CreaturesUsed.TryGetValue(id, out var used) && used.HP <= 0;

    /// <summary>Somebody can still go.</summary>
    public bool hasCreatures() => AllowedCreatures.Any(id => !hasFallen(id));

    /// <summary>The player has creatures of the kind that may come along.</summary>
    public bool hasAllowedCreatures() => AllowedCreatures.Any();

    private IEnumerable<string> AllowedCreatures
    {
        get
        {
            var filter = RaidsManager.Instance.getRegion(Region)?.Filter;
            return CreatureManager.Instance.SorteredObtainedSkus.Where(id => filter?.isValid(CreatureManager.Instance.get(id)) != false);
        }
    }

    /// <summary>A new day for the creatures. True if it has just begun.</summary>
    public bool cleanCreatures()
    {
        if (RegionData is not { Roster: > 0 } region || mCreatureRefreshAt is null || TimeUtils.Now <= mCreatureRefreshAt) return false;
        CreaturesUsed.Clear();
        Attempts = 0;
        // The program may have slept for days.
        while (TimeUtils.Now > mCreatureRefreshAt) mCreatureRefreshAt = mCreatureRefreshAt.Value.AddSeconds(region.Roster);
        return true;
    }
}

/// <param name="Speed">Where it stood in the order of turns.</param>
/// <param name="HP">0 for one that has nodded off.</param>
/// <param name="Cooldowns">How long its spells still wait, in their order.</param>
public sealed record RaidInstanceCreature(float Speed, int HP, int[] Cooldowns);

/// <summary>Somebody who has helped, and how much.</summary>
public sealed class RaidLeaderboardUserSlot(string userId, long score)
{
    public string UserId => userId;
    public long Score { get; set; } = score;

    public static int sortByScore(RaidLeaderboardUserSlot a, RaidLeaderboardUserSlot b) =>
        a.Score != b.Score ? b.Score.CompareTo(a.Score) : string.CompareOrdinal(a.UserId, b.UserId);
}

/// <summary>A member who is in a battle, and his team.</summary>
public sealed record TAttacker(int UserId, IReadOnlyList<TAttackerCreature> Creatures);

public sealed record TAttackerCreature(int Id, string Sku, int Rank, int Level);
