namespace Stonewake.Game.Guilds.Raids;

/// <summary>A raid that the guild fights now, or has fought last. Its battles go on where the last one ended.</summary>
public sealed class RaidInstance
{
    public required string RaidId { get; init; }
    public required string RegionSku { get; init; }
    public int CurrentWave { get; set; }

    /// <summary>Seconds in which a running battle still counts; negative when it doesn't.</summary>
    public float GraceTimeLeft { get; set; } = float.MaxValue;

    /// <summary>When the beast has fallen or the time is over, on the clock of <see cref="TimeUtils.NowUTCDouble"/>.</summary>
    public double Ends { get; init; } = double.MaxValue;
    public double TimeLeft => Ends - TimeUtils.NowUTCDouble;
    public bool IsOver => TimeLeft <= 0;

    /// <summary>Battles that the player has begun today.</summary>
    public int Attempts { get; init; }

    /// <summary>The player has got what his place pays.</summary>
    public bool Rewarded { get; init; }

    /// <summary>Who has done how much, the most first.</summary>
    public IReadOnlyList<(string UserId, long Score)> Leaderboard { get; init; } = [];
    public int OwnPlace => 1 + Leaderboard.Index().FirstOrDefault(static helper => helper.Item.UserId == ManagerGuilds.OwnId, (-1, default)).Index;
    public bool CanBeCollected => IsOver && !Rewarded && OwnPlace > 0;

    public long DamageDone { get; private set; }
    public long TotalDamage { get; private set; }
    public float Progress => TotalDamage > 0 ? Math.Min(1, (float)DamageDone / TotalDamage) : 0;

    /// <summary>What is left of the boss's life, 0 to 1, by wave.</summary>
    public Dictionary<int, float> BossLifePerWave { get; } = [];
    public Dictionary<int, int[]> CooldownsPerWave { get; } = [];

    /// <summary>In what state the player's creatures left the last battle, by id.</summary>
    public Dictionary<string, TCreatureUsed> CreaturesUsed { get; } = [];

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

    public sealed record TCreatureUsed(float HP, int[] Cooldowns);
}
