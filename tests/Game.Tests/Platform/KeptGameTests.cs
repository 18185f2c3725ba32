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
        GameSessionManager.SharedInstance.GetListener()!.onShowMaintenanceMode();
        game.Run(1);
        Assert.Contains("disk is full", game.Text("Body"));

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

    /// <summary>His first creatures have the numbers of those that are lost.</summary>
    [Fact]
    public void Who_begins_anew_after_a_lost_game_has_nobody_in_its_teams()
    {
        using var game = new PlayedGame();
        game.LogIn();
        PVPManager.Instance.setAttackTeamData(string.Join(',', CreatureManager.Instance.Obtained.Keys), 0, "");
        game.StopServer();
        foreach (var file in Directory.GetFiles(game.Folder, "player*")) File.Delete(file);
        game.StartServer();
        game.StartClient();
        game.LogIn();
        Assert.NotEmpty(CreatureManager.Instance.Obtained.Keys);
        Assert.DoesNotContain(CreatureManager.Instance.Obtained.Keys, PVPManager.IsPVPCreature);
    }

    /// <summary>Neither the server nor the device can store anything any more.</summary>
    [Fact]
    public void Who_leaves_with_a_full_disk_knows_what_it_costs_and_may_try_again_for_ever()
    {
        // A file is no folder, so nothing can be written below it.
        using var game = new PlayedGame(window: static (clock, own) =>
        {
            var log = new EngineLog();
            var closed = new PreferenceStore(Path.Combine(typeof(KeptGameTests).Assembly.Location, "preferences.json"), log);
            closed.SetText("Login.AnonymousPlatformUserID", own.GetText("Login.AnonymousPlatformUserID"));
            return new HeadlessHost(PlayedGame.Assets, clock, log, closed).World;
        });
        game.LogIn();
        game.Settle();
        LaunchSettings.Current.KeptGame = new Kept { IsDiskFull = true };
        game.RunUntil(static () => PopupManager.Instance.exists("DialogInformative"));
        game.Run(1);
        game.Tap("ButtonOk");
        game.Run(1);
        Assert.Equal("Leave the game? Everything is kept.", Asked());
        game.StopServer();
        GameSessionManager.SharedInstance.SendGamePlayAction("noop", null, sendNow: true, isDebugAction: false);
        game.RunUntil(static () => PopupManager.Instance.exists("ServerFeedback"));
        Assert.Contains("since", Asked());
        for (var tries = 0; tries < 6; tries++)
        {
            game.RunUntil(() => Button().Exists());
            game.Tap(Button()!);
        }
        Assert.False(PopupManager.Instance.exists("DialogSystemMessage"));

        SceneObject? Button() => new[] { "ButtonTryAgain", "ButtonReconnect" }.Select(game.Find)
            .FirstOrDefault(static button => button.Exists(out var found) && PlayedGame.CanReach(found));

        string Asked()
        {
            var popup = PopupManager.Instance.open<PopupDialogExit>("E_EXIT_GAME", UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
            game.Run(1);
            var text = popup.Owner.FindBelow("Body")!.GetBelow<TextView>()!.Text;
            popup.close();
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
