using System.Net.Http.Headers;

namespace Stonewake.Game.Net;

/// <summary>One HTTP request and its reply. Failures become replies with the status -1.</summary>
internal sealed class HttpExchange : IDisposable
{
    internal const string Accept = "Accept=text/html,application/xhtml+xml,application/xml;q=0.9,*/*;q=0.8";

    private readonly HttpClient client;
    private readonly TimeSpan timeOut;

    public HttpExchange(ServerConfig config, Func<Uri?> proxy)
    {
        timeOut = TimeSpan.FromMilliseconds(config.m_iReadTimeOut);
        client = new HttpClient(new SocketsHttpHandler
        {
            AllowAutoRedirect = false,
            ConnectTimeout = TimeSpan.FromMilliseconds(config.m_iConnectTimeOut),
            MaxConnectionsPerServer = 4,
            UseCookies = false,
            Proxy = new DeviceProxy(proxy),
            UseProxy = config.m_eBuildEnvironment != ZephraConstants.eBuildEnvironments.BUILD_LOCAL,
        })
        { Timeout = Timeout.InfiniteTimeSpan };
    }

    /// <summary>The one way out to the network; file downloads read their own streams from it.</summary>
    public HttpClient Client => client;

    /// <summary>How long a server may say nothing.</summary>
    public TimeSpan Patience => timeOut;

    public async Task<NetworkManager.Reply> Send(HttpMethod method, string url,
        byte[]? body, IReadOnlyDictionary<string, string>? headers, CancellationToken stop)
    {
        try
        {
            using var limit = CancellationTokenSource.CreateLinkedTokenSource(stop);
            limit.CancelAfter(timeOut);
            using var request = new HttpRequestMessage(method, url) { Content = body is null ? null : new ByteArrayContent(body) };
            if (method == HttpMethod.Post) request.Headers.TryAddWithoutValidation("Accept", Accept);
            if (headers is not null) Apply(headers, request);
            using var response = await client.SendAsync(request, limit.Token).ConfigureAwait(false);
            var content = await response.Content.ReadAsByteArrayAsync(limit.Token).ConfigureAwait(false);
            var replyHeaders = method == HttpMethod.Head ? Headers(response) : null;
            if (response.Content.Headers.ContentEncoding.Contains("gzip") && content.Length > 0) content = PacketTransforms.UnZip(content);
            return new((int)response.StatusCode, content, replyHeaders);
        }
        catch (Exception error) when (error is HttpRequestException or IOException or OperationCanceledException
            or InvalidOperationException or InvalidDataException or UriFormatException or NotSupportedException)
        {
            return new(-1, []) { Problem = error.Message };
        }
    }

    public void Dispose() => client.Dispose();

    private static void Apply(IReadOnlyDictionary<string, string> headers, HttpRequestMessage request)
    {
        foreach (var (name, value) in headers)
        {
            if (name != "Content-Type") request.Headers.TryAddWithoutValidation(name, value);
            else if (request.Content is not null && MediaTypeHeaderValue.TryParse(value, out var type)) request.Content.Headers.ContentType = type;
        }
    }

    private static Dictionary<string, string> Headers(HttpResponseMessage response)
    {
        var found = new Dictionary<string, string>();
        foreach (var (name, values) in response.Headers.Concat(response.Content.Headers)) found[name] = values.Last();
        return found;
    }
}
