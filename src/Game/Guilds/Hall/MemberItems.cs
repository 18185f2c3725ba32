using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Guilds;

/// <summary>Above the members of one role.</summary>
public sealed class ScreenGuildsMembersDivider : IScrollBoxItem
{
    [Part("Title")] private TextView title = null!;
    [Part("Amount")] private TextView places = null!;
    [Part("Icon")] private ImageView icon = null!;

    private ManagerGuilds.eUserRoleType mRole;

    public void configure(ManagerGuilds.eUserRoleType role, int amount, int amountTotal)
    {
        mRole = role;
        icon.Sprite = World.Current.Assets.Load<Sprite>(ManagerGuilds.getRoleIcon(role));
        UIUtils.setText(places, string.Create(CultureInfo.InvariantCulture, $"{amount}/{amountTotal}"));
        translate();
    }

    public override void translate() => UIUtils.setText(title, TranslationsManager.Instance.get(ManagerGuilds.getRoleTID(mRole)));
}

/// <summary>Somebody in the player's guild.</summary>
public sealed class ScreenGuildsMembersItem : IScrollBoxItem
{
    [Part("Username")] private TextView username = null!;
    [Part("LevelValue")] private TextView level = null!;
    [Part("Amount")] private TextView amount = null!;
    [Part("LastLoginText")] private TextView lastLogin = null!;
    [Part("Glow")] private SceneObject glow = null!;
    [Part("ButtonInfo")] private SceneObject info = null!;

    public GuildsManager.GuildMember Member { get; private set; } = null!;
    public override string Id => Member.m_strUserID;

    /// <param name="highlight">The player has not met him yet.</param>
    public void configure(GuildsManager.GuildMember member, bool highlight)
    {
        Member = member;
        UIUtils.setGOVisible(glow, highlight);
        UIUtils.setGOVisible(info, member.m_strUserID != ManagerGuilds.OwnId);
        UIUtils.setText(username, ManagerGuilds.getMemberName(member));
        UIUtils.setText(level, ManagerGuilds.getMemberLevel(member).ToString(CultureInfo.InvariantCulture));
        UIUtils.setText(amount, UIUtils.formatWhole(ManagerGuilds.getMemberXP(member)));
        translate();
    }

    public override void translate() => UIUtils.setText(lastLogin, ManagerGuilds.loginTimeText(ManagerGuilds.getMemberLastLogin(Member)));

    [Tap("ButtonInfo")]
    private void Meet()
    {
        if (PersistenceManager.Instance.GuildPlayers is { } seen && !seen.Contains(Member.m_strUserID))
            PersistenceManager.Instance.GuildPlayers = [.. seen, Member.m_strUserID];
        UIUtils.setGOVisible(glow, false);
        ScreenGuildsMain.refreshNotifications();
        ManagerGameFlow.getThis().changeState(E_GUILD_MEMBER_DETAIL, null, Member.m_strUserID);
    }
}

/// <summary>A line of news.</summary>
public sealed class ScreenGuildsActivityFeedItem : IScrollBoxItem
{
    [Part("Text")] private TextView text = null!;

    private ManagerGuilds.TFeedbackChatItem news = null!;

    public void configure(ManagerGuilds.TFeedbackChatItem chatItem)
    {
        news = chatItem;
        translate();
    }

    public override void translate() => UIUtils.setText(text, news.getText());
}
