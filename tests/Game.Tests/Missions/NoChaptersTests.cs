using Stonewake.Engine.Input;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Missions;

public sealed class NoChaptersTests
{
    /// <summary>Other content may do without them.</summary>
    [Fact]
    public void The_page_of_the_first_weeks_can_be_left_when_there_are_none()
    {
        var folder = Directory.CreateTempSubdirectory("stonewake-test-");
        var assets = PlayedGame.Altered(folder.FullName, "bubblesChaptersDefinitions.xml", "<Definition ", "<Removed ");
        using var game = new PlayedGame(rich: true, assets: assets);
        game.LogIn();
        game.Tap("BubblesTasksButton");
        Assert.True(ScreenManager.Instance.exists("BubbleTask"));
        game.Press(Key.Back);
        Assert.Equal(E_CITY_BUILDING, ManagerGameFlow.getThis().CurrentState);
        folder.Delete(recursive: true);
    }
}
