namespace Stonewake.Game.Tests.Core;

public sealed class PauseTests
{
    [Theory]
    [InlineData(119, false)]
    [InlineData(120, true)]
    public void After_two_hours_away_the_game_begins_again(int minutes, bool again)
    {
        var game = new TestGame();
        game.World.Preferences.SetInt("ShaderPreloader.Cached", 1);
        ManagerGameFlow.getThis();
        game.Host.RunFrame();
        var splash = ObjectSearch.FindAny<ScreenSplash>();
        Assert.NotNull(splash);
        game.World.Pause(true);
        game.Host.RunFrame(minutes * 60);
        game.World.Pause(false);
        game.Host.RunFrame();
        Assert.Equal(again, splash.WasDestroyed);
    }
}
