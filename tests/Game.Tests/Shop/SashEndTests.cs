using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Shop;

public sealed class SashEndTests
{
    [Fact]
    public void Who_looks_at_the_sash_when_its_month_ends_is_told_why_he_stands_in_the_town()
    {
        using var game = new PlayedGame(rich: true, now: new DateTime(2027, 3, 31, 23, 55, 0, DateTimeKind.Utc));
        game.LogIn();
        game.Go(E_BATTLE_PASS);
        game.Pass(TimeSpan.FromMinutes(6));
        game.RunUntil(static () => ObjectSearch.FindAll<FloatingFeedbackText>()
            .Any(static word => word.Owner.GetBelow<TextView>()!.Text == TranslationsManager.Instance.get("TID_BATTLE_PASS_OVER")));
        game.RunUntil(static () => ScreenManager.Instance.IAmIn("CityBuilding"));
    }
}
