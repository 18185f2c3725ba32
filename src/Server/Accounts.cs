using System.Globalization;
using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Server.Actions;
using Stonewake.Server.Players;
using Stonewake.Server.Storage;
using Stonewake.Server.Wire;

namespace Stonewake.Server;

/// <summary>Who plays: accounts by the device's id, and the sessions that they open. A new login ends the old session.</summary>
/// <param name="chat">The address of the chat, known as soon as the server listens.</param>
internal sealed class Accounts(Database database, ServerContent content, ServerSettings settings, Func<string> chat)
{
    private const int FirstUid = 1001, KnownSessions = 5;

    /// <summary>None that looks like another one.</summary>
    private const string CodeLetters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    private static readonly TimeSpan CodeLife = TimeSpan.FromMinutes(10);

    private readonly Dictionary<string, (long Uid, DateTime Until)> codes = [];
    private readonly Town town = new(database, content, settings);
    private long served;

    public void AddTo(Routes routes)
    {
        routes.Add("/api/auth/a", _ => new(200, LastPlayed()?.Id ?? RandomNumberGenerator.GetHexString(32, lowercase: true)));
        // This machine has one player. Whose id was lost or spoiled goes on with his game all the same.
        routes.Add("/api/auth/b", request => Authenticate(JsonReading.Parse(request.Body).Text("platformUserId"), LastPlayed()?.Uid));
        routes.Add("/api/merge/d", MakeCode);
        routes.Add("/api/merge/e", UseCode);
        if (settings.HasTestAccounts) routes.Add("/fakeAuth", request => Authenticate(request.Parameter("platformUserId"), otherwise: null));
    }

    public ServerPlayer Player(long uid)
    {
        var player = town.Find(uid)!;
        if (served == uid) return player;
        served = uid;
        Events.Recall(player);
        return player;
    }

    /// <summary>The player for whom a request speaks; none without the token of his newest session.</summary>
    public ServerPlayer? Asker(Request request) =>
        long.TryParse(request.Parameter("uid"), CultureInfo.InvariantCulture, out var uid) && IsCurrent(uid, request.Parameter("token")) ? Player(uid) : null;

    /// <summary>A code with which another device comes to this player's account.</summary>
    private Answer MakeCode(Request request)
    {
        if (Asker(request) is not { } owner) return Answer.SessionExpired;
        var code = RandomNumberGenerator.GetString(CodeLetters, 16);
        codes[code] = (owner.Uid, settings.UtcNow + CodeLife);
        return new(201, new JsonObject { ["pass"] = code, ["secondsToExpire"] = (int)CodeLife.TotalSeconds }.ToJsonString());
    }

    private Answer UseCode(Request request)
    {
        if (!codes.TryGetValue(JsonReading.Parse(request.Body).Text("migrationPass").ToUpperInvariant(), out var found)) return new(401);
        if (found.Until < settings.UtcNow) return new(404);
        return Answer.Json(new JsonObject
        {
            ["loginWith"] = new JsonObject { ["game"] = (string)database.Value("SELECT platform FROM account WHERE uid = $0", found.Uid)! }
        });
    }

    private bool IsCurrent(long uid, string token) =>
        database.Value("SELECT token FROM session WHERE uid = $0 ORDER BY sid DESC LIMIT 1", uid) is string current && current == token;

    /// <param name="otherwise">The account of an unknown id; none makes a new one.</param>
    private Answer Authenticate(string platformId, long? otherwise)
    {
        if (platformId.Length == 0) return Answer.Error(401);
        served = 0;
        town.Leave();
        var (uid, token, isNew, played, since, last) = database.Transaction(() =>
        {
            var uid = database.Value("SELECT uid FROM account WHERE platform = $0", platformId) as long? ?? otherwise ?? Create(platformId);
            var token = RandomNumberGenerator.GetHexString(32, lowercase: true);
            // The session that ends now may still ask for its last answers. Of a few before
            // it the server knows what was done, in case their last actions come late.
            database.Execute("DELETE FROM session WHERE uid = $0 AND sid NOT IN (SELECT sid FROM session WHERE uid = $0 ORDER BY sid DESC LIMIT $1)",
                uid, KnownSessions);
            database.Execute("DELETE FROM result WHERE sid NOT IN (SELECT sid FROM session)");
            database.Execute("""
                UPDATE result SET json = '{}'
                WHERE json <> '{}' AND sid IN (SELECT sid FROM session WHERE uid = $0 AND sid < (SELECT max(sid) FROM session WHERE uid = $0))
                """, uid);
            database.Execute("INSERT INTO session (uid, token) VALUES ($0, $1)", uid, token);
            return database.Rows(row => (uid, token, row.GetInt64(0) != 0, row.GetInt64(1), row.GetInt64(2), row.GetInt64(3)),
                "SELECT new, played, created, lastSeen FROM account WHERE uid = $0", uid)[0];
        });
        return Answer.Json(new JsonObject
        {
            ["uid"] = uid.ToString(CultureInfo.InvariantCulture),
            ["token"] = token,
            ["serverTime"] = settings.Now,
            ["new"] = isNew,
            ["totalTimePlayedSeconds"] = played / 1000,
            ["playerSince"] = since,
            ["lastPlayed"] = last > 0 ? last : settings.Now,
            ["config"] = Config(),
        });
    }

    private JsonObject Config()
    {
        var config = content.Config;
        config["chat"] = new JsonObject { ["url"] = chat(), ["profileConfigUrl"] = chat(), ["messagesPerPage"] = 30, ["maxChatRoomMessages"] = 200 };
        return config;
    }

    private (long Uid, string Id)? LastPlayed() =>
        database.Rows(static row => ((long, string)?)(row.GetInt64(0), row.GetString(1)), "SELECT uid, platform FROM account ORDER BY lastSeen DESC LIMIT 1")
            .FirstOrDefault();

    private long Create(string platformId)
    {
        var uid = Math.Max(FirstUid, 1 + Convert.ToInt64(database.Value("SELECT max(uid) FROM account"), CultureInfo.InvariantCulture));
        database.Execute("INSERT INTO account (uid, platform, created, new) VALUES ($0, $1, $2, 1)", uid, platformId, settings.Now);
        var created = Player(uid);
        created.Begin();
        town.Save();
        return uid;
    }
}
