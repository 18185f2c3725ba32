using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Arena;
using Stonewake.Rules.Json;
using Stonewake.Rules.Time;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>A season is a week. It is closed when the player is first seen after it, with the results that everybody had at its end.</summary>
internal static class Seasons
{
    /// <summary>Whoever has taken part leaves a result. For the weeks after it without him there is one more, however many they are.</summary>
    public static void Close(ServerPlayer player, JsonObject state)
    {
        var now = Period.WeekOf(player.UtcNow);
        if (!int.TryParse(state.Text("lastSeason"), out var last) || last >= now.Number) return;
        if (state.Members("season") is { } season)
        {
            Pending(state)[Arena.Name(now with { Number = last })] = season.DeepClone();
            state.Remove("season");
            state["seasonWinStreak"] = 0;
        }
        if (last + 1 == now.Number || state.Text("missed") == state.Text("lastSeason")) return;
        Pending(state)[Arena.Name(now with { Number = last + 1 })] = new JsonObject { ["inactive"] = true };
        state["missed"] = state.Text("lastSeason");
    }

    /// <summary>The first contest of a season finds the player a seat as soon as it begins, so that its season may end before it.</summary>
    public static void TakePart(ServerPlayer player, JsonObject state)
    {
        var rivals = new Rivals(player);
        if (!state.Has("league")) state["league"] = rivals.Leagues[0].Sku;
        state["lastSeason"] = Arena.Name(Period.WeekOf(player.UtcNow));
        if (state.Has("season")) return;
        state["season"] = new JsonObject { ["score"] = rivals.Leagues[0].InitialRankingPoint };
        player.Once("pvp", "leagues", state.Text("league"));
    }

    /// <summary>A contest counts for the season in which it began. What one of the two wins the other loses.</summary>
    public static void Count(JsonObject state, string season, string opponent, bool won, int points)
    {
        if (Own(state, season) is not { } own) return;
        own["score"] = Math.Max(0, own.Long("score") + points);
        own[won ? "wins" : "loses"] = own.Int(won ? "wins" : "loses") + 1;
        var opponents = own.EnsureMembers("opponents");
        opponents[opponent] = opponents.Long(opponent) - points;
    }

    /// <summary>What somebody has won from the player in a season, below 0 if it was the other way round.</summary>
    public static long WonFrom(ServerPlayer player, Period season, Person opponent) =>
        Own(player.State("pvp"), Arena.Name(season)).Members("opponents").Long(opponent.Uid.ToString(CultureInfo.InvariantCulture));

    /// <summary>Results that wait to be collected, as the client reads them. Each begins where the one before has left the player.</summary>
    public static JsonObject Pending(ServerPlayer player, JsonObject state)
    {
        var (all, league) = (new JsonObject(), state.Text("league"));
        foreach (var (season, own) in Pending(state))
        {
            var result = new JsonObject { ["league"] = league };
            var (position, total) = (0, 0);
            if (own.Flag("inactive")) result["inactive"] = true;
            else
            {
                (position, total) = Place(player, season, league, own!.AsObject());
                result["reward"] = Reward(player, league, position, total);
                result["result"] = new JsonObject { ["score"] = own.Long("score"), ["position"] = position, ["total"] = total };
            }
            all[season] = new JsonArray(result);
            league = After(player, league, own.Flag("inactive"), position, total);
        }
        return all;
    }

    /// <summary>Once for each season.</summary>
    public static void Collect(ServerPlayer player, JsonObject state, string season)
    {
        if (Pending(state)[season] is not JsonObject own) return;
        var (league, isAway) = (state.Text("league"), own.Flag("inactive"));
        var (position, total) = isAway ? default : Place(player, season, league, own);
        if (!isAway)
            Claims.Open(player, "pvp/reward/apply", player.Content.Table<TPVPLeagueReward>()[Reward(player, league, position, total)]?.Rewards ?? "", "btl");
        state["league"] = After(player, league, isAway, position, total);
        Pending(state).Remove(season);
    }

    /// <summary>A league at a moment, the best first. The player takes the last place of the others.</summary>
    public static Standing[] Table(ServerPlayer player, Period season, string league, JsonObject? own, DateTime moment)
    {
        var rivals = new Rivals(player);
        IEnumerable<Person> people = rivals.In(season)[rivals.Leagues[league]?.Sort ?? 0];
        var table = people.Select(person => rivals.StandingOf(person, season, moment));
        if (own is not null)
            table = table.Take(rivals.Settings.NumberOfUserInGroup - 1).Append(new(player.Uid, player.Name,
                player.Level, own.Long("score"), own.Int("wins"), own.Int("loses")));
        return [.. table.OrderByDescending(static row => row.Score).ThenByDescending(static row => row.Wins).ThenBy(static row => row.Uid)];
    }

    /// <summary>From 1.</summary>
    public static int PositionOf(ServerPlayer player, Standing[] table) => Array.FindIndex(table, row => row.Uid == player.Uid) + 1;

    private static (int Position, int Total) Place(ServerPlayer player, string season, string league, JsonObject own)
    {
        var week = new Period(Period.Length.Week, int.Parse(season, CultureInfo.InvariantCulture));
        var table = Table(player, week, league, own, week.End);
        return (PositionOf(player, table), table.Length);
    }

    private static string Reward(ServerPlayer player, string league, int position, int total) =>
        new Rivals(player).Leagues[league]?.rewardByTier(TPVPTopRewards.Of(player.Content.Table<TPVPTopRewards>(), position, total)?.Reference ?? "") ?? "";

    private static string After(ServerPlayer player, string sku, bool isAway, int position, int total)
    {
        var rivals = new Rivals(player);
        if (rivals.Leagues[sku] is not { } league) return sku;
        var action = !isAway ? league.getAction(rivals.Leagues, rivals.Settings, position, total)
            : league.FallsWhenAway(rivals.Leagues) ? TPVPLeague.eAction.E_DEMOTE
            : TPVPLeague.eAction.E_NONE;
        return (action switch
        {
            TPVPLeague.eAction.E_PROMOTE => league.Next(rivals.Leagues),
            TPVPLeague.eAction.E_DEMOTE => league.Previous(rivals.Leagues),
            _ => null
        })?.Sku
            ?? sku;
    }

    /// <summary>How the player does in a season, or has done in one that waits to be collected.</summary>
    private static JsonObject? Own(JsonObject state, string season) =>
        (Pending(state)[season] ?? (season == state.Text("lastSeason") ? state["season"] : null)) as JsonObject;

    private static JsonObject Pending(JsonObject state) => state.EnsureMembers("pending");
}
