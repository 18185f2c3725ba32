using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Rules.Time;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>What the server's clock means for a player. What belongs to a period is cleared when the player is first seen after it.</summary>
internal static class Calendar
{
    /// <summary>Milliseconds by which the client may see a moment sooner: it is told the time in whole seconds.</summary>
    public const int Tolerance = 2000;

    private static readonly TimeSpan LongestSlip = TimeSpan.FromDays(1);

    /// <summary>Milliseconds until a moment.</summary>
    public static long Until(DateTime moment, ServerPlayer player) => Math.Max(0, (long)(moment - player.UtcNow).TotalMilliseconds);

    /// <summary>Milliseconds until a moment that a document holds and that is never more than so many days away. If it is, the clock was set back:
    /// that opens nothing, but from now on nobody waits longer than usual.</summary>
    public static long Left(JsonObject state, string key, ServerPlayer player, double atMost = 1)
    {
        var (left, longest) = (state.Long(key) - player.Now, (long)Math.Ceiling(atMost * TimeSpan.MillisecondsPerDay));
        if (left <= longest + Tolerance) return left <= Tolerance ? 0 : left;
        state[key] = player.Now + longest;
        return longest;
    }

    /// <summary>The moment from which on something can be used again that is free once a day.</summary>
    public static long NextDay(JsonObject state, string key, ServerPlayer player)
    {
        if (Left(state, key, player) > 0) return state.Long(key);
        // A use shortly before midnight counts for the day that begins then.
        var from = player.UtcNow.AddMilliseconds(Math.Max(0, state.Long(key) - player.Now));
        return player.Now + Until(Period.DayOf(from).End, player);
    }

    /// <summary>True once in each period: when the player is first seen in it. A clock that was set back begins nothing anew.</summary>
    /// <param name="what">Each thing that begins anew has a memory of its own.</param>
    public static bool IsFirstSeenIn(Period period, ServerPlayer player, string what)
    {
        var (periods, end) = (player.State("periods"), period.End.ToString("s", CultureInfo.InvariantCulture));
        var known = periods.Text(what);
        if (known.StartsWith(end, StringComparison.Ordinal)) return false;
        var isSetBack = string.CompareOrdinal(known, end) > 0;
        // A clock that goes a little wrong stays in the period that it has seen. One that was days ahead, or further than the next period, forgets it.
        if (!isSetBack || period.End - player.UtcNow > LongestSlip
            || string.CompareOrdinal(known, (period + 1).End.ToString("s", CultureInfo.InvariantCulture)) > 0) periods[what] = end;
        return !isSetBack;
    }

    /// <summary>The period of which <see cref="IsFirstSeenIn"/> knows.</summary>
    public static Period LastSeen(Period.Length kind, ServerPlayer player, string what) =>
        Period.Of(kind,
            DateTime.Parse(player.State("periods").Text(what), CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal))
            + -1;

    /// <summary>Clears what has run out and notes it for the next login.</summary>
    public static void Begin(ServerPlayer player)
    {
        var now = player.UtcNow;
        Renew("dailyReset", "dailyMissions", Period.DayOf(now));
        Renew("weeklyReset", "weeklyMissions", Period.WeekOf(now));
        Renew("monthlyReset", "monthlyMissions", Period.MonthOf(now));

        void Renew(string reset, string missions, Period period)
        {
            var isNewPlayer = !player.State("periods").Has(reset);
            if (!IsFirstSeenIn(period, player, reset)) return;
            if (missions == "dailyMissions") Missions.Settle(player);
            player.Documents.Put("state", missions, []);
            if (missions == "dailyMissions")
            {
                player.State(missions)["level"] = player.Level;
                player.Counting.Visit();
            }
            if (!isNewPlayer) Untold(player)[reset] = true;
        }
    }

    /// <summary>Each change of period is told once, at the login after it.</summary>
    public static JsonObject TakeResets(ServerPlayer player)
    {
        var resets = (JsonObject)Untold(player).DeepClone();
        player.State("periods").Remove("untold");
        return resets;
    }

    private static JsonObject Untold(ServerPlayer player) => player.State("periods").EnsureMembers("untold");
}
