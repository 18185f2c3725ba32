using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Guilds.ManagerGuilds.eError;

namespace Stonewake.Game.Guilds;

/// <summary>What there is to say of a guild to somebody who looks for one.</summary>
public readonly record struct GuildWords(GuildsManager.Guild Guild)
{
    private static ManagerGuilds Guilds => ManagerGuilds.getThis();

    public string Level => Text(ManagerGuilds.getGuildLevel(Guild));
    public string Members => Text(Guild.m_iMemberCount);
    public string Activity => Say(ManagerGuilds.getActivityTID(ManagerGuilds.getGuildActivity(Guild)));
    public string Join => Say(Guild.m_bPublic ? "TID_GUILDS_BTN_JOIN" : "TID_GUILDS_BTN_REQUEST");
    public string Conditions => string.Join(", ", Required()) is { Length: > 0 } all ? all : Say("TID_GUILDS_NO_CONDITIONS");

    /// <summary>Why the player cannot go there; empty if he can.</summary>
    public string Refusal =>
        Guild.m_bLocked ? Say("TID_GUILDS_MAX_REQUEST_REACHED")
        : !ManagerGuilds.playerMeetsRequirements(Guild) ? Say("TID_GUILDS_DETAIL_REQUIREMENTS_NOT_MET")
        : Guilds.UserRequests.GetValueOrDefault(Guild.m_strID)?.Status == ManagerGuilds.eRequestStatus.PENDING ? Say("TID_GUILDS_REQUEST_SENT_SAME_GUILD")
        : Guild.m_iMemberCount >= Guilds.MaxMemberCount ? Say("TID_GUILDS_GUILD_FULL_MEMBERS")
        : Guilds.nextSendRequestBecauseKickByGuildAvailableAt(Guild.m_strID) > 0 ? Say("TID_GUILDS_REQUEST_KICK_GUILD")
        : Guilds.NextLeaveGuildAvailableAt > 0 ? Say("TID_GUILDS_REQUEST_LEAVE_GUILD") : "";

    private IEnumerable<string> Required()
    {
        if (ManagerGuilds.levelRequired(Guild) is > 1 and var level) yield return TranslationsManager.Instance.get("TID_GUILDS_WIZARD_LEVEL", Text(level));
        if (ManagerGuilds.leagueRequired(Guild) is > 0 and var group && PVPManager.getLeagueByGroup(group) is { } league)
            yield return TranslationsManager.Instance.get("TID_GUILDS_ARENA_LEAGUE", Say(league.LeagueGroupNameTID));
    }

    private static string Say(string tid) => TranslationsManager.Instance.get(tid);
}

/// <summary>Goes into an open guild, or writes a letter to another one.</summary>
public static class Joining
{
    private const string Good = "UI/Assets/Icons/call-green", Bad = "UI/Assets/Icons/cross-red";

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();

    /// <param name="notJoined">When the player has read how it went, unless he is in the guild now.</param>
    public static void Join(GuildsManager.Guild guild, Action notJoined)
    {
        if (Guilds.hasRequests(ManagerGuilds.eRequestStatus.PENDING))
            UIUtils.showGuildConfirmationPopup("TID_GUILDS_DETAIL_CANCEL_REQUEST",
                "TID_GUILDS_DETAIL_REQUEST_PENDING", "UI/Assets/Icons/warning-big", static () =>
            {
                if (PopupManager.Instance.get<PopupGuildSearch>("GuildSearch").Exists(out var search)) search.viewRequest();
            }, null, null, "TID_GUILDS_VIEW_REQUEST", "TID_BACK");
        else if (guild.m_bPublic)
            Guilds.joinToGuild(guild.m_strID,
                () => Tell("TID_GUILDS_DIALOG_JOIN_GUILD_TITLE", "TID_GUILDS_DIALOG_JOIN_GUILD_SUCCESS", guild, Good, Joined), error =>
            {
                Correct(guild, error);
                Tell("TID_GUILDS_DIALOG_JOIN_GUILD_TITLE",
                    error is E_GUILD_FULL ? "TID_GUILDS_GUILD_FULL_MEMBERS"
                        : error is E_USER_NOT_ACCEPTED ? "TID_GUILDS_DETAIL_REQUIREMENTS_NOT_MET"
                        : "TID_GUILDS_DIALOG_JOIN_GUILD_FAIL",
                    guild, Bad, notJoined);
            });
        else
            Guilds.sendRequestToGuild(guild.m_strID,
                () => Tell("TID_GUILDS_DIALOG_GUILD_REQUEST_TITLE", "TID_GUILDS_DIALOG_GUILD_REQUEST_SENT", guild, Good, notJoined), error =>
            {
                Correct(guild, error);
                Tell("TID_GUILDS_DIALOG_GUILD_REQUEST_TITLE",
                    error is E_USER_NOT_ACCEPTED ? "TID_GUILDS_EMPTY_STATE_REJECTED_FEEDBACK" : "TID_GUILDS_DIALOG_GUILD_REQUEST_NOT_SENT",
                    guild, Bad, notJoined);
            });
    }

    private static void Joined()
    {
        Guilds.generateSeenPlayers();
        PersistenceManager.Instance.LastGuildLevel = Guilds.getUserGuildLevel();
        ManagerGameFlow.getThis().changeState(E_GUILDS_MAIN, static () =>
        {
            PopupManager.Instance.close("GuildDetail");
            PopupManager.Instance.close("GuildSearch");
            ManagerGuilds.handleGuildChangeState();
        });
    }

    /// <summary>The refusal tells what has changed.</summary>
    private static void Correct(GuildsManager.Guild guild, ManagerGuilds.eError error)
    {
        switch (error)
        {
            case E_GUILD_NOT_EXISTS: Guilds.removeSuggestedGuild(guild.m_strID); break;
            case E_GUILD_FULL: guild.m_iMemberCount = guild.m_iMaxMemberCount; break;
            case E_GUILD_CHANGED: guild.m_bPublic = !guild.m_bPublic; break;
        }
    }

    private static void Tell(string title, string body, GuildsManager.Guild guild, string icon, Action closed) =>
        UIUtils.showGuildConfirmationPopup(title, TranslationsManager.Instance.get(body, guild.m_strName), icon, closed, null);
}
