using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Stonewake.Rules.Json;
using Stonewake.Rules.Wire;
using Stonewake.Server.Actions;
using Stonewake.Server.Players;
using Stonewake.Server.Storage;
using Stonewake.Server.Wire;

namespace Stonewake.Server;

/// <summary>The endpoint "/game": signed commands of a session, the batches of game actions above all.
/// A batch is one transaction. A batch that comes again gets the answer of the first time, and none of its actions runs twice.</summary>
internal sealed class GameEndpoint(Database database, Accounts accounts, ServerSettings settings)
{
    public const string Path = "/game";

    /// <summary>Milliseconds between two batches that still count as time played.</summary>
    private const long LongestPause = 30 * 60 * 1000;

    /// <summary>Milliseconds after which time played is written down.</summary>
    private const long PlayedStep = 60 * 1000;

    /// <summary>The client may ask for so many again. Of older ones it is enough to know that they were given: a game may be open for days.</summary>
    private const int KeptAnswers = 500;

    private sealed record Session(long Sid, long Uid, string Token);

    private readonly ActionTable actions = new(settings.HasCheats);

    public void AddTo(Routes routes) => routes.Add(Path, Handle);

    private Answer Handle(Request request)
    {
        var command = request.Parameter("cmd");
        if (!long.TryParse(request.Parameter("uid"), CultureInfo.InvariantCulture, out var uid)
            || Newest(uid) is not { } session || !IsSigned(request, command, session)) return Answer.SessionExpired;
        if (command == "login") return LogIn(session);
        if (JsonReading.Parse(request.Body) is not JsonObject body) return Answer.SessionExpired;
        if (body.Long("sid") is var sid && sid != session.Sid)
        {
            // The client brings what an earlier session could not send any more.
            if (command != "actionList" || database.Value("SELECT sid FROM session WHERE uid = $0 AND sid = $1", uid, sid) is null)
                return Answer.SessionExpired;
            session = session with { Sid = sid };
        }
        return command switch
        {
            "actionList" => Batch(session, body),
            "customizer" => Customise(accounts.Player(session.Uid)),
            "sync" => Answer.Json(new JsonObject { ["res"] = new JsonObject { ["status"] = "SYNC_MATCH" }, ["sid"] = session.Sid }),
            _ => Answer.Empty,
        };
    }

    private Session? Newest(long uid) =>
        database.Rows(row => new Session(row.GetInt64(0), uid, row.GetString(1)),
            "SELECT sid, token FROM session WHERE uid = $0 ORDER BY sid DESC LIMIT 1", uid).FirstOrDefault();

    private bool IsSigned(Request request, string command, Session session) => CryptographicOperations.FixedTimeEquals(
        Encoding.ASCII.GetBytes(request.Parameter("sig")),
        Encoding.ASCII.GetBytes(RequestSignature.CreateSignature($"uid={session.Uid}&cmd={command}", request.Body, session.Token, settings.Secret)));

    private Answer LogIn(Session session)
    {
        database.Transaction(() => database.Execute("UPDATE account SET new = 0, lastSeen = $1 WHERE uid = $0", session.Uid, settings.Now));
        return Answer.Json(new JsonObject { ["data"] = new JsonObject { ["sid"] = session.Sid, ["res"] = new JsonObject { ["token"] = session.Token } } });
    }

    private Answer Customise(ServerPlayer player)
    {
        try
        {
            return database.Transaction(() =>
            {
                var reply = Events.Customise(player);
                player.Town.Save();
                return Answer.Json(new JsonObject { ["data"] = new JsonObject { ["res"] = reply } });
            });
        }
        catch (SqliteException)
        {
            player.Town.Forget();
            throw;
        }
    }

    private Answer Batch(Session session, JsonObject body)
    {
        var player = accounts.Player(session.Uid);
        try
        {
            return new(200, database.Transaction(() =>
            {
                var reply = Run(player, session, body.Items("args") ?? []);
                database.Execute("""
                    UPDATE account SET played = played + min(max($1 - lastSeen, 0), $2), lastSeen = $1
                    WHERE uid = $0 AND $1 NOT BETWEEN lastSeen AND lastSeen + $3
                    """, session.Uid, settings.Now, LongestPause, PlayedStep);
                return reply;
            }));
        }
        catch (SqliteException)
        {
            player.Town.Forget();
            throw;
        }
    }

    /// <summary>The client uses the id of a packet that it gave up for other content, but each of its actions has an id of its own.
    /// One that was done before gets the result of the first time; one that was overtaken by others is still done.</summary>
    private string Run(ServerPlayer player, Session session, JsonArray batch)
    {
        var reply = new StringBuilder("""{"data":{"res":[""");
        var last = database.Value("SELECT max(aid) FROM result WHERE sid = $0", session.Sid) as long? ?? 0;
        foreach (var action in batch)
        {
            var (id, name) = (action.Long("aid"), action.Text("action"));
            if (id > last + 1) settings.Log($"The actions from {last + 1} to {id - 1} have not come.");
            if ((id <= last ? database.Value("SELECT json FROM result WHERE sid = $0 AND aid = $1", session.Sid, id) : null) is not string result)
            {
                result = Run(player, name, action.Members("args") ?? []).ToJsonString();
                database.Execute("INSERT INTO result VALUES ($0, $1, $2)", session.Sid, id, result);
                // Changed in its place it would leave its page almost empty, and the file would go on growing.
                if (database.Execute("DELETE FROM result WHERE sid = $0 AND aid = $1", session.Sid, id - KeptAnswers) > 0)
                    database.Execute("INSERT INTO result VALUES ($0, $1, '{}')", session.Sid, id - KeptAnswers);
                last = Math.Max(last, id);
            }
            if (reply[^1] == '}') reply.Append(',');
            reply.Append("{\"action\":").Append(JsonSerializer.Serialize(name)).Append(",\"ares\":").Append(result).Append('}');
        }
        return reply.Append("]}}").ToString();
    }

    /// <summary>An action that fails changes nothing and is answered all the same: the client would log out otherwise.</summary>
    private JsonObject Run(ServerPlayer player, string name, JsonObject arguments)
    {
        try
        {
            var result = actions.Run(name, player, arguments);
            player.Town.Save();
            return result;
        }
        catch (Exception error) when (error is not SqliteException)
        {
            player.Town.Forget();
            settings.Log(error is NotCoveredException
                ? $"{name} changes nothing: {error.Message}"
                : $"{name} {arguments.ToJsonString()} failed: {error.GetType().Name}: {error.Message}");
            // The game has counted what is not there, and loads the player again.
            return error is NotCoveredException ? new() { ["refused"] = true } : player.Purse.Balances();
        }
    }
}
