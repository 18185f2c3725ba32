using System.Globalization;
using System.Text;
using Stonewake.Rules.Wire;

namespace Stonewake.Tests;

/// <summary>Speaks to a server packet by packet, also as the game never would.</summary>
public sealed class WireClient(int port, string secret) : IDisposable
{
    private readonly HttpClient http = new() { Timeout = Patience.Longest };
    private readonly AESEncryptionVault vault = new(secret);
    private long uid, sid;
    private string token = "";
    private int lastAction, lastPacket;

    public int Port { get; set; } = port;
    public (long Uid, string Token) Identity => (uid, token);

    public void LogIn(string device = "device")
    {
        var account = JsonNode.Parse(vault.Decrypt(Post("/api/auth/b", "", vault.Encrypt(new JsonObject { ["platformUserId"] = device }.ToJsonString())).Body));
        (uid, token, lastAction, lastPacket) = (account.Long("uid"), account.Text("token"), 0, 0);
        var session = JsonNode.Parse(Game("login", "").Body).At("data");
        (sid, token) = (session.Long("sid"), session.At("res").Text("token"));
    }

    /// <summary>One action in a batch of its own; its result.</summary>
    public JsonNode? Do(string action, JsonObject? arguments = null)
    {
        var (status, body) = Send(Batch((action, arguments ?? [])));
        if (status != 200) throw new InvalidOperationException($"{action} was answered with {status}.");
        return JsonNode.Parse(body).At("data").Items("res")![0].At("ares");
    }

    /// <summary>The text of the next packet.</summary>
    public string Batch(params (string Action, JsonObject Arguments)[] actions)
    {
        var list = new JsonArray([.. actions.Select(action => new JsonObject
        {
            ["aid"] = ++lastAction, ["action"] = action.Action, ["args"] = action.Arguments.DeepClone()
        })]);
        return new JsonObject { ["sid"] = sid, ["args"] = list, ["pid"] = ++lastPacket }.ToJsonString();
    }

    public (int Status, string Body) Send(string batch) => Game("actionList", batch);

    public (int Status, string Body) Game(string command, string body, string? signature = null)
    {
        signature ??= RequestSignature.CreateSignature($"uid={Text(uid)}&cmd={command}", body, token, secret);
        return Post("/game", $"?uid={Text(uid)}&cmd={command}&sig={signature}", body);
    }

    public (int Status, string Body) Post(string path, string query, string body)
    {
        using var content = new StringContent(body, Encoding.UTF8);
        using var request = new HttpRequestMessage(HttpMethod.Post, $"http://127.0.0.1:{Text(Port)}{path}{query}") { Content = content };
        using var reply = http.Send(request);
        using var reader = new StreamReader(reply.Content.ReadAsStream());
        return ((int)reply.StatusCode, reader.ReadToEnd());
    }

    /// <summary>How much soft currency the server thinks the player has.</summary>
    public int Money() => Do("time/sync").Int("sc");

    public void Dispose() => http.Dispose();

    private static string Text(long number) => number.ToString(CultureInfo.InvariantCulture);
}
