using Stonewake.Rules.Arena;
using static Stonewake.Rules.Arena.TPVPLeague;

namespace Stonewake.Game.Arena;

/// <summary>Another player whose team the player fights.</summary>
/// <param name="Nodes">What he has bought in the tree of his house.</param>
public sealed record TPVPEnemyInfo(IReadOnlyDictionary<string, CreatureData> Enemies, TAvatarData Avatar, IReadOnlyCollection<string> Nodes)
{
    /// <summary>Begins the ids of his creatures and runes, so that they are never the player's.</summary>
    public const string Prefix = "pvp_";

    private const int MostCreatures = 4;

    private Dictionary<string, TRune> runes = [];

    public string ID { get; private init; } = "";

    /// <summary>Of this season.</summary>
    public int RankingPoints { get; private init; }

    /// <summary>Lasting skill.</summary>
    public int Score { get; private init; }

    /// <summary>The first one if he has none.</summary>
    public string LeagueSKU { get => field.Length > 0 ? field : PVPManager.Leagues.FirstOrDefault()?.Sku ?? ""; private init; } = "";

    public TRune? getRune(string id) => runes.GetValueOrDefault(id);

    /// <summary>None if something is missing, or if no creature of his is known here.</summary>
    public static TPVPEnemyInfo? Read(JsonObject? enemy)
    {
        if (!enemy.Has("userId") || !enemy.Has("level") || !enemy.Has("name") || enemy.Members("avatar") is not { } looks
            || enemy.Items("creatures") is not { } creatures || enemy.Items("runes") is not { } glyphs) return null;
        var team = creatures.Select(TComplexDataManagerCreatures.Read)
            .OfType<CreatureData>()
            .DistinctBy(static creature => creature.ID)
            .Take(MostCreatures)
            .ToDictionary(static creature => creature.ID = Prefix + creature.ID);
        if (team.Count == 0) return null;
        var worn = new Dictionary<string, TRune>();
        foreach (var node in glyphs)
        {
            if (RuneManager.Instance.Read(node) is not { } rune || !team.TryGetValue(Prefix + rune.CreatureID, out var owner)) continue;
            (rune.ID, rune.CreatureID) = (Prefix + rune.ID, owner.ID);
            worn[rune.ID] = rune;
            owner.addRuneSku(rune, rune.ID);
        }
        var avatar = TAvatarData.loadAvatarData(looks, enemy.Int("level"), 0);
        avatar.Name = enemy.Text("name");
        return new(team, avatar, [.. (looks.Items("progressionNodes") ?? []).Select(static node => node.AsText())])
        {
            runes = worn, ID = enemy.Text("userId"), RankingPoints = enemy.Int("ranking"), Score = enemy.Int("score"), LeagueSKU = enemy.Text("league"),
        };
    }
}

/// <summary>The table of a league.</summary>
public sealed class TPVPLeaderboard(JsonArray rows, long score)
{
    /// <summary>The skill with which everybody begins.</summary>
    public const long FirstScore = 1000;

    private readonly TPVPLeaderboardEntry[] entries = [.. rows.Where(static row => row.Has("uid") && row.Has("score") && row.Has("wins") && row.Has("loses"))
        .Select(row => new TPVPLeaderboardEntry(row.Text("uid"), row.Text("name"),
            row.Long("score"), row.Long("wins"), row.Long("loses"), row.Int("level"), score))];

    public int Count => entries.Length;
    public TPVPLeaderboardEntry? Me => getAt(MyPosition - 1);

    /// <summary>From 1; -1 if the player is not in it.</summary>
    public int MyPosition => Array.FindIndex(entries, static entry => entry.IsMe) is >= 0 and var index ? index + 1 : -1;

    public TPVPLeaderboardEntry? getAt(int index) => entries.ElementAtOrDefault(index);
}

/// <param name="RankingPoints">Of this season.</param>
/// <param name="Score">The player's lasting skill.</param>
public sealed record TPVPLeaderboardEntry(string UID, string UserName, long RankingPoints, long Wins, long Loses, int Level, long Score)
{
    public bool IsMe => UID == GameSessionManager.SharedInstance.GetUID();
    public long TotalBattles => Wins + Loses;

    /// <summary>In percent; 0 without battles.</summary>
    public float WinRatio => TotalBattles == 0 ? 0 : 100f * Wins / TotalBattles;
    public float LooseRatio => TotalBattles == 0 ? 0 : 100f * Loses / TotalBattles;
}

/// <summary>Somebody who came to play against the home team.</summary>
/// <param name="Result">Of the home team.</param>
/// <param name="Time">Seconds since 1970.</param>
/// <param name="RevengeAvailable">He can be played against from here.</param>
public sealed record TPVPBattleLogEntry(string EnemyId, TPVPBattleLogEntry.eResult Result,
    int DeltaScore, long Time, string AttackerName, int Level, long Score, bool RevengeAvailable)
{
    public enum eResult { E_WIN, E_LOSE }

    private double revengeAt;

    /// <summary>Seconds, below 0 as soon as it is open.</summary>
    public double RemainingUntilRevenge => revengeAt - TimeUtils.NowUTCDouble;
    public bool CanRevenge => RemainingUntilRevenge <= 0;
    public string RemainingTimeUntilRevengeText => TimeUtils.getShortTime((long)RemainingUntilRevenge);

    /// <summary>None if something is missing.</summary>
    public static TPVPBattleLogEntry? Read(JsonNode? entry)
    {
        var attack = entry.Members("attackReceived");
        if (!Array.TrueForAll(["attackerName", "level", "leagueScore", "remainingUntilRevenge", "revengeAvailable"], key => entry.Has(key))
            || !Array.TrueForAll(["deltaScore", "enemyId", "result", "time"], key => attack.Has(key))) return null;
        return new(attack.Text("enemyId"), attack.Text("result") == "WIN" ? eResult.E_WIN : eResult.E_LOSE, attack.Int("deltaScore"), attack.Long("time"),
            entry.Text("attackerName"), entry.Int("level"), entry.Long("leagueScore"), entry.Flag("revengeAvailable"))
        {
            revengeAt = TimeUtils.NowUTCDouble + entry.Number("remainingUntilRevenge") / 1000,
        };
    }

    /// <summary>A day later.</summary>
    public void addTime() => revengeAt = Math.Max(revengeAt, TimeUtils.NowUTCDouble) + TimeSpan.SecondsPerDay;
}

/// <summary>How an earlier season has ended for the player.</summary>
/// <param name="Key">The season.</param>
/// <param name="RewardSku">Empty for a season without him.</param>
public sealed record TPVPPendingReward(string Key, TPVPPendingReward.eValidType ValidType,
    string LeagueSku, string RewardSku, int Score, int Position, int Total)
{
    public enum eValidType { E_INVALID, E_VALID_INACTIVE, E_VALID_REWARDS }

    public eAction Action => ValidType == eValidType.E_VALID_REWARDS ? PVPManager.getAction(LeagueSku, Position, Total)
        : PVPManager.getLeague(LeagueSku)?.FallsWhenAway(PVPManager.Leagues) == true ? eAction.E_DEMOTE : eAction.E_NONE;

    /// <summary>Where the player plays from now on.</summary>
    public string NewLeagueSku => Neighbour?.Sku ?? LeagueSku;

    private TPVPLeague? Neighbour => Action switch
    {
        eAction.E_PROMOTE => PVPManager.getLeague(LeagueSku)?.Next(PVPManager.Leagues),
        eAction.E_DEMOTE => PVPManager.getLeague(LeagueSku)?.Previous(PVPManager.Leagues),
        _ => null,
    };

    /// <summary>None if something is missing.</summary>
    public static TPVPPendingReward? Read(string season, JsonNode? result)
    {
        if (!result.Has("league")) return null;
        if (result.Flag("inactive")) return new(season, eValidType.E_VALID_INACTIVE, result.Text("league"), "", 0, 0, 0);
        var place = result.Members("result");
        return result.Has("reward") && place.Has("score") && place.Has("position") && place.Has("total")
            ? new(season, eValidType.E_VALID_REWARDS, result.Text("league"), result.Text("reward"),
                place.Int("score"), place.Int("position"), place.Int("total"))
            : null;
    }
}
