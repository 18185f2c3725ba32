using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using static Stonewake.Game.Creatures.CreatureData.eStatType;

namespace Stonewake.Game.Tracking;

/// <summary>The numbers of the running battle that its report to the server holds.</summary>
public sealed class BattleFunnelManager
{
    public enum eBattleResult { WIN, LOSE, UNFINISHED }

    private const int Tickets = 1_000_000;
    private static readonly CreatureData.eStatType[] RawStats = [hp, attack, defense, criticalDamage, criticalChance, speed, resistance];

    private long mBattleInitTimeStamp, mBattleEndTimeStamp;

    public static BattleFunnelManager Instance => SingletonManager.Get<BattleFunnelManager>();

    /// <summary>Drawn anew for every start, so that no report fits two battles.</summary>
    public int BattleTicket { get; private set; }

    /// <summary>Milliseconds from start to end, in whole seconds.</summary>
    public double Time => mBattleEndTimeStamp - mBattleInitTimeStamp;

    public long PlayerTurnsTaken { get; set; }
    public long EnemyTurnsTaken { get; set; }
    public long EnemyHpRestored { get; set; }
    public long PlayerHpRestored { get; set; }

    /// <summary>Never above 0, like that of the player.</summary>
    public long EnemyHpLost { get; set; }
    public long PlayerHpLost { get; set; }

    /// <summary>Vouches for the duration.</summary>
    public long Encrypt => BinaryPrimitives.ReadUInt32BigEndian(Digest($"{(long)Time}|{BattleTicket}|{ScreenManager.getBattleTimerInMillis()}"));

    private static long Now => new DateTimeOffset(World.Current.Clock.UtcNow, TimeSpan.Zero).ToUnixTimeSeconds() * 1000;

    /// <param name="retry">The battle goes on with the numbers that it has.</param>
    public void startBattle(bool retry)
    {
        BattleTicket = RandomMD5.Instance.nextInt(Tickets);
        if (retry) return;
        PlayerTurnsTaken = EnemyTurnsTaken = EnemyHpLost = PlayerHpLost = PlayerHpRestored = EnemyHpRestored = 0;
        setTimeStamp();
    }

    public void setTimeStamp() => mBattleInitTimeStamp = Now;
    public void endBattle() => mBattleEndTimeStamp = Now;

    /// <param name="wanted">The change before anything softened it.</param>
    public void Count(bool enemy, float wanted, float change)
    {
        var tracking = TrackingStatesManager.Instance;
        switch (wanted, enemy)
        {
            case ( > 0, true):
                EnemyHpRestored += (long)change;
                break;
            case ( > 0, false):
                PlayerHpRestored += (long)change;
                tracking.addDamageHealed(change);
                break;
            case ( < 0, true):
                EnemyHpLost += (long)change;
                tracking.addDamageGet(change);
                break;
            case ( < 0, false):
                PlayerHpLost += (long)change;
                tracking.addDamageReceived(change);
                break;
        }
    }

    public JsonObject getBattleStats() => new()
    {
        ["playerTurnsTaken"] = PlayerTurnsTaken,
        ["enemyTurnsTaken"] = EnemyTurnsTaken,
        ["playerDamageDealt"] = EnemyHpLost,
        ["enemyDamageDealt"] = PlayerHpLost,
        ["playerHpRestored"] = PlayerHpRestored,
        ["enemyHpRestored"] = EnemyHpRestored,
    };

    /// <summary>Vouches for the result and the team that reached it, and in the arena for the other one.</summary>
    public string getBattleChecksum(IEnumerable<string> myCreatures, eBattleResult result, bool isPVP)
    {
        var text = new StringBuilder($"{result}|{GameSessionManager.SharedInstance.GetUID()}|{AvatarManager.Instance.Level}|{BattleTicket}");
        foreach (var id in myCreatures) Add(id, CreatureManager.Instance.get(id));
        if (isPVP && PVPManager.Instance.EnemyInfo is { } enemy)
        {
            text.Append(CultureInfo.InvariantCulture, $"|{enemy.ID}|{enemy.Avatar.Level}");
            foreach (var (id, creature) in enemy.Enemies) Add(id, creature);
        }
        return Convert.ToHexStringLower(Digest(text.ToString()));

        void Add(string id, CreatureData? creature)
        {
            text.Append('|').Append(id);
            if (creature is null) return;
            foreach (var stat in RawStats) text.Append(CultureInfo.InvariantCulture, $",{creature.getNudeStatFloat(stat)}");
        }
    }

    /// <summary>Vouches for what a team has done to the beast of a guild.</summary>
    /// <param name="bossDamage">The life that the beast has lost by it.</param>
    public string getBattleChecksum(long damage, long bossDamage, string raidId) =>
        Convert.ToHexStringLower(Digest($"{raidId}|{damage}|{bossDamage}|{BattleTicket}"));

    private static byte[] Digest(string text) => SHA256.HashData(Encoding.UTF8.GetBytes(text))[..16];
}
