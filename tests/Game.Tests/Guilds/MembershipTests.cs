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
        EnterHall();
        game.Tap("ButtonSearch");
        game.Run(1);
        game.Write("InputField", "kettles");
        Tap("ButtonJoin");
        Tap("ButtonClose", "DialogGuildConfirmation");
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen);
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
