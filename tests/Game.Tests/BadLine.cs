using System.Text;
using System.Text.RegularExpressions;

namespace Stonewake.Game.Tests;

/// <summary>Stands between the game and its server. Of each kind of question the first one goes wrong, and then every third.</summary>
public sealed partial class BadLine : IDisposable
{
    public enum eFault { None, AnswerLost, AskedTwice }

    private readonly FileServer door = new();
    private readonly HttpClient client = new(new SocketsHttpHandler { UseProxy = false, UseCookies = false, AllowAutoRedirect = false });
    private readonly Dictionary<string, int> asked = [];

    /// <param name="about">What the paths of those questions have in them, besides the game's own.</param>
    public BadLine(int serverPort, string about = "guild") => door.Otherwise = async (request, response) =>
    {
        using var body = new MemoryStream();
        await request.InputStream.CopyToAsync(body);
        if (Passing is { } passing) await passing(Encoding.UTF8.GetString(body.ToArray()));
        var path = request.Url!.AbsolutePath;
        var isLogin = request.QueryString["cmd"] == "login" || !Regex.IsMatch(path, about) && !path.EndsWith("game", StringComparison.Ordinal);
        // The chat asks everything at one address.
        if (path == "/chat") path += Action().Match(request.RawUrl + Encoding.UTF8.GetString(body.ToArray())).Value;
        bool fails;
        lock (asked) fails = !isLogin && Fault != eFault.None && (asked[path] = asked.GetValueOrDefault(path) + 1) % 3 == 1;
        if (fails) lock (Faults) Faults.Add(path);
        if (fails && Fault == eFault.AskedTwice) (await Ask()).Dispose();
        using var answer = await Ask();
        response.StatusCode = fails && Fault == eFault.AnswerLost ? 502 : (int)answer.StatusCode;
        if (answer.Content.Headers.ContentEncoding.FirstOrDefault() is { } encoding) response.AddHeader("Content-Encoding", encoding);
        if (!fails || Fault == eFault.AskedTwice) await answer.Content.CopyToAsync(response.OutputStream);

        Task<HttpResponseMessage> Ask()
        {
            var copy = new HttpRequestMessage(new HttpMethod(request.HttpMethod), $"http://localhost:{serverPort}{request.RawUrl}");
            if (request.HasEntityBody) copy.Content = new ByteArrayContent(body.ToArray());
            foreach (var name in request.Headers.AllKeys)
                if (name is not (null or "Host" or "Content-Length" or "Connection") && !copy.Headers.TryAddWithoutValidation(name, request.Headers[name]))
                    copy.Content?.Headers.TryAddWithoutValidation(name, request.Headers[name]);
            return client.SendAsync(copy);
        }
    };

    public int Port => door.Port;
    public eFault Fault { get; set; }

    /// <summary>Reads every question on its way.</summary>
    public Func<string, Task>? Passing { get; init; }

    /// <summary>What went wrong, by path.</summary>
    public List<string> Faults { get; } = [];

    public void Dispose()
    {
        door.Dispose();
        client.Dispose();
    }

    [GeneratedRegex("(?<=action\"?[=:]\"?)[a-z_]+")]
    private static partial Regex Action();
}
