using Stonewake.Game.Avatars;
using Stonewake.Game.Economy;
using Stonewake.Game.Net;

namespace Stonewake.Server.Tests;

public sealed class LoginTests
{
    [Fact]
    public void A_new_player_comes_to_his_whole_state()
    {
        using var game = new PlayedGame();
        game.LogIn();
        Assert.True(PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT) > 0);
        Assert.Equal(1, AvatarManager.Instance.Level);
        Assert.DoesNotContain(game.Messages, message => message.StartsWith("Error", StringComparison.Ordinal) || message.StartsWith("Warning", StringComparison.Ordinal));
    }
}
