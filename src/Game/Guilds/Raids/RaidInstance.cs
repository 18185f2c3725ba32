using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Guilds.Raids;

/// <summary>A raid that the guild fights now, or has fought last. Its battles go on where the last one ended.</summary>
public sealed class RaidInstance
{
    private int mRested = -1;

    public required string RaidId { get; init; }
    public required string RegionSku { get; init; }
    public int CurrentWave { get; set; }

    /// <summary>Seconds in which a running battle still counts; negative when it doesn't.</summary>
    public float GraceTimeLeft { get; set; } = float.MaxValue;

    /// <summary>When the beast has fallen or the time is over, on the clock of <see cref="TimeUtils.NowUTCDouble"/>.</summary>
    public double Ends { get; init; } = double.MaxValue;
    public double TimeLeft => Ends - TimeUtils.NowUTCDouble;
    public bool IsOver => TimeLeft <= 0;

    /// <summary>Nobody can have fought there since the server told of it.</summary>
    public bool IsFinal { get; init; }

    /// <summary>When it began, on the same clock.</summary>
    public double StartTime { get; init; }

    /// <summary>Battles that the player has begun since his creatures were last rested.</summary>
    public int Attempts { get; set; }
    public int AttemptsLeft => HasLimit ? Math.Max(0, (Region?.Attempts ?? 0) - Attempts) : int.MaxValue;
    public bool HasLimit => Region?.HasLimit != false;

    /// <summary>Townsfolk who fight it at this moment, by their ids.</summary>
    public IReadOnlyList<string> Fighting { get; init; } = [];

    /// <summary>The player has got what his place pays.</summary>
    public bool Rewarded { get; init; }

    /// <summary>Who has done how much, the most first.</summary>
    public IReadOnlyList<(string UserId, long Score)> Leaderboard { get; init; } = [];
    public int OwnPlace => 1 + Leaderboard.Index().FirstOrDefault(static helper => helper.Item.UserId == ManagerGuilds.OwnId, (-1, default)).Index;
    public long OwnScore => OwnPlace > 0 ? Leaderboard[OwnPlace - 1].Score : 0;
    public bool CanBeCollected => IsOver && !Rewarded && Prize.Length > 0;

    /// <summary>It is on, or somebody may still fight a last battle and the player waits for nothing else.</summary>
    public bool IsHeld => !IsOver || TimeLeft > -RaidsManager.Instance.GraceTime && !Rewarded && !CanBeCollected;

    /// <summary>What the player's place pays, if it stays the same until the end.</summary>
    public TRewardPack PlaceReward => RewardsParser.getRewards(Prize, new RewardsParser.Option_All());

    private string Prize =>
        DefinitionsManager.SharedInstance.RaidPrizeOf(RegionSku, OwnPlace, Leaderboard.Count, ManagerGuilds.getThis().MaxMemberCount, OwnScore);

    public long DamageDone { get; private set; }
    public long TotalDamage { get; private set; }
    public float Progress => TotalDamage > 0 ? Math.Min(1, (float)DamageDone / TotalDamage) : 0;

    /// <summary>What is left of the boss's life, 0 to 1, by wave.</summary>
    public Dictionary<int, float> BossLifePerWave { get; } = [];
    public Dictionary<int, int[]> CooldownsPerWave { get; } = [];

    /// <summary>In what state the player's creatures left the last battle, by id.</summary>
    public Dictionary<string, RaidInstanceCreature> CreaturesUsed { get; } = [];

    private RaidRegion? Region => DefinitionsManager.SharedInstance.Table<RaidRegion>()[RegionSku];
    private int Days => Region is { Roster: > 0 } region ? (int)((TimeUtils.NowUTCDouble - StartTime) / region.Roster) : 0;

    /// <summary>Seconds until all creatures are rested; 0 if they never are.</summary>
    public double TimeRefresh => Region is { Roster: > 0 } region ? region.Roster - (TimeUtils.NowUTCDouble - StartTime) % region.Roster : 0;

    /// <summary>Seconds until the guild may begin another one.</summary>
    public double TimeCooldownLeft => StartTime + (Region?.Cooldown ?? 0) - TimeUtils.NowUTCDouble;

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
            var filter = RaidsManager.Instance.getRegion(RegionSku)?.Filter;
            return CreatureManager.Instance.SorteredObtainedSkus.Where(id => filter?.isValid(CreatureManager.Instance.get(id)) != false);
        }
    }

    /// <summary>A new day for the creatures. True if it has just begun.</summary>
    public bool cleanCreatures()
    {
        if (mRested < 0) mRested = Days;
        if (mRested == Days) return false;
        mRested = Days;
        CreaturesUsed.Clear();
        Attempts = 0;
        return true;
    }

    /// <param name="waves">The life of the beast in each wave. A wave whose life is used up is beaten.</param>
    public void setDamage(long damage, IReadOnlyList<long> waves)
    {
        (DamageDone, TotalDamage, CurrentWave) = (damage, waves.Sum(), 0);
        foreach (var (wave, life) in waves.Index())
        {
            BossLifePerWave[wave] = life == 0 ? 0 : 1 - (float)Math.Clamp(damage, 0, life) / life;
            if (damage >= life && CurrentWave == wave) CurrentWave++;
            damage -= life;
        }
    }

    public sealed record RaidInstanceCreature(float HP, int[] Cooldowns);
}
