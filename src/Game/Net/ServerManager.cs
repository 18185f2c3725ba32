using System.Globalization;
using Stonewake.Rules.Wire;

namespace Stonewake.Game.Net;

/// <summary>Turns every call to the server into a command and hands the packet layer one at a time. Authenticates, signs batches
/// and knows the server's time.</summary>
public sealed class ServerManager : Component
{
    private const string AUTH_FAKE = "/fakeAuth";
    private const string AUTH_A = "/api/auth/a";
    private const string AUTH_B = "/api/auth/b";
    private const int NUM_LOGIN_RETRIES = 1;

    private sealed record Command(string EndPoint, string Url, IReadOnlyDictionary<string, string> Headers, string? Body, int PacketId, OnResponse? Asker);

    private readonly Queue<Command> m_kCommandsStack = new();
    private readonly Dictionary<string, string> m_kDefaultHeaders = [];
    private ServerConfig m_kServerConfig = new();
    private string m_strNetworkPlatform = "";
    private int m_iRevisionVersion;
    private int m_iPacketId = 1;
    private int m_iCurrentRetry;
    private (string User, string Token) m_kRetryParams;
    private JsonObject? m_kServerAuthBConfig;
    private bool bIsFromAnEligibleCountry;
    private double m_fCurrentServerTime;
    private double m_fCurrentServerTimeAt;

    public static ServerManager SharedInstance => GameContext.SharedInstance.AddMainComponent<ServerManager>();

    private static GameClock Clock => World.Current.Clock;
    private static GameSessionManager Session => GameSessionManager.SharedInstance;

    /// <summary>Once, before anything is sent.</summary>
    public void Initialise(ServerConfig serverConfig)
    {
        m_kServerConfig = serverConfig;
        var network = NetworkManager.SharedInstance;
        network.Initialise(serverConfig);
        var model = DeviceUtilsManager.GetDeviceModel();
        m_kDefaultHeaders["X-ClientBuild"] = serverConfig.m_strClientPlatformBuild;
        m_kDefaultHeaders["X-Model"] = model;
        m_kDefaultHeaders["X-Brand"] = model.Split(' ')[0];
        m_kDefaultHeaders["Accept-Encoding"] = "gzip";
        int[] statuses = [200, 201, 401, 500, 502, 503];
        network.RegistryEndPoint(AUTH_FAKE, NetworkManager.EPacketEncryption.E_ENCRYPTION_NONE, [200], OnGetFakeAuth);
        network.RegistryEndPoint(AUTH_A, NetworkManager.EPacketEncryption.E_ENCRYPTION_AES, statuses, OnGetGenerateId);
        network.RegistryEndPoint(AUTH_B, NetworkManager.EPacketEncryption.E_ENCRYPTION_AES, statuses, OnGetAuth);
    }

    public ServerConfig GetServerConfig() => m_kServerConfig;

    /// <summary>The last accepted authentication reply: "uid", "token", "country", "new" and the server's "config". None before it.</summary>
    public JsonObject? GetServerAuthBConfig() => m_kServerAuthBConfig;

    /// <summary>The game's own server answers questions that no other one knows.</summary>
    public bool IsOwnServer => m_kServerAuthBConfig.At("config").Flag("localOutcomeNotes");

    /// <summary>The platform whose sign-in the game uses.</summary>
    public string GetSocialPlatform() => ZephraSettings.Current switch
    {
        { m_iSocialPlatformSelected: ZephraConstants.eSocialPlatforms.FACEBOOK } => ZephraConstants.SOCIAL_PLATFORM_FACEBOOK,
        { m_iSocialPlatformSelected: ZephraConstants.eSocialPlatforms.WEIBO } => ZephraConstants.SOCIAL_PLATFORM_WEIBO,
        { m_iAndroidMarketSelected: ZephraConstants.eAndroidMarkets.MARKET_AMAZON } => ZephraConstants.SOCIAL_PLATFORM_ANDROID_AMAZON,
        _ => ZephraConstants.SOCIAL_PLATFORM_ANDROID_GOOGLE,
    };

    public bool IsFromAnEligibleCountry() => bIsFromAnEligibleCountry;
    public string GetNetworkPlatform() => m_strNetworkPlatform;
    public int GetRevisionVersion() => m_iRevisionVersion;

    public void SetNetworkPlatform(string platform) => m_kDefaultHeaders["X-Platform"] = m_strNetworkPlatform = platform;

    public void SetRevisionVersion(int revision)
    {
        m_iRevisionVersion = revision;
        m_kDefaultHeaders["X-Version"] = m_kServerConfig.m_strClientVersion + "." + revision.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Queues a command. The reply goes to the callback that is registered for its path.</summary>
    public void SendCommand(string commandName, IReadOnlyDictionary<string, string>? urlParams = null,
        IReadOnlyDictionary<string, string>? headers = null, string? body = null, bool useAlternativeUrl = false, int packetId = 0) =>
        Queue(commandName, urlParams, headers, body, useAlternativeUrl, packetId, null);

    /// <summary>Asks something for the player. The answer comes once: with one of the expected statuses, or with another one when there is
    /// nothing to hope for, like <see cref="NetworkManager.GivenUp"/>. After a logout nobody is told.</summary>
    /// <param name="parameters">For addresses that want more than a body.</param>
    public void Ask(string path, JsonObject? body, int[] statuses, Action<int, JsonNode?> answered, IReadOnlyDictionary<string, string>? parameters = null) =>
        AskWithText(path, body?.ToJsonString(), statuses, answered, parameters);

    /// <summary>The same with a body that somebody has signed: it goes out letter by letter as it is.</summary>
    public void AskWithText(string path, string? body, int[] statuses, Action<int, JsonNode?> answered, IReadOnlyDictionary<string, string>? parameters = null)
    {
        NetworkManager.SharedInstance.RegistryEndPoint(path,
            Disguise.IsEncrypted(path) ? NetworkManager.EPacketEncryption.E_ENCRYPTION_AES : NetworkManager.EPacketEncryption.E_ENCRYPTION_NONE,
            statuses, static (_, _, _) => true);
        Queue(path, AsPlayer(parameters), null, body, false, 0, (reply, _, status) =>
        {
            answered(status, JsonReading.Parse(reply));
            return true;
        });
    }

    /// <summary>The parameters of a command that speaks for the player.</summary>
    public static Dictionary<string, string> AsPlayer(IReadOnlyDictionary<string, string>? parameters = null)
    {
        var all = new Dictionary<string, string> { ["uid"] = Session.GetUID(), ["token"] = Session.GetUserToken() };
        foreach (var (name, value) in parameters ?? new Dictionary<string, string>()) all[name] = value;
        return all;
    }

    private void Queue(string commandName, IReadOnlyDictionary<string, string>? urlParams,
        IReadOnlyDictionary<string, string>? headers, string? body, bool useAlternativeUrl, int packetId, OnResponse? asker)
    {
        var query = string.Join('&', (urlParams ?? new Dictionary<string, string>()).Select(entry => entry.Key + "=" + Uri.EscapeDataString(entry.Value)));
        var all = new Dictionary<string, string>(headers ?? new Dictionary<string, string>());
        foreach (var (name, value) in m_kDefaultHeaders) all[name] = value;
        var url = m_kServerConfig.GetServerURLComplete(useAlternativeUrl) + commandName + (query.Length > 0 ? "?" + query : "");
        m_kCommandsStack.Enqueue(new(commandName, url, all, body, packetId, asker));
    }

    /// <summary>Hands over the next command when the packet layer is idle, or all of them at once.</summary>
    public void CommandsLogicUpdate(bool flushAllCommandsNow)
    {
        while (m_kCommandsStack.Count > 0 && (flushAllCommandsNow || !NetworkManager.SharedInstance.IsWaitingForCommandResponse()))
        {
            var command = m_kCommandsStack.Dequeue();
            NetworkManager.SharedInstance.UploadPacket(command.PacketId, command.EndPoint, command.Url, command.Body, command.Headers, command.Asker);
            if (!flushAllCommandsNow) return;
        }
    }

    /// <summary>Tells the endpoints of all queued commands that theirs was given up.</summary>
    public void CancelPendingCommands()
    {
        var commands = m_kCommandsStack.ToArray();
        m_kCommandsStack.Clear();
        foreach (var command in commands)
        {
            NetworkManager.SharedInstance.CancelEndPoint("cancel_CancelPendingCommands__reusepid", command.PacketId, command.Url, command.EndPoint, true);
            command.Asker?.Invoke("{}", command.Url, NetworkManager.GivenUp);
        }
    }

    /// <summary>Signs a body and queues it as a command of an endpoint that carries several. Returns the signature.</summary>
    public string FlushActionsNow(string endPoint, string command, JsonObject? body, JsonObject? tracedBody)
    {
        var packetId = m_iPacketId++;
        if (body is not null) body["pid"] = packetId;
        if (tracedBody is not null && tracedBody != body) tracedBody["pid"] = packetId;
        var text = body?.ToJsonString() ?? "";
        var signed = Signed(command, Session.GetUID(), Session.GetUserToken(), text);
        SendCommand(endPoint, signed, null, text, false, packetId);
        if (m_kServerConfig.m_bUseMessagingTracking) ExceptionManager.SharedInstance.AddMessage(tracedBody, false, command);
        return signed["sig"];
    }

    public void Server_SendLogin(string endPoint, string uid, string token) => SendCommand(endPoint, Signed("login", uid, token, ""));

    /// <summary>The next batch takes this id.</summary>
    public void SetPacketId(int packetId) => m_iPacketId = packetId;

    /// <summary>What still waits speaks for a session that has ended.</summary>
    public void ResetSession()
    {
        m_kCommandsStack.Clear();
        m_iPacketId = 1;
    }

    /// <summary>For test accounts.</summary>
    public void RequestFakeAuth(string fakePlatformId)
    {
        m_iCurrentRetry = 0;
        SendCommand(AUTH_FAKE, new Dictionary<string, string> { ["platformUserId"] = fakePlatformId });
    }

    /// <summary>Asks for a new anonymous account and goes on with it.</summary>
    public void RequestAuth()
    {
        m_iCurrentRetry = 0;
        SendCommand(AUTH_A);
    }

    public void Server_SendAuth(string platformUserId, string platformToken)
    {
        m_iCurrentRetry = 0;
        m_kRetryParams = (platformUserId, platformToken);
        CheckCountry();
        SendAuth(alternative: false);
    }

    /// <summary>Seconds since 1970.</summary>
    public void SetServerTime(double seconds)
    {
        if (seconds > 0) (m_fCurrentServerTime, m_fCurrentServerTimeAt) = (seconds, Clock.RealTime);
    }

    public double GetServerTime() => m_fCurrentServerTime + (Clock.RealTime - m_fCurrentServerTimeAt);

    /// <summary>Milliseconds since 1970 by the device's clock.</summary>
    public long GetCurrentTimeMillis() => (long)(Clock.UtcNow - DateTime.UnixEpoch).TotalMilliseconds;

    protected override void OnFrame() => CommandsLogicUpdate(false);

    private Dictionary<string, string> Signed(string command, string uid, string token, string body) => new()
    {
        ["uid"] = uid,
        ["cmd"] = command,
        ["sig"] = RequestSignature.CreateSignature($"uid={uid}&cmd={command}", body, token, m_kServerConfig.m_strApplicationParole),
    };

    private void SendAuth(bool alternative) => SendCommand(AUTH_B, body: new JsonObject
    {
        ["platformUserId"] = m_kRetryParams.User,
        ["platformUserCredentials"] = new JsonObject { ["token"] = m_kRetryParams.Token },
        ["ageRestricted"] = GDPRManager.SharedInstance.IsAgeRestrictionEnabled(),
        ["timestamp"] = Clock.UtcNow.ToLocalTime().ToString(CultureInfo.InvariantCulture),
    }.ToJsonString(), useAlternativeUrl: alternative);

    /// <summary>Decides whether a second try may use the alternative server.</summary>
    private void CheckCountry()
    {
        if (m_kServerConfig.m_strProfileServiceURL.Length == 0) return;
        NetworkManager.SharedInstance.UploadExternalPacket(m_kServerConfig.m_strProfileServiceURL + "/profile/",
            "HEAD", "countryCheck", new Dictionary<string, string> { ["epoch"] = "1" }, (_, status, headers) =>
        {
            var zone = status == 200 ? JsonReading.Parse(headers).Text("Norvane-Zone").ToLowerInvariant() : "";
            if (zone.Length > 0) bIsFromAnEligibleCountry = m_kServerConfig.m_kEligibleCountries.Any(zone.Contains);
        });
    }

    private bool OnGetFakeAuth(string? body, string url, int status)
    {
        if (status < 400 && ReadAccount(body) is { } account) Session.GameSession_OnAuth(account);
        else Session.LogOutFromServer(true, false);
        return false;
    }

    private bool OnGetGenerateId(string? body, string url, int status)
    {
        if (status < 400 && body is { Length: > 0 })
        {
            Session.SetAnonymousPlatformUserID(body);
            Server_SendAuth(body, "");
        }
        else if (MayRetry()) SendCommand(AUTH_A);
        else Session.LogOutFromServer(true, false);
        return false;
    }

    private bool OnGetAuth(string? body, string url, int status)
    {
        if (status < 400 && ReadAccount(body) is { } account) OnAuthSuccessful(account);
        else if (MayRetry()) SendAuth(m_kServerConfig.m_strServerURLAlternative.Length > 0 && bIsFromAnEligibleCountry);
        else Session.LogOutFromServer(true, false);
        return false;
    }

    private bool MayRetry()
    {
        if (m_iCurrentRetry >= NUM_LOGIN_RETRIES) return false;
        m_iCurrentRetry++;
        NetworkManager.SharedInstance.ReportServerDownShouldBeSolved();
        return true;
    }

    /// <summary>None if the reply is damaged: nobody can log in with it.</summary>
    private static JsonObject? ReadAccount(string? body) =>
        JsonReading.Parse(body) is JsonObject account && account.Text("uid").Length > 0 && account.Text("token").Length > 0 ? account : null;

    private void OnAuthSuccessful(JsonObject account)
    {
        m_iCurrentRetry = 0;
        m_kServerAuthBConfig = account;
        Session.GameSession_OnAuth(account);
        SetServerTime(m_kServerAuthBConfig.Long("serverTime") / 1000.0);
    }
}
