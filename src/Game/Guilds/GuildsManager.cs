using static Stonewake.Game.Guilds.ManagerGuilds.eError;

namespace Stonewake.Game.Guilds;

/// <summary>The guild service: what it is asked, what its statuses mean, and every guild that it has described.</summary>
public sealed partial class GuildsManager
{
    public const string GUILDS_CREATE = "/api/guild/create", GUILDS_EDIT = "/api/guild/edit",
        GUILDS_DETAIL = "/api/guild/detail", GUILDS_SEARCH = "/api/guild/search",
        GUILDS_SUGGESTED = "/api/guild/suggest", GUILDS_JOIN = "/api/guild/join",
        GUILDS_MEMBER_DETAIL = "/api/guild/member/details", GUILDS_MEMBER_KICK = "/api/guild/member/kick",
        GUILDS_MEMBER_LEAVE = "/api/guild/member/leave", GUILDS_REQUEST_INCOMING = "/api/guild/requests/incoming",
        GUILDS_REQUEST_OUTGOING = "/api/guild/requests/outgoing",
        GUILDS_REQUEST_SEND = "/api/guild/requests/send", GUILDS_REQUEST_CANCEL = "/api/guild/requests/cancel",
        GUILDS_REQUEST_ACCEPT = "/api/guild/requests/accept",
        GUILDS_REQUEST_REJECT = "/api/guild/requests/reject", GUILDS_REQUEST_REJECT_ALL = "/api/guild/requests/rejectall",
        GUILDS_SETTINGS = "/api/guild/settings", GUILDS_QUESTS_DELTAS = "/api/questm/deltas",
        GUILDS_QUESTS_STATUS = "/api/questm/statuses";

    private const int Done = 200, Created = 201, Unavailable = 503;

    /// <summary>What a guild looks like to everybody.</summary>
    public sealed class Guild(string id)
    {
        public string m_strID => id;
        public string m_strName { get; private set; } = "";
        public string m_strDescription { get; private set; } = "";

        /// <summary>The names of its rooms, and what its leader has pinned up there.</summary>
        public JsonObject m_kChatData { get; private set; } = [];
        public string m_strChatWelcomeMessage => m_kChatData.Text("chatWelcomeMessage");
        public bool m_bPublic { get; set; }
        public bool m_bVisible { get; private set; }
        public bool m_bLocked { get; private set; }
        public int m_iMemberCount { get; set; }
        public int m_iMaxMemberCount { get; private set; } = 30;

        /// <summary>By their user ids. Known of the player's own guild only.</summary>
        public OrderedDictionary<string, GuildMember> m_kMembers { get; private set; } = [];

        /// <summary>Rules, emblem, experience and bank.</summary>
        public JsonObject m_kGameGuildData { get; private set; } = [];

        internal void ProcessGuildJSON(JsonNode json)
        {
            (m_strName, m_strDescription) = (json.Text("name"), json.Text("description"));
            (m_bPublic, m_bVisible, m_bLocked) = (json.Flag("public"), json.Flag("visible"), json.Flag("locked"));
            (m_iMemberCount, m_iMaxMemberCount) = (json.Int("memberCount"), json.Int("maxMemberCount", m_iMaxMemberCount));
            m_kChatData = (JsonObject?)json.Members("chat")?.DeepClone() ?? [];
            m_kGameGuildData = (JsonObject?)json.Members("gameData")?.DeepClone() ?? [];
        }

        internal void ProcessMembersJSON(JsonArray members)
        {
            m_kMembers = [];
            foreach (var member in members)
                m_kMembers[member.Text("uid")] = new(member.Text("uid"), member.Long("joinedAt"),
                    member.Long("lastLogin"), (JsonObject?)member.Members("gameData")?.DeepClone() ?? []);
            m_iMemberCount = m_kMembers.Count;
        }
    }

    /// <param name="m_iJoinedAtMS">Milliseconds since 1970.</param>
    /// <param name="m_iLastLogin">Seconds since he was last there.</param>
    public sealed record GuildMember(string m_strUserID, long m_iJoinedAtMS, long m_iLastLogin, JsonObject m_kGameMemberData)
    {
        /// <summary>Seconds of the server's clock at which he was last there.</summary>
        public double LastThere { get; } = TimeUtils.NowServerDouble - m_iLastLogin;
    }

    /// <summary>What a guild is founded with, or changed to.</summary>
    public sealed record GuildConfig(string m_strName, string m_strDescription, bool m_bPublic,
        bool m_bVisible, string m_strChatWelcomeMessage, JsonObject m_kGameGuildData);

    private readonly Dictionary<string, Guild> m_kGuilds = [];
    private GuildsListenerBase m_kGuildsListener = new();

    public static GuildsManager SharedInstance => SingletonManager.Get<GuildsManager>();

    /// <summary>Who hears the answers to all that is asked from now on.</summary>
    public void SetListener(GuildsListenerBase listener) => m_kGuildsListener = listener;

    /// <summary>None that no answer has described yet.</summary>
    public Guild? GetGuildByID(string guildId) => m_kGuilds.GetValueOrDefault(guildId);
    public IEnumerable<Guild> GetGuildsWithIDs(IEnumerable<string> guildIds) => guildIds.Select(GetGuildByID).OfType<Guild>();

    public void Guild_Create(GuildConfig config) => Ask(GUILDS_CREATE, Describe(config), Created,
        static (listener, reply) => listener.onGuildCreationSucceded(reply.Text("id")), static (listener, error, _) => listener.onGuildCreationFailed(error),
        (403, E_GUILD_ACTION_FORBIDDEN), (405, E_USER_ALREADY_IN_GUILD), (409, E_GUILD_NAME_CONFLICT));

    public void Guild_Edit(string guildId, GuildConfig config)
    {
        var body = Describe(config);
        body["id"] = guildId;
        Ask(GUILDS_EDIT, body, Done, static (listener, _) => listener.onGuildEditionSucceded(), static (listener, error, _) =>
        {
            if (error is E_USER_HAS_NO_GUILD) listener.onGuildDetailsFailed(error);
            else listener.onGuildEditionFailed(error);
        }, (401, E_USER_UNAUTHORIZED), (404, E_GUILD_NOT_EXISTS), (405, E_USER_HAS_NO_GUILD), (409, E_GUILD_NAME_CONFLICT));
    }

    public void Guild_GetDetails() => Ask(GUILDS_DETAIL, null, Done,
        (listener, reply) => listener.onGuildDetailsSucceded(Learn(reply)), static (listener, error, _) => listener.onGuildDetailsFailed(error),
        (204, E_USER_HAS_NO_GUILD));

    public void Guild_SearchByName(string name, int count) => Ask(GUILDS_SEARCH, new() { ["name"] = name, ["max"] = count }, Done,
        (listener, reply) => listener.onGuildSearchSucceded(LearnAll(reply), TimeLeft(reply)),
        static (listener, error, timeLeft) => listener.onGuildSearchFailed(error, timeLeft),
        (404, E_GUILD_NOT_EXISTS), (429, E_GUILD_TOO_MANY_REQUESTS));

    public void Guild_GetSuggested(int count) => Ask(GUILDS_SUGGESTED, new() { ["max"] = count }, Done,
        (listener, reply) => listener.onGuildSuggestionsSucceded(LearnAll(reply), TimeLeft(reply)),
        static (listener, error, timeLeft) => listener.onGuildSuggestionsFailed(error, timeLeft),
        (404, E_GUILD_ANY_SUGGESTION), (429, E_GUILD_ANY_SUGGESTION));

    public void Guild_Join(string guildId) => Ask(GUILDS_JOIN, new() { ["guildId"] = guildId }, Done,
        static (listener, reply) => listener.onGuildJoinSucceded(reply.Text("guildId")),
        static (listener, error, timeLeft) => listener.onGuildJoinFailed(error, timeLeft),
        (403, E_USER_INCORRECT_TIME), (404, E_GUILD_NOT_EXISTS), (405, E_USER_ALREADY_IN_GUILD), (406, E_USER_NOT_ACCEPTED), (417, E_GUILD_CHANGED),
        (423, E_GUILD_LOCKED), (429, E_GUILD_FULL));

    public void Guild_Settings() => Ask(GUILDS_SETTINGS, null, Done,
        static (listener, reply) => listener.onGuildSettingsSucceeded(reply as JsonObject ?? []),
        static (listener, error, _) => listener.onGuildSettingsFailed(error));

    public void Member_GetDetails() => Ask(GUILDS_MEMBER_DETAIL, null, Done, (listener, reply) =>
    {
        if (reply.Items("members") is { Count: > 0 } members) GetGuildByID(reply.Text("guildId"))?.ProcessMembersJSON(members);
        listener.onMemberDetailsSucceeded(reply.Text("guildId"));
    }, static (listener, error, _) => listener.onMemberDetailsFailed(error), (404, E_MEMBER_NOT_FOUND), (405, E_USER_HAS_NO_GUILD));

    public void Member_Kick(string userId) => Ask(GUILDS_MEMBER_KICK, new() { ["memberId"] = userId }, Done,
        static (listener, _) => listener.onMemberKickSucceeded(), static (listener, error, _) => listener.onMemberKickFailed(error),
        (401, E_USER_UNAUTHORIZED), (404, E_MEMBER_NOT_IN_USER_GUILD), (405, E_USER_HAS_NO_GUILD), (410, E_GUILD_NOT_EXISTS), (423, E_USER_UNAUTHORIZED),
        (429, E_GUILD_TOO_MANY_REQUESTS));

    public void Member_Leave() => Ask(GUILDS_MEMBER_LEAVE, null, Done,
        static (listener, _) => listener.onMemberLeaveSucceeded(), static (listener, error, _) => listener.onMemberLeaveFailed(error),
        (404, E_MEMBER_NOT_IN_USER_GUILD), (405, E_GUILD_NOT_EMPTY), (410, E_GUILD_NOT_EXISTS));

    public void Request_Incoming() => Ask(GUILDS_REQUEST_INCOMING, null, Done,
        static (listener, reply) => listener.onRequestIncomingSucceeded(reply.Items("users") ?? []),
        static (listener, error, _) => listener.onRequestIncomingFailed(error),
        (401, E_USER_UNAUTHORIZED), (404, E_REQUESTS_NOT_FOUND), (405, E_USER_HAS_NO_GUILD));

    /// <summary>After a restart the game knows the guild from here only.</summary>
    public void Request_Outgoing() => Ask(GUILDS_REQUEST_OUTGOING, null, Done, (listener, reply) =>
    {
        var requests = reply.Items("reqStatuses") ?? [];
        foreach (var request in requests)
            if (request.Members("guild") is { } guild) Learn(guild);
        listener.onRequestOutgoingSucceeded(requests);
    }, static (listener, error, _) => listener.onRequestOutgoingFailed(error), (404, E_REQUESTS_NOT_FOUND), (405, E_USER_ALREADY_IN_GUILD));

    public void Request_Send(string guildId) => Ask(GUILDS_REQUEST_SEND, new() { ["guildId"] = guildId }, Done,
        static (listener, _) => listener.onRequestSendSucceeded(), static (listener, error, timeLeft) => listener.onRequestSendFailed(error, timeLeft),
        (403, E_USER_INCORRECT_TIME), (404, E_GUILD_NOT_EXISTS), (405, E_USER_ALREADY_IN_GUILD), (406, E_USER_NOT_ACCEPTED), (409, E_USER_ALREADY_IN_GUILD),
        (417, E_GUILD_CHANGED), (423, E_GUILD_LOCKED), (429, E_GUILD_TOO_MANY_REQUESTS));

    /// <summary>Who may not take it back any more has been let in.</summary>
    public void Request_Cancel(string guildId) => Ask(GUILDS_REQUEST_CANCEL, new() { ["guildId"] = guildId }, Done,
        static (listener, _) => listener.onRequestCancelSucceeded(), static (listener, error, _) => listener.onRequestCancelFailed(error),
        (401, E_USER_ALREADY_IN_GUILD), (404, E_GUILD_NOT_EXISTS));

    public void Request_Accept(string userId) => Ask(GUILDS_REQUEST_ACCEPT, new() { ["uIdReq"] = userId }, Done,
        static (listener, _) => listener.onRequestAcceptSucceeded(), static (listener, error, _) => listener.onRequestAcceptFailed(error),
        (401, E_USER_UNAUTHORIZED), (403, E_GUILD_FULL), (404, E_USER_NOT_FOUND), (405, E_USER_ALREADY_IN_GUILD), (409, E_USER_ALREADY_IN_GUILD),
        (410, E_GUILD_NOT_EXISTS), (417, E_GUILD_CHANGED), (423, E_GUILD_LOCKED));

    public void Request_Reject(string userId) => Ask(GUILDS_REQUEST_REJECT, new() { ["uIdReq"] = userId }, Done,
        static (listener, _) => listener.onRequestRejectSucceeded(), static (listener, error, _) => listener.onRequestRejectFailed(error),
        (401, E_USER_UNAUTHORIZED), (404, E_USER_NOT_FOUND), (405, E_USER_HAS_NO_GUILD));

    public void Request_RejectAll() => Ask(GUILDS_REQUEST_REJECT_ALL, null, Done,
        static (listener, _) => listener.onRequestRejectAllSucceeded(), static (listener, error, _) => listener.onRequestRejectAllFailed(error),
        (401, E_USER_UNAUTHORIZED), (405, E_USER_HAS_NO_GUILD));

    /// <summary>Each question is answered once, to whoever listened when it was asked. An answer that nobody expected means that the service cannot
    /// be reached.</summary>
    /// <param name="failed">Gets the seconds after which it can be asked again, too; -1 where none are told.</param>
    private void Ask(string path, JsonObject? body, int good, Action<GuildsListenerBase, JsonNode?> succeeded,
        Action<GuildsListenerBase, ManagerGuilds.eError, long> failed, params (int Status, ManagerGuilds.eError Error)[] errors)
    {
        var listener = m_kGuildsListener;
        if (!GameSessionManager.SharedInstance.IsLogged()) failed(listener, E_USER_NOT_LOGGED, -1);
        else ServerManager.SharedInstance.Ask(path, body, [good, .. errors.Select(static error => error.Status), Unavailable], (status, reply) =>
        {
            try
            {
                if (status == good) succeeded(listener, reply);
                else if (Array.FindIndex(errors, error => error.Status == status) is >= 0 and var known) failed(listener, errors[known].Error, TimeLeft(reply));
                else listener.onGuildsServiceIsUnavailable();
            }
            catch (Exception error)
            {
                // The player waits for it and can do nothing else. Whoever was told already hears nothing new.
                World.Current.Log.Exception(error);
                listener.onGuildsServiceIsUnavailable();
            }
        });
    }

    private static long TimeLeft(JsonNode? reply) => reply.Long("timeLeft", -1);

    /// <returns>The guild's id.</returns>
    private string Learn(JsonNode? json)
    {
        var id = json.Text("id");
        if (!m_kGuilds.TryGetValue(id, out var guild)) m_kGuilds[id] = guild = new(id);
        guild.ProcessGuildJSON(json!);
        return id;
    }

    private List<string> LearnAll(JsonNode? reply) => [.. (reply.Items("guilds") ?? []).Select(Learn)];

    private static JsonObject Describe(GuildConfig config) => new()
    {
        ["name"] = config.m_strName, ["desc"] = config.m_strDescription, ["public"] = config.m_bPublic,
        ["visible"] = config.m_bVisible, ["chatWelcomeMessage"] = config.m_strChatWelcomeMessage,
        ["gameData"] = config.m_kGameGuildData.DeepClone(),
    };
}
