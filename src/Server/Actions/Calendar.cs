using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Days, weeks and months by the server's clock. What belongs to a period is cleared when the player is first seen after it.</summary>
internal static class Calendar
{
    public static DateTime NextDay(DateTime now) => now.Date.AddDays(1);
    public static DateTime NextWeek(DateTime now) => now.Date.AddDays(7 - ((int)now.DayOfWeek + 6) % 7);
    public static DateTime NextMonth(DateTime now) => new DateTime(now.Year, now.Month, 1).AddMonths(1);

    /// <summary>Milliseconds until a moment.</summary>
    public static long Until(DateTime moment, ServerPlayer player) => Math.Max(0, (long)(moment - player.UtcNow).TotalMilliseconds);

    /// <summary>Clears what has run out and names it: each change of period is told once.</summary>
    public static IEnumerable<string> Begin(ServerPlayer player)
    {
        var now = player.UtcNow;
        var periods = player.State("periods");
        var resets = new List<string>();
        Renew("dailyReset", "dailyMissions", NextDay(now));
        Renew("weeklyReset", "weeklyMissions", NextWeek(now));
        Renew("monthlyReset", "monthlyMissions", NextMonth(now));
        return resets;

        void Renew(string reset, string missions, DateTime end)
        {
            var text = end.ToString("O", CultureInfo.InvariantCulture);
            var before = periods.Text(reset);
            if (before == text) return;
            periods[reset] = text;
            player.Documents.Put("state", missions, []);
            if (before.Length > 0) resets.Add(reset);
        }
    }
}

/// <summary>What may be used once without paying, and when again. The moments are stored.</summary>
internal static class Freebies
{
    private static readonly TimeSpan ChestPause = TimeSpan.FromHours(8);

    public static JsonObject Remaining(ServerPlayer player)
    {
        var moments = player.Documents.Find("state", "freebies");
        return new(new[] { "lottery", "gatchaCreature", "gatchaItem" }.Select(use => KeyValuePair.Create<string, JsonNode?>(use, Math.Max(0, moments.Long(use) - player.Now))));
    }

    public static void Use(ServerPlayer player, string use) =>
        player.State("freebies")[use] = player.Now + (use == "gatchaItem" ? (long)ChestPause.TotalMilliseconds : Calendar.Until(Calendar.NextDay(player.UtcNow), player));
}

/// <summary>Goods that gather while nobody plays. They begin with the first question.</summary>
internal static class IdleRewards
{
    [GameAction("afkrewards/status")]
    public static JsonObject? Status(ServerPlayer player, JsonObject arguments)
    {
        var state = player.State("idle");
        if (!state.Has("lastCollect")) state["lastCollect"] = player.Now;
        return new() { ["rewards"] = new JsonObject { ["lastCollect"] = state.Long("lastCollect") } };
    }
}

/// <summary>The login calendar of the month.</summary>
internal static class Monthlies
{
    public static JsonObject? Status(ServerPlayer player)
    {
        var calendar = player.Documents.Find("state", "monthlies");
        return calendar is null ? null : new JsonObject { ["last"] = calendar.Text("last"), ["remaining"] = Math.Max(0, calendar.Long("next") - player.Now) };
    }

    [GameAction("monthly/collect")]
    public static JsonObject Collect(ServerPlayer player, JsonObject arguments)
    {
        var sku = arguments.Text("sku");
        var calendar = player.State("monthlies");
        if (calendar.Long("next") <= player.Now)
        {
            calendar["last"] = sku;
            calendar["next"] = player.Now + Calendar.Until(Calendar.NextDay(player.UtcNow), player);
            Claims.Open(player, "monthly/collect", player.Content.Row("monthlyRewards", sku)?.Get("reward") ?? "", "mre");
        }
        var reply = player.Purse.Balances();
        reply["rewardSku"] = Next(player, sku);
        return reply;
    }

    private static string Next(ServerPlayer player, string claimed)
    {
        if (player.Content.Row("monthlyRewards", claimed) is not { } row) return "";
        var month = player.UtcNow.Month;
        var day = row.GetAsInt("month") != month ? 1 : Math.Min(25, row.GetAsInt("day") + 1);
        return player.Content.Row("monthlyRewards", ("month", month.ToString(CultureInfo.InvariantCulture)), ("day", day.ToString(CultureInfo.InvariantCulture)))?.sku ?? "";
    }
}
