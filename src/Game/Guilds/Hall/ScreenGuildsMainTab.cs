using Stonewake.Engine.Ui;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Guilds.ManagerGuilds.eError;

namespace Stonewake.Game.Guilds;

/// <summary>The hall's first tab, with a face for members and one for those who are still looking.</summary>
public sealed class ScreenGuildsMainTab : Component
{
    [Part("EmptyState")] private ScreenGuildsMainTabEmptyState empty = null!;
    [Part("Guilds")] private ScreenGuildsMainTabGuilds guild = null!;

    public void configure() => guild.configure();
    public void refreshActivityFeed() => guild.refreshActivityFeed();

    public void refreshData()
    {
        var isMember = ManagerGuilds.getThis().Guild is not null;
        UIUtils.setGOVisible(empty.Owner, !isMember);
        UIUtils.setGOVisible(guild.Owner, isMember);
        if (isMember)
        {
            guild.refreshGuildInfo();
            empty.forget();
        }
        else empty.refreshGuildInfo();
    }
}

/// <summary>The ways into a guild, and why the player is in none.</summary>
public sealed class ScreenGuildsMainTabEmptyState : Component
{
    [Part("ViewRequest")] private SceneObject request = null!;
    [Part("RequestGuildName")] private TextView guildName = null!;
    [Part("RequestMembersAmount")] private TextView members = null!;
    [Part("RequestLevelValue")] private TextView level = null!;
    [Part("RequestConditions")] private TextView conditions = null!;
    [Part("Feedback")] private SceneObject feedback = null!;
    [Part("FeedbackBody")] private TextView reason = null!;

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();
    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();

    /// <summary>What was read here before somebody joined is no news when he leaves.</summary>
    public void forget() => UIUtils.setText(reason, "");

    public void refreshGuildInfo()
    {
        var asked = Guilds.UserRequest;
        var waits = asked?.Status == ManagerGuilds.eRequestStatus.PENDING;
        UIUtils.setGOVisible(request, waits);
        UIUtils.setText(guildName, TranslationsManager.Instance.get("TID_GUILDS_REQUEST_SENT"));
        if (waits && Guilds.getGuild(asked!.GuildId) is { } guild)
        {
            UIUtils.setText(guildName, guild.m_strName);
            UIUtils.setText(members, Text(guild.m_iMemberCount));
            UIUtils.setText(level, Text(ManagerGuilds.getGuildLevel(guild)));
            UIUtils.setText(conditions, new GuildWords(guild).Conditions);
        }
        if (asked?.Status == ManagerGuilds.eRequestStatus.REJECTED)
        {
            Tell("TID_GUILDS_EMPTY_STATE_REJECTED_FEEDBACK");
            // The player has read that he was refused, so the request can go.
            Guilds.cancelRequestToGuild(asked.GuildId);
        }
        else if (Guilds.Kicked && !waits) Tell("TID_GUILDS_EMPTY_STATE_KICKED_FEEDBACK");
        else if (waits || reason.Text.Length == 0) UIUtils.setGOVisible(feedback, false);
    }

    [Tap("ButtonSearch")] private void Search() => Flow.changeState(E_GUILD_SEARCH);

    [Tap("ButtonCreate")]
    private void Found()
    {
        if (Guilds.hasRequests(ManagerGuilds.eRequestStatus.PENDING)) UIUtils.showFeedbackText("TID_GUILDS_EMPTY_FEEDBACK_CREATE");
        else Flow.changeState(E_GUILDS_CREATION);
    }

    [Tap("ButtonViewRequest")] private void View() => Flow.changeState(E_GUILD_DETAIL, null, Guilds.UserRequest?.GuildId ?? "");

    private void Tell(string tid)
    {
        UIUtils.setText(reason, TranslationsManager.Instance.get(tid));
        UIUtils.setGOVisible(feedback, true);
    }
}

/// <summary>The player's guild.</summary>
public sealed class ScreenGuildsMainTabGuilds : Component
{
    [Part("GuildName")] private TextView guildName = null!;
    [Part("GuildDescription")] private TextView description = null!;
    [Part("Username")] private TextView username = null!;
    [Part("MemberRank")] private TextView rank = null!;
    [Part("MemberRankIcon")] private ImageView rankIcon = null!;
    [Part("AmountGuildXP")] private TextView ownXP = null!;
    [Part("GuildEmblem")] private GuildEmblem emblem = null!;
    [Part("LevelValue")] private TextView level = null!;
    [Part("XPValue")] private TextView xpText = null!;
    [Part("XPForeground")] private ImageView xpBar = null!;
    [Part("Activity")] private TextView activity = null!;
    [Part("GuildsDetail")] private SceneObject detail = null!;
    [Part("GuildsMembers")] private SceneObject people = null!;
    [Part("Pages")] private SceneObject pages = null!;
    [Part("NewMembers")] private SceneObject newMembers = null!;
    [Part("ButtonEditGuildSettings")] private SceneObject edit = null!;
    [Part("ButtonRecruitment")] private SceneObject recruitment = null!;
    [Part("RecruitmentText")] private TextView recruitmentText = null!;
    [Part("LeaveText")] private TextView leaveText = null!;
    [Part("ButtonViewGuildRequests")] private SceneObject requests = null!;
    [Part("BodyText")] private TextView requestsText = null!;
    [Part("EmptyStateText")] private SceneObject noNews = null!;

    private UIScrollList? mScrollList, mScrollListTop, mScrollListActivityFeed;

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();
    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();

    public void configure()
    {
        _ = new ButtonGroup((page, _) => Show(page == 0), pages, "", autoClickFirst: true);
        GameNotificationsManager.Instance.addNotification(GameNotificationsManager.eNotificationType.NONE,
            newMembers, Guilds.newPlayersInGuild, null, GameNotificationsManager.NotificationGlobeType.BLUE);
    }

    public void refreshGuildInfo()
    {
        if (Guilds.Guild is not { } guild) return;
        var texts = TranslationsManager.Instance;
        UIUtils.setText(guildName, guild.m_strName);
        UIUtils.setText(description, ManagerGuilds.getGuildActivity(guild) == 0
            ? $"{guild.m_strDescription}\n<color=gold>{ManagerGuilds.WarningOf(Guilds.getDaysToDismantle())}</color>"
            : guild.m_strDescription);
        UIUtils.setText(username, AvatarManager.Instance.Name);
        UIUtils.setText(activity, texts.get(ManagerGuilds.getActivityTID(ManagerGuilds.getGuildActivity(guild))));
        emblem.Parts = EmblemParts.Of(guild);

        var role = Guilds.GetRole() ?? ManagerGuilds.eUserRoleType.MEMBER;
        UIUtils.setText(rank, texts.get(ManagerGuilds.getRoleTID(role)));
        rankIcon.Sprite = World.Current.Assets.Load<Sprite>(ManagerGuilds.getRoleIcon(role));
        UIUtils.setText(ownXP, Number(guild.m_kMembers.GetValueOrDefault(ManagerGuilds.OwnId) is { } own ? ManagerGuilds.getMemberXP(own) : 0));
        edit.SetActive(role == ManagerGuilds.eUserRoleType.LEADER);
        recruitment.SetActive(role == ManagerGuilds.eUserRoleType.LEADER);
        UIUtils.setText(recruitmentText, texts.get(guild.m_bVisible ? "TID_GUILDS_STOP_RECRUITING" : "TID_GUILDS_OPEN_RECRUITING"));
        UIUtils.setText(leaveText, texts.get(guild.m_iMemberCount > 1 ? "TID_GUILDS_BTN_LEAVE" : "TID_GUILDS_BTN_DELETE"));

        var waiting = Guilds.GuildRequests.Count;
        UIUtils.setGOVisible(requests, waiting > 0);
        UIUtils.setText(requestsText, waiting > 0 ? texts.get("TID_GUILDS_GUILD_REQUESTS_SOME", Number(waiting)) : texts.get("TID_GUILDS_GUILD_REQUESTS_ANY"));

        var (xp, levels) = (ManagerGuilds.getGuildXP(guild), ManagerGuilds.ProgressionNodes);
        var (begin, end) = (levels.getCurrentLevelXP(xp), levels.getNextLevelXP(xp));
        UIUtils.setText(level, Number(ManagerGuilds.getGuildLevel(guild)));
        UIUtils.setText(xpText, xp < end ? $"{Number(xp)}/{Number(end)}" : Number(xp));
        xpBar.FillAmount = end > begin ? (float)(xp - begin) / (end - begin) : 0;
        refreshList();
    }

    public void refreshList()
    {
        Refill(ref mScrollList, UIScrollListFilterClass.idGuildMembers(), "BoxMembers", multiple: true);
        Refill(ref mScrollListTop, UIScrollListFilterClass.idGuildTopMembers(), "Top", multiple: false);
        refreshActivityFeed();
    }

    public void refreshActivityFeed()
    {
        Refill(ref mScrollListActivityFeed, UIScrollListFilterClass.idGuildActivityFeed(), "Box", multiple: false);
        UIUtils.setGOVisible(noNews, Guilds.FeedbackTexts.Count == 0);
    }

    [Tap("ButtonEditGuildSettings")] private void Edit() => Flow.changeState(E_GUILDS_CREATION, null, Guilds.UserGuildId);
    [Tap("ButtonViewGuildRequests")] private void Requests() => Flow.changeState(E_GUILDS_REQUESTS);
    [Tap("ChatButton")] private void Chat() => Flow.changeState(E_NEW_CHAT);

    [Tap("ButtonSearch")] private void Search() => Flow.changeState(E_GUILD_SEARCH);

    [Tap("ButtonPotions")]
    private void BringCocoa()
    {
        if (Guilds.getUserGuildLevel() >= ManagerGuilds.ProgressionNodes.MaxLevel) UIUtils.showFeedbackText("TID_GUILDS_MAX_LEVEL_BODY");
        else if (GuildPotionsManager.Instance.hasPotions()) Flow.changeState(E_GUILDS_POTIONS);
        else UIUtils.showFeedbackText("TID_GUILDS_NO_POTIONS_DESC");
    }

    /// <summary>Opens or closes the guild for newcomers.</summary>
    [Tap("ButtonRecruitment")]
    private void Recruit()
    {
        if (Guilds.Guild is not { } guild) return;
        var (title, body) = guild.m_bVisible
            ? ("TID_GUILDS_STOP_RECRUITING", "TID_GUILDS_DIALOG_WARNING_RECRUITING_CLOSED")
            : ("TID_GUILDS_OPEN_RECRUITING", "TID_GUILDS_DIALOG_WARNING_RECRUITING_OPEN");
        UIUtils.showGuildConfirmationPopup(title, body, "UI/Assets/Icons/call-green", () =>
        {
            var data = (JsonObject)guild.m_kGameGuildData.DeepClone();
            var config = new GuildsManager.GuildConfig(guild.m_strName, guild.m_strDescription,
                guild.m_bPublic, !guild.m_bVisible, guild.m_strChatWelcomeMessage, data);
            if (!Guilds.createOrEditGuild(false, config, ManagerGuilds.handleGuildChangeState, static _ => Failed())) Failed();
        }, null, null);

        static void Failed() => UIUtils.showGuildConfirmationPopup("TID_GUILDS_GUILD_CREATION_DIALOG_FAIL_ERROR_TITLE",
            "TID_GUILDS_DIALOG_CONFIRMATION_GENERAL_ERROR_DESC", "UI/Assets/Icons/cross-red", null, null);
    }

    [Tap("ButtonLeaveGuild")]
    private void Leave()
    {
        if (Guilds.Guild is { m_iMemberCount: > 1 } && Guilds.GetRole() == ManagerGuilds.eUserRoleType.LEADER)
            UIUtils.showGuildConfirmationPopup("TID_GUILDS_DIALOG_ERROR_TITLE",
                "TID_GUILDS_DIALOG_WARNING_LEAVE_GUILD_LEADER", "UI/Assets/Icons/cross-red", null, null);
        else
            UIUtils.showGuildConfirmationPopup("TID_GUILDS_DIALOG_ERROR_TITLE",
                Guilds.Guild is { m_iMemberCount: > 1 } ? "TID_GUILDS_DIALOG_WARNING_LEAVE_GUILD" : "TID_GUILDS_DIALOG_WARNING_CLOSE_GUILD",
                "UI/Assets/Icons/warning-big", static () => Guilds.leave(Left, static error =>
            {
                var body = error is E_GUILD_NOT_EXISTS or E_MEMBER_NOT_IN_USER_GUILD ? "TID_GUILDS_EMPTY_STATE_KICKED_FEEDBACK"
                    : error is E_GUILD_NOT_EMPTY ? "TID_GUILDS_DIALOG_WARNING_LEAVE_GUILD_LEADER"
                    : "TID_GUILDS_DIALOG_CONFIRMATION_GENERAL_ERROR_DESC";
                UIUtils.showGuildConfirmationPopup("TID_GUILDS_GUILD_CREATION_DIALOG_FAIL_ERROR_TITLE",
                    body, "UI/Assets/Icons/cross-red", ManagerGuilds.handleGuildChangeState, null);
            }), null, null);

        static void Left()
        {
            PersistenceManager.Instance.LastGuildLevel = -1;
            ManagerGuilds.handleKick();
        }
    }

    private void Show(bool today)
    {
        UIUtils.setGOVisible(detail, today);
        UIUtils.setGOVisible(people, !today);
    }

    private void Refill(ref UIScrollList? list, UIScrollListFilterClass content, string box, bool multiple)
    {
        if (list is null) list = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple, center: false, canPick: false, "", box, content);
        else list.refillCurrent();
    }

    private static string Number(long number) => UIUtils.formatWhole(number);
}
