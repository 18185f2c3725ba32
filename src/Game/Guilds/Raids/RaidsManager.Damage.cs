namespace Stonewake.Game.Guilds.Raids;

/// <summary>What the player's team does to the beast in the running battle.</summary>
public sealed partial class RaidsManager
{
    private readonly Dictionary<string, long> mRaidCreatureDamages = [];

    /// <summary>By creature; "0" is the avatar, "-1" is nobody.</summary>
    public IReadOnlyDictionary<string, long> RaidCreatureDamages => mRaidCreatureDamages;
    public long TotalDamageDealt => mRaidCreatureDamages.Values.Sum();

    /// <summary>What the last report has told of the team's damage, and of the life that the beast has lost since the raid began.</summary>
    public long DeltaDamageInCurrentWave { get; set; }
    public long DeltaBossDamageInCurrentWave { get; set; }
    public long BossDamageAtStartBattle { get; set; }

    public void BeginReports(long damageDone) =>
        (DeltaDamageInCurrentWave, DeltaBossDamageInCurrentWave, BossDamageAtStartBattle) = (0, damageDone, damageDone);

    /// <summary>The team has hit the beast.</summary>
    public event Action? damageDealtCallback;

    public void resetRaidBattleStats() => mRaidCreatureDamages.Clear();

    public void setRaidBattleCreatureDamage(string raidId, string creatureId, long amount)
    {
        mRaidCreatureDamages[creatureId] = mRaidCreatureDamages.GetValueOrDefault(creatureId) + amount;
        if (Scene.Current is { IsRaidsBattle: true } && getRaidInstanceByRaidId(raidId) is { } raid) raid.DamageDone += amount;
        damageDealtCallback?.Invoke();
    }

    /// <summary>Who of the player's team has nodded off.</summary>
    public static JsonArray getDeadCreatures() =>
        new([.. (Scene.Current?.mAlliesMgr is { } team ? team.Units.Where(static unit => unit.IsDead).Concat(team.CreaturesDied).Distinct() : [])
            .Select(static unit => JsonValue.Create(unit.CreatureId))]);
}
