using System.Net;
using System.Text;
using Stonewake.Rules.Wire;

namespace Stonewake.Game.Tests.Net;

/// <summary>Carries what the game says to its server, and the answers back. Not always as they should be.</summary>
public sealed class Messenger : IDisposable
{
    public enum Fate
    {
        /// <summary>The server gets to hear something that it cannot accept.</summary>
        Refused,
        /// <summary>The line breaks when the server has done it.</summary>
        Lost,
        /// <summary>The answer waits for <see cref="Deliver"/>.</summary>
        Late,
    }

    private readonly FileServer server = new();
    private readonly HttpClient line = new(new SocketsHttpHandler { UseProxy = false }) { Timeout = Patience.Longest };
    private TaskCompletionSource delivery = new();
    private (string Action, Fate Fate)? next;
    private string token = "";

    public Messenger() => server.Otherwise = Carry;

    public int Port => server.Port;

    /// <summary>Of the server.</summary>
    public int Target { get; set; }

    /// <summary>What was to happen has happened.</summary>
    public bool IsDone => next is null;

    /// <summary>Happens to the next packet with this action.</summary>
    public void Expect(string action, Fate fate) => (next, delivery) = ((action, fate), new());

    public void Deliver() => delivery.TrySetResult();

    public void Dispose()
    {
        server.Dispose();
        line.Dispose();
    }

    private async Task Carry(HttpListenerRequest request, HttpListenerResponse response)
    {
        using var reader = new StreamReader(request.InputStream, Encoding.UTF8);
        var (query, body, fate) = (request.Url!.PathAndQuery, await reader.ReadToEndAsync(), (Fate?)null);
        if (next is var (action, wanted) && body.Contains($"\"{action}\"", StringComparison.Ordinal))
        {
            fate = wanted;
            if (fate == Fate.Refused) (query, body) = Spoil(request.QueryString["uid"] ?? "", body, action);
        }
        using var question = new HttpRequestMessage(new(request.HttpMethod), $"http://127.0.0.1:{Target}{query}");
        if (request.HttpMethod == "POST") question.Content = new StringContent(body, Encoding.UTF8);
        using var answer = await line.SendAsync(question);
        var bytes = await answer.Content.ReadAsByteArrayAsync();
        if (query.Contains("cmd=login", StringComparison.Ordinal)) token = JsonReading.Parse(Encoding.UTF8.GetString(bytes)).At("data").At("res").Text("token");
        if (fate is not null) next = null;
        if (fate == Fate.Lost) throw new IOException("The line has broken.");
        if (fate == Fate.Late) await delivery.Task;
        response.StatusCode = (int)answer.StatusCode;
        await response.OutputStream.WriteAsync(bytes);
    }

    /// <summary>The action comes without what it needs.</summary>
    private (string Query, string Body) Spoil(string uid, string body, string action)
    {
        var packet = JsonNode.Parse(body)!;
        foreach (var told in packet.Items("args")!.Where(told => told.Text("action") == action)) told!["args"] = new JsonObject { ["rewards"] = told.At("args").Items("rewards")?.DeepClone() };
        body = packet.ToJsonString();
        var signed = $"uid={uid}&cmd=actionList";
        return ($"/game?{signed}&sig={RequestSignature.CreateSignature(signed, body, token, PlayedGame.Secret)}", body);
    }
}
