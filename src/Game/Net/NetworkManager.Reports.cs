namespace Stonewake.Game.Net;

public partial class NetworkManager
{
    private void ReportRetry(Packet packet, Reply reply) => Report(new()
    {
        ["event"] = config.m_bUsingNativeRequests ? "retry_onNativeEventNetwork" : "retry_UploadPacket_Internal",
        ["packetId"] = packet.Id,
        ["url"] = WithoutToken(packet.Url),
        ["endpoint"] = packet.EndPoint,
        ["statusCode"] = reply.Status,
        ["serverResponse"] = PacketTransforms.Decrypt(reply, EPacketEncryption.E_ENCRYPTION_NONE, m_kCryptoKey, "") ?? "none",
        ["netIssueCounter"] = m_iNetworkProblemCounter,
    });

    private void ReportCancel(string eventCode, int packetId, string url, string endPoint, bool removed) => Report(new()
    {
        ["event"] = eventCode,
        ["packetId"] = packetId,
        ["url"] = WithoutToken(url),
        ["endpoint"] = endPoint,
        ["removeNetPacket"] = removed,
    });

    private void Report(JsonObject record)
    {
        if (!config.m_bUseMessagingTracking) return;
        ExceptionManager.SharedInstance.AddMessage(new JsonObject { ["args"] = new JsonArray(record), ["sid"] = Session.GetSessionID() }, false, null);
    }

    /// <summary>The address without the value of its session token, fit for reports.</summary>
    internal static string WithoutToken(string url)
    {
        var query = url.IndexOf('?');
        if (query < 0) return url;
        var parts = url[(query + 1)..].Split('&').Select(part => part.StartsWith("token=", StringComparison.Ordinal) ? "token=" : part);
        return url[..(query + 1)] + string.Join('&', parts);
    }
}
