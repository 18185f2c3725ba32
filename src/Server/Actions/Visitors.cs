using System.Text.Json.Nodes;
using Stonewake.Rules.Chance;
using Stonewake.Rules.Creatures;
using Stonewake.Rules.Json;
using Stonewake.Rules.Time;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Others come to play against the home team, twice a day. Who is stronger is likely to win.</summary>
internal static class Visitors
{
    private const string Key = "visitors";
    private const int ADay = 2, Kept = 20, LongestMemory = 14;

    /// <summary>Applause for the home team.</summary>
    private const int ForVictory = 5, ForDefeat = -5;

    private static readonly TimeSpan UntilRevenge = TimeSpan.FromHours(1), NextRevenge = TimeSpan.FromDays(1);

    /// <summary>Everybody who has been here since the last look.</summary>
    public static void Come(ServerPlayer player, JsonObject state)
    {
        var now = player.UtcNow;
        var since = DateTimeOffset.FromUnixTimeMilliseconds(Math.Min(player.Now, state.Long("visitorsUntil", player.Now))).UtcDateTime;
        state["visitorsUntil"] = player.Now;
        var team = Arena.Defenders(player);
        if (team.Count == 0) return;
        if (now - since > TimeSpan.FromDays(LongestMemory)) since = now.AddDays(-LongestMemory);
        var lot = new Lot((ulong)player.Uid).Of(Key);
        for (var day = since.Date; day <= now; day = day.AddDays(1))
            for (var visit = 0; visit < ADay; visit++)
            {
                var today = lot.Of(day.Ticks).Of(visit);
                var moment = day.AddHours(24.0 / ADay * (visit + today.Share));
                if (moment > since && moment <= now) Play(player, state, team, today, moment);
            }
    }

    public static JsonArray Log(ServerPlayer player) => new([.. player.List("pvp", Key).Select(entry => new JsonObject
    {
        ["attackerName"] = entry.Text("name"), ["level"] = entry.Int("level"), ["leagueScore"] = entry.Long("score"), ["revengeAvailable"] = true,
        ["remainingUntilRevenge"] = Calendar.Left((JsonObject)entry!, "revengeAt", player),
        ["attackReceived"] = new JsonObject
        {
            ["enemyId"] = entry.Text("uid"), ["deltaScore"] = entry.Int("delta"),
            ["result"] = entry.Flag("won") ? "WIN" : "LOSE", ["time"] = entry.Long("time") / 1000
        },
    })]);

    public static bool CanBeRevenged(ServerPlayer player, long uid) =>
        player.List("pvp", Key).Any(entry => entry.Long("uid") == uid && Calendar.Left((JsonObject)entry!, "revengeAt", player) == 0);

    public static void Revenged(ServerPlayer player, long uid)
    {
        foreach (var entry in player.List("pvp", Key))
            if (entry.Long("uid") == uid) entry!["revengeAt"] = player.Now + (long)NextRevenge.TotalMilliseconds;
    }

    private static void Play(ServerPlayer player, JsonObject state, JsonArray team, Lot lot, DateTime moment)
    {
        const int choice = 8;
        var (rivals, season) = (new Rivals(player), Period.WeekOf(moment));
        var near = rivals.In(season)
            .SelectMany(static people => people)
            .OrderBy(person => Math.Abs(Rivals.SkillOf(person, moment) - Arena.Skill(state)))
            .Take(choice)
            .ToArray();
        var visitor = lot.Of("who").Any(near);
        var (creatures, runes) = visitor.Team(visitor.DaysPlayed(moment));
        var own = Strength(player, team.Select(id => player.Documents.Find("creature", id.AsText())),
            player.Documents.All("rune").Where(rune => team.Any(id => id.AsText() == rune.Value.Text("creature"))).Select(static rune => rune.Value));
        var theirs = Strength(player, creatures, runes);
        var won = lot.Of("result").Share < own * own / (own * own + theirs * theirs);
        // Without a place in the season there is nothing to win or lose.
        var running = state.Text("lastSeason") == Arena.Name(season) ? state.Members("season") : null;
        var delta = running is null ? 0 : won ? ForVictory : ForDefeat;
        var time = new DateTimeOffset(moment).ToUnixTimeMilliseconds();
        var log = player.List("pvp", Key);
        log.Add((JsonNode)new JsonObject
        {
            ["uid"] = visitor.Uid, ["name"] = visitor.Name, ["level"] = visitor.Level(moment), ["score"] = rivals.StandingOf(visitor, season, moment).Score,
            ["won"] = won, ["delta"] = delta, ["time"] = time, ["revengeAt"] = time + (long)UntilRevenge.TotalMilliseconds,
        });
        while (log.Count > Kept) log.RemoveAt(0);
        if (running is not null) running["score"] = Math.Max(0, running.Long("score") + delta);
    }

    /// <summary>Stars and levels as they count in a contest, and a little for each glyph.</summary>
    private static double Strength(ServerPlayer player, IEnumerable<JsonNode?> creatures, IEnumerable<JsonNode?> runes)
    {
        var ranks = player.Content.Ranks;
        return creatures.Sum(creature => ranks.RankFactor(GrowingStat.Attack, 1, creature.Int("rank", 1)) * (double)ranks.LevelFactor(GrowingStat.Attack,
            creature.Int("rank", 1), creature.Int("level", 1)))
            * (1 + runes.Sum(static rune => 0.01 + 0.002 * rune.Int("level", 1)));
    }
}
