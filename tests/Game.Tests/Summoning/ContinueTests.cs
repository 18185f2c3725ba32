using Stonewake.Engine.Input;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Summoning;

public sealed class ContinueTests
{
    /// <summary>Other stones and tabs lie where the button was, and in a narrow window the way to open the next trunk.</summary>
    [Theory]
    [InlineData("toStones", "ButtonContinue", 1920)]
    [InlineData("toJoker", "ButtonContinue", 1920)]
    [InlineData("toChest", "TakeButton", 1920)]
    [InlineData("toChest", "TakeButton", 1440)]
    public void Pressing_on_after_a_result_chooses_and_opens_nothing(string tab, string name, int width)
    {
        using var game = new PlayedGame(rich: true);
        ((NoWindow)game.World.Window).Size = new(width, 1080);
        game.LogIn();
        game.Go(E_GATCHA, tab);
        game.RunUntil(static () => ScreenManager.Instance.ask(static (ScreenGatcha ring) => ring.IsFullyLoaded));
        game.Run(1);
        var chosen = game.Text("ItemName");
        foreach (var side in new[] { 0, -0.4f, 0.4f })
            foreach (var pause in new[] { 0.02, 0.2, 0.4 })
            {
                Open(game, name);
                var held = Held();
                var area = ((RectNode)game.Find(name)!.Node).WorldRect;
                var place = area.Center + new Vector2(area.Size.X * side, 0);
                for (var press = 0; press < 3; press++)
                {
                    InputState.Current.Press(place);
                    game.Run(0.07);
                    InputState.Current.Release(place);
                    game.Run(pause);
                }
                game.Run(1);
                Assert.Equal((chosen, held, E_GATCHA, true),
                    (game.Text("ItemName"), Held(), ManagerGameFlow.getThis().CurrentState, PlayedGame.CanReach(game.Find("ButtonOpen")!)));
            }
    }

    /// <summary>As somebody does who opens all that he has.</summary>
    [Theory]
    [InlineData("toStones", "ButtonContinue")]
    [InlineData("toChest", "TakeButton")]
    public void Pressing_on_after_Escape_opens_the_next_one(string tab, string name)
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(E_GATCHA, tab);
        game.RunUntil(static () => ScreenManager.Instance.ask(static (ScreenGatcha ring) => ring.IsFullyLoaded));
        game.Run(1);
        var place = ((RectNode)game.Find("ButtonOpen")!.Node).WorldRect.Center;
        Open(game, name);
        InputState.Current.Move(place);
        InputState.Current.PressKey(Key.Back);
        game.Run(0.1);
        InputState.Current.ReleaseKey(Key.Back);
        for (var press = 0; press < 5; press++)
        {
            InputState.Current.Press(place);
            game.Run(0.07);
            InputState.Current.Release(place);
            game.Run(0.2);
        }
        Assert.False(ScreenManager.Instance.ask(static (ScreenGatcha ring) => ring.Owner.GetBelow<ScreenGatchaCreatureHolder>()!.IsIdle));
    }

    /// <summary>Until its result is seen.</summary>
    private static void Open(PlayedGame game, string button)
    {
        game.Tap("ButtonOpen");
        game.RunUntil(() => game.Find(button).Exists(out var shown) && PlayedGame.CanReach(shown) || Hurry());
        game.Run(1);

        bool Hurry()
        {
            if (game.Find("ButtonSkipAnimation").Exists(out var skip) && PlayedGame.CanReach(skip)) game.Tap(skip);
            return false;
        }
    }

    private static int Held() => GatchaLists.Stones.Concat(GatchaLists.Chests).Concat(GatchaLists.Guests).Sum(static good => good.Held);
}
