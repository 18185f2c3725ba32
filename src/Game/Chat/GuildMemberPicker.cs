using Stonewake.Engine.Ui;

namespace Stonewake.Game.Chat;

public static class ChatLists
{
    extension(UIScrollListFilterClass)
    {
        /// <summary>Everybody else in the player's guild, to choose whom to invite.</summary>
        public static UIScrollListFilterClass idGuildMembersChat() => new(new UIScrollListFilterTypeGuildMembersChat());
    }
}

public sealed class UIScrollListFilterTypeGuildMembersChat : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var self = GameSessionManager.SharedInstance.GetUID();
        foreach (var member in (ManagerGuilds.getThis().Guild?.m_kMembers.Values
            ?? Enumerable.Empty<GuildsManager.GuildMember>()).Where(member => member.m_strUserID != self)
            .OrderBy(ManagerGuilds.getMemberName, StringComparer.CurrentCulture).ToArray())
        {
            var item = box.Content.Make<PopupCreateRoomMember>("UI/Popups/PopupCreateRoom Items/ScreenChatPopupMember");
            item.configure(member);
            box.add(item.Owner);
            yield return null;
        }
    }
}

/// <summary>Somebody who can be invited into a room.</summary>
public sealed class PopupCreateRoomMember : IScrollBoxItem
{
    [Part("txt")] private TextView mGOUserName = null!;
    [Part("Active")] private SceneObject mGOActive = null!;

    private GuildsManager.GuildMember? mMember;

    public override string Id => UserId;
    public string UserId => mMember?.m_strUserID ?? "";

    public void configure(GuildsManager.GuildMember member)
    {
        mMember = member;
        mGOUserName.ReadsTags = false;
        translate();
        State = EScrollListElementState.E_NORMAL;
    }

    public override void translate() => mGOUserName.Text = mMember is null ? "" : ManagerGuilds.getMemberName(mMember);

    public void switchState() => State = State == EScrollListElementState.E_ACTIVE ? EScrollListElementState.E_NORMAL : EScrollListElementState.E_ACTIVE;

    protected override void __setNormal() => mGOActive.SetActive(false);
    protected override void __setActive() => mGOActive.SetActive(true);
    protected override void __setDisabled() => mGOActive.SetActive(false);
}
