using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Altar;

public sealed class LastBadgeTests
{
    [Fact]
    public void Whoever_wears_the_last_badge_is_promised_nothing_more()
    {
        using var game = new PlayedGame(rich: true, newPlayer: static account => account["creatures"] = new JsonArray(new JsonObject
        {
            ["sku"] = "creature_0276", ["rank"] = 5, ["level"] = 35, ["heroicRank"] = 5, ["heroicStat"] = "attack"
        }));
        game.LogIn();
        game.Tap("TeamManagementButton");
        game.Go(E_GOD_ALTAR, CreatureManager.Instance.Obtained.items().First(static creature => creature.HasLastHeroicStar).ID);
        game.Tap("TabHeroic");
        Assert.Equal(["CurrentStat"], game.Find("Stats")!.Node.Children.Where(static part => part.Owner.ActiveSelf).Select(static part => part.Owner.Name));
        Assert.Equal("", game.Text("AuraWords"));
    }
}
