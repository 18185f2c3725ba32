using Stonewake.Rules.Wire;

namespace Stonewake.Game.Net;

/// <summary>The packet layer. One packet is under way at a time, oldest first; a failed one is sent again after a pause and given up
/// when too many attempts in a row have failed. Replies reach their endpoint's callback in the frame step.</summary>
public partial class NetworkManager : Component
{
    /// <summary>The registry key of the common error entry, which takes the statuses that an endpoint does not list.</summary>
    public const string NETWORK_ERROR_RESPONSE_ENTRYPOINT = "NETWORK_ERROR_RESPONSE";

    /// <summary>The status of a request that was given up.</summary>
    public const int GivenUp = 499;

    /// <summary>The server can't or won't do it. That concerns the whole session, unless an endpoint takes it itself.</summary>
    public static readonly int[] Refusals = [400, 403, 404, 412, 423, 498, 500, 503];

    private const double SecondsBetweenRetries = 1;

    private readonly Dictionary<string, EntryPointProps> m_kEntryPointProps = [];
    private readonly List<NetworkResponseListenerBase> m_NetworkListeners = [];
    private readonly List<Packet> m_kPendingNetworkRequests = [];
    private readonly Queue<ExternalRequest> m_kPendingExternalNetworkRequests = new();
    private readonly Queue<double> latencies = new();
    private ServerConfig config = new();
    private HttpExchange? exchange;
    private readonly CancellationTokenSource ended = new();
    private CancellationTokenSource stop = new();
    private AESEncryptionVault m_kCryptoKey = new("");

    private Task<Reply>? underWay;
    private Task<Reply>? externalUnderWay;
    private double sentAt;
    private double retryAt;

    private int m_iNetworkProblemCounter;
    private bool m_bReportNetworkProblem;
    private bool m_bReportServerDown;
    private bool m_bReportServerDownWasRestarted;
    private bool m_bNeedToReportAboutNetworkRecovery;

    public static NetworkManager SharedInstance => GameContext.SharedInstance.AddMainComponent<NetworkManager>();

    /// <summary>Counts rounds for whoever wants to.</summary>
    public int Session_GameRoundCount { get; set; }

    private static GameSessionManager Session => GameSessionManager.SharedInstance;
    private static GameClock Clock => World.Current.Clock;

    public void Initialise(ServerConfig serverConfig)
    {
        config = serverConfig;
        exchange?.Dispose();
        exchange = new HttpExchange(config, () => m_kProxy);
        m_kCryptoKey = new AESEncryptionVault(config.m_strApplicationParole);
        m_bReportNetworkProblem = m_bReportServerDown = m_bReportServerDownWasRestarted = m_bNeedToReportAboutNetworkRecovery = false;
    }

    public AESEncryptionVault GetCryptoKey() => m_kCryptoKey;

    /// <summary>Registering a path again changes its encryption and adds statuses; it never takes one away.</summary>
    public void RegistryEndPoint(string path, EPacketEncryption encryption, int[] statuses, OnResponse callback)
    {
        var entry = Entry(path);
        entry.m_eEncryptionType = encryption;
        foreach (var status in statuses) entry.m_kCallbacks[status] = callback;
    }

    public void RegistryErrorCodeCallBack(int[] statuses, OnResponse callback) => RegistryEndPoint(NETWORK_ERROR_RESPONSE_ENTRYPOINT,
        config.m_eBuildEnvironment > ZephraConstants.eBuildEnvironments.BUILD_DEV ? EPacketEncryption.E_ENCRYPTION_SIMPLE : EPacketEncryption.E_ENCRYPTION_NONE,
        statuses, callback);

    public void RegistryCmdToEndPoint(string path, string command, OnResponse callback) => Entry(path).m_kCommandResponses[command] = callback;

    /// <summary>Who takes a reply with this status from this path.</summary>
    protected OnResponse? FindCallback(string path, int status) =>
        m_kEntryPointProps.GetValueOrDefault(path)?.m_kCallbacks.GetValueOrDefault(status)
            ?? m_kEntryPointProps.GetValueOrDefault(NETWORK_ERROR_RESPONSE_ENTRYPOINT)?.m_kCallbacks.GetValueOrDefault(status);

    public OnResponse? GetRegisteredCmd(string path, string command) =>
        m_kEntryPointProps.GetValueOrDefault(path)?.m_kCommandResponses.GetValueOrDefault(command);

    public virtual void UploadPacket(int packetId, string endPoint, string url,
        string? body, IReadOnlyDictionary<string, string> headers, OnResponse? asker = null)
    {
        m_kPendingNetworkRequests.Add(new(packetId, endPoint, url, body, headers, asker));
        StartNext();
    }

    /// <summary>A request to any host. The callback gets key, status and body; for HEAD the headers as a JSON object are the body.</summary>
    public virtual void UploadExternalPacket(string url, string method, string key,
        IReadOnlyDictionary<string, string>? parameters, Action<string, int, string> done)
    {
        var query = string.Join('&', (parameters ?? new Dictionary<string, string>()).Select(entry => entry.Key + "=" + entry.Value));
        m_kPendingExternalNetworkRequests.Enqueue(new(key, PrepareURLForHTTPS(url) + (query.Length > 0 ? "?" + query : ""), method, done));
    }

    /// <summary>A packet is under way or waits for its next attempt.</summary>
    public bool IsWaitingForCommandResponse() => m_kPendingNetworkRequests.Count > 0;
    public bool IsNetworkProblemReportingNeeded() => m_bReportNetworkProblem;
    public bool IsServerDownReportingNeeded() => m_bReportServerDown;

    /// <summary>Lets the waiting packets try again.</summary>
    public void ReportServerDownShouldBeSolved()
    {
        if (!m_bReportServerDown) return;
        m_bReportServerDown = false;
        m_bReportServerDownWasRestarted = true;
    }

    public void AddNetWorkListener(NetworkResponseListenerBase listener)
    {
        if (!m_NetworkListeners.Contains(listener)) m_NetworkListeners.Add(listener);
    }

    public void RemoveNetWorkListener(NetworkResponseListenerBase listener) => m_NetworkListeners.Remove(listener);

    /// <summary>Tells the endpoint that its request was given up. False asks to discard the others too.</summary>
    public bool CancelEndPoint(string eventCode, int packetId, string url, string endPoint, bool reusePid)
    {
        var handled = true;
        if (m_kEntryPointProps.GetValueOrDefault(endPoint) is { m_kCallbacks.Count: > 0 } entry)
        {
            handled = entry.m_kCallbacks.GetAt(0).Value("{}", url, GivenUp);
            if (packetId > 0 && reusePid) ServerManager.SharedInstance.SetPacketId(packetId);
        }
        ReportCancel(eventCode, packetId, url, endPoint, !handled);
        return handled;
    }

    /// <summary>Cancels every queued packet. The next batch takes the first cancelled id again.</summary>
    public void CancelRequests()
    {
        var firstId = 0;
        foreach (var packet in m_kPendingNetworkRequests.ToArray())
        {
            if (!m_kEntryPointProps.ContainsKey(packet.EndPoint)) continue;
            if (firstId == 0 && packet.Id > 0) firstId = packet.Id;
            CancelEndPoint("cancel_CancelRequests_firstDiscarded_" + firstId, packet.Id, packet.Url, packet.EndPoint, false);
        }
        Discard();
        if (firstId > 0) ServerManager.SharedInstance.SetPacketId(firstId);
        ForgetProblems();
    }

    /// <summary>Forgets everything queued without telling anybody, as a logout does. The next login has tries of its own.</summary>
    public void ResetNetPackages()
    {
        m_bReportServerDown = false;
        ForgetProblems();
        DropPackets();
        m_kPendingExternalNetworkRequests.Clear();
        externalUnderWay = null;
        ResetDownloads();
    }

    public virtual void Session_Reset() => Session_GameRoundCount = 0;

    /// <summary>Mean seconds between sending and answer of the last ten packets.</summary>
    public double GetLatencyAverageDuration() => latencies.Count == 0 ? 0 : latencies.Average();
    public double GetLatencyLastEntryDuration() => latencies.LastOrDefault();

    public string PrepareURLForHTTPS(string url)
    {
        if (!config.m_bIsUsingHTTPS) return url;
        url = url.Replace("http:", "https:");
        if (url.Contains(":443")) return url;
        var rest = url.Replace("https://", "");
        var path = rest.IndexOf('/');
        return "https://" + (path < 0 ? rest + ":443" : rest.Insert(path, ":443"));
    }

    /// <summary>Waits for the packets that are queued, at most so long. For moments after which nothing more can be sent.</summary>
    public bool Settle(double seconds)
    {
        for (var end = Environment.TickCount64 + (long)(seconds * 1000); ;)
        {
            // A packet that waits for its next attempt has no later one.
            retryAt = 0;
            ServerManager.SharedInstance.CommandsLogicUpdate(true);
            StartNext();
            if (m_kPendingNetworkRequests.Count == 0) return true;
            var left = end - Environment.TickCount64;
            if (left <= 0 || underWay is null || !underWay.Wait((int)left)) return false;
            Dispatch();
        }
    }

    protected override void OnFrame()
    {
        if (m_bNeedToReportAboutNetworkRecovery)
        {
            m_bNeedToReportAboutNetworkRecovery = false;
            Session.GetListener()?.onShowLostConnectionRecovery();
        }
        DispatchExternal();
        Dispatch();
        UpdateDownloads();
        if (m_kNetworkPingTester?.Update(Clock) == true) m_kNetworkPingTester = null;
    }

    protected override void OnDestroyed()
    {
        stop.Cancel();
        ended.Cancel();
        exchange?.Dispose();
    }

    private EntryPointProps Entry(string path)
    {
        if (!m_kEntryPointProps.TryGetValue(path, out var entry)) m_kEntryPointProps[path] = entry = new();
        return entry;
    }

    private void StartNext()
    {
        if (underWay is not null || m_bReportServerDown || m_kPendingNetworkRequests.Count == 0 || Clock.RealTime < retryAt) return;
        var packet = m_kPendingNetworkRequests[0];
        var body = m_kEntryPointProps.TryGetValue(packet.EndPoint, out var entry)
            ? PacketTransforms.Encrypt(packet.Body, entry.m_eEncryptionType, m_kCryptoKey, Session.GetUID())
            : null;
        sentAt = Clock.RealTime;
        exchange ??= new HttpExchange(config, () => m_kProxy);
        underWay = config.m_bUsingNativeRequests
            ? SendNatively(packet, body, exchange.Patience)
            : exchange.Send(HttpMethod.Post, packet.Url, body, packet.Headers, stop.Token);
    }

    private void Dispatch()
    {
        if (underWay is { IsCompleted: true })
        {
            var (packet, reply) = (m_kPendingNetworkRequests[0], underWay.Result);
            underWay = null;
            if (Accept(packet, reply) is { } accepted) Deliver(packet, accepted.Entry, accepted.Status, reply);
            else Failed(packet, reply);
        }
        StartNext();
    }

    /// <summary>Who takes the reply and with which status; none if the attempt has failed.</summary>
    private (EntryPointProps? Entry, int Status)? Accept(Packet packet, Reply reply)
    {
        var entry = m_kEntryPointProps.GetValueOrDefault(packet.EndPoint);
        if (entry is null ? reply.Status == 200 : entry.m_kCallbacks.ContainsKey(reply.Status))
        {
            m_bNeedToReportAboutNetworkRecovery |= m_bReportServerDownWasRestarted;
            m_bReportServerDownWasRestarted = false;
            ForgetProblems();
            return (entry, reply.Status);
        }
        if (reply.Status == 426 && !config.m_bIsNewVersionRestrictive)
        {
            Session.GetListener()?.onNewAppVersionNeeded();
            return (entry, 200);
        }
        if (m_kEntryPointProps.TryGetValue(NETWORK_ERROR_RESPONSE_ENTRYPOINT, out var common) && common.m_kCallbacks.ContainsKey(reply.Status))
            return (common, reply.Status);
        return null;
    }

    private void Deliver(Packet packet, EntryPointProps? entry, int status, Reply reply)
    {
        m_kPendingNetworkRequests.RemoveAt(0);
        AddLatencyEntry(sentAt);
        var body = entry is null ? null : PacketTransforms.Decrypt(reply, Disguise(packet, entry, reply.Status), m_kCryptoKey, Session.GetUID());
        if (entry is not null && entry.m_kCallbacks.TryGetValue(status, out var callback)) callback(body, packet.Url, status);
        packet.Asker?.Invoke(body, packet.Url, status);
        foreach (var listener in m_NetworkListeners.ToArray()) listener.OnResponseReceived(status);
    }

    /// <summary>An endpoint that hides its replies with the common secret hides its errors too, whoever takes them. Errors of the game
    /// endpoint are disguised like everybody's unless the server said that it disguises the game's packets.</summary>
    private EPacketEncryption Disguise(Packet packet, EntryPointProps taker, int status)
    {
        if (status < 400 || !m_kEntryPointProps.TryGetValue(packet.EndPoint, out var own)) return taker.m_eEncryptionType;
        if (packet.EndPoint == GameSessionManager.GAME_END_POINT)
        {
            var isDisguised = ServerManager.SharedInstance.GetServerAuthBConfig().Members("config").Flag("gameplayActionsEncrypted");
            return isDisguised ? own.m_eEncryptionType : m_kEntryPointProps.GetValueOrDefault(NETWORK_ERROR_RESPONSE_ENTRYPOINT, taker).m_eEncryptionType;
        }
        return own.m_eEncryptionType is EPacketEncryption.E_ENCRYPTION_AES or EPacketEncryption.E_ENCRYPTION_AES_NONE
            or EPacketEncryption.E_ENCRYPTION_AES_SIMPLE or EPacketEncryption.E_ENCRYPTION_AES_GZIP
            ? own.m_eEncryptionType : taker.m_eEncryptionType;
    }

    private void Failed(Packet packet, Reply reply)
    {
        ReportRetry(packet, reply);
        if (reply.Status == -1) GetCurrentProxySettings(bForce: true);
        World.Current.Log.Warning($"No answer to {packet.EndPoint}: {reply.Problem ?? $"status {reply.Status}"}");
        retryAt = Clock.RealTime + SecondsBetweenRetries;
        m_bReportNetworkProblem = true;
        if (++m_iNetworkProblemCounter < config.m_iNumPacketRetries) return;
        m_bReportServerDown = true;
        GiveUp(packet);
    }

    /// <summary>An endpoint that can wait keeps its packet first in the queue until the connection is said to be solved.</summary>
    private void GiveUp(Packet packet)
    {
        var handled = true;
        if (m_kEntryPointProps.GetValueOrDefault(packet.EndPoint) is { m_kCallbacks.Count: > 0 })
            handled = CancelEndPoint("cancel_bCallCommonError_false", packet.Id, packet.Url, packet.EndPoint, false);
        else ReportCancel("cancel_bCallCommonError_true", packet.Id, packet.Url, packet.EndPoint, false);
        Session.GetListener()?.onNetworkFailedInAPacket();
        if (packet.Asker is not null || packet.EndPoint != GameSessionManager.GAME_END_POINT)
        {
            // Who asked goes on without an answer, and the packets behind it have tries of their own.
            // The player hears only of the game's, so nobody would let another one try again.
            m_kPendingNetworkRequests.Remove(packet);
            m_bReportServerDown = false;
            m_bReportServerDownWasRestarted |= !handled;
            packet.Asker?.Invoke("{}", packet.Url, GivenUp);
        }
        else if (!handled)
        {
            if (m_kPendingNetworkRequests.Count > 0)
            {
                foreach (var listener in m_NetworkListeners.ToArray()) listener.OnUnresolvedRequestDiscarded(nameof(RequestDiscardedCause.ServerUnreachable));
                Discard();
                ServerManager.SharedInstance.SetPacketId(packet.Id);
            }
            m_bReportServerDown = false;
            m_bReportServerDownWasRestarted = true;
        }
        ForgetProblems();
    }

    private void DispatchExternal()
    {
        if (externalUnderWay is { IsCompleted: true })
        {
            var (request, reply) = (m_kPendingExternalNetworkRequests.Dequeue(), externalUnderWay.Result);
            externalUnderWay = null;
            var body = reply.Headers is { } headers
                ? new JsonObject(headers.Select(header => KeyValuePair.Create<string, JsonNode?>(header.Key, header.Value))).ToJsonString()
                : PacketTransforms.Read(reply);
            request.Done(request.Key, reply.Status, body);
        }
        if (externalUnderWay is not null || m_bReportServerDown || !m_kPendingExternalNetworkRequests.TryPeek(out var next)) return;
        exchange ??= new HttpExchange(config, () => m_kProxy);
        externalUnderWay = exchange.Send(new HttpMethod(next.Method), next.Url, null, null, ended.Token);
    }

    private void Discard()
    {
        var packets = m_kPendingNetworkRequests.ToArray();
        DropPackets();
        foreach (var packet in packets) packet.Asker?.Invoke("{}", packet.Url, GivenUp);
    }

    private void DropPackets()
    {
        m_kPendingNetworkRequests.Clear();
        if (underWay is null) return;
        underWay = null;
        stop.Cancel();
        stop = new();
    }

    private void ForgetProblems()
    {
        m_bReportNetworkProblem = false;
        m_iNetworkProblemCounter = 0;
    }

    private void AddLatencyEntry(double sent)
    {
        latencies.Enqueue(Clock.RealTime - sent);
        if (latencies.Count > 10) latencies.Dequeue();
    }
}
