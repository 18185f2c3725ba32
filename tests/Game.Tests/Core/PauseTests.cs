using Stonewake.Game.Core;

namespace Stonewake.Game.Tests.Core;

public sealed class PauseTests
{
    [Theory]
    [InlineData(119, false)]
    [InlineData(120, true)]
    public void Two_hours_away_end_the_session(int minutes, bool ended)
    {
        var game = new TestGame();
        var pause = BackgroundForegroundManager.Instance;
        Assert.False(pause.toForeground());
        pause.toBackground();
        game.Host.RunFrame(minutes * 60);
        Assert.Equal(ended, pause.toForeground());
        Assert.Equal(!ended, PersistenceManager.Instance.ShowOOS);
    }
}
