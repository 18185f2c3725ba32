/*
 * Reports what happens around the player's guild and arena battles, and around the program itself:
 * popups, consent, downloads, start and stop. Guild events mostly pass through TrackGuild, which
 * puts the guild's description in front and drops the event when there is no guild. Game events
 * depend on mCanTrack, while those meant for the player-id service alone mostly depend on
 * ManagerVEXO.CanTrack, often by way of TrackCustom. Matchmaking, content download and the stop
 * event keep state between calls, so the order of their calls matters.
 */
using Stonewake.Rules.Collection;
using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Tracking;

/// <summary>Guilds and the arena, what the player agreed to, and the program itself.</summary>
public sealed partial class TrackingStatesManager
{
    public enum eGuildType { Private, Public }
    public enum eGuildAction { Request_Join, Request_Cancel, Join, Request_Accept, Request_Reject, Request_Reject_All, Fire_Member, Leave_Guild }
    public enum eGuildTab { Guild, Quests, Guild_Shop, Raids }
    public enum Quest_Action { Activate, Participate_Complete, Cancel, Complete }
    public enum PvP_Action { Test, Set }
    public enum PvP_Step { Start_Teams, View_Next, Start_Battle, Abandon }
    public enum stopCause { app_closed, no_activity, interrupt, app_crashed }
    public enum eConsentPopupDisplayFrom { Homepage, Settings_Page }
    public enum Survey_Action { Yes, No, Later }
    /// <summary>
    /// The underscore is there because event is a C# keyword. TrackPopupAction strips it, so
    /// "event" is what gets recorded.
    /// </summary>
    public enum ePopupType { news, _event, offer }
    public enum eDownloadStatus { Started, Completed, Fail }

    /// <summary>
    /// Both are set at Start_Teams. After that only the second moves on, once per reported step, so
    /// the first keeps measuring the whole search.
    /// </summary>
    private DateTime mMatchmakingStart, mMatchmakingLastStep;
    /// <summary>
    /// Null until a download has been reported as started, which lets a later status leave the
    /// duration out instead of inventing one.
    /// </summary>
    private DateTime? mStartContentDownload;
    /// <summary>
    /// True from a sent stop event until the next TrackCustomMobileStart, so that several causes
    /// for one ending are told as a single stop.
    /// </summary>
    private bool mVEXOStopped;

    /// <summary>Its level is the last.</summary>
    private static (string, object?)[] DescriptionOf(GuildsManager.Guild guild) =>
        [
            ("Guild_Id", Number(guild.m_strID)), ("Guild_Name", guild.m_strName),
            ("Guild_Type", guild.m_bPublic ? eGuildType.Public : eGuildType.Private), ("Guild_Level", ManagerGuilds.getGuildLevel(guild))
        ];

    /// <summary>Something about a guild. Nothing without one.</summary>
    private void TrackGuild(string name, GuildsManager.Guild? guild, params ReadOnlySpan<(string, object?)> more)
    {
        // The description goes first and the caller's values after it, so callers pass only what
        // is special to their event. A null guild is an ordinary case and ends here without an
        // event.
        if (mCanTrack && guild is not null) Send(name, [.. DescriptionOf(guild), .. more]);
    }

    /// <summary>
    /// Null without a guild and also while tracking is off, so a null check on it covers both. A
    /// caller that must tell the two apart has to look at mCanTrack as well, as TrackGuildTabs
    /// does.
    /// </summary>
    private GuildsManager.Guild? OwnGuild => mCanTrack ? ManagerGuilds.getThis().Guild : null;

    public void TrackGuildCreateEdit(bool create)
    {
        if (OwnGuild is not { } guild) return;
        var rules = guild.m_kGameGuildData;
        // A guild without any rules is not reported at all, not even with its plain description.
        if (rules.Count == 0) return;
        // The league comes from the group that the guild requires. If there is none the event says
        // "NC"; otherwise the name is taken from the translations, so the recorded text can vary
        // with the game's language.
        var league = PVPManager.getLeagueByGroup(ManagerGuilds.leagueRequired(guild));
        // SkipLast takes Guild_Level off, which works only while it is the last entry of
        // DescriptionOf. An entry added behind it would be dropped in its place.
        Send(create ? "STWK_GUILD_CREATE" : "STWK_GUILD_UPDATE", [.. DescriptionOf(guild).SkipLast(1),
        ("Guild_Visible", guild.m_bVisible), ("Avatar_Require", rules.Int("minLevel", 1)),
            ("League_Require", league is null ? "NC" : TranslationsManager.Instance.get(league.LeagueGroupNameTID)),
            ("Guild_Country", NotEmpty(rules.Text("country")) ?? "No_Country")]);
    }

    public void TrackGuildRecruit(eGuildAction action) => TrackGuildRecruit(action, OwnGuild);

    /// <summary>
    /// Looks the guild up by id, so it need not be the player's own, for example when asking to
    /// join.
    /// </summary>
    public void TrackGuildRecruit(eGuildAction action, string guildId) =>
        TrackGuildRecruit(action, mCanTrack ? ManagerGuilds.getThis().getGuild(guildId) : null);

    /// <summary>
    /// The arguments are built before TrackGuild can reject a null guild, so the visibility has to
    /// be read with a null-conditional access.
    /// </summary>
    private void TrackGuildRecruit(eGuildAction action, GuildsManager.Guild? guild) =>
        TrackGuild("STWK_GUILD_RECRUIT", guild, ("Guild_Action", action), ("Guild_Visible", guild?.m_bVisible));

    /// <summary>
    /// The lookup runs before TrackGuild is entered, hence a check of mCanTrack of its own.
    /// </summary>
    public void TrackGuildDelete(int guildId) => TrackGuild("STWK_GUILD_DELETE", mCanTrack ? ManagerGuilds.getThis().getGuild(Text(guildId)) : null);
    public void TrackGuildLevelUp() => TrackGuild("STWK_GUILD_LVL_UP", OwnGuild);

    public void TrackGuildXPAdd(string currency, int amount) => TrackGuild("STWK_GUILD_XP_ADD", OwnGuild, ("Currency", currency), ("Amount_Delta", amount));

    public void TrackQuestAction(Quest_Action action, GuildQuestInstance? instance)
    {
        // The id recorded is that of the parent quest, not that of the running instance.
        if (instance is not null) TrackGuild("STWK_QUEST_ACTION", OwnGuild, ("Quest_Action", action), ("Quest_Id", instance.m_iParentQuest));
    }

    public void TrackQuestAction(Quest_Action action, string questInstanceId) =>
        TrackQuestAction(action, GuildsManager.SharedInstance.GetGuildQuestInstanceByID(questInstanceId));

    public void TrackGuildTabs(eGuildTab tab)
    {
        // Tabs are reported for players without a guild too, with -1 as the id. The second branch
        // checks mCanTrack because OwnGuild is null in both situations.
        if (OwnGuild is { } guild) TrackGuild("STWK_GUILD_TABS", guild, ("Guild_Tab", tab));
        else if (mCanTrack) Send("STWK_GUILD_TABS", ("Guild_Id", -1), ("Guild_Tab", tab));
    }

    public void TrackRaidActivate(string raidSku, int battleCommands) =>
        TrackGuild("STWK_RAID_ACTIVATE", OwnGuild, ("Raid_Id", raidSku), ("Amount_Delta", battleCommands), Lvl);

    public void TrackPVPDefense(PvP_Action action, bool changedTeam)
    {
        // The team is listed only for Set; for Test it is null and left out. Defence creatures
        // that can't be found yield a null sku, which OfType removes, so the list may be shorter
        // than the team.
        if (mCanTrack) Send("STWK_PVP_DEFENSE", ("PvP_Action", action), ("Changed_Team", changedTeam),
            ("Player_Team",
                action == PvP_Action.Set
                    ? string.Join(',', PVPManager.Instance.DefenseCreatures.Select(static id => CreatureManager.Instance.get(id)?.Sku).OfType<string>())
                    : null));
    }

    public void TrackPVPMatchMaking(PvP_Step step, IReadOnlyList<string>? creatureIds)
    {
        if (!mCanTrack) return;
        var (now, arena, isStart) = (TimeUtils.NowUTC, PVPManager.Instance, step == PvP_Step.Start_Teams);
        // Starting over resets both clocks, so time from an earlier search does not leak into this
        // one.
        if (isStart) mMatchmakingStart = mMatchmakingLastStep = now;
        // At Start_Teams the opponent is not read, so level, score and Bot are null and missing
        // from that event.
        var enemy = isStart ? null : arena.EnemyInfo;
        // Bot is true when the opponent carries the player's own user id. Defense_Used is set only
        // at Start_Battle and asks whether every creature given belongs to the defence team: two
        // of four defenders give true, one outsider gives false, and an empty list gives true.
        Send("STWK_PVP_MATCHMK",
            ("PvP_Step", step), ("Pass_Points_Balance", step == PvP_Step.View_Next ? Held(Currency.eType.E_PASS_POINT) : null),
            ("Player_Lvl", isStart ? null : AvatarManager.Instance.Level), ("Player_Score", isStart ? null : (int?)arena.MeInCurrentLeaderboard?.Score),
            ("Opponent_Lvl", enemy?.Avatar.Level), ("Opponent_Score", (int?)enemy?.Score),
            ("Bot", enemy is null ? null : enemy.ID == GameSessionManager.SharedInstance.GetUID()),
            ("Defense_Used",
                step == PvP_Step.Start_Battle && enemy is not null && creatureIds is not null ? creatureIds.All(arena.DefenseCreatures.Contains) : null),
            ("Step_Duration", (int)(now - mMatchmakingLastStep).TotalSeconds), ("Total_Duration", (int)(now - mMatchmakingStart).TotalSeconds));
        // Moves on only after the event has used the old moment. Steps at 0, 5 and 12 seconds
        // report step durations of 0, 5 and 7 and totals of 0, 5 and 12.
        mMatchmakingLastStep = now;
    }

    public void TrackPVPRanking(int scoreDelta, int rankingDelta)
    {
        if (!mCanTrack) return;
        var (arena, own) = (PVPManager.Instance, PVPManager.Instance.MeInCurrentLeaderboard);
        // The balances are worked out as leaderboard entry plus delta, so the entry must still
        // show the state before the battle: 1200 points and a delta of -15 give 1185. Without an
        // entry the sums are null and left out.
        Send("STWK_PVP_RANKING",
            ("Ranking_delta", rankingDelta), ("Score_delta", scoreDelta),
            ("Ranking_balance", (int?)own?.RankingPoints + rankingDelta), ("Score_balance", (int?)own?.Score + scoreDelta),
            ("League", arena.CurrentLeague), ("Season", arena.CurrentSeason), ("Lb_Position", arena.MyPositionInCurrentLeaderboard));
    }

    public void TrackPVPRankingAway()
    {
        if (!mCanTrack) return;
        var (arena, own) = (PVPManager.Instance, PVPManager.Instance.MeInCurrentLeaderboard);
        // No delta is added here; the entry's values are reported as they stand.
        Send("STWK_PVP_RANKING_AWAY",
            ("Ranking_balance", (int?)own?.RankingPoints), ("Score_balance", (int?)own?.Score), ("Number_of_battles", (int?)own?.TotalBattles),
            ("League", arena.CurrentLeague), ("Season", arena.CurrentSeason), ("Lb_Position", arena.MyPositionInCurrentLeaderboard));
    }

    public void TrackMonsterRanked(string creatureSku)
    {
        // An unknown sku ends the call, since the event needs the creature's tracking name.
        if (!mCanTrack || CreatureManager.Instance.get(creatureSku) is not { } creature) return;
        SendBoth("STWK_MONSTER_RANKED", "custom.game.monster_ranked",
            Lvl, ("Monster_Name", creature.TrackingName), ("Field_creature", Text(WikiManager.Instance.getMyVoteForStars(creatureSku))),
            ("Field_role", Voted(eSection.gameArea)), ("Field_glyph", Voted(eSection.glyphSet)),
            ("Field_seniority", Voted(eSection.playerExperience)));

        // Collects the fields of one section that the player has voted for with this creature.
        // Without a vote the result is an empty text, not null, so the parameter is still set.
        string Voted(eSection section) => string.Join(", ",
            WikiManager.Instance.getFieldListBySectionType(section)
                .Where(field => WikiManager.Instance.getMyVoteForField(creatureSku, field.Sku))
                .Select(static field => field.Field));
    }

    public void TrackSurvey(Survey_Action action)
    {
        if (mCanTrack) Send("STWK_SURVEY", ("Survey_Action", action));
    }

    public void TrackPopupAction(string name, ePopupType type, string id, bool openAgain, bool redirect)
    {
        if (mCanTrack)
            SendBoth("STWK_POPUP_ACTION", "custom.game.popup_action", ("Popup_name", name),
                ("Popup_type", type.ToString().TrimStart('_')), ("Popup_id", id), ("Open_again", openAgain), ("Redirect", redirect));
    }

    /// <summary>Two accounts have become one.</summary>
    public void TrackOrphan(string oldUserId)
    {
        if (mCanTrack) SendBoth("STWK_ORPHAN_USERID", "custom.game.orphan_userid", ("Orphan_userid", oldUserId));
    }

    public void TrackABTest()
    {
        if (mCanTrack && CustomizerManager.SharedInstance.GetExperiment() is { } experiment)
            Send("STWK_AB_TEST", ("AB_Experiment", experiment.m_strName), ("AB_Group", experiment.m_strGroupName));
    }

    public void TrackMemoryWarning()
    {
        if (mCanTrack) Send("STWK_IOS_CRASH_WARN", ("User_Country", Account.Text("country")));
    }

    // Only for the player-id service.
    public void TrackGameStart()
    {
        if (!mCanTrack) return;
        var experiment = CustomizerManager.SharedInstance.GetExperiment();
        // The experiment falls back to the text "null", which is sent, whereas a real null, as
        // typeNotif may be, is left out. TrackABTest by contrast sends nothing without an
        // experiment.
        Send("game.start", ("gameVersion", "Release"), ("subVersion", "WorldLaunch"), ("typeNotif", OpeningNotification()),
            ("user_id", GameSessionManager.SharedInstance.GetUID()), ("acq_marketing_id", ""),
            ("AB_Experiment", experiment?.m_strName ?? "null"), ("AB_Group", experiment?.m_strGroupName ?? "null"));
    }

    /// <summary>Null if the player has opened the game by its own sign.</summary>
    private static string? OpeningNotification()
    {
        var device = DeviceUtilsManager.SharedInstance;
        // Only the icon is ruled out; every other way of opening goes on to the notification's
        // sku.
        if (device.CheckAppOpenedBy() == DeviceUtilsManager.EAppOpenedBy.E_OPENED_BY_ICON) return null;
        var sku = device.strNotificationSku;
        // A known push notification is reported by the sku of its schedule. One of another type,
        // or one that is not found, is reported by the sku that the device gave.
        return GameNotificationsContentManager.Instance.getNotificationBySku(sku)
            is { NotifType: GameNotificationsContentManager.eNotificationType.E_PUSH } push ? push.ScheduleSku : sku;
    }

    public void TrackCustomMobileStart()
    {
        if (!ManagerVEXO.CanTrack) return;
        // Opens the way for the next stop event. It comes after the permission check, so a start
        // that is not sent changes nothing.
        mVEXOStopped = false;
        Send("custom.mobile.start", ("abtesting", CustomizerManager.SharedInstance.GetExperiment()?.m_strName ?? "null"), ("playerProgress", LevelText));
    }

    public void TrackCustomMobileStop(stopCause cause)
    {
        // The flag is raised only when the stop is really sent, so a stop refused for lack of
        // permission does not use up the one allowed.
        if (mVEXOStopped || !ManagerVEXO.CanTrack) return;
        mVEXOStopped = true;
        // The total adds the seconds since login to the account's figure: 3600 on the account and
        // 120 since login give 3720.
        Send("custom.mobile.stop",
            ("isPayingSession", UserPaidInThisSession ? 1 : 0), ("playerProgress", LevelText), ("stopCause", cause),
            ("totalPlaytime", Account.Int("totalTimePlayedSeconds") + (int)ManagerLogin.getThis().TimeSInceLoginTime),
            ("sessionPlaytime", ManagerVEXO.getThis().VEXOSessionTime));
    }

    public void TrackChatUserReport() => TrackCustom("custom.player.chatUserReported", ("playerProgress", LevelText));

    public void TrackGameCS() => TrackCustom("custom.game.cs",
        ("totalPurchases", __getPersistedValueInt(ePersistedValue.totalPSPurchases)), ("sessionsCount", __getPersistedValueInt(ePersistedValue.totalSessions)),
        ("playerProgress", LevelText), ("pvpMatchesPlayed", __getPersistedValueInt(ePersistedValue.totalPVP)));

    public void TrackRateUsPopup(bool shown) => TrackCustom("custom.player.rateuspopup", ("rate_action", shown ? "Shown" : "Followed"));

    /// <param name="forceSend">Even if the service knows the id.</param>
    public void TrackCustomPlayerInfo(bool forceSend)
    {
        // And binds tighter than or: without permission nothing is sent, even if forced, and
        // forceSend overrides only the note that the id was sent before.
        if (!ManagerVEXO.CanTrack || !forceSend && PersistenceManager.Instance.TrackingSentMarketingId) return;
        var id = GameSessionManager.SharedInstance.GetDeviceMarketingID();
        Send("custom.player.info", ("acq_marketing_id", NotEmpty(id) ?? "NotAvailable"));
        // The note is made only for a real id. After "NotAvailable" a later call may therefore
        // send again, when the id has become known.
        if (id.Length > 0) PersistenceManager.Instance.TrackingSentMarketingId = true;
    }

    public void TrackCustomGameLegalpopup(int seconds) =>
        TrackCustom("custom.game.legalpopup", ("legalPopupType", "Classical"), ("duration", seconds), ("accepted", 1));

    public void TrackConsentPopupDisplay(eConsentPopupDisplayFrom source) => TrackCustom("custom.game.consentpopup_display", ("source", source));

    /// <summary>
    /// The two choices go out as 1 or 0, not as booleans.
    /// </summary>
    public void TrackConsentPopup(bool analytics, bool marketing, int seconds) => TrackCustom("custom.game.consentpopup",
        ("age", -1), ("analytics_optin", analytics ? 1 : 0), ("duration", seconds), ("marketing_optin", marketing ? 1 : 0), ("popup_modular_version", "1_1_1"));

    /// <summary>Happens before anything can be told, so it waits.</summary>
    public void TrackCustomPlayerContentDownload(eDownloadStatus status, int size)
    {
        // Asks for consent and for whether the service is wanted, not for CanTrack, because the
        // event is queued with ManagerVEXO and does not go through Send.
        if (!GDPRManager.MayRecord || !ManagerVEXO.IsWanted) return;
        // The status is turned into text by hand, as the conversion that Send does for
        // enumerations is not on this path.
        var parameters = new List<(string, object?)> { ("status", status.ToString()), ("downloadType", "SecondaryDownload_Customizer") };
        if (status == eDownloadStatus.Started) mStartContentDownload = TimeUtils.NowUTC;
        else
        {
            // Size and duration belong to Completed and Fail. The size given with Started is
            // ignored, and the duration is added only if a start was seen.
            parameters.Add(("size", size));
            if (mStartContentDownload is { } start) parameters.Add(("duration", (int)(TimeUtils.NowUTC - start).TotalSeconds));
        }
        ManagerVEXO.getThis().addEvent("custom.player.contentDownload", parameters);
    }

    private static void TrackCustom(string name, params ReadOnlySpan<(string, object?)> values)
    {
        // Guards on the service's permission alone, so these events do not depend on mCanTrack.
        if (ManagerVEXO.CanTrack) Send(name, values);
    }
}
