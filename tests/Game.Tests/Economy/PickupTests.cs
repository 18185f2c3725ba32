using Stonewake.Game.Economy;

namespace Stonewake.Game.Tests.Economy;

public sealed class PickupTests
{
    /// <summary>By itself after three seconds, at once when it is asked, and also when the place closes before.</summary>
    [Theory, InlineData(false, false), InlineData(true, false), InlineData(false, true)]
    public void A_good_that_lies_there_is_the_players_once(bool isAsked, bool isClosed)
    {
        using var game = new PlayedGame();
        game.LogIn();
        var before = PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);
        var pickup = game.World.Assets.Load<ObjectTemplate>(Currency.get3DAsset(Currency.eType.E_SOFT))!.Create().Get<ICreatureReward>()!;
        pickup.setUp(7, 1);
        game.Run(1);
        if (isAsked) pickup.collect();
        if (isClosed) pickup.Owner.DestroyNow();
        game.Run(isAsked || isClosed ? 1.2 : 3.3);
        Assert.False(pickup.Exists());
        Assert.Equal(before + 7, PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT));
    }
}
