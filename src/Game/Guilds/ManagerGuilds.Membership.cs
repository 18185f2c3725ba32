using static Stonewake.Game.Guilds.ManagerGuilds.eActionType;

namespace Stonewake.Game.Guilds;

/// <summary>Founding, finding, joining and leaving a guild, and who does what in it. What answers false could not be asked, and calls nobody.</summary>
public sealed partial class ManagerGuilds
{
    /// <summary>As many guilds are asked for.</summary>
    private const int NUM_GUILD_SUGGESTIONS = 10, NUM_GUILD_SEARCHES = 10;

    private double mNextSuggestionAvailableAt, mNextLeaveGuildAvailableAt;
    private long mCooldownStartRaidAfterJoinSeconds;
    private readonly Dictionary<string, double> mNextSendRequestBecauseKickByGuildAvailableAt = [];

    public List<string> LastSuggestedGuildIds { get; private set; } = [];
    public List<string> LastSearchedGuildIds { get; private set; } = [];

    /// <summary>Who stands at the door of the player's guild.</summary>
    public List<IncomingRequestData> GuildRequests { get; private set; } = [];

    /// <summary>Guilds that the player has asked, by their ids.</summary>
    public OrderedDictionary<string, OutgoingRequestData> UserRequests { get; } = [];

    /// <summary>Limits that the service sets. Empty until it has told them.</summary>
    public JsonObject Settings { get; private set; } = [];

    public int NumKicks { get; private set; }

    /// <summary>Milliseconds since 1970.</summary>
    public long OldestKick { get; private set; }
    public bool CanKick => NumKicks < MaxKicks;

    /// <summary>Seconds for which a quest that is over can still be collected.</summary>
    public double TimeRewardableAfterExpired { get; private set; } = 432000;

    private static GuildsManager Service => GuildsManager.SharedInstance;

    public bool createOrEditGuild(bool create, GuildsManager.GuildConfig config, Action callbackForOK, Action<eError> callbackForKO)
    {
        if (!IsWithin(config.m_strName, MinGuildName, MaxGuildName) || !IsWithin(config.m_strDescription, MinGuildDescription, MaxGuildDescription)
            || config.m_strChatWelcomeMessage.Length > 0 && !IsWithin(config.m_strChatWelcomeMessage, MinGuildWelcomeMessage, MaxGuildWelcomeMessage)
            || !IsClean(config.m_strName) || !IsClean(config.m_strDescription)
            || !IsClean(config.m_strChatWelcomeMessage) || !create && mUserGuildId.Length == 0) return false;
        return create
            ? __addActionType(E_GUILD_CREATE, done => Service.Guild_Create(config, answer =>
            {
                if (answer.IsGood) MissionsManager.Instance.incJoinGuild();
                done(answer.Error);
            }), Recorded, callbackForKO)
            : __addActionType(E_GUILD_EDIT, done => Service.Guild_Edit(mUserGuildId, config, answer => done(answer.Error)), Recorded, callbackForKO);

        void Recorded()
        {
            TrackingStatesManager.Instance.TrackGuildCreateEdit(create);
            callbackForOK();
        }
    }

    /// <summary>Everybody may read it.</summary>
    public static bool IsClean(string text) => Chat.ProfanityFilter.Instance.Check(text);

    /// <summary>Pins another text up in the guild's chat; all else stays as it is.</summary>
    public bool editWelcomeMessage(string text, Action callbackForOK, Action<eError> callbackForKO) => Guild is { } guild
        && createOrEditGuild(false,
            new(guild.m_strName, guild.m_strDescription, guild.m_bPublic, guild.m_bVisible, text, (JsonObject)guild.m_kGameGuildData.DeepClone()),
            callbackForOK, callbackForKO);

    public bool getGuildSuggestions(Action callbackForOK, Action<eError> callbackForKO) => Suggest(callbackForOK, callbackForKO);

    public bool searchGuildsByName(string name, Action callbackForOK, Action<eError> callbackForKO) => __addActionType(E_GUILD_SEARCH,
        done => Service.Guild_SearchByName(name, NUM_GUILD_SEARCHES, answer =>
        {
            LastSearchedGuildIds = answer.Ids;
            done(answer.Error);
        }), callbackForOK, callbackForKO);

    public bool joinToGuild(string guildId, Action callbackForOK, Action<eError> callbackForKO) => __addActionType(E_GUILD_JOIN,
        done => Service.Guild_Join(guildId, answer =>
        {
            if (answer.IsGood)
            {
                TrackingStatesManager.Instance.TrackGuildRecruit(TrackingStatesManager.eGuildAction.Join);
                MissionsManager.Instance.incJoinGuild();
            }
            Refused(guildId, answer);
            done(answer.Error);
        }), callbackForOK, callbackForKO);

    public bool sendRequestToGuild(string guildId, Action callbackForOK, Action<eError> callbackForKO) => __addActionType(E_REQUEST_SEND,
        done => Service.Request_Send(guildId, answer =>
        {
            if (answer.IsGood) TrackingStatesManager.Instance.TrackGuildRecruit(TrackingStatesManager.eGuildAction.Request_Join, guildId);
            Refused(guildId, answer);
            done(answer.Error);
        }), callbackForOK, callbackForKO);

    public bool cancelRequestToGuild(string guildId, Action? callbackForOK = null, Action<eError>? callbackForKO = null) => __addActionType(E_REQUEST_CANCEL,
        done => Service.Request_Cancel(guildId, answer =>
        {
            if (answer.IsGood) TrackingStatesManager.Instance.TrackGuildRecruit(TrackingStatesManager.eGuildAction.Request_Cancel, guildId);
            done(answer.Error);
        }), callbackForOK, callbackForKO);

    public bool leave(Action callbackForOK, Action<eError> callbackForKO) => __addActionType(E_MEMBER_LEAVE, done => Service.Member_Leave(answer =>
    {
        if (answer.IsGood)
        {
            TrackingStatesManager.Instance.TrackGuildRecruit(TrackingStatesManager.eGuildAction.Leave_Guild);
            if (Guild is { m_iMemberCount: <= 1 }) TrackingStatesManager.Instance.TrackGuildDelete(PersistenceManager.Instance.trackingGuildId);
            removeSuggestedGuild(mUserGuildId);
            __setGuild("");
            // The server sends a letter with what the player had left in the guild.
            InboxManager.Instance.Timer.needCallInbox();
        }
        done(answer.Error);
    }), callbackForOK, callbackForKO);

    public bool kick(string userId, Action callbackForOK, Action<eError> callbackForKO) =>
        Decide(E_MEMBER_KICK, TrackingStatesManager.eGuildAction.Fire_Member, done => Service.Member_Kick(userId, done), callbackForOK, callbackForKO);
    public bool acceptRequest(string userId, Action callbackForOK, Action<eError> callbackForKO) =>
        Decide(E_REQUEST_ACCEPT, TrackingStatesManager.eGuildAction.Request_Accept, done => Service.Request_Accept(userId, done), callbackForOK, callbackForKO);
    public bool rejectRequest(string userId, Action callbackForOK, Action<eError> callbackForKO) =>
        Decide(E_REQUEST_REJECT, TrackingStatesManager.eGuildAction.Request_Reject, done => Service.Request_Reject(userId, done), callbackForOK, callbackForKO);
    public bool rejectAllRequests(Action callbackForOK, Action<eError> callbackForKO) =>
        Decide(E_REQUEST_REJECT_ALL, TrackingStatesManager.eGuildAction.Request_Reject_All, Service.Request_RejectAll, callbackForOK, callbackForKO);

    public bool promoteUser(string userId, Action callbackForOK, Action<eError> callbackForKO) =>
        __addActionType(E_PROMOTE, done => Flow.addActionGuildPromote(userId, done), callbackForOK, callbackForKO);

    public bool demoteUser(string userId, Action callbackForOK, Action<eError> callbackForKO) =>
        __addActionType(E_DEMOTE, done => Flow.addActionGuildDemote(userId, done), callbackForOK, callbackForKO);

    /// <summary>The player himself becomes an officer.</summary>
    public bool switchLeader(string userId, Action callbackForOK, Action<eError> callbackForKO) =>
        __addActionType(E_SWITCH_LEADER, done => Flow.addActionGuildSwitchLeader(userId, done), callbackForOK, callbackForKO);

    public void removeSuggestedGuild(string guildId) => LastSuggestedGuildIds.Remove(guildId);

    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();

    private static bool IsWithin(string text, int shortest, int longest) => longest > 0 && text.Length >= shortest && text.Length <= longest;

    private bool Decide(eActionType type, TrackingStatesManager.eGuildAction tracked, Action<Action<GuildsManager.Answer>> ask,
        Action callbackForOK, Action<eError> callbackForKO) => __addActionType(type, done => ask(answer =>
    {
        if (answer.IsGood) TrackingStatesManager.Instance.TrackGuildRecruit(tracked);
        done(answer.Error);
    }), callbackForOK, callbackForKO);

    /// <summary>A guild that sent the player away may not be asked again at once.</summary>
    private void Refused(string guildId, GuildsManager.Answer answer)
    {
        if (answer.Error is eError.E_USER_NOT_ACCEPTED) mNextSendRequestBecauseKickByGuildAvailableAt[guildId] = TimeUtils.NowUTCDouble + answer.TimeLeft;
    }

    private bool Suggest(Action? callbackForOK, Action<eError>? callbackForKO) => __addActionType(E_GUILD_SUGGESTION,
        done => Service.Guild_GetSuggested(NUM_GUILD_SUGGESTIONS, answer =>
        {
            LastSuggestedGuildIds = answer.Ids;
            mNextSuggestionAvailableAt = answer.TimeLeft < 0 ? 0 : TimeUtils.NowUTCDouble + answer.TimeLeft;
            done(answer.Error);
        }), callbackForOK, callbackForKO);

    private void __getGuildSuggestions() => Suggest(null, null);

    private void __getSettings() => __addActionType(E_SETTINGS, done => Service.Guild_Settings(answer =>
    {
        if (answer.Reply is JsonObject settings) Settings = settings;
        done(answer.Error);
    }));

    /// <summary>With the login, before anything else of the guild is known.</summary>
    public void askForConfig() => Flow.addActionGuildConfig(configure);

    private void __getConfig() => __addActionType(E_CONFIGS, done => Flow.addActionGuildConfig(configs =>
    {
        configure(configs);
        done(null);
    }));

    private void configure(JsonObject configs)
    {
        (NumKicks, OldestKick) = (configs.Int("numRecentKicks"), configs.Long("oldestKick"));
        TimeRewardableAfterExpired = configs.Number("timeRewardableAfterExpiredSeconds", TimeRewardableAfterExpired);
        mCooldownStartRaidAfterJoinSeconds = configs.Long("cooldownStartRaidAfterJoinSeconds");
        RaidsManager.Instance.configure(configs);
        mNextLeaveGuildAvailableAt = TimeUtils.NowUTCDouble + configs.Long("leaveRemainingSeconds");
        foreach (var guild in configs.Items("sendRequestByKickRemainingSeconds") ?? [])
            mNextSendRequestBecauseKickByGuildAvailableAt[guild.Text("guildId")] = TimeUtils.NowUTCDouble + guild.Long("timeLeft");
    }

    private void __getGuildDetails() => Details(E_GUILD_DETAILS);
    private void __getGuildDetailsAndInitialize() => Details(E_GUILD_DETAILS_AND_INITIALIZE);

    private void Details(eActionType type) => __addActionType(type, done => Service.Guild_GetDetails(answer =>
    {
        if (answer.IsGood) __setGuild(answer.Reply.Text("id"));
        done(answer.Error);
    }));

    private void __getMemberDetails() => __addActionType(E_MEMBER_DETAILS, done => Service.Member_GetDetails(answer => done(answer.Error)));

    private void __getGuildRequests() => __addActionType(E_REQUEST_INCOMING, done => Service.Request_Incoming(answer =>
    {
        GuildRequests = [.. (answer.Reply.Items("users") ?? []).Select(IncomingRequestData.Read)];
        done(answer.Error);
    }));

    private void __getUserRequests() => __addActionType(E_REQUEST_OUTGOING, done => Service.Request_Outgoing(answer =>
    {
        var waited = hasRequests(eRequestStatus.PENDING);
        if (answer.IsGood)
        {
            UserRequests.Clear();
            foreach (var request in answer.Reply.Items("reqStatuses") ?? [])
                if (Enum.TryParse<eRequestStatus>(request.Text("status"), out var status))
                    UserRequests.TryAdd(request.Text("guildId"), new(request.Text("guildId"), status));
        }
        done(answer.Error);
        // The last request that the player waited for has been answered.
        if (!waited || hasRequests(eRequestStatus.PENDING)) return;
        if (hasRequests(eRequestStatus.ACCEPTED)) MissionsManager.Instance.incJoinGuild();
        __getConfig();
        __getGuildDetailsAndInitialize();
        __addActionType(E_NONE, over =>
        {
            over(null);
            handleGuildChangeState();
        });
    }));
}
