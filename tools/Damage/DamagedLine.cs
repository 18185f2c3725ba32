using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Stonewake.Damage;

/// <summary>Stands between the game and its server, and spoils a value in half of the answers.</summary>
public sealed class DamagedLine : IDisposable
{
    private readonly HttpListener listener = new();
    private readonly HttpClient server;
    private readonly Random random;

    public DamagedLine(int port, Random random)
    {
        (server, this.random) = (new() { BaseAddress = new($"http://127.0.0.1:{port}/") }, random);
        using (var probe = new TcpListener(IPAddress.Loopback, 0))
        {
            probe.Start();
            Port = ((IPEndPoint)probe.LocalEndpoint).Port;
        }
        listener.Prefixes.Add($"http://localhost:{Port}/");
        listener.Prefixes.Add($"http://127.0.0.1:{Port}/");
        listener.Start();
        _ = Listen();
    }

    public int Port { get; }

    /// <summary>What was spoilt last.</summary>
    public string Change { get; private set; } = "";
    public int Changes { get; private set; }

    public void Dispose()
    {
        listener.Close();
        server.Dispose();
    }

    private async Task Listen()
    {
        while (listener.IsListening)
        {
            try { _ = Pass(await listener.GetContextAsync()); }
            catch (Exception error) when (error is HttpListenerException or ObjectDisposedException) { return; }
        }
    }

    private async Task Pass(HttpListenerContext context)
    {
        try
        {
            using var question = new HttpRequestMessage(new HttpMethod(context.Request.HttpMethod), context.Request.Url!.PathAndQuery[1..])
            {
                Content = new StreamContent(context.Request.InputStream),
            };
            foreach (var name in context.Request.Headers.AllKeys.OfType<string>().Except(["Host", "Content-Length", "Connection"]))
                if (!question.Headers.TryAddWithoutValidation(name, context.Request.Headers[name]))
                    question.Content.Headers.TryAddWithoutValidation(name, context.Request.Headers[name]);
            using var answer = await server.SendAsync(question);
            var body = await answer.Content.ReadAsByteArrayAsync();
            // Without a login there is nothing to see.
            if (!context.Request.Url.Query.Contains("cmd=login", StringComparison.Ordinal) && JsonReading.Parse(Encoding.UTF8.GetString(body)) is { } json)
                body = Spoil(context.Request.Url.AbsolutePath, json) ?? body;
            context.Response.StatusCode = (int)answer.StatusCode;
            foreach (var (name, values) in answer.Content.Headers.Where(static header => header.Key != "Content-Length"))
                context.Response.Headers[name] = values.First();
            await context.Response.OutputStream.WriteAsync(body);
            context.Response.Close();
        }
        catch (Exception error) when (error is HttpRequestException or HttpListenerException or IOException or ObjectDisposedException or OperationCanceledException)
        {
            context.Response.Abort();
        }
    }

    private byte[]? Spoil(string path, JsonNode json)
    {
        lock (random)
        {
            if (random.Next(2) == 0) return null;
            var all = json;
            // What says which action an answer belongs to stays.
            if (json.At("data").At("res") is JsonArray results)
            {
                if (results.Count == 0 || results[random.Next(results.Count)] is not { } result || result.At("ares") is not { } told) return null;
                (path, json) = ($"{path} {result.Text("action")}", told);
            }
            while (true)
            {
                JsonNode?[] parts = json switch { JsonObject members => [.. members.Select(static member => member.Value)], JsonArray items => [.. items], _ => [] };
                if (parts.Length == 0) return null;
                var number = random.Next(parts.Length);
                var name = json is JsonObject named ? named.ElementAt(number).Key : number.ToString(CultureInfo.InvariantCulture);
                path += "/" + name;
                if (parts[number] is JsonObject { Count: > 0 } or JsonArray { Count: > 0 } && random.Next(5) > 0)
                {
                    json = parts[number]!;
                    continue;
                }
                JsonNode? wrong = random.Next(7) switch { 0 or 1 => null, 2 => "abc", 3 => -1, 4 => 99999999999, 5 => new JsonArray(), _ => new JsonObject() };
                if (json is JsonArray list) list[number] = wrong;
                else if (wrong is null) ((JsonObject)json).Remove(name);
                else json[name] = wrong;
                Changes++;
                Change = $"{path} = {wrong?.ToJsonString() ?? "nothing"}";
                return Encoding.UTF8.GetBytes(all.ToJsonString());
            }
        }
    }
}
