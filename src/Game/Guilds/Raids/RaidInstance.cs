namespace Stonewake.Game.Guilds.Raids;

/// <summary>A raid that the guild fights now. Its battles go on where the last one ended.</summary>
public sealed class RaidInstance
{
    public required string RaidId { get; init; }
    public required string RegionSku { get; init; }
    public int CurrentWave { get; set; }

    /// <summary>Seconds in which a running battle still counts; negative when it doesn't.</summary>
    public float GraceTimeLeft { get; set; } = float.MaxValue;

    /// <summary>What is left of the boss's life, 0 to 1, by wave.</summary>
    public Dictionary<int, float> BossLifePerWave { get; } = [];
    public Dictionary<int, int[]> CooldownsPerWave { get; } = [];

    /// <summary>In what state the player's creatures left the last battle, by id.</summary>
    public Dictionary<string, TCreatureUsed> CreaturesUsed { get; } = [];

    public sealed record TCreatureUsed(float HP, int[] Cooldowns);
}
