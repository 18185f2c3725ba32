using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Guilds.ManagerGuilds;
using static Stonewake.Game.Guilds.ManagerGuilds.eUserRoleType;

namespace Stonewake.Game.Guilds;

/// <summary>Somebody in the player's guild or at its door, and what the player may decide about him. Its parameter is his id.</summary>
public sealed class PopupGuildMemberDetail : IPopup
{
    /// <summary>With room for buttons, and without.</summary>
    private const float Height = 700, LowHeight = 570;

    private const string Good = "UI/Assets/Icons/call-green", Question = "UI/Assets/Icons/warning-big";

    [Part("UserName")] private TextView username = null!;
    [Part("LevelAmount")] private TextView level = null!;
    [Part("LastLoginText")] private TextView lastLogin = null!;
    [Part("Face")] private TextureView face = null!;
    [Part("Plate")] private SceneObject plate = null!;
    [Part("Words")] private TextView words = null!;
    [Part("LeagueIcon")] private ImageView leagueIcon = null!;
    [Part("LeagueName")] private TextView leagueName = null!;
    [Part("GuildXPAmount")] private SceneObject xp = null!;
    [Part("AmountRepPoints")] private TextView xpText = null!;
    [Part("GuildRoleIcon")] private ImageView roleIcon = null!;
    [Part("GuildRoleText")] private TextView roleText = null!;
    [Part("KickLimitationInfo")] private TextView kicks = null!;
    [Part("KickTime")] private Countdown kickTime = null!;
    [Part("InternalUser")] private SceneObject inside = null!;
    [Part("ExternalUser")] private SceneObject outside = null!;
    [Part("ButtonPromote")] private SceneObject promote = null!;
    [Part("ButtonDemote")] private SceneObject demote = null!;
    [Part("ButtonKick")] private SceneObject kick = null!;

    private string mMemberUID = "";
    private bool mIsInternal;

    private static ManagerGuilds Guilds => getThis();

    private GuildsManager.GuildMember? Member => Guilds.Guild?.m_kMembers.GetValueOrDefault(mMemberUID);

    public override void configure(string parameters)
    {
        mMemberUID = parameters;
        mIsInternal = Member is not null;
        if ((Member?.m_kGameMemberData.Members("look") ?? Guilds.GuildRequests.Find(request => request.UserId == mMemberUID)?.Look) is { } look)
            Owner.GetOrAdd<AvatarFaceRenderer>().GenerateFace(face, TAvatarData.loadAvatarData(look, 1, 0), isNear: true);
        // Only the server knows how many of them are then forgotten.
        kickTime.follow(static () => Guilds.CanKick ? -1 : TimeUtils.DAY_TO_SECONDS - (TimeUtils.NowServerDouble - Guilds.OldestKick / 1000.0),
            Guilds.CanKick ? null : () => Guilds.askForConfig(() =>
            {
                if (this.Exists()) translate();
            }));
    }

    public override void translate()
    {
        var member = Member;
        // He has left meanwhile, and isn't at the door.
        if (mIsInternal && member is null) return;
        base.translate();
        __setTitleTID(member is null ? "TID_GUILDS_MEMBER_DETAIL_TITLE" : "TID_GUILDS_PLAYER_DETAIL_TITLE");
        inside.SetActive(member is not null);
        outside.SetActive(member is null && Guilds.IsLeaderOrOfficer);
        UIUtils.setGOVisible(xp, member is not null);
        roleIcon.Owner.SetActive(member is not null || Guilds.IsLeaderOrOfficer);
        UIUtils.setText(kicks, "");
        if (member is not null) ShowMember(member);
        else if (Guilds.GuildRequests.Find(request => request.UserId == mMemberUID) is { } request)
        {
            Show(request.Name, request.Level, request.League, request.LastLogin);
            UIUtils.setText(roleText, Guilds.IsLeaderOrOfficer ? PopupGuildRequestsListItem.SentText(request) : "");
        }
        var panel = (RectNode)plate.Node.Parent!;
        panel.SetSize(panel.Rect.Size with
        {
            Y = outside.ActiveSelf || new[] { kick, demote, promote }.Any(static button => button.ActiveSelf) ? Height : LowHeight
        });
    }

    /// <summary>Back to the hall, or to the others at the door.</summary>
    public override void forceClose() =>
        ManagerGameFlow.getThis().changeState(PopupManager.Instance.exists("GuildRequests") ? E_GUILDS_REQUESTS : E_GUILDS_MAIN, close);

    private void ShowMember(GuildsManager.GuildMember member)
    {
        var texts = TranslationsManager.Instance;
        Show(getMemberName(member), getMemberLevel(member), getMemberLeague(member), getMemberLastLogin(member));
        UIUtils.setText(xpText, UIUtils.formatWhole(getMemberXP(member)));
        var (me, him) = (Guilds.GetRole() ?? MEMBER, getMemberRole(member));
        UIUtils.setText(roleText, texts.get("TID_GUILDS_MEMBER_DETAIL_ROLE", texts.get(getRoleTID(him))));
        roleIcon.Sprite = World.Current.Assets.Load<Sprite>(getRoleIcon(him));
        var isAbove = me < him && me != MEMBER;
        promote.SetActive(isAbove && (him == ADMIN || Guilds.getRoleCount(ADMIN) < Guilds.getRoleMaxAmount(ADMIN)));
        demote.SetActive(isAbove && him == ADMIN);
        kick.SetActive(isAbove && Guilds.CanKick);
        UIUtils.setText(words, isAbove || !Guilds.CanKick ? "" : LastWords(getMemberName(member)));
        UIUtils.setText(kicks, texts.get("TID_GUILDS_MEMBER_DETAIL_KICKED_PLAYERS", Text(Guilds.NumKicks), Text(Guilds.MaxKicks)));
    }

    /// <summary>What somebody has last said at the fireside.</summary>
    private static string LastWords(string name) =>
        Chat.ManagerChat.getThis().GetRoom(Chat.ChatRoom.RoomType.GUILD).Messages.LastOrDefault(entry => entry.User == name && !entry.IsBanned) is { } said
            ? $"“{said.Text}”"
            : "";

    private void Show(string name, int itsLevel, int league, long login)
    {
        leagueIcon.Owner.SetActive(getLeague(league) is not null);
        leagueIcon.Sprite = World.Current.Assets.Load<Sprite>(getLeague(league)?.Icon ?? "");
        UIUtils.setText(leagueName, TranslationsManager.Instance.get(getLeague(league)?.LeagueNameTID ?? "TID_GUILDS_MEMBER_DETAIL_NO_LEAGUE"));
        UIUtils.setText(username, name);
        UIUtils.setText(level, Text(itsLevel));
        UIUtils.setText(lastLogin, loginTimeText(login));
    }

    [Tap("ButtonAccept")] private void Accept() => AtTheDoor.Accept(mMemberUID);
    [Tap("ButtonReject")] private void Reject() => AtTheDoor.Reject(mMemberUID);

    /// <summary>An officer can only become the leader, in the player's place.</summary>
    [Tap("ButtonPromote")]
    private void Promote()
    {
        if (Member is not { } member) return;
        if (getMemberRole(member) == ADMIN)
            Ask("TID_GUILDS_DIALOG_ERROR_TITLE", Say("TID_GUILDS_DIALOG_CONFIRMATION_PROMOTE_TO_LEADER"),
                Question, () => Guilds.switchLeader(mMemberUID, Promoted, Failed));
        else
            Ask("TID_GUILDS_DIALOG_CONFIRMATION_PROMOTE_TITLE", Change("TID_GUILDS_DIALOG_CONFIRMATION_PROMOTE_DESC", MEMBER, ADMIN),
                Good, () => Guilds.promoteUser(mMemberUID, Promoted, Failed));
    }

    [Tap("ButtonDemote")]
    private void Demote() =>
        Ask("TID_GUILDS_DIALOG_CONFIRMATION_DEMOTE_TITLE", Change("TID_GUILDS_DIALOG_CONFIRMATION_DEMOTE_DESC", ADMIN, MEMBER),
            Good, () => Guilds.demoteUser(mMemberUID, () => Tell("TID_GUILDS_DIALOG_CONFIRMATION_SUCCESS_DEMOTION"), Failed));

    [Tap("ButtonKick")]
    private void Kick() => Ask("TID_GUILDS_DIALOG_CONFIRMATION_KICK_TITLE",
        Say("TID_GUILDS_DIALOG_CONFIRMATION_KICK_DESC"), Good, () => Guilds.kick(mMemberUID, () =>
    {
        forceClose();
        Tell("TID_GUILDS_DIALOG_CONFIRMATION_SUCCESS_KICK");
    }, Failed));

    private void Promoted() => Tell("TID_GUILDS_DIALOG_CONFIRMATION_SUCCESS_PROMOTION");

    private void Tell(string body)
    {
        translate();
        handleGuildChangeState();
        UIUtils.showGuildConfirmationPopup("TID_GUILDS_DIALOG_CONFIRMATION_SUCCESS_ACTION_TITLE",
            TranslationsManager.Instance.get(body, Say(getRoleTID(Member is { } member ? getMemberRole(member) : MEMBER))), Good, null, null);
    }

    private void Failed(eError error)
    {
        translate();
        UIUtils.showGuildConfirmationPopup("TID_ERROR", "TID_GUILDS_DIALOG_CONFIRMATION_GENERAL_ERROR_DESC", "UI/Assets/Icons/cross-red", null, null);
    }

    private static void Ask(string title, string body, string icon, Action yes) => UIUtils.showGuildConfirmationPopup(title, body, icon, yes, null, null);

    private static string Change(string tid, eUserRoleType from, eUserRoleType to) =>
        TranslationsManager.Instance.get(tid, Say(getRoleTID(from)), Say(getRoleTID(to)));

    private static string Say(string tid) => TranslationsManager.Instance.get(tid);
}
