using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Guilds;

/// <summary>A guild in which the player is not. Parameters: its id, and the place to go back to.</summary>
public sealed class PopupGuildDetail : IPopup
{
    [Part("Face")] private SceneObject face = null!;
    [Part("Rules")] private SceneObject rules = null!;
    [Part("GuildEmblem")] private GuildEmblem emblem = null!;
    [Part("LevelText")] private TextView level = null!;
    [Part("MembersAmount")] private TextView members = null!;
    [Part("GuildActivityText")] private TextView activity = null!;
    [Part("GuildDescription")] private TextView description = null!;
    [Part("GuildType")] private TextView type = null!;
    [Part("Country")] private TextView country = null!;
    [Part("Conditions")] private TextView conditions = null!;
    [Part("InfoText")] private TextView info = null!;
    [Part("Wait")] private Countdown wait = null!;
    [Part("ButtonJoin")] private SceneObject join = null!;
    [Part("ButtonJoinText")] private TextView joinText = null!;
    [Part("ButtonCancelRequest")] private SceneObject cancel = null!;

    private string mId = "";

    /// <summary>None for one that was asked before the program began: not every service describes it again.</summary>
    private GuildsManager.Guild? mGuild;
    private ManagerGameFlow.eGameState mPrevState = E_GUILDS_MAIN;

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();

    public override void configure(string parameters)
    {
        var parts = parameters.Split(',');
        mGuild = Guilds.getGuild(mId = parts[0]);
        if (parts.Length > 1 && Enum.TryParse<ManagerGameFlow.eGameState>(parts[1], out var state)) mPrevState = state;
        wait.follow(() => __currentT() is > 0 and var left ? left : -1, translate);
    }

    /// <summary>Seconds until the player may join, if nothing else keeps him out.</summary>
    private double __currentT() => mGuild is null || Guilds.hasRequests(ManagerGuilds.eRequestStatus.PENDING) ? 0
        : Math.Max(Guilds.nextSendRequestBecauseKickByGuildAvailableAt(mGuild.m_strID), Guilds.NextLeaveGuildAvailableAt);

    public override void translate()
    {
        base.translate();
        var texts = TranslationsManager.Instance;
        var (waits, asked) = (Guilds.hasRequests(ManagerGuilds.eRequestStatus.PENDING),
            Guilds.UserRequests.GetValueOrDefault(mId)?.Status == ManagerGuilds.eRequestStatus.PENDING);
        if (Owner.FindBelow("Ribbon").Exists(out var ribbon))
            UIUtils.setText(ribbon.FindBelow("Title"), mGuild?.m_strName ?? texts.get("TID_GUILDS_DETAIL_CANCEL_REQUEST"));
        UIUtils.setGOVisible(cancel, asked);
        UIUtils.setGOVisible(face, mGuild is not null);
        UIUtils.setGOVisible(rules, mGuild is not null);
        if (mGuild is null)
        {
            UIUtils.setGOVisible(join, false);
            UIUtils.setText(info, asked ? texts.get("TID_GUILDS_REQUEST_SENT_SAME_GUILD") : "");
            return;
        }
        var words = new GuildWords(mGuild);
        emblem.Parts = EmblemParts.Of(mGuild);
        UIUtils.setText(level, words.Level);
        UIUtils.setText(members, words.Members);
        UIUtils.setText(activity, words.Activity);
        UIUtils.setText(description, mGuild.m_strDescription);
        UIUtils.setText(type, texts.get(mGuild.m_bPublic ? "TID_GUILDS_TYPE_PUBLIC" : "TID_GUILDS_TYPE_PRIVATE"));
        UIUtils.setText(country,
            texts.get(CountriesManager.Instance.getCountryByISOCode(ManagerGuilds.countryCode(mGuild))?.TID
                ?? "TID_GUILDS_GUILD_CREATION_COUNTRY_NOT_DEFINED"));
        UIUtils.setText(conditions, words.Conditions);
        UIUtils.setText(joinText, words.Join);
        UIUtils.setGOVisible(join, !waits && Guilds.UserGuildId.Length == 0 && Guilds.isGuildAvailable(mGuild));
        UIUtils.setText(info,
            asked ? ""
                : !ManagerGuilds.playerMeetsRequirements(mGuild) ? texts.get("TID_GUILDS_DETAIL_REQUIREMENTS_NOT_MET")
                : waits ? texts.get("TID_GUILDS_DETAIL_REQUEST_PENDING")
                : Guilds.UserGuildId.Length > 0 ? texts.get("TID_GUILDS_DETAIL_LEAVE_GUILD")
                : words.Refusal);
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(mPrevState, () =>
    {
        if (PopupManager.Instance.get<PopupGuildSearch>("GuildSearch").Exists(out var search)) search.refresh();
        ManagerGuilds.handleGuildChangeState();
        close();
    });

    [Tap("ButtonJoin")]
    private void Join()
    {
        if (mGuild is not null) Joining.Join(mGuild, forceClose);
    }

    [Tap("ButtonCancelRequest")]
    private void TakeBack()
    {
        Guilds.cancelRequestToGuild(mId, () => Tell("TID_GUILDS_DIALOG_REQUEST_CANCEL_BODY", "call-green"), error =>
            Tell(
                error is ManagerGuilds.eError.E_USER_ALREADY_IN_GUILD
                    ? "TID_GUILDS_DIALOG_CONFIRMATION_REQUESTS_ACCEPTED"
                    : "TID_GUILDS_DIALOG_CONFIRMATION_GENERAL_ERROR_DESC",
                "cross-red"));

        void Tell(string body, string icon) =>
            UIUtils.showGuildConfirmationPopup("TID_GUILDS_DIALOG_REQUEST_CANCEL_TITLE", body, "UI/Assets/Icons/" + icon, forceClose, null);
    }
}
