namespace Stonewake.Game.Tests.Missions;

public sealed class GreetingTests
{
    [Fact]
    public void What_waits_for_the_player_is_collected_once()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        var clinks = PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);
        ShopManager.Instance.addPendingTransaction(RewardsParser.getRewards("sc:500"));
        game.Go(ManagerGameFlow.eGameState.E_CUSTOMIZER, nameof(PopupCustomizer.eCustomizerType.E_PENDING_TRANSACTION));
        game.Tap("ButtonCollect");
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen);
        Assert.Equal((clinks + 500, 0), (PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT), ShopManager.Instance.PendingTransactions?.Count ?? 0));
    }

    /// <summary>On the second day of The Borrowed Light.</summary>
    [Fact]
    public void A_festival_greets_with_a_basket_once()
    {
        using var game = new PlayedGame(rich: true, now: new DateTime(2027, 1, 7, 12, 0, 0, DateTimeKind.Utc));
        game.LogIn();
        game.RunUntil(static () => ManagerEvents.getThis().PopupConfig is not null);
        var marbles = PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD);
        var gift = ManagerEvents.getThis().Rewards.maxAmountByRewardType(TSingleReward.eRewardType.hc);
        game.Go(ManagerGameFlow.eGameState.E_CUSTOMIZER, nameof(PopupCustomizer.eCustomizerType.E_EVENT));
        game.Tap("ButtonCollect");
        game.RunUntil(() => ManagerGameFlow.getThis().isAwaiting<ManagerGameFlowActionGameActionTransaction>()
            || PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD) > marbles);
        // The answer to this comes with the basket, and knows nothing of it yet.
        ManagerGameFlow.getThis().addActionTimeSync(true);
        game.Settle();
        Assert.Equal(marbles + gift, PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD));
        game.Restart();
        game.Run(2);
        Assert.Equal(marbles + gift, PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD));
        Assert.Null(ManagerEvents.getThis().PopupConfig);
    }
}
