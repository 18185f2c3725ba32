namespace Stonewake.Game.Net;

/// <summary>The session with the game server: it logs in, sends the player's actions in batches, and hands out one result for each.
/// Uid, token and session id live in memory only.</summary>
public sealed partial class GameSessionManager : Component
{
    internal const string GAME_END_POINT = "/game";
    private const string CMD_LOGIN = "login";
    private const string CMD_ACTIONSLIST = "actionList";
    private const string NoUserId = "00000000000000";

    /// <summary>Milliseconds without a new action before a batch leaves.</summary>
    private const int STACK_ACTIONS_MIN_TIME = 2000;

    /// <summary>Milliseconds after a batch's first action during which new ones still postpone it.</summary>
    private const int STACK_ACTIONS_MAX_TIME = 7000;

    /// <summary>How long the last actions may take to reach the server when the session or the program ends.</summary>
    private const double SecondsToSayGoodbye = 3;

    private sealed record ActionsStack(string Action, JsonObject Arguments);

    private readonly List<ActionsStack> m_kGamePlayActionsStack = [];
    private GameSessionListener? m_kGameSessionListener;
    private string? m_strUID;
    private string m_strUserToken = "";
    private int m_iSessionId;
    private int m_iActionId = 1;
    private bool m_bIsLogged;
    private bool m_bForceSendAllNow;
    private int m_iCacheUpdatesMinTimer;
    private int m_iCacheUpdatesMaxTimer;
    private long m_iCurrentTimeMillisOnLogin;
    private bool readsReply;

    public static GameSessionManager SharedInstance => GameContext.SharedInstance.AddMainComponent<GameSessionManager>();

    private static NetworkManager Network => NetworkManager.SharedInstance;
    private static ServerManager Server => ServerManager.SharedInstance;

    /// <summary>Reads the stored keys and registers the endpoints. Runs again when a linked device brings another account.</summary>
    public void Initialise()
    {
        LoadKeys();
        Network.RegistryErrorCodeCallBack([400, 403, 404, 412, 423, 424, 426, 440, 498, 500, 503], OnErrorCodeResponse);
        var scrambled = Server.GetServerConfig().m_eBuildEnvironment > ZephraConstants.eBuildEnvironments.BUILD_DEV;
        Network.RegistryEndPoint(GAME_END_POINT, GameEncryption(scrambled), [200, 403, 423], OnGameResponse);
        Network.RegistryCmdToEndPoint(GAME_END_POINT, CMD_ACTIONSLIST, OnGamePlayActionsResponse);
        Network.RegistryCmdToEndPoint(GAME_END_POINT, CMD_LOGIN, OnLoginActionResponse);
        RegisterMerging();
    }

    public void SetListener(GameSessionListener? listener) => m_kGameSessionListener = listener;
    public GameSessionListener? GetListener() => m_kGameSessionListener;

    public bool IsLogged() => m_bIsLogged;
    public string GetUID() => m_strUID ?? NoUserId;
    public string GetUserToken() => m_strUserToken;
    public int GetSessionID() => m_iSessionId;
    public void SetSessionID(int sessionId) => m_iSessionId = sessionId;
    public long GetCurrentTimeMillisOnLogin() => m_iCurrentTimeMillisOnLogin;

    /// <summary>An empty id logs in with the account of this device, or with a new one.</summary>
    public void LogInToServer(string fakePlatformUserID)
    {
        if (fakePlatformUserID.Length > 0)
        {
            m_strAnonymousPlatformUserID = fakePlatformUserID;
            Server.RequestFakeAuth(fakePlatformUserID);
            return;
        }
        Server.SetNetworkPlatform(AnonymousPlatform);
        if (m_strAnonymousPlatformUserID.Length == 0) Server.RequestAuth();
        else Server.Server_SendAuth(m_strAnonymousPlatformUserID, "");
    }

    /// <summary>The reply of any authentication.</summary>
    public void GameSession_OnAuth(JsonObject? response)
    {
        if (response is null) return;
        m_strUID = response.Text("uid");
        m_strUserToken = response.Text("token");
        if (m_bIsLogged) LogOutFromServer(false, false);
        ClearGameActionsStack();
        if (response.Members("config") is { } settings && settings.Has("gameplayActionsEncrypted"))
            Network.RegistryEndPoint(GAME_END_POINT, GameEncryption(settings.Flag("gameplayActionsEncrypted")), [200, 403, 423, 440], OnGameResponse);
        if (response.Has("chinaWarning")) m_kGameSessionListener?.onChinaPopupNeeded();
        else ChinaPopupAccepted();
    }

    /// <summary>Goes on with a login that waited for the player's consent.</summary>
    public void ChinaPopupAccepted() => Server.Server_SendLogin(GAME_END_POINT, GetUID(), m_strUserToken);

    public void GameSession_OnLogInToServer(int sessionId, string userToken)
    {
        m_strUserToken = userToken;
        m_iSessionId = sessionId;
        m_iCurrentTimeMillisOnLogin = Server.GetCurrentTimeMillis();
        m_bIsLogged = true;
        m_kGameSessionListener?.onLogInToServer();
    }

    /// <summary>Ends the session. Actions that still wait are sent first, unless the server itself has ended it.</summary>
    public void LogOutFromServer(bool loginWasFailed, bool resetUserId)
    {
        if (m_bIsLogged && !readsReply) SayGoodbye();
        if (resetUserId) m_strUID = null;
        m_bIsLogged = false;
        ClearGameActionsStack();
        if (loginWasFailed) m_kGameSessionListener?.onLogInFailed();
        else m_kGameSessionListener?.onLogOutFromServer();
        Network.ResetNetPackages();
        Server.ResetSession();
        m_iActionId = 1;
    }

    /// <summary>Puts an action on the stack that the next batch takes to the server. Without a session it is dropped.</summary>
    public void SendGamePlayActionInJSON(string actionName, JsonObject? actionData, bool sendNow, bool isDebugAction)
    {
        if (isDebugAction || !m_bIsLogged) return;
        if (m_kGamePlayActionsStack.Count == 0 && m_iCacheUpdatesMinTimer == 0)
        {
            m_iCacheUpdatesMinTimer = STACK_ACTIONS_MIN_TIME;
            m_iCacheUpdatesMaxTimer = STACK_ACTIONS_MAX_TIME;
        }
        else if (m_iCacheUpdatesMaxTimer > 0) m_iCacheUpdatesMinTimer = Math.Max(m_iCacheUpdatesMinTimer, STACK_ACTIONS_MIN_TIME);
        m_kGamePlayActionsStack.Add(new(actionName, actionData ?? []));
        m_bForceSendAllNow |= sendNow;
    }

    public void SendGamePlayAction(string actionName, IReadOnlyDictionary<string, string>? actionData, bool sendNow, bool isDebugAction) =>
        SendGamePlayActionInJSON(actionName, new JsonObject((actionData ?? new Dictionary<string, string>()).Select(entry => KeyValuePair.Create<string, JsonNode?>(entry.Key, entry.Value))), sendNow, isDebugAction);

    /// <summary>Sends the stack as one batch.</summary>
    public void FlushGamePlayActionsNow()
    {
        if (m_kGamePlayActionsStack.Count == 0) return;
        var body = GenerateActionList();
        var traced = Server.GetServerConfig().m_bUseMessagingTracking ? (JsonObject)body.DeepClone() : null;
        m_iActionId += m_kGamePlayActionsStack.Count;
        m_kGamePlayActionsStack.Clear();
        Server.FlushActionsNow(GAME_END_POINT, CMD_ACTIONSLIST, body, traced);
        m_iCacheUpdatesMinTimer = 0;
    }

    /// <summary>Sends the stack and all queued commands in this frame.</summary>
    public void FlushAllGamePlayActions()
    {
        if (m_kGamePlayActionsStack.Count == 0 || !m_bIsLogged) return;
        FlushGamePlayActionsNow();
        Server.CommandsLogicUpdate(true);
    }

    public void ClearGameActionsStack()
    {
        m_bForceSendAllNow = false;
        m_kGamePlayActionsStack.Clear();
    }

    protected override void OnCreated() => Initialise();

    protected override void OnFrame() => GamePlayActionsLogicUpdate((int)(World.Current.Clock.RealDelta * 1000));

    protected override void OnPaused(bool paused)
    {
        if (!paused) return;
        SocialPlatformManager.SharedInstance.HasBeenAsked |= CheckIfSocialPlatformAuthenticated();
        FlushAllGamePlayActions();
    }

    protected override void OnQuit()
    {
        if (m_bIsLogged) SayGoodbye();
    }

    private void GamePlayActionsLogicUpdate(int milliseconds)
    {
        m_iCacheUpdatesMaxTimer = Math.Max(0, m_iCacheUpdatesMaxTimer - milliseconds);
        if (m_iCacheUpdatesMinTimer > 0 && (m_iCacheUpdatesMinTimer = Math.Max(0, m_iCacheUpdatesMinTimer - milliseconds)) == 0) m_bForceSendAllNow = true;
        if (!m_bForceSendAllNow) return;
        m_bForceSendAllNow = false;
        FlushGamePlayActionsNow();
    }

    private JsonObject GenerateActionList()
    {
        var actions = new JsonArray();
        foreach (var (action, arguments) in m_kGamePlayActionsStack)
            actions.Add((JsonNode)new JsonObject { ["aid"] = m_iActionId + actions.Count, ["action"] = action, ["args"] = arguments });
        return new() { ["sid"] = m_iSessionId, ["args"] = actions };
    }

    private void SayGoodbye()
    {
        FlushAllGamePlayActions();
        if (!Network.IsServerDownReportingNeeded()) Network.Settle(SecondsToSayGoodbye);
    }

    private static NetworkManager.EPacketEncryption GameEncryption(bool scrambled) =>
        scrambled ? NetworkManager.EPacketEncryption.E_ENCRYPTION_SIMPLE : NetworkManager.EPacketEncryption.E_ENCRYPTION_NONE;
}
