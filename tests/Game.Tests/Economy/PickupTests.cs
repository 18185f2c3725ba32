using Stonewake.Game.Campaign;
using Stonewake.Game.Economy;
using Stonewake.Rules.Campaign;

namespace Stonewake.Game.Tests.Economy;

public sealed class PickupTests
{
    /// <summary>By itself after three seconds, at once when it is asked, and also when the place closes before. Without a battle there is nothing to find.</summary>
    [Theory, InlineData(false, false), InlineData(true, false), InlineData(false, true)]
    public void A_good_that_lies_there_is_the_players_once(bool isAsked, bool isClosed)
    {
        using var game = new PlayedGame();
        game.LogIn();
        ManagerGameFlow.getThis().addActionDungeonStart("difficulty_level_0000", false, false, null);
        var before = PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);
        var pickup = Drop(game);
        game.Run(1);
        if (isAsked) pickup.collect();
        if (isClosed) pickup.Owner.DestroyNow();
        game.Run(isAsked || isClosed ? 1.2 : 3.3);
        Assert.False(pickup.Exists());
        Assert.Equal(before + Pickup.Amount, PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT));
        Drop(game).Owner.DestroyNow();
        game.Restart();
        Assert.Equal(before + Pickup.Amount, PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT));
    }

    private static ICreatureReward Drop(PlayedGame game)
    {
        var pickup = game.World.Assets.Load<ObjectTemplate>(Currency.get3DAsset(Currency.eType.E_SOFT))!.Create().Get<ICreatureReward>()!;
        pickup.setUp(Pickup.Amount, 1);
        return pickup;
    }
}
