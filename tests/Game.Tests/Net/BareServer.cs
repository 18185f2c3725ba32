using System.Globalization;
using System.Net;
using System.Text;
using Stonewake.Rules.Wire;

namespace Stonewake.Game.Tests.Net;

/// <summary>A server that somebody else has written: it says no more than it must, and knows nothing that only our own server has.</summary>
public sealed class BareServer : IDisposable
{
    private const string NoLines = "[]\n";

    private readonly FileServer server = new();
    private readonly AESEncryptionVault vault = new(PlayedGame.Secret);

    /// <summary>The addresses that a server has to know. All others it doesn't find.</summary>
    private static readonly HashSet<string> Known =
    [
        "assetsLUT", "fakeAuth", "api/announcements/list", "api/customizer/applies", "api/device/register", "api/googlePayment/apply",
        "api/guild/settings", "api/guild/search", "api/guild/requests/incoming", "api/guild/member/details", "api/iap/processPending", "api/loading/step",
        "api/memprint/send", "api/popup/accept", "api/popup/checkViews", "api/popup/syncViews", "api/popup/view", "api/privacy/set", "api/quality/upload",
        "api/questm/statuses", "api/report/send", "api/sessionTracking/collect",
    ];

    /// <summary>What an action gets to hear. Others hear an empty object.</summary>
    public Dictionary<string, Func<JsonObject, JsonNode>> Actions { get; } = new()
    {
        ["afkrewards/status"] = static _ => new JsonObject { ["rewards"] = new JsonObject { ["lastCollect"] = 0 } },
        ["guild/versioning"] = static _ => new JsonObject { ["versions"] = new JsonObject(), ["questProgress"] = new JsonObject() },
    };

    /// <summary>What the other questions get to hear, by their addresses.</summary>
    public Dictionary<string, (int Status, string Body)> Answers { get; } = new()
    {
        ["api/aquality/settings"] = (204, ""),
        ["api/auth/a"] = (200, "1000"),
        ["api/gdpr/childAgeByLocation"] = (200, """{"consentRequired":false,"inCountry":"--"}"""),
        ["api/guild/detail"] = (204, ""),
        ["api/guild/requests/outgoing"] = (200, """{"reqStatuses":[]}"""),
        ["api/guild/suggest"] = (200, """{"guilds":[],"timeLeft":0}"""),
        ["api/questm/deltas"] = (200, """{"timestamp":0}"""),
        ["api/announcements/list"] = (200, "[]"),
        ["api/geventm/detail"] = (200, "[]"),
        ["api/season/getUserData"] = (500, "{}"),
        ["api/expeditions/status"] = (500, "{}"),
        ["api/halvern/register"] = (500, "{}"),
        ["api/halvern/getSessions"] = (500, "{}"),
    };

    /// <summary>Pictures and the like, all of one date.</summary>
    public Dictionary<string, byte[]> Files { get; } = [];

    /// <summary>What the server lets the game do.</summary>
    public JsonObject Config { get; } = new() { ["gameplayActionsEncrypted"] = false };

    /// <summary>What is different for this player today.</summary>
    public JsonObject Customisation { get; set; } = new() { ["configs"] = new JsonObject { ["isOnline"] = true } };

    private readonly List<JsonObject> lines = [];

    /// <summary>The player may talk, in the one room that there is.</summary>
    public void OpenChat()
    {
        var address = $"http://127.0.0.1:{Port}/chat";
        Config["chatEnabled"] = true;
        Config["chat"] = new JsonObject { ["url"] = address, ["profileConfigUrl"] = address, ["messagesPerPage"] = 20, ["maxChatRoomMessages"] = 50 };
        // An error without a word keeps nobody out.
        Answers["api/halvern/register"] = (500, "");
        Answers["api/halvern/getSessions"] = (200, """{"General":"room"}""");
    }

    public BareServer() => server.Otherwise = async (request, response) =>
    {
        if (Files.TryGetValue(request.Url!.AbsolutePath.TrimStart('/'), out var file))
        {
            response.Headers["Last-Modified"] = "Sat, 01 Jun 2030 10:00:00 GMT";
            if (request.HttpMethod == "GET") await response.OutputStream.WriteAsync(file);
            return;
        }
        using var reader = new StreamReader(request.InputStream, Encoding.UTF8);
        var (status, reply) = Answer(request.Url!, await reader.ReadToEndAsync());
        // Whoever wants to hear the next word waits for it.
        if (reply == NoLines) await Task.Delay(100);
        response.StatusCode = status;
        if (reply.Length > 0) await response.OutputStream.WriteAsync(Encoding.UTF8.GetBytes(reply));
    };

    public int Port => server.Port;

    /// <summary>The actions that the game has told, with their arguments.</summary>
    public List<(string Action, JsonObject Arguments)> Told { get; } = [];

    public IEnumerable<string> Asked
    {
        get { lock (server.Requests) return [.. server.Requests]; }
    }

    public void Dispose() => server.Dispose();

    private (int Status, string Body) Answer(Uri address, string body)
    {
        var path = address.AbsolutePath.TrimStart('/');
        if (path == "chat") return (200, Chat(JsonReading.Parse(body)));
        if (path == "api/auth/b")
            return (200, vault.Encrypt(new JsonObject { ["uid"] = "1001", ["token"] = "T", ["serverTime"] = 0, ["config"] = Config.DeepClone() }.ToJsonString()));
        if (path != "game")
            return Answers.TryGetValue(path, out var known) ? (known.Status, IsHidden(path) ? vault.Encrypt(known.Body) : known.Body) : Known.Contains(path) ? (200, "{}") : (404, "");
        if (address.Query.Contains("cmd=login", StringComparison.Ordinal)) return (200, """{"data":{"sid":1,"res":{"token":"T"}}}""");
        if (address.Query.Contains("cmd=customizer", StringComparison.Ordinal))
            return (200, new JsonObject { ["data"] = new JsonObject { ["res"] = Customisation.DeepClone() } }.ToJsonString());
        var results = new JsonArray();
        foreach (var action in JsonNode.Parse(body).Items("args") ?? [])
        {
            var (name, arguments) = (action.Text("action"), (JsonObject)(action.Members("args")?.DeepClone() ?? new JsonObject()));
            lock (Told) Told.Add((name, arguments));
            results.Add((JsonNode)new JsonObject { ["action"] = name, ["ares"] = Actions.TryGetValue(name, out var reply) ? reply(arguments) : new JsonObject() });
        }
        return (200, new JsonObject { ["data"] = new JsonObject { ["res"] = results } }.ToJsonString());
    }

    private string Chat(JsonNode? question)
    {
        switch (question.Text("action"))
        {
            case "": return """{"device":{"federated_id":"F","norvmobi_access_token":"T"}}""";
            case "clusters": return $$"""{"clusters":["127.0.0.1:{{Port}}/chat"] }""";
            case "bucket_list": return """[{"id":"chat","type":"log"}]""";
            case "set":
                lock (lines) lines.Add(new() { ["id"] = lines.Count + 1, ["fed_id"] = "F", ["data"] = JsonReading.Parse(question.Text("data")) });
                return """{"game_session_id":"room"}""";
            case "get":
                lock (lines)
                {
                    var news = lines.Skip(Math.Max(0, question.Int("start") - 1)).Select(static line => line.DeepClone()).ToArray();
                    return news.Length > 0 ? new JsonArray(news).ToJsonString() : NoLines;
                }
            default: return "[]";
        }
    }

    private static bool IsHidden(string path) => path.StartsWith("api/auth/", StringComparison.Ordinal);
}
