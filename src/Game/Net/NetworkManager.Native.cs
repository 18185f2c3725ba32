using System.Globalization;
using System.Text;

namespace Stonewake.Game.Net;

/// <summary>A platform's own way to the network: the entry points NetworkClient_... of the same names. Replies come as events of the type
/// "EventTypeNetwork".</summary>
public interface INativeNetworkClient
{
    void Initialise() { }

    /// <summary>Empty if the device has no proxy of which only the platform knows.</summary>
    string GetDefaultProxyURL() => "";
    int GetDefaultProxyPort() => -1;

    /// <summary>Returns at once.</summary>
    void SendHTTPRequest(NetworkManager.NativeNetworkRequest request);
}

/// <summary>This system has none: every request that goes there has failed.</summary>
internal sealed class NoNetworkClient : INativeNetworkClient
{
    public void SendHTTPRequest(NetworkManager.NativeNetworkRequest request) => NativeEventsManager.onNativeEvent(
        """{"EVENT_TYPE":"EventTypeNetwork","EVENT_NAME":"NetResponse","EVENT_PARAMS":{"statusCode":-1}}""");
}

public partial class NetworkManager
{
    /// <param name="m_strHeaderKeys">Each with a ";" behind it, like the values.</param>
    /// <param name="m_strContentLength">In bytes; empty without a body.</param>
    /// <param name="m_strRequestID">A reply that names it as its "requestID" is never taken for that of a later request.</param>
    public sealed record NativeNetworkRequest(string m_strURL, string m_strBody, string m_strMethod, string m_strAccept, string m_strContentType,
        string m_strHeaderKeys, string m_strHeaderValues, string m_strProxyURL, string m_strProxyPort, string m_strContentLength, string m_strRequestID);

    private TaskCompletionSource<Reply>? nativeReply;
    private int nativeRequest;
    private volatile Uri? m_kProxy;

    /// <summary>Whoever brings a platform sets it before the login. It is used if the server's configuration says so.</summary>
    public INativeNetworkClient NativeClient
    {
        get;
        set
        {
            field = value;
            value.Initialise();
            GetCurrentProxySettings(bForce: true);
        }
    } = new NoNetworkClient();

    /// <summary>What only the platform knows of a proxy. The device's usual one is used without being named.</summary>
    public Uri? GetCurrentProxySettings(bool bForce)
    {
        if (!bForce) return m_kProxy;
        var (host, port) = (NativeClient.GetDefaultProxyURL(), NativeClient.GetDefaultProxyPort());
        return m_kProxy = host.Length == 0 || port == -1 || config.m_eBuildEnvironment == ZephraConstants.eBuildEnvironments.BUILD_LOCAL
            ? null
            : new UriBuilder("http", host, port).Uri;
    }

    public void onNativeEventNetwork(string strJSONEvent)
    {
        var told = JsonReading.Parse(strJSONEvent);
        if (told.Text("EVENT_NAME") != "NetResponse") return;
        var parameters = told.At("EVENT_PARAMS");
        if (parameters.Int("requestID", nativeRequest) != nativeRequest) return;
        var body = Encoding.UTF8.GetBytes(parameters.Text("responseBody"));
        if (parameters.Text("contentEncoding") == "gzip" && body.Length > 0)
        {
            // Most clients have unpacked it already.
            try { body = PacketTransforms.UnZip(body); }
            catch (InvalidDataException) { }
        }
        nativeReply?.TrySetResult(new(parameters.Int("statusCode"), body));
    }

    private async Task<Reply> SendNatively(Packet packet, byte[]? body, TimeSpan patience)
    {
        var reply = nativeReply = new();
        nativeRequest++;
        var others = packet.Headers.Where(static header => header.Key != "Content-Type").ToArray();
        NativeClient.SendHTTPRequest(new(packet.Url, body is null ? "" : Encoding.UTF8.GetString(body), "POST", HttpExchange.Accept,
            packet.Headers.GetValueOrDefault("Content-Type", ""),
            string.Concat(others.Select(static header => header.Key + ";")), string.Concat(others.Select(static header => header.Value + ";")),
            m_kProxy?.Host ?? "", m_kProxy?.Port.ToString(CultureInfo.InvariantCulture) ?? "", body?.Length.ToString(CultureInfo.InvariantCulture) ?? "",
            nativeRequest.ToString(CultureInfo.InvariantCulture)));
        try
        {
            return await reply.Task.WaitAsync(patience, stop.Token).ConfigureAwait(false);
        }
        catch (Exception error) when (error is TimeoutException or OperationCanceledException)
        {
            return new(-1, []) { Problem = error.Message };
        }
    }
}

internal static class NetworkEvents
{
    [NativeEvent("EventTypeNetwork")]
    private static void Hear(string text) => NetworkManager.SharedInstance.onNativeEventNetwork(text);
}
