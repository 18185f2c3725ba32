using System.Globalization;
using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Guilds;

/// <summary>What screens want to know about guilds and the people in them.</summary>
public sealed partial class ManagerGuilds
{
    public enum eRequestStatus { ACCEPTED, REJECTED, PENDING }

    /// <param name="League">Its place among the leagues; below 0 for none.</param>
    /// <param name="LastLogin">Seconds since he was last there.</param>
    /// <param name="SentAt">Milliseconds since 1970.</param>
    public sealed record IncomingRequestData(string UserId, string Name, int Level, int League, long LastLogin, long SentAt, JsonObject? Look)
    {
        internal static IncomingRequestData Read(JsonNode? json) =>
            new(json.Text("userId"), json.Text("name"), json.Int("level"), json.Int("league", -1),
                json.Long("lastLogin"), json.Long("sentAt"), json.Members("look"));
    }

    public sealed record OutgoingRequestData(string GuildId, eRequestStatus Status);

    private const string RoleIcons = "UI/Assets/Icons/guild-role-";

    public int MinGuildName => Settings.Int("minNameLength");
    public int MaxGuildName => Settings.Int("maxNameLength");
    public int MinGuildDescription => Settings.Int("minDescriptionLength");
    public int MaxGuildDescription => Settings.Int("maxDescriptionLength");
    public int MinGuildWelcomeMessage => Settings.Int("minWelcomeMessageLength");
    public int MaxGuildWelcomeMessage => Settings.Int("maxWelcomeMessageLength");
    public int MaxMemberCount => Settings.Int("numMaxMembers");
    public int NumLeaders => Settings.Int("numLeaders");
    public int NumOfficers => Settings.Int("numOfficers");
    public int MaxKicks => Settings.Int("maxKicksPerDay");

    /// <summary>Seconds until something is possible again; 0 if it is.</summary>
    public double NextSuggestionAvailableAt => Left(mNextSuggestionAvailableAt);
    public double NextSearchAvailableAt => Left(mNextSearchAvailableAt);
    public double NextLeaveGuildAvailableAt => Left(mNextLeaveGuildAvailableAt);

    public double nextSendRequestBecauseKickByGuildAvailableAt(string guildId) =>
        Left(mNextSendRequestBecauseKickByGuildAvailableAt.GetValueOrDefault(guildId));

    /// <summary>Who has just come from another guild fights in the next one's raids later. Seconds; not above 0 if he may.</summary>
    public double JoinToRaidTime =>
        Guild?.m_kMembers.GetValueOrDefault(OwnId) is { } own ? own.m_iJoinedAtMS / 1000.0 + mCooldownStartRaidAfterJoinSeconds - TimeUtils.NowServerDouble : 0;

    public OutgoingRequestData? UserRequest => UserRequests.Values.FirstOrDefault();
    public bool hasRequests(eRequestStatus status) => UserRequests.Values.Any(request => request.Status == status);

    public GuildsManager.Guild? getGuild(string guildId) => Service.GetGuildByID(guildId);

    public static long getGuildXP(GuildsManager.Guild? guild) => guild?.m_kGameGuildData.Long("xp", 1) ?? 1;
    public static int getGuildLevel(GuildsManager.Guild? guild) => ProgressionNodes.getLevelForXP(getGuildXP(guild));

    /// <summary>1 without a guild.</summary>
    public int getUserGuildLevel() => getGuildLevel(getGuild(mUserGuildId));

    public static Stonewake.Rules.Definitions.Table<TProgressionNode> ProgressionNodes => DefinitionsManager.SharedInstance.Table<TProgressionNode>();

    /// <summary>1 to 4; 0 for one that will be closed.</summary>
    public static int getGuildActivity(GuildsManager.Guild guild) => guild.m_kGameGuildData.Int("activity", 1);

    public static string getActivityTID(int activity) => activity switch
    {
        2 => "TID_GUILDS_ACTIVITY_NOT_VERY_ACTIVE",
        3 => "TID_GUILDS_ACTIVITY_ACTIVE",
        4 => "TID_GUILDS_ACTIVITY_VERY_ACTIVE",
        _ => "TID_GUILDS_ACTIVITY_LOW",
    };

    /// <summary>In place of a group of leagues.</summary>
    public const int AnyLeague = -1;

    /// <summary>The group of leagues from which on others may join.</summary>
    public static int leagueRequired(GuildsManager.Guild guild) => guild.m_kGameGuildData.Int("minLeague", AnyLeague);
    public static int levelRequired(GuildsManager.Guild guild) => guild.m_kGameGuildData.Int("minLevel", 1);
    public static string countryCode(GuildsManager.Guild guild) => guild.m_kGameGuildData.Text("country");

    public static bool playerMeetsRequirements(GuildsManager.Guild guild) => AvatarManager.Instance.Level >= levelRequired(guild)
        && (leagueRequired(guild) < 1 || PVPManager.getLeague(PVPManager.Instance.CurrentLeague)?.Group >= leagueRequired(guild));

    /// <summary>The player could go there now, if he had no guild.</summary>
    public bool isGuildAvailable(GuildsManager.Guild guild) => !guild.m_bLocked && guild.m_iMemberCount < MaxMemberCount
        && UserRequests.GetValueOrDefault(guild.m_strID)?.Status != eRequestStatus.PENDING
        && playerMeetsRequirements(guild) && nextSendRequestBecauseKickByGuildAvailableAt(guild.m_strID) <= 0 && NextLeaveGuildAvailableAt <= 0;

    /// <summary>None without a guild.</summary>
    public eUserRoleType? GetRole() => Guild?.m_kMembers.GetValueOrDefault(OwnId) is { } member ? getMemberRole(member) : null;
    public bool IsLeaderOrOfficer => GetRole() is eUserRoleType.LEADER or eUserRoleType.ADMIN;

    public static string OwnId => GameSessionManager.SharedInstance.GetUID();

    public static eUserRoleType getMemberRole(GuildsManager.GuildMember member) =>
        member.m_kGameMemberData.Text("role") switch { "LEADER" => eUserRoleType.LEADER, "ADMIN" => eUserRoleType.ADMIN, _ => eUserRoleType.MEMBER };
    public static long getMemberXP(GuildsManager.GuildMember member) => member.m_kGameMemberData.Long("xp");

    /// <summary>Nobody tells the player of his own rise.</summary>
    public static int getMemberLevel(GuildsManager.GuildMember member) =>
        member.m_strUserID == OwnId ? AvatarManager.Instance.Level : member.m_kGameMemberData.Int("level");

    public static int getMemberLeague(GuildsManager.GuildMember member) => member.m_kGameMemberData.Int("league", -1);
    public static Stonewake.Rules.Arena.TPVPLeague? getLeague(int sort) => PVPManager.Leagues.FirstOrDefault(league => league.Sort == sort);
    public static string getMemberName(GuildsManager.GuildMember member) =>
        member.m_strUserID == OwnId ? AvatarManager.Instance.Name : member.m_kGameMemberData.Text("name");

    public int getRoleCount(eUserRoleType role) => Guild?.m_kMembers.Values.Count(member => getMemberRole(member) == role) ?? 0;

    /// <summary>Places for a role; members have what the others leave.</summary>
    public int getRoleMaxAmount(eUserRoleType role) => role switch
    {
        eUserRoleType.LEADER => NumLeaders,
        eUserRoleType.ADMIN => NumOfficers,
        _ => MaxMemberCount - getRoleCount(eUserRoleType.LEADER) - getRoleCount(eUserRoleType.ADMIN),
    };

    public static string getRoleTID(eUserRoleType role) => role switch
    {
        eUserRoleType.LEADER => "TID_GUILDS_LEADER",
        eUserRoleType.ADMIN => "TID_GUILDS_OFFICER",
        _ => "TID_GUILDS_MEMBER"
    };

    public static string getRoleIcon(eUserRoleType role) =>
        RoleIcons + role switch { eUserRoleType.LEADER => "leader", eUserRoleType.ADMIN => "officer", _ => "member" };

    /// <summary>Seconds. The service told them when the player came; whoever has spoken since then was there, too.</summary>
    public static long getMemberLastLogin(GuildsManager.GuildMember member)
    {
        if (member.m_strUserID == OwnId) return 0;
        var spoke = new[] { ChatRoom.RoomType.GUILD, ChatRoom.RoomType.GUILD_ACTIVITY }
            .SelectMany(static room => ManagerChat.getThis().GetRoom(room).Messages)
            .Where(entry => entry.UserID == member.m_strUserID)
            .Select(static entry => TimeUtils.SecondsOf(entry.TimeStamp))
            .DefaultIfEmpty().Max();
        return (long)(TimeUtils.NowServerDouble - Math.Max(member.LastThere, spoke));
    }

    /// <param name="time">Seconds since somebody was last there.</param>
    public static string loginTimeText(long time) => time switch
    {
        < 3600 => Say("MINUTES", 0),
        < 86400 => Say("HOURS", time / 3600),
        < 2592000 => Say("DAYS", time / 86400),
        < 15552000 => Say("MONTHS", time / 2592000),
        _ => Say("INACTIVE", 0),
    };

    /// <summary>Somebody has joined since the player last looked.</summary>
    public bool newPlayersInGuild() =>
        PersistenceManager.Instance.GuildPlayers is { } seen && Guild is { } guild && guild.m_kMembers.Keys.Any(id => !seen.Contains(id));

    public bool newRequests() => PersistenceManager.Instance.GuildRequests is { } seen && GuildRequests.Exists(request => !seen.Contains(request.UserId));

    public void generateSeenPlayers() => PersistenceManager.Instance.GuildPlayers = [.. Guild?.m_kMembers.Keys ?? Enumerable.Empty<string>()];
    public void generateSeenRequests() => PersistenceManager.Instance.GuildRequests = GuildRequests.ConvertAll(static request => request.UserId);

    private static string Say(string unit, long count) =>
        TranslationsManager.Instance.get("TID_GUILDS_ACTIVITY_" + unit, count.ToString(CultureInfo.InvariantCulture));

    private static double Left(double moment) => Math.Max(0, moment - TimeUtils.NowUTCDouble);
}
