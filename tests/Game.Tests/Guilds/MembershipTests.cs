using Stonewake.Game.Chat;
using Stonewake.Game.Economy;
using Stonewake.Game.Flow;
using Stonewake.Game.Guilds;

namespace Stonewake.Game.Tests.Guilds;

/// <summary>In and out of guilds, by the buttons that a player has.</summary>
public sealed class MembershipTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();

    [Fact]
    public void An_open_guild_takes_the_player_at_once_and_lets_him_go()
    {
        Join();
        var guild = Guilds.UserGuildId;
        Assert.True(guild.Length > 0);
        Assert.Equal(Guilds.Guild!.m_strName, game.Text("GuildName"));
        Assert.Equal(Guilds.Guild.m_iMemberCount, Guilds.Guild.m_kMembers.Count);

        game.Restart();
        EnterHall();
        Assert.Equal(guild, Guilds.UserGuildId);
        game.Tap("ButtonLeaveGuild");
        Tap("ButtonYes");
        game.RunUntil(static () => Guilds.IsIdle && !PopupManager.Instance.PopupsOpen);
        Assert.Equal("", Guilds.UserGuildId);
        game.Restart();
        EnterHall();
        Assert.Equal("", Guilds.UserGuildId);
    }

    /// <summary>An officer has one more room, for as long as he is one. All others of the guild can be invited.</summary>
    [Fact]
    public void The_guild_sits_together_in_the_chat()
    {
        Join();
        var members = Guilds.Guild!.m_kMembers;
        var self = GameSessionManager.SharedInstance.GetUID();
        var list = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, game.Places().First(), multiple: true, center: false, canPick: false, "", "BoxMembers", scrollBar: false, UIScrollListFilterClass.idGuildMembersChat());
        game.RunUntil(() => list.Loaded);
        var others = list.Box!.Objects.Select(static item => item.Get<PopupCreateRoomMember>()).OfType<PopupCreateRoomMember>().ToArray();
        Assert.Equal(members.Keys.Where(id => id != self).Order(), others.Select(static member => member.UserId).Order());
        var names = others.Select(static member => member.Owner.GetBelow<Engine.Ui.TextView>()!.Text).ToArray();
        Assert.Equal(names.Order(StringComparer.CurrentCulture), names);

        game.RunUntil(static () => ManagerChat.getThis().GetRoom(ChatRoom.RoomType.GUILD).Messages.Count > 0);
        game.Go(ManagerGameFlow.eGameState.E_NEW_CHAT);
        Assert.Null(game.Find("ButtonLeaders"));
        members[self].m_kGameMemberData["role"] = "ADMIN";
        game.RunUntil(() => game.Find("ButtonLeaders").Exists());
        game.Tap("ButtonLeaders");
        Assert.Equal(ChatRoom.RoomType.OFFICERS, Room());
        members[self].m_kGameMemberData["role"] = "MEMBER";
        game.Run(0.5);
        Assert.Null(game.Find("ButtonLeaders"));
        Assert.Equal(ChatRoom.RoomType.GUILD, Room());

        ChatRoom.RoomType Room() => game.Places().First().GetBelow<ScreenChatGuildLeftPanel>()!.CurrentRoom;
    }

    private void Join()
    {
        EnterHall();
        game.Tap("ButtonSearch");
        game.Run(1);
        game.Write("InputField", "kettles");
        Tap("ButtonJoin");
        Tap("ButtonClose", "DialogGuildConfirmation");
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen);
    }

    private void EnterHall()
    {
        game.LogIn();
        game.RunUntil(static () => Guilds.IsInitialized);
        game.Go(ManagerGameFlow.eGameState.E_GUILDS_MAIN);
    }

    /// <summary>As soon as it can be seen.</summary>
    private void Tap(string name, string popup = "")
    {
        game.RunUntil(() => Guilds.IsIdle && game.Find(name).Exists() && (popup.Length == 0 || PopupManager.Instance.exists(popup)));
        game.Run(0.5);
        game.Tap(name);
    }
}
