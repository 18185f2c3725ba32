using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Guilds;

/// <summary>Who wants to join the player's guild.</summary>
public sealed class PopupGuildRequests : IPopup
{
    [Part("InfoText")] private TextView info = null!;
    [Part("ButtonRejectAll")] private SceneObject rejectAll = null!;
    [Part("EmptyState")] private SceneObject empty = null!;

    private UIScrollList mScrollList = null!;

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();

    public override void configure(string parameters)
    {
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: false,
            center: false, canPick: false, UIScrollListFilterClass.idGuildRequests());
        Guilds.generateSeenRequests();
    }

    public override void translate()
    {
        base.translate();
        UIUtils.setText(info,
            TranslationsManager.Instance.get("TID_GUILDS_GUILD_REQUESTS_MANAGE_COUNTER",
                Guilds.GuildRequests.Count.ToString(CultureInfo.InvariantCulture), Guilds.Settings.Text("guildRequestsSoftLimit")));
        UIUtils.setGOVisible(empty, Guilds.GuildRequests.Count == 0);
        UIUtils.setGOVisible(rejectAll, Guilds.IsLeaderOrOfficer && Guilds.GuildRequests.Count > 0);
        mScrollList.translate();
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_GUILDS_MAIN, () =>
    {
        close();
        ManagerGuilds.handleGuildChangeState();
    });

    /// <summary>Somebody has been answered. With the last one the popup goes.</summary>
    public void refreshData()
    {
        mScrollList.refillCurrent();
        translate();
        if (Guilds.GuildRequests.Count == 0) forceClose();
    }

    [Tap("ButtonRejectAll")]
    private void RejectAll() => UIUtils.showGuildConfirmationPopup("TID_GUILDS_DIALOG_ERROR_TITLE",
        "TID_GUILDS_DIALOG_WARNING_REJECT_REQUESTS", "UI/Assets/Icons/warning-big",
        static () => Guilds.rejectAllRequests(static () => AtTheDoor.Tell("TID_GUILDS_DIALOG_CONFIRMATION_REQUESTS_REJECTED", true),
            static _ => AtTheDoor.Tell("TID_GUILDS_DIALOG_CONFIRMATION_GENERAL_ERROR_DESC", false)),
        null, null);
}

/// <summary>Lets somebody in, or sends him away, and says how it went.</summary>
public static class AtTheDoor
{
    public static void Accept(string userId) => ManagerGuilds.getThis().acceptRequest(userId, static () => Tell("TID_GUILDS_REQUEST_ACCEPTED", true),
        static error => Tell(
            error is ManagerGuilds.eError.E_GUILD_FULL ? "TID_GUILDS_DIALOG_CONFIRMATION_REQUESTS_FULL" : "TID_GUILDS_DIALOG_CONFIRMATION_GENERAL_ERROR_DESC",
            false));

    public static void Reject(string userId) =>
        ManagerGuilds.getThis().rejectRequest(userId, static () => Tell("TID_GUILDS_DIALOG_CONFIRMATION_REQUESTS_REJECTED", true),
            static _ => Tell("TID_GUILDS_DIALOG_CONFIRMATION_GENERAL_ERROR_DESC", false));

    public static void Tell(string body, bool good) => UIUtils.showGuildConfirmationPopup(
        good ? "TID_GUILDS_DIALOG_CONFIRMATION_SUCCESS_ACTION_TITLE" : "TID_GUILDS_GUILD_CREATION_DIALOG_FAIL_ERROR_TITLE",
        body,
        "UI/Assets/Icons/" + (good ? "call-green" : "cross-red"), static () =>
        {
            if (PopupManager.Instance.get<IPopup>("GuildMemberDetail").Exists(out var detail)) detail.forceClose();
            if (PopupManager.Instance.get<PopupGuildRequests>("GuildRequests").Exists(out var requests)) requests.refreshData();
        }, null);
}

/// <summary>Somebody at the door.</summary>
public sealed class PopupGuildRequestsListItem : IScrollBoxItem
{
    [Part("Username")] private TextView username = null!;
    [Part("LevelValue")] private TextView level = null!;
    [Part("SentText")] private TextView sent = null!;
    [Part("LeagueIcon")] private ImageView league = null!;
    [Part("TextLeague")] private TextView leagueName = null!;
    [Part("ButtonAccept")] private SceneObject accept = null!;
    [Part("ButtonReject")] private SceneObject reject = null!;

    public ManagerGuilds.IncomingRequestData Request { get; private set; } = null!;
    public override string Id => Request.UserId;

    /// <summary>Everybody begins in the first one, so it says nothing of him.</summary>
    private Stonewake.Rules.Arena.TPVPLeague? League => Request.League > 0 ? ManagerGuilds.getLeague(Request.League) : null;

    public void configure(ManagerGuilds.IncomingRequestData request)
    {
        Request = request;
        UIUtils.setText(username, request.Name);
        UIUtils.setText(level, request.Level.ToString(CultureInfo.InvariantCulture));
        league.Owner.SetActive(League is not null);
        if (League is { } found) league.Sprite = World.Current.Assets.Load<Sprite>(found.Icon);
        foreach (var button in new[] { accept, reject }) UIUtils.setGOVisible(button, ManagerGuilds.getThis().IsLeaderOrOfficer);
        translate();
    }

    public override void translate()
    {
        UIUtils.setText(sent, SentText(Request));
        UIUtils.setText(leagueName, TranslationsManager.Instance.get(League?.LeagueNameTID ?? ""));
    }

    public static string SentText(ManagerGuilds.IncomingRequestData request) =>
        TranslationsManager.Instance.get("TID_GUILDS_GUILD_REQUESTS_MANAGE_REQUEST_MADE",
            TimeUtils.getLongTime((long)Math.Max(0, TimeUtils.NowServerDouble - request.SentAt / 1000.0)).TrimEnd());

    [Tap("ButtonAccept")] private void Accept() => AtTheDoor.Accept(Id);
    [Tap("ButtonReject")] private void Reject() => AtTheDoor.Reject(Id);
    [Tap("ButtonInfo")] private void Look() => ManagerGameFlow.getThis().changeState(E_GUILD_MEMBER_DETAIL, null, Id);
}
