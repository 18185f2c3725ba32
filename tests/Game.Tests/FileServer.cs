using System.Net;
using System.Net.Sockets;

namespace Stonewake.Game.Tests;

/// <summary>A web server on this machine whose answers a test decides.</summary>
public sealed class FileServer : IDisposable
{
    private readonly HttpListener listener = new();

    public FileServer()
    {
        using (var probe = new TcpListener(IPAddress.Loopback, 0))
        {
            probe.Start();
            Port = ((IPEndPoint)probe.LocalEndpoint).Port;
        }
        listener.Prefixes.Add(Address);
        listener.Prefixes.Add($"http://127.0.0.1:{Port}/");
        listener.Start();
        _ = Serve();
    }

    public int Port { get; }
    public string Address => $"http://localhost:{Port}/";

    /// <summary>Answers by path, without leading slashes and its query.</summary>
    public Dictionary<string, Action<HttpListenerRequest, HttpListenerResponse>> Answers { get; } = [];

    /// <summary>Answers everything else.</summary>
    public Func<HttpListenerRequest, HttpListenerResponse, Task>? Otherwise { get; set; }

    /// <summary>The paths that were asked for, in order.</summary>
    public List<string> Requests { get; } = [];

    public void Answer(string path, byte[] body) => Answers[path] = (_, response) => response.OutputStream.Write(body);

    public void Dispose() => listener.Close();

    private async Task Serve()
    {
        while (listener.IsListening)
        {
            HttpListenerContext context;
            try { context = await listener.GetContextAsync(); }
            catch (Exception error) when (error is HttpListenerException or ObjectDisposedException) { return; }
            var path = context.Request.Url!.AbsolutePath.TrimStart('/');
            lock (Requests) Requests.Add(path);
            if (!Answers.TryGetValue(path, out var answer) && Otherwise is { } other)
            {
                _ = Finish(other(context.Request, context.Response), context.Response);
                continue;
            }
            try
            {
                if (answer is null) context.Response.StatusCode = 404;
                else answer(context.Request, context.Response);
                context.Response.Close();
            }
            catch (Exception error) when (IsLostLine(error)) { context.Response.Abort(); }
        }
    }

    /// <summary>Whoever asked has gone meanwhile. The next one is answered all the same.</summary>
    private static bool IsLostLine(Exception error) =>
        error is HttpListenerException or HttpRequestException or IOException or ObjectDisposedException or InvalidOperationException;

    private static async Task Finish(Task answer, HttpListenerResponse response)
    {
        try
        {
            await answer;
            response.Close();
        }
        catch (Exception error) when (IsLostLine(error)) { response.Abort(); }
    }
}
