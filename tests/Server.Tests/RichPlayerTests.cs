namespace Stonewake.Server.Tests;

public sealed class RichPlayerTests
{
    [Fact]
    public void Somebody_with_something_of_everything_finds_his_way_and_keeps_it_all()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        var before = Holdings.Now();
        Assert.DoesNotContain(before, static thing => thing.Key.StartsWith("potion_", StringComparison.Ordinal) && thing.Value == "0");

        game.Tap("BattleButton");
        Assert.True(ScreenManager.Instance.IAmIn("Map"));
        game.Press(Engine.Input.Key.Back);
        game.Pass(TimeSpan.FromDays(7));
        game.Restart();
        Assert.Equal("", Holdings.Differences(before, Holdings.Now()));
        Assert.DoesNotContain(game.Messages, static message => !message.StartsWith("Info", StringComparison.Ordinal) && !message.Contains("listens on port"));
    }
}
