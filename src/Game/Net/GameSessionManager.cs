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
    private readonly UnconfirmedActions unconfirmed = new();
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

    /// <summary>The server has ended the session, and the player has not seen the message yet.</summary>
    private bool hasExpired;

    public static GameSessionManager SharedInstance => GameContext.SharedInstance.AddMainComponent<GameSessionManager>();

    private static NetworkManager Network => NetworkManager.SharedInstance;
    private static ServerManager Server => ServerManager.SharedInstance;

    /// <summary>Reads the stored keys and registers the endpoints. Runs again when a linked device brings another account.</summary>
    public void Initialise()
    {
        LoadKeys();
        unconfirmed.Load();
        Network.RegistryErrorCodeCallBack([.. NetworkManager.Refusals, 424, 426, 440], OnErrorCodeResponse);
        var scrambled = Server.GetServerConfig().m_eBuildEnvironment > ZephraConstants.eBuildEnvironments.BUILD_DEV;
        Network.RegistryEndPoint(GAME_END_POINT, GameEncryption(scrambled), [200, 403, 423], OnGameResponse);
        Network.RegistryCmdToEndPoint(GAME_END_POINT, CMD_ACTIONSLIST, OnGamePlayActionsResponse);
        Network.RegistryCmdToEndPoint(GAME_END_POINT, CMD_LOGIN, OnLoginActionResponse);
        RegisterMerging();
    }

    public void SetListener(GameSessionListener? listener) => m_kGameSessionListener = listener;
    public GameSessionListener? GetListener() => m_kGameSessionListener;
    public void WarnAboutIOSMemory() => m_kGameSessionListener?.onReceivediOSMemoryWarning();

    public bool IsLogged() => m_bIsLogged;
    public string GetUID() => m_strUID ?? NoUserId;
    public string GetUserToken() => m_strUserToken;
    public int GetSessionID() => m_iSessionId;

    /// <summary>Grows with everything that the server is told.</summary>
    public int CountActions { get; private set; }
    public void SetSessionID(int sessionId) => m_iSessionId = sessionId;
    public long GetCurrentTimeMillisOnLogin() => m_iCurrentTimeMillisOnLogin;

    /// <summary>An empty id logs in with the account of this device; a new device gets the test account that came with the game, or one of its own.</summary>
    public void LogInToServer(string fakePlatformUserID)
    {
        // Packets of the old session would stand before the login.
        if (m_bIsLogged) EndSession();
        if (fakePlatformUserID.Length == 0 && m_strAnonymousPlatformUserID.Length == 0)
            fakePlatformUserID = StonewakeCustomSettings.GetStonewakeCustomSettings()?.m_AnonymousAccount ?? "";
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
        if (m_bIsLogged)
        {
            // With this answer the server has ended it.
            hasExpired = true;
            EndSession();
        }
        m_strUID = response.Text("uid");
        m_strUserToken = response.Text("token");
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
        KeepStack();
        (m_iSessionId, m_iActionId, hasExpired) = (sessionId, 1, false);
        unconfirmed.Resend(GetUID(), body => Server.FlushActionsNow(GAME_END_POINT, CMD_ACTIONSLIST, body, null));
        m_iCurrentTimeMillisOnLogin = Server.GetCurrentTimeMillis();
        m_bIsLogged = true;
        m_kGameSessionListener?.onLogInToServer();
    }

    public void LogOutFromServer(bool loginWasFailed, bool resetUserId)
    {
        EndSession();
        if (resetUserId) (m_strUID, m_iSessionId) = (null, 0);
        if (loginWasFailed) m_kGameSessionListener?.onLogInFailed();
        else m_kGameSessionListener?.onLogOutFromServer();
    }

    /// <summary>Puts an action on the stack that the next batch takes to the server. What is done between two sessions counts for the first
    /// of them; before the first login it is dropped.</summary>
    public void SendGamePlayActionInJSON(string actionName, JsonObject? actionData, bool sendNow, bool isDebugAction)
    {
        if (isDebugAction || m_iSessionId == 0) return;
        if (m_kGamePlayActionsStack.Count == 0 && m_iCacheUpdatesMinTimer == 0)
        {
            m_iCacheUpdatesMinTimer = STACK_ACTIONS_MIN_TIME;
            m_iCacheUpdatesMaxTimer = STACK_ACTIONS_MAX_TIME;
        }
        else if (m_iCacheUpdatesMaxTimer > 0) m_iCacheUpdatesMinTimer = Math.Max(m_iCacheUpdatesMinTimer, STACK_ACTIONS_MIN_TIME);
        m_kGamePlayActionsStack.Add(new(actionName, actionData ?? []));
        CountActions++;
        m_bForceSendAllNow |= sendNow;
    }

    public void SendGamePlayAction(string actionName, IReadOnlyDictionary<string, string>? actionData, bool sendNow, bool isDebugAction) =>
        SendGamePlayActionInJSON(actionName,
            new JsonObject((actionData ?? new Dictionary<string, string>()).Select(entry => KeyValuePair.Create<string, JsonNode?>(entry.Key, entry.Value))),
            sendNow, isDebugAction);

    /// <summary>Sends the stack as one batch.</summary>
    public void FlushGamePlayActionsNow()
    {
        if (m_kGamePlayActionsStack.Count == 0) return;
        m_iCacheUpdatesMinTimer = 0;
        if (!m_bIsLogged || hasExpired)
        {
            KeepStack();
            unconfirmed.Save();
            return;
        }
        var body = GenerateActionList();
        var traced = Server.GetServerConfig().m_bUseMessagingTracking ? (JsonObject)body.DeepClone() : null;
        unconfirmed.Add(GetUID(), body, Server.FlushActionsNow(GAME_END_POINT, CMD_ACTIONSLIST, body, traced));
        if (Network.IsServerDownReportingNeeded()) unconfirmed.Save();
    }

    /// <summary>Writes down what the server has not confirmed, for the case that the program ends.</summary>
    public void KeepUnconfirmed()
    {
        FlushGamePlayActionsNow();
        unconfirmed.Save();
    }

    /// <summary>From when on the player would lose what he has done if the program ended now: neither server nor disk could keep it.</summary>
    public DateTime? AtRiskSince => unconfirmed.AtRiskSince;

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
        SocialPlatformManager.SharedInstance.HasBeenAsked |=
            SocialPlatformManager.IsGameService(Server.GetSocialPlatform()) && CheckIfSocialPlatformAuthenticated();
        FlushAllGamePlayActions();
    }

    protected override void OnQuit()
    {
        if (m_bIsLogged && !hasExpired)
        {
            // The server may be back without anybody having noticed.
            Network.ReportServerDownShouldBeSolved();
            // What the beast has suffered since the last report counts as well.
            if (Scene.Current is { IsRaidsBattle: true, Mode.Told: null })
                ManagerGameFlow.getThis().addActionRaidBattleSync(endBattle: false, sendNow: true, null, null);
            SayGoodbye();
        }
        KeepStack();
        unconfirmed.Save();
    }

    private void GamePlayActionsLogicUpdate(int milliseconds)
    {
        m_iCacheUpdatesMaxTimer = Math.Max(0, m_iCacheUpdatesMaxTimer - milliseconds);
        if (m_iCacheUpdatesMinTimer > 0 && (m_iCacheUpdatesMinTimer = Math.Max(0, m_iCacheUpdatesMinTimer - milliseconds)) == 0) m_bForceSendAllNow = true;
        if (!m_bForceSendAllNow) return;
        m_bForceSendAllNow = false;
        FlushGamePlayActionsNow();
    }

    /// <summary>Takes all actions from the stack.</summary>
    private JsonObject GenerateActionList()
    {
        var actions = new JsonArray();
        foreach (var (action, arguments) in m_kGamePlayActionsStack)
            actions.Add((JsonNode)new JsonObject { ["aid"] = m_iActionId++, ["action"] = action, ["args"] = arguments });
        m_kGamePlayActionsStack.Clear();
        return new() { ["sid"] = m_iSessionId, ["args"] = actions };
    }

    private void SayGoodbye()
    {
        FlushAllGamePlayActions();
        Network.Settle(SecondsToSayGoodbye);
    }

    /// <summary>Actions that still wait are sent first, unless the server itself has ended the session.</summary>
    private void EndSession()
    {
        if (m_bIsLogged && !readsReply && !hasExpired && !Network.IsServerDownReportingNeeded()) SayGoodbye();
        KeepStack();
        m_bIsLogged = m_bForceSendAllNow = false;
        unconfirmed.Save();
        Network.ResetNetPackages();
        Server.ResetSession();
    }

    /// <summary>What has not been sent yet goes with the next session.</summary>
    private void KeepStack()
    {
        if (m_kGamePlayActionsStack.Count > 0) unconfirmed.Add(GetUID(), GenerateActionList());
    }

    private static NetworkManager.EPacketEncryption GameEncryption(bool scrambled) =>
        scrambled ? NetworkManager.EPacketEncryption.E_ENCRYPTION_SIMPLE : NetworkManager.EPacketEncryption.E_ENCRYPTION_NONE;
}
