using Stonewake.Engine.Time;
using static Stonewake.Game.Guilds.ManagerGuilds.eActionType;
using static Stonewake.Game.Tracking.TrackingStatesManager.eGuildAction;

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
            ? __addActionType(E_GUILD_CREATE, done => Service.Guild_Create(config, answer =>
            {
                if (answer.IsGood) MissionsManager.Instance.incJoinGuild();
                done(answer.Error);
            }), callbackForOK, callbackForKO, Tell)
            : __addActionType(E_GUILD_EDIT, done => Service.Guild_Edit(mUserGuildId, config, answer => done(answer.Error)), callbackForOK, callbackForKO, Tell);

        void Tell()
        {
            TrackingStatesManager.Instance.TrackGuildCreateEdit(create);
            if (create) TFeedbackChatItem.SendGuildCreated(SECONDS_TO_WAIT_CHAT_LEAVE_CREATE_JOIN);
            else TFeedbackChatItem.SendGuildUpdated();
        }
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

    public bool getGuildSuggestions(Action callbackForOK, Action<eError> callbackForKO) => Suggest(callbackForOK, callbackForKO);

    public bool searchGuildsByName(string name, Action callbackForOK, Action<eError> callbackForKO) => IsWithin(name, MinGuildName, MaxGuildName)
        && __addActionType(E_GUILD_SEARCH,
        done => Service.Guild_SearchByName(name, NUM_GUILD_SEARCHES, answer =>
        {
            LastSearchedGuildIds = answer.Ids;
            if (answer.IsGood) mNextSearchAvailableAt = answer.TimeLeft < 0 ? 0 : TimeUtils.NowUTCDouble + answer.TimeLeft;
            done(answer.Error);
        }), callbackForOK, callbackForKO);

    public bool joinToGuild(string guildId, Action callbackForOK, Action<eError> callbackForKO) => __addActionType(E_GUILD_JOIN,
        done => Service.Guild_Join(guildId, answer =>
        {
            if (answer.IsGood) MissionsManager.Instance.incJoinGuild();
            Refused(guildId, answer);
            done(answer.Error);
        }), callbackForOK, callbackForKO, static () =>
        {
            TrackingStatesManager.Instance.TrackGuildRecruit(Join);
            TFeedbackChatItem.SendGuildUserJoins(SECONDS_TO_WAIT_CHAT_LEAVE_CREATE_JOIN);
            TFeedbackChatItem.SendMemberChangedJoin(OwnId, SECONDS_TO_WAIT_CHAT_LEAVE_CREATE_JOIN);
        });

    public bool sendRequestToGuild(string guildId, Action callbackForOK, Action<eError> callbackForKO) => __addActionType(E_REQUEST_SEND,
        done => Service.Request_Send(guildId, answer =>
        {
            Refused(guildId, answer);
            done(answer.Error);
        }), callbackForOK, callbackForKO, () =>
        {
            TrackingStatesManager.Instance.TrackGuildRecruit(Request_Join, guildId);
            TFeedbackChatItem.SendIncomingUpdated();
        });

    public bool cancelRequestToGuild(string guildId, Action? callbackForOK = null, Action<eError>? callbackForKO = null) => __addActionType(E_REQUEST_CANCEL,
        done => Service.Request_Cancel(guildId, answer => done(answer.Error)), callbackForOK, callbackForKO,
        () => TrackingStatesManager.Instance.TrackGuildRecruit(Request_Cancel, guildId));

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
            var (guild, isAlone) = (mUserGuildId, getGuild(mUserGuildId) is { m_iMemberCount: 1 });
            __addActionType(E_MEMBER_LEAVE, done => Service.Member_Leave(answer =>
            {
                if (answer.IsGood)
                {
                    __setGuild("");
                    // The server sends a letter with what the player had left in the guild.
                    InboxManager.Instance.Timer.needCallInbox();
                }
                done(answer.Error);
            }), callbackForOK, callbackForKO, () =>
            {
                TrackingStatesManager.Instance.TrackGuildRecruit(Leave_Guild);
                if (isAlone) TrackingStatesManager.Instance.TrackGuildDelete(int.TryParse(guild, out var number) ? number : -1);
                removeSuggestedGuild(guild);
            });
        }
    }

    public bool kick(string userId, Action callbackForOK, Action<eError> callbackForKO) =>
        Decide(E_MEMBER_KICK, Fire_Member, done => Service.Member_Kick(userId, done),
            () => TFeedbackChatItem.SendMemberChangedKick(userId), callbackForOK, callbackForKO);
    public bool acceptRequest(string userId, Action callbackForOK, Action<eError> callbackForKO) =>
        Decide(E_REQUEST_ACCEPT, Request_Accept, done => Service.Request_Accept(userId, done), TFeedbackChatItem.SendIncomingUpdated, callbackForOK, callbackForKO);
    public bool rejectRequest(string userId, Action callbackForOK, Action<eError> callbackForKO) =>
        Decide(E_REQUEST_REJECT, Request_Reject, done => Service.Request_Reject(userId, done), TFeedbackChatItem.SendIncomingUpdated, callbackForOK, callbackForKO);
    public bool rejectAllRequests(Action callbackForOK, Action<eError> callbackForKO) =>
        Decide(E_REQUEST_REJECT_ALL, Request_Reject_All, Service.Request_RejectAll, TFeedbackChatItem.SendIncomingUpdated, callbackForOK, callbackForKO);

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

    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();

    private static bool IsWithin(string text, int shortest, int longest) => longest > 0 && text.Length >= shortest && text.Length <= longest;

    private bool Decide(eActionType type, TrackingStatesManager.eGuildAction tracked, Action<Action<GuildsManager.Answer>> ask, Action tell,
        Action callbackForOK, Action<eError> callbackForKO) => __addActionType(type, done => ask(answer => done(answer.Error)), callbackForOK, callbackForKO, () =>
    {
        TrackingStatesManager.Instance.TrackGuildRecruit(tracked);
        tell();
    });

    /// <summary>A guild that sent the player away may not be asked again at once.</summary>
    private void Refused(string guildId, GuildsManager.Answer answer)
    {
        if (answer.Error is eError.E_USER_NOT_ACCEPTED) mNextSendRequestBecauseKickByGuildAvailableAt[guildId] = TimeUtils.NowUTCDouble + answer.TimeLeft;
    }

    private bool Suggest(Action? callbackForOK, Action<eError>? callbackForKO) => __addActionType(E_GUILD_SUGGESTION,
        done => Service.Guild_GetSuggested(NUM_GUILD_SUGGESTIONS, answer =>
        {
            LastSuggestedGuildIds = answer.Ids;
            if (!answer.IsGood) mNextSuggestionAvailableAt = TimeUtils.NowUTCDouble + Math.Max(0, answer.TimeLeft);
            else mNextSuggestionAvailableAt = answer.TimeLeft < 0 ? 0 : mNextSuggestionAvailableAt + mSuggestionReloadEverySeconds;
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

    private void __getGuildDetails() => Details(E_GUILD_DETAILS);
    private void __getGuildDetailsAndInitialize() => Details(E_GUILD_DETAILS_AND_INITIALIZE);

    private void Details(eActionType type) => __addActionType(type, done => Service.Guild_GetDetails(answer =>
    {
        if (answer.IsGood)
        {
            __setGuild(answer.Reply.Text("id"));
            if (getGuild(mUserGuildId)?.m_kChatData is { } chat && chat.Has("chatWelcomeMessage") && chat.Has("chatRoom") && chat.Has("chatFeed"))
            {
                ManagerChat.getThis().SetChatRoomName(ChatRoom.RoomType.GUILD, chat.Text("chatRoom"));
                ManagerChat.getThis().SetChatRoomName(ChatRoom.RoomType.OFFICERS, chat.Text("chatFeed"));
            }
        }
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
