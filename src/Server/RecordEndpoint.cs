using System.Globalization;
using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;
using Stonewake.Server.Storage;
using Stonewake.Server.Wire;

namespace Stonewake.Server;

/// <summary>What players have allowed to record of them, and a page that shows everything that is stored. Without a yes nothing is kept;
/// a no takes away what is there.</summary>
internal sealed class RecordEndpoint(Database database, SafetyCopies copies, Accounts accounts, ServerSettings settings, HelpEndpoint help)
{
    private const int KeptReports = 50, NotAllowed = 406, Empty = 411, Unknown = 404;
    private const long LongestKept = 30L * 24 * 3600 * 1000, MostLetters = 20_000_000;

    /// <summary>Documents of a player that are part of the record.</summary>
    private static readonly string[] Counted = ["counters", "shared"];

    private static readonly TimeSpan CodeLife = TimeSpan.FromMinutes(1);
    private static readonly JsonSerializerOptions ForReaders = new()
    {
        WriteIndented = true, Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping
    };

    private readonly Dictionary<string, (long Uid, DateTime Until)> codes = [];

    public void AddTo(Routes routes)
    {
        routes.Add("/api/privacy/set", request => accounts.Asker(request) is { } player ? Choose(player, request) : Answer.SessionExpired);
        routes.Add("/api/sessionTracking/collect", request => accounts.Asker(request) is null ? Answer.SessionExpired : new(Collect(request), ""));
        routes.Add("/api/report/send", Report);
        routes.Add("/api/export/code", MakeCode);
        routes.Add("/api/export/userdata", Export);
    }

    private Answer Choose(ServerPlayer player, Request request)
    {
        var wasAllowed = MayRecord(player.Uid);
        database.Transaction(() =>
        {
            var choices = player.State("privacy");
            foreach (var question in (ReadOnlySpan<string>)["tracking", "marketing"])
                if (request.Query.TryGetValue(question, out var answer)) choices[question] = answer == "1";
            if (!choices.Flag("tracking"))
            {
                Forget(database, player.Uid);
                foreach (var group in Counted) player.Documents.Remove("state", group);
            }
            player.Town.Save();
            return true;
        });
        if (wasAllowed && !MayRecord(player.Uid)) copies.Correct(copy =>
        {
            Forget(copy, player.Uid);
            foreach (var group in Counted) copy.Execute("DELETE FROM document WHERE uid = $0 AND kind = 'state' AND id = $1", player.Uid, group);
        });
        return Answer.Empty;
    }

    private static void Forget(Database database, long uid)
    {
        database.Execute("DELETE FROM tracked WHERE uid = $0", uid);
        database.Execute("DELETE FROM report WHERE uid = $0", uid);
    }

    private bool MayRecord(long uid) =>
        database.Value("SELECT json FROM document WHERE uid = $0 AND kind = 'state' AND id = 'privacy'", uid) is string choices
            && JsonReading.Parse(choices).Flag("tracking");

    /// <summary>The time of an event is its name too, so what comes a second time changes nothing.</summary>
    private int Collect(Request request)
    {
        if (request.Body.Length == 0) return Empty;
        if (!long.TryParse(request.Parameter("trackingID"), CultureInfo.InvariantCulture, out var uid) || !MayRecord(uid)) return NotAllowed;
        var log = JsonReading.Parse(request.Body);
        return database.Transaction(() =>
        {
            foreach (var happened in log.Items("l") ?? [])
                database.Execute("INSERT OR IGNORE INTO tracked VALUES ($0, $1, $2, $3)", uid,
                    log.Long("t") + happened.Long("o"), happened.Text("e"), (happened.Members("p") ?? []).ToJsonString());
            database.Execute("DELETE FROM tracked WHERE at < $0", settings.Now - LongestKept);
            if (Convert.ToInt64(database.Value("SELECT sum(length(json)) FROM tracked"), CultureInfo.InvariantCulture) > MostLetters)
                database.Execute("""
                    DELETE FROM tracked WHERE at <=
                        (SELECT max(at) FROM (SELECT at, sum(length(json)) OVER (ORDER BY at DESC) AS letters FROM tracked) WHERE letters > $0)
                    """, MostLetters);
            return 200;
        });
    }

    /// <summary>Only the last ones are worth reading.</summary>
    private Answer Report(Request request)
    {
        if (accounts.Asker(request) is not { } player || !MayRecord(player.Uid)) return Answer.Empty;
        return database.Transaction(() =>
        {
            database.Execute("INSERT INTO report (uid, at, code, json) VALUES ($0, $1, $2, $3)",
                player.Uid, settings.Now, request.Parameter("code"), request.Body);
            database.Execute("DELETE FROM report WHERE id <= (SELECT max(id) FROM report) - $0", KeptReports);
            return Answer.Empty;
        });
    }

    /// <summary>A browser shows addresses and remembers them, so it gets a code that opens the page once.</summary>
    private Answer MakeCode(Request request)
    {
        if (accounts.Asker(request) is not { } player) return Answer.SessionExpired;
        // The button may be pressed twice.
        foreach (var (old, (_, until)) in codes)
            if (until < settings.UtcNow) codes.Remove(old);
        var code = RandomNumberGenerator.GetHexString(32, lowercase: true);
        codes[code] = (player.Uid, settings.UtcNow + CodeLife);
        return new JsonObject { ["code"] = code };
    }

    private Answer Export(Request request)
    {
        if (!codes.Remove(request.Parameter("code"), out var found) || found.Until < settings.UtcNow)
            return new(Unknown, "This page opens once only. Press the button in the game again.");
        var all = new JsonObject { ["player"] = found.Uid };
        foreach (var (kind, id, json) in database.Rows(static row => (row.GetString(0), row.GetString(1), row.GetString(2)),
            "SELECT kind, id, json FROM document WHERE uid = $0 ORDER BY kind, id", found.Uid))
            all.EnsureMembers(kind)[id] = JsonReading.Parse(json);
        all["record"] = new JsonArray([.. database.Rows(static row => new JsonObject
        {
            ["at"] = Moment(row.GetInt64(0)), ["event"] = row.GetString(1), ["values"] = JsonReading.Parse(row.GetString(2))
        },
            "SELECT at, event, json FROM tracked WHERE uid = $0 ORDER BY at", found.Uid)]);
        all["reports"] = new JsonArray([.. database.Rows(static row => new JsonObject
        {
            ["at"] = Moment(row.GetInt64(0)), ["code"] = row.GetString(1), ["messages"] = JsonReading.Parse(row.GetString(2))
        },
            "SELECT at, code, json FROM report WHERE uid = $0 ORDER BY id", found.Uid)]);
        var text = all.ToJsonString(ForReaders);
        // Whoever names a language is a player and not a program.
        return request.Parameter("language") is { Length: > 0 } language ? help.ShowStored(language, text) : new(200, text);
    }

    private static string Moment(long milliseconds) =>
        DateTimeOffset.FromUnixTimeMilliseconds(milliseconds).ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
}
