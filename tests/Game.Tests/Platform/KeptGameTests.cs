using Stonewake.Engine;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Platform;

namespace Stonewake.Game.Tests.Platform;

public sealed class KeptGameTests
{
    private sealed class Kept : IKeptGame
    {
        public bool IsDiskFull { get; set; }
        public Recovery? Recovery { get; init; }
    }

    [Fact]
    public void The_player_hears_of_a_copy_and_of_a_full_disk_once()
    {
        using var game = new PlayedGame();
        game.LogIn();
        var kept = new Kept { Recovery = new(new DateTime(2027, 3, 9, 8, 5, 0)) };
        LaunchSettings.Current.KeptGame = kept;
        Assert.Contains("9/3/2027", Told("Your game was damaged"));
        kept.IsDiskFull = true;
        Assert.Contains("still keeps", Told("No space left"));
        game.Run(5);
        Assert.False(PopupManager.Instance.exists("DialogInformative"));

        // What cannot be stored is told by its name, too.
        game.Open<PopupServerFeedback>("ServerFeedback");
        Assert.Contains("disk is full", game.Text("Reason"));

        string Told(string title)
        {
            game.RunUntil(static () => PopupManager.Instance.exists("DialogInformative"));
            game.Run(1);
            Assert.Equal(title, game.Text("Title"));
            var text = game.Text("Body");
            game.Tap("ButtonOk");
            game.Run(1);
            return text;
        }
    }

    [Theory]
    [InlineData(WhyClosed.IsProtected, "may not write here")]
    [InlineData(WhyClosed.IsFromNewerVersion, "newer version")]
    [InlineData(WhyClosed.Other, "player.db")]
    public void A_game_that_cannot_be_opened_says_why(WhyClosed why, string said)
    {
        var host = new HeadlessHost(PlayedGame.Assets);
        LaunchSettings.Current.Closed = new ClosedGameException(why, "/somewhere/player.db", "no");
        host.World.Scenes.Open("Init");
        Assert.True(host.RunUntil(static () => PopupManager.Instance.exists("DialogSystemMessage")),
            string.Join('\n', host.World.Roots.Select(static root => root.Name)));
        host.RunSeconds(1);
        var message = PopupManager.Instance.get("DialogSystemMessage")!;
        Assert.Contains(said, string.Join("\n", message.GetAllBelow<TextView>().Select(static text => text.Text)));
        Assert.Equal("Leave the game", message.FindBelow("ButtonOk")!.GetBelow<TextView>()!.Text);
    }
}
