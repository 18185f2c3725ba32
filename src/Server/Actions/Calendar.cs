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

    /// <summary>Milliseconds until something that is never more than so many days away. A moment behind that is from a clock that went wrong.</summary>
    public static long Left(long moment, ServerPlayer player, double atMost = 1) => moment - player.Now is > 0 and var left && left <= atMost * TimeSpan.MillisecondsPerDay ? left : 0;

    /// <summary>Clears what has run out and notes it for the next login.</summary>
    public static void Begin(ServerPlayer player)
    {
        var now = player.UtcNow;
        var periods = player.State("periods");
        Renew("dailyReset", "dailyMissions", NextDay(now));
        Renew("weeklyReset", "weeklyMissions", NextWeek(now));
        Renew("monthlyReset", "monthlyMissions", NextMonth(now));

        void Renew(string reset, string missions, DateTime end)
        {
            var text = end.ToString("O", CultureInfo.InvariantCulture);
            var before = periods.Text(reset);
            if (before == text) return;
            periods[reset] = text;
            player.Documents.Put("state", missions, []);
            if (missions == "dailyMissions") player.State(missions)["level"] = player.State("profile").Int("level", 1);
            if (before.Length > 0) Untold(player)[reset] = true;
        }
    }

    /// <summary>Each change of period is told once, at the login after it.</summary>
    public static JsonObject TakeResets(ServerPlayer player)
    {
        var resets = (JsonObject)Untold(player).DeepClone();
        player.State("periods").Remove("untold");
        return resets;
    }

    private static JsonObject Untold(ServerPlayer player)
    {
        var periods = player.State("periods");
        if (periods["untold"] is not JsonObject resets) periods["untold"] = resets = [];
        return resets;
    }
}
