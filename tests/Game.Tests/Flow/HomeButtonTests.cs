using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Flow;

public sealed class HomeButtonTests
{
    [Theory]
    [InlineData(E_MAP)]
    [InlineData(E_MAP, E_MAP_DETAIL)]
    [InlineData(E_MAP, E_MAP_DETAIL, E_TEAM_SELECTION)]
    [InlineData(E_GATCHA)]
    [InlineData(E_AVATAR)]
    [InlineData(E_MISSIONS)]
    [InlineData(E_NEW_CHAT)]
    [InlineData(E_CHARACTER_MANAGEMENT)]
    public void Nothing_is_left_over_the_town(params ManagerGameFlow.eGameState[] way)
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        foreach (var place in way)
            game.Go(place, place switch
            {
                E_MAP_DETAIL => ["region_0000"],
                E_TEAM_SELECTION => ["level_0001", "difficulty_level_0000", "True", "False"],
                _ => []
            });
        game.RunUntil(() => game.Places().First().Get<UIBase>() is { IsFullyLoaded: true });
        game.Tap("Home(Clone)");
        game.RunUntil(() => game.Places().Select(static place => place.Name).SequenceEqual(["ScreenCityBuilding(Clone)"]));
    }
}
