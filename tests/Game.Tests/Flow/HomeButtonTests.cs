using Stonewake.Engine.Input;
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
    [InlineData(E_EVENTS)]
    [InlineData(E_GUILDS_MAIN)]
    [InlineData(E_GUILDS_MAIN, E_NEW_CHAT)]
    [InlineData(E_LAND_EXPEDITIONS)]
    [InlineData(E_NEW_CHAT)]
    [InlineData(E_CHARACTER_MANAGEMENT)]
    public void The_way_home_fades_and_leaves_nothing_over_the_town(params ManagerGameFlow.eGameState[] way)
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        var shop = ((RectNode)game.Find("ShopButton")!.Node).WorldRect.Center;
        foreach (var place in way)
            game.Go(place, place switch
            {
                E_MAP_DETAIL => ["region_0000"],
                E_TEAM_SELECTION => ["level_0001", "difficulty_level_0000", "True", "False"],
                _ => []
            });
        game.RunUntil(() => game.Places().First().Get<UIBase>() is { IsFullyLoaded: true });
        var button = ((RectNode)game.Find("Home(Clone)")!.Node).WorldRect.Center;
        Press(button);
        // The chat only lies over the town.
        if (way is not [E_NEW_CHAT]) game.RunUntil(static () => FadeBlocker.Instance.isFading);
        // Somebody in a hurry presses where the shop will be.
        for (var i = 0; i < 20 && !ManagerGameFlow.getThis().CanChangeState; i++) Press(shop);
        game.RunUntil(() => game.Places().Select(static place => place.Name).SequenceEqual(["ScreenCityBuilding(Clone)"]));
        Assert.Equal(E_CITY_BUILDING, ManagerGameFlow.getThis().CurrentState);

        void Press(Vector2 point)
        {
            InputState.Current.Press(point);
            game.Run(0.07);
            InputState.Current.Release(point);
            game.Run(0.02);
        }
    }
}
