using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Ui;

public sealed class GreyPressTests
{
    [Fact]
    public void Buttons_that_cannot_be_used_yet_say_why()
    {
        using var game = new PlayedGame(newPlayer: static account => account["profile"]!["level"] = 20);
        game.LogIn();
        game.Go(E_MAP);
        game.Go(E_MAP_DETAIL, "region_0000");
        Assert.Equal("Finish Pudding Moor on Easy", Said("ButtonDifficulty02"));
        game.Go(E_MAP);
        game.Go(E_CITY_BUILDING);
        game.Go(E_ARENA);
        // The leagues are explained to whoever comes for the first time.
        game.Press(Key.Back);
        Assert.Equal("Your home team is empty. Choose one to practise against.", Said("ButtonTestDefense"));
        game.Go(E_CITY_BUILDING);
        game.Go(E_LAND_EXPEDITIONS);
        game.RunUntil(static () => LandExpeditionsManager.Instance.GetExpeditions().Count > 0);
        Assert.Equal("No boat is home yet.", Said("ButtonCollect"));
        game.Tap("ButtonGo");
        game.RunUntil(() => game.Find("ButtonStart").Exists());
        game.Run(1);
        Assert.Equal("Each boat makes one trip a day, and it only leaves with a full crew.", Said("ButtonStart"));
        game.Go(E_LAND_EXPEDITIONS);
        game.Go(E_CITY_BUILDING);
        game.Go(E_AVATAR);
        game.Go(E_AVATAR_PROGRESSION);
        game.Tap("ButtonChangeHouse");
        game.Settle();
        Assert.Equal("You have no Knacks left. Every few levels bring one.", Said("ButtonUpgrade"));

        string Said(string button)
        {
            game.Tap(button);
            return ObjectSearch.FindAll<FloatingFeedbackText>().LastOrDefault()?.Owner.GetBelow<TextView>()!.Text ?? "";
        }
    }
}
