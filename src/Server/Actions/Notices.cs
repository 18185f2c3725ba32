using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Rules.Time;
using Stonewake.Server.Players;
using Stonewake.Server.Wire;

namespace Stonewake.Server.Actions;

/// <summary>What hangs on the notice board of the town: what begins, what ends, and what is new.</summary>
internal static class Notices
{
    /// <summary>What a new version brings hangs this long from the player's first look at it.</summary>
    private const int DaysNew = 14;

    private const int DaysBefore = 3;

    [PlayerRequest("/api/announcements/list", Failure = 500)]
    public static Answer List(ServerPlayer player, JsonObject arguments)
    {
        var (now, texts) = (player.UtcNow, player.Content.Texts);
        var notices = new List<JsonObject>();
        foreach (var run in player.Content.Events.Around(now, player.Created))
        {
            if (run.Event.Teaser.Length > 0) Pin(run.Begin.AddDays(-DaysBefore), run.Begin, texts.InAll(run.Event.Teaser));
            Pin(run.Begin, run.End,
                texts.InAll(code => string.Format(CultureInfo.InvariantCulture, texts.Say(code, "{0} has begun."), texts.Say(code, run.Event.Name))));
        }
        var season = Period.MonthOf(now);
        Pin(season.End.AddDays(-DaysBefore), season.End, texts.InAll("The season's sash is folded up soon. Collect what is yours."));
        var news = player.Content.News;
        if (news.Count > 0) Pin(season.Begin, season.End, texts.InAll(news[season.Number % news.Count].AsText()));
        if (player.Content.Changes is var (version, text))
        {
            var board = player.State("notices");
            if (board.Text("version") != version) (board["version"], board["seen"]) = (version, Moment(now));
            var since = DateTime.UnixEpoch.AddMilliseconds(board.Number("seen"));
            Pin(since, since.AddDays(DaysNew), texts.InAll(text));
        }
        return new JsonArray([.. notices.Where(notice => notice.Number("start") <= Moment(now) && Moment(now) < notice.Number("end"))
            .OrderBy(static notice => notice.Number("start"))]);

        void Pin(DateTime start, DateTime end, JsonObject message) =>
            notices.Add(new() { ["start"] = Moment(start), ["end"] = Moment(end), ["message"] = new JsonObject { ["texts"] = message } });
    }

    private static double Moment(DateTime moment) => (moment - DateTime.UnixEpoch).TotalMilliseconds;
}
