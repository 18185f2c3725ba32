using System.Globalization;
using System.Security.Cryptography;
using System.Text.Json.Nodes;
using System.Web;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;
using Stonewake.Server.Storage;
using Stonewake.Server.Wire;
using static Stonewake.Rules.Values.Writing;

namespace Stonewake.Server;

/// <summary>
/// The chat service, on the same port. A device registers and gets a token; the game server then says who that is, because only it knows its players.
/// </summary>
internal sealed class ChatEndpoint(Database database, Accounts accounts, ServerSettings settings)
{
    public const string Path = "/chat";

    private const string Token = "norvmobi_access_token", Closed = "No access", Spam = "Spam detected";
    private const double LongestPoll = 10;
    private const int MostLines = 100, MostInARow = 5, MostDevices = 20, LongestName = 200;
    private static readonly TimeSpan Row = TimeSpan.FromSeconds(10);

    /// <summary>Whoever sits in a room asks more often what is said there.</summary>
    private static readonly TimeSpan Silence = TimeSpan.FromSeconds(30);

    private readonly OrderedDictionary<string, string> devices = [];
    private readonly Dictionary<string, string> tokens = [];
    private readonly Dictionary<string, long> players = [];
    private readonly Dictionary<long, Queue<DateTime>> talk = [];

    /// <summary>When each player asked last what is said in a room.</summary>
    private readonly Dictionary<(string Room, long Uid), DateTime> listeners = [];

    public void AddTo(Routes routes)
    {
        routes.Add(Path, Handle);
        routes.Add("/api/halvern/register", request =>
        {
            if (accounts.Asker(request) is not { } player) return Answer.SessionExpired;
            if (!devices.ContainsValue(request.Parameter("federatedId"))) return Answer.Failed;
            players[request.Parameter("federatedId")] = player.Uid;
            return Answer.Empty;
        });
        routes.Add("/api/halvern/getSessions", request => accounts.Asker(request) is not { } player ? Answer.SessionExpired
            : new JsonObject(request.Parameter("aliases").Split(',').Distinct()
                .Select(alias => KeyValuePair.Create<string, JsonNode?>(alias, new ChatRooms(player).SessionOf(alias)))));
    }

    private Answer Handle(Request request)
    {
        var fields = JsonReading.Parse(request.Body) as JsonObject ?? Form(request);
        var action = fields.Text("action");
        if (action == "register") return Register(fields.Text("deviceuid"));
        if (!tokens.TryGetValue(fields.Text(Token), out var device) || !players.TryGetValue(device, out var uid)) return Refuse("Unknown token");
        var player = accounts.Player(uid);
        return action switch
        {
            "clusters" => new JsonObject { ["clusters"] = new JsonArray(Cluster) },
            "list" => new JsonArray([.. new ChatSessions(player).Open.Select(Describe)]),
            "start" when IsSpam(player) => Refuse(Spam),
            "start" => Change(player, () => Describe(new ChatSessions(player).Start(fields))),
            "send_message" when IsSpam(player) => Refuse(Spam),
            "send_message" => Change(player, () =>
            {
                new ChatMail(player, device).Send(fields);
                return new JsonObject();
            }),
            "get_messagebox" => new ChatMail(player, device).List(fields.Text("portal")),
            "read_message" => Change(player, () => new ChatMail(player, device).Read(fields.Text("messageid"))),
            _ => InSession(player, device, action, fields.Text("game_session_id"), fields),
        };
    }

    private Answer InSession(ServerPlayer player, string device, string action, string session, JsonObject fields)
    {
        var (rooms, sessions) = (new ChatRooms(player), new ChatSessions(player));
        var done = new JsonObject { ["game_session_id"] = session };
        if (action == "join")
            return rooms.IsOpen(session) || ChatSessions.IsOwn(session) && Change(player, () => sessions.Join(session) ? done : null).Status == 200
                ? Answer.Json(done)
                : Refuse(Closed);
        if (!rooms.IsOpen(session)) return Refuse(Closed);
        if (ChatSessions.IsOwn(session))
        {
            switch (action)
            {
                case "info": return Describe(session, sessions.Info(session, device));
                case "bucket_list": return sessions.Buckets(session);
                case "bucket_create": return Change(player, () => sessions.AddBucket(session, fields) ? done : null);
                case "leave": return Do(() => sessions.Leave(session));
                case "stop": return Do(() => sessions.Stop(session));
                case "ban": return Do(() => sessions.Ban(session, fields.Text("banned")));
            }
        }
        else if (action == "bucket_list") return new JsonArray(new JsonObject { ["id"] = "chat", ["type"] = "log", ["rights"] = "rw" });

        if (rooms.RoomOf(session, fields.Text("bucket")) is not { Length: > 0 } room) return Refuse("No bucket");
        switch (action)
        {
            case "set" when !ChatRooms.IsOfNotices(room) && IsSpam(player): return Refuse(Spam);
            case "set":
                var data = JsonReading.Parse(fields.Text("data"));
                return Do(() => rooms.Say(room, data.Text("fromName"), data.Text("message")));
            case "get_connected_users":
                return new JsonArray([.. rooms.PeopleIn(room)
                    .Select(static person => (long)person.Uid)
                    .Concat(OthersIn(room, player))
                    .Select(static uid => Text(uid))
                    .Prepend(device)
                    .Select(static id => new JsonObject { ["federateId"] = id })]);
            case "get":
                if (rooms.HasNews(room)) Do(() => rooms.LiveUntilNow(room));
                return Listen(player, device, rooms, room, fields);
            default: return Refuse("Unknown action");
        }

        Answer Do(Action change) => Change(player, () =>
        {
            change();
            return done;
        });
    }

    private IEnumerable<long> OthersIn(string room, ServerPlayer player) => listeners
        .Where(listener => listener.Key.Room == room && listener.Key.Uid != player.Uid && (player.UtcNow - listener.Value).Duration() < Silence)
        .Select(static listener => listener.Key.Uid);

    private Answer Listen(ServerPlayer player, string device, ChatRooms rooms, string room, JsonObject fields)
    {
        listeners[(room, player.Uid)] = player.UtcNow;
        var (start, end) = (Number(fields, "start"), Number(fields, "end"));
        var lines = rooms.Lines(room)
            .Where(line => line.Int("id") >= start && (end == 0 || line.Int("id") <= end))
            .TakeLast(MostLines)
            .Select(line => (JsonNode)new JsonObject
            {
                ["id"] = line.Int("id"),
                ["fed_id"] = line.Long("from") == player.Uid ? device : Text(line.Long("from")),
                ["date"] = DateTimeOffset.FromUnixTimeMilliseconds(line.Long("at")).UtcDateTime.ToString("O", CultureInfo.InvariantCulture),
                ["data"] = new JsonObject
                {
                    ["message"] = line.Text("text"), ["fromName"] = line.Text("name"),
                    ["look"] = player.LookOf(line.Long("from"))
                },
            }).ToArray();
        // Whoever wants to hear the next word waits for it.
        return new Answer(200, new JsonArray(lines).ToJsonString())
        {
            ConnectedUsers = 1 + rooms.PeopleIn(room).Length + OthersIn(room, player).Count(),
            Patience = lines.Length == 0 && end == 0 ? Math.Min(LongestPoll, Number(fields, "longpoll")) : 0
        };
    }

    private string Cluster => new Uri(settings.Address).Authority + Path;

    private JsonObject Describe(string session) => Describe(session, []);

    private JsonObject Describe(string session, JsonObject more)
    {
        (more["game_session_id"], more["cluster"]) = (session, Cluster);
        return more;
    }

    /// <summary>The same device stays the same person, with a new token each time.</summary>
    private Answer Register(string device)
    {
        if (device.Length is 0 or > LongestName) return new JsonObject { ["device"] = new JsonObject { ["error"] = "No device" } };
        if (!devices.TryGetValue(device, out var id))
        {
            // Anybody on this machine can ask. Only those for whom the game server has vouched are worth remembering.
            foreach (var (stranger, old) in devices.Where(known => !players.ContainsKey(known.Value)).SkipLast(MostDevices - 1).ToArray())
            {
                devices.Remove(stranger);
                foreach (var lost in tokens.Where(token => token.Value == old).Select(static token => token.Key).ToArray()) tokens.Remove(lost);
            }
            devices[device] = id = RandomNumberGenerator.GetHexString(24, lowercase: true);
        }
        foreach (var old in tokens.Where(token => token.Value == id).Select(static token => token.Key).SkipLast(1).ToArray()) tokens.Remove(old);
        var token = RandomNumberGenerator.GetHexString(32, lowercase: true);
        tokens[token] = id;
        return new JsonObject { ["device"] = new JsonObject { ["federated_id"] = id, [Token] = token } };
    }

    /// <summary>More words than anybody types in that time.</summary>
    private bool IsSpam(ServerPlayer player)
    {
        var now = player.UtcNow;
        if (!talk.TryGetValue(player.Uid, out var said)) talk[player.Uid] = said = [];
        while (said.TryPeek(out var first) && (now - first > Row || first > now)) said.Dequeue();
        if (said.Count >= MostInARow) return true;
        said.Enqueue(now);
        return false;
    }

    /// <param name="change">Nothing returned is a refusal.</param>
    private Answer Change(ServerPlayer player, Func<JsonObject?> change)
    {
        try
        {
            return database.Transaction(() =>
            {
                var answer = change();
                player.Town.Save();
                return answer is null ? Refuse(Closed) : Answer.Json(answer);
            });
        }
        catch (Exception error)
        {
            player.Town.Forget();
            settings.Log($"The chat failed: {error.GetType().Name}: {error.Message}");
            return Answer.Failed;
        }
    }

    private static JsonObject Form(Request request)
    {
        var fields = new JsonObject();
        foreach (var (name, value) in request.Query) fields[name] = value;
        var pairs = HttpUtility.ParseQueryString(request.Body);
        foreach (var name in pairs.AllKeys.OfType<string>()) fields[name] = pairs[name];
        return fields;
    }

    private static int Number(JsonObject fields, string name) => int.TryParse(fields.Text(name), CultureInfo.InvariantCulture, out var number) ? number : 0;

    private static Answer Refuse(string reason) => new(403, new JsonObject { ["error"] = "Forbidden", ["reason"] = reason }.ToJsonString());
}
