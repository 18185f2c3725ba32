using Stonewake.Engine.Time;
using static Stonewake.Game.Guilds.ManagerGuilds.eActionType;

namespace Stonewake.Game.Guilds;

/// <summary>Founding, finding, joining and leaving a guild, and who does what in it. What answers false could not be asked, and calls nobody.</summary>
public sealed partial class ManagerGuilds
{
    /// <summary>As many guilds are asked for.</summary>
    private const int NUM_GUILD_SUGGESTIONS = 10, NUM_GUILD_SEARCHES = 10;

    private double mNextSuggestionAvailableAt, mNextSearchAvailableAt, mNextLeaveGuildAvailableAt, mSuggestionReloadEverySeconds = 3600;
    private long mCooldownStartRaidAfterJoinSeconds;
    private readonly Dictionary<string, double> mNextSendRequestBecauseKickByGuildAvailableAt = [];
    private Routine? mFarewell;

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

    /// <summary>Seconds for which a quest that is over is still shown, and can still be collected.</summary>
    public double TimeVisibleAfterExpired { get; private set; } = 172800;
    public double TimeRewardableAfterExpired { get; private set; } = 432000;
    public int MaxGuildChatRooms { get; private set; }

    private static GuildsManager Service => GuildsManager.SharedInstance;

    public bool createOrEditGuild(bool create, GuildsManager.GuildConfig config, Action callbackForOK, Action<eError> callbackForKO)
    {
        if (!IsWithin(config.m_strName, MinGuildName, MaxGuildName) || !IsWithin(config.m_strDescription, MinGuildDescription, MaxGuildDescription)
            || config.m_strChatWelcomeMessage.Length > 0 && !IsWithin(config.m_strChatWelcomeMessage, MinGuildWelcomeMessage, MaxGuildWelcomeMessage)
            || !IsClean(config.m_strName) || !IsClean(config.m_strDescription)
            || !IsClean(config.m_strChatWelcomeMessage) || !HasKnownRules(config.m_kGameGuildData) || !create && mUserGuildId.Length == 0) return false;
        return create
            ? __addActionType(E_GUILD_CREATE, () => Service.Guild_Create(config), callbackForOK, callbackForKO)
            : __addActionType(E_GUILD_EDIT, () => Service.Guild_Edit(mUserGuildId, config), callbackForOK, callbackForKO);
    }

    private static bool HasKnownRules(JsonObject data) => data.Int("minLevel", 1) is >= 1 and var level && level <= AvatarManager.Instance.MaxLevel
        && data.Int("minLeague", AnyLeague) is >= AnyLeague and var league && league < PVPManager.Leagues.Count && EmblemParts.Of(data).AreKnown;

    /// <summary>In the player's own language.</summary>
    public static bool IsClean(string text) => ProfanityFilter.Instance.Check(text, TranslationsManager.Instance.ISO.ToString());

    /// <summary>Pins another text up in the guild's chat; all else stays as it is.</summary>
    public bool editWelcomeMessage(string text, Action callbackForOK, Action<eError> callbackForKO) => Guild is { } guild
        && createOrEditGuild(false,
            new(guild.m_strName, guild.m_strDescription, guild.m_bPublic, guild.m_bVisible, text, (JsonObject)guild.m_kGameGuildData.DeepClone()),
            callbackForOK, callbackForKO);

    public bool getGuildSuggestions(Action? callbackForOK, Action<eError>? callbackForKO) =>
        __addActionType(E_GUILD_SUGGESTION, static () => Service.Guild_GetSuggested(NUM_GUILD_SUGGESTIONS), callbackForOK, callbackForKO);

    public bool searchGuildsByName(string name, Action callbackForOK, Action<eError> callbackForKO)
    {
        // Whatever comes of it, nobody finds those that he looked for before.
        LastSearchedGuildIds = [];
        return IsWithin(name, MinGuildName, MaxGuildName)
            && __addActionType(E_GUILD_SEARCH, () => Service.Guild_SearchByName(name, NUM_GUILD_SEARCHES), callbackForOK, callbackForKO);
    }

    public bool joinToGuild(string guildId, Action callbackForOK, Action<eError> callbackForKO) =>
        __addActionType(E_GUILD_JOIN, () => Service.Guild_Join(mTempGuildId = guildId), callbackForOK, callbackForKO);

    public bool sendRequestToGuild(string guildId, Action callbackForOK, Action<eError> callbackForKO) =>
        __addActionType(E_REQUEST_SEND, () => Service.Request_Send(mTempGuildId = guildId), callbackForOK, callbackForKO);

    public bool cancelRequestToGuild(string guildId, Action? callbackForOK = null, Action<eError>? callbackForKO = null) =>
        __addActionType(E_REQUEST_CANCEL, () => Service.Request_Cancel(mTempGuildId = guildId), callbackForOK, callbackForKO);

    /// <summary>The others read his farewell while the player is still in their rooms.</summary>
    public bool leave(Action callbackForOK, Action<eError> callbackForKO)
    {
        if (mFarewell is { IsDone: false }) return false;
        mFarewell = Run(Farewell());
        return true;

        IEnumerator<Wait?> Farewell()
        {
            TFeedbackChatItem.SendGuildUserLeaves();
            yield return Wait.Seconds(SECONDS_TO_WAIT_CHAT_LEAVE_CREATE_JOIN);
            // What he has just brought would come to a guild that is no longer his.
            GameSessionManager.SharedInstance.FlushAllGamePlayActions();
            __addActionType(E_MEMBER_LEAVE, Service.Member_Leave, callbackForOK, callbackForKO);
        }
    }

    public bool kick(string userId, Action callbackForOK, Action<eError> callbackForKO) =>
        __addActionType(E_MEMBER_KICK, () => Service.Member_Kick(mTempUserId = userId), callbackForOK, callbackForKO);
    public bool acceptRequest(string userId, Action callbackForOK, Action<eError> callbackForKO) =>
        __addActionType(E_REQUEST_ACCEPT, () => Service.Request_Accept(userId), callbackForOK, callbackForKO);
    public bool rejectRequest(string userId, Action callbackForOK, Action<eError> callbackForKO) =>
        __addActionType(E_REQUEST_REJECT, () => Service.Request_Reject(userId), callbackForOK, callbackForKO);
    public bool rejectAllRequests(Action callbackForOK, Action<eError> callbackForKO) =>
        __addActionType(E_REQUEST_REJECT_ALL, Service.Request_RejectAll, callbackForOK, callbackForKO);

    public bool promoteUser(string userId, Action callbackForOK, Action<eError> callbackForKO) => __addActionType(E_PROMOTE,
        done => Flow.addActionGuildPromote(userId, error =>
        {
            if (error is null)
            {
                if (Guild?.m_kMembers.GetValueOrDefault(userId) is { } member && getMemberRole(member) == eUserRoleType.MEMBER)
                    TFeedbackChatItem.SendGuildUserPromotedTo(getMemberName(member), eUserRoleType.ADMIN);
                TFeedbackChatItem.SendMemberChangedPromoted(userId, eUserRoleType.ADMIN);
            }
            done(error);
        }), callbackForOK, callbackForKO);

    public bool demoteUser(string userId, Action callbackForOK, Action<eError> callbackForKO) => __addActionType(E_DEMOTE,
        done => Flow.addActionGuildDemote(userId, error =>
        {
            if (error is null) TFeedbackChatItem.SendMemberChangedDemoted(userId, eUserRoleType.MEMBER);
            done(error);
        }), callbackForOK, callbackForKO);

    /// <summary>The player himself is a member like all others then.</summary>
    public bool switchLeader(string userId, Action callbackForOK, Action<eError> callbackForKO) => __addActionType(E_SWITCH_LEADER,
        done => Flow.addActionGuildSwitchLeader(userId, error =>
        {
            if (error is null)
            {
                if (Guild?.m_kMembers.GetValueOrDefault(userId) is { } member)
                    TFeedbackChatItem.SendGuildUserPromotedTo(getMemberName(member), eUserRoleType.LEADER);
                TFeedbackChatItem.SendMemberChangedPromoted(userId, eUserRoleType.LEADER);
                TFeedbackChatItem.SendMemberChangedDemoted(OwnId, eUserRoleType.MEMBER);
            }
            done(error);
        }), callbackForOK, callbackForKO);

    public void removeSuggestedGuild(string guildId) => LastSuggestedGuildIds.Remove(guildId);

    /// <summary>The townsfolk's guilds have a name and a motto in each language.</summary>
    public void OnLanguageChanged()
    {
        if (UserGuildId.Length > 0) __getGuildDetails();
        else if (NextSuggestionAvailableAt <= 0) LastSuggestedGuildIds = [];
    }

    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();

    private static bool IsWithin(string text, int shortest, int longest) => longest > 0 && text.Length >= shortest && text.Length <= longest;

    private void __getGuildSuggestions() => getGuildSuggestions(null, null);
    private void __getSettings() => __addActionType(E_SETTINGS, Service.Guild_Settings);

    /// <summary>With the login, before anything else of the guild is known, and when a time is over that the server has set.</summary>
    public void askForConfig(Action? callbackWhenDone = null) => Flow.addActionGuildConfig(configs =>
    {
        configure(configs);
        callbackWhenDone?.Invoke();
    });

    private void __getConfig() => __addActionType(E_CONFIGS, done => askForConfig(() => done(null)));

    /// <summary>What it doesn't name stays as it was.</summary>
    private void configure(JsonObject configs)
    {
        if (configs.Has("suggestionRemainingSeconds")) mNextSuggestionAvailableAt = In("suggestionRemainingSeconds");
        if (configs.Has("searchRemainingSeconds")) mNextSearchAvailableAt = In("searchRemainingSeconds");
        if (configs.Has("leaveRemainingSeconds")) mNextLeaveGuildAvailableAt = In("leaveRemainingSeconds");
        if (configs.Has("numRecentKicks")) NumKicks = configs.Int("numRecentKicks");
        if (NumKicks > 0) OldestKick = configs.Long("oldestKick", OldestKick);
        TimeVisibleAfterExpired = configs.Number("timeVisibleAfterExpiredSeconds", TimeVisibleAfterExpired);
        TimeRewardableAfterExpired = configs.Number("timeRewardableAfterExpiredSeconds", TimeRewardableAfterExpired);
        mSuggestionReloadEverySeconds = configs.Number("suggestionReloadEverySeconds", mSuggestionReloadEverySeconds);
        mCooldownStartRaidAfterJoinSeconds = configs.Long("cooldownStartRaidAfterJoinSeconds", mCooldownStartRaidAfterJoinSeconds);
        MaxGuildChatRooms = configs.Int("maxGuildChatRooms", MaxGuildChatRooms);
        RaidsManager.Instance.configure(configs);
        if (!configs.Has("sendRequestByKickRemainingSeconds")) return;
        mNextSendRequestBecauseKickByGuildAvailableAt.Clear();
        foreach (var guild in configs.Items("sendRequestByKickRemainingSeconds") ?? [])
            mNextSendRequestBecauseKickByGuildAvailableAt[guild.Text("guildId")] = TimeUtils.NowUTCDouble + guild.Long("timeLeft");

        double In(string key) => TimeUtils.NowUTCDouble + configs.Long(key);
    }

    private void __getGuildDetails() => __addActionType(E_GUILD_DETAILS, Service.Guild_GetDetails);
    private void __getGuildDetailsAndInitialize() => __addActionType(E_GUILD_DETAILS_AND_INITIALIZE, Service.Guild_GetDetails);
    private void __getMemberDetails() => __addActionType(E_MEMBER_DETAILS, Service.Member_GetDetails);
    private void __getGuildRequests() => __addActionType(E_REQUEST_INCOMING, Service.Request_Incoming);
    private void __getUserRequests() => __addActionType(E_REQUEST_OUTGOING, Service.Request_Outgoing);
}
