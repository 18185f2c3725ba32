using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Ui;

public sealed class SignTests
{
    /// <summary>A template that lets touches through would keep it to itself.</summary>
    [Theory]
    [InlineData("ScreenGatchaKey(Clone)", "toChest", E_GATCHA)]
    [InlineData("CreatureTagIcon(Clone)", "", E_MAP, E_SD_MAP)]
    public void A_small_picture_says_its_name_to_whoever_presses_it(string sign, string parameter, params ManagerGameFlow.eGameState[] way)
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        foreach (var place in way) game.Go(place, parameter);
        game.RunUntil(() => game.Find(sign).Exists());
        game.Run(1);
        InputState.Current.Press(((RectNode)game.Find(sign)!.Node).WorldRect.Center);
        game.Run(0.5);
        Assert.True(ObjectSearch.FindAny<ShortDescTooltip>().Exists());
    }
}
