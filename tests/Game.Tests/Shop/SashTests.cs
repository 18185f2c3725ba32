using static Stonewake.Game.Economy.Currency.eType;

namespace Stonewake.Game.Tests.Shop;

/// <summary>The season's steps, and the sash that is bought with play money.</summary>
public sealed class SashTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public SashTests()
    {
        game.LogIn();
        game.RunUntil(static () => Season.IsEnabled && ShopManager.isShopReady());
    }

    public void Dispose() => game.Dispose();

    private static BattlePassManager Season => BattlePassManager.Instance;

    [Fact]
    public void The_sash_opens_the_second_row_and_everything_on_it_is_taken_once()
    {
        game.Go(ManagerGameFlow.eGameState.E_BATTLE_PASS);
        game.RunUntil(() => game.Find("Box")!.GetAllBelow<ItemTier>().Count == Season.TierCount());
        var (steps, clinks) = (Season.CurrentTier(), Have(E_SOFT));
        Assert.Equal((true, steps), (steps > 1, Season.CountUncollectedRewardsAvailable()));
        game.Tap("ButtonClaim");
        Assert.Equal((steps - 1, true), (Season.CountUncollectedRewardsAvailable(), Have(E_SOFT) > clinks));

        game.Tap("ButtonRightPanelBuy");
        game.Tap("ButtonPurchaseFree");
        game.RunUntil(() => game.Find("ButtonPay").Exists());
        game.Run(0.5);
        game.Tap("ButtonPay");
        game.RunUntil(static () => Season.IsPremiumUnlocked());
        game.Run(1);
        game.Press(Stonewake.Engine.Input.Key.Back);
        Assert.Equal(2 * steps - 1, Season.CountUncollectedRewardsAvailable());
        game.Tap("ButtonRightPanelClaimAll");
        game.Tap("ButtonCollect");
        game.Run(3);
        Assert.Equal(0, Season.CountUncollectedRewardsAvailable());

        var (after, marbles) = (Have(E_SOFT), Have(E_HARD));
        game.Restart();
        game.RunUntil(static () => Season.IsEnabled);
        Assert.Equal((after, marbles, "regular", 0), (Have(E_SOFT), Have(E_HARD), Season.SubscriptionType(), Season.CountUncollectedRewardsAvailable()));
        Assert.DoesNotContain(game.Messages,
            static message => message.Contains("Out of step", StringComparison.Ordinal) || message.Contains("has no claim", StringComparison.Ordinal));

        // A month later everything begins anew.
        game.Pass(TimeSpan.FromDays(31));
        game.Restart();
        game.RunUntil(static () => Season.IsEnabled);
        Assert.Equal(("none", 0), (Season.SubscriptionType(), Have(E_BATTLE_TOKEN)));
    }

    [Fact]
    public void A_sash_is_shown_at_the_next_start_if_the_program_ends_right_after_Pay()
    {
        Season.Purchase(premium: false);
        game.RunUntil(() => game.Find("ButtonPay").Exists());
        // A tap would wait for the answer.
        game.Find("ButtonPay")!.Get<Engine.Ui.PushButton>()!.Click();
        game.RunUntil(static () => World.Current.Preferences.GetText("Store.Unverified").Length > 2);
        game.StartClient();
        game.RunUntil(static () => PopupManager.Instance.PopupsOpen);
        Assert.Equal("Season Sash", game.Text("TextPurchasedOption"));
    }

    [Fact]
    public void What_was_not_taken_comes_by_letter_when_the_month_ends_and_the_new_season_is_known_at_once()
    {
        var (season, reached) = (Season.CurrentSeasonSku(), Season.CountUncollectedRewardsAvailable());
        var clinks = Season.GetUncollectedRewards().maxAmountByRewardType(TSingleReward.eRewardType.sc);
        game.Pass(TimeSpan.FromDays(31));
        game.RunUntil(() => Season.IsSeasonActive() && Season.CurrentSeasonSku() != season);
        Assert.True(reached > 0 && clinks > 0);
        game.Restart();
        game.RunUntil(static () => Letters().Any());
        Assert.Equal(clinks, Letters().Single(static letter => letter.RewardType == TSingleReward.eRewardType.sc).Amount);

        static IEnumerable<InboxTray.Letter> Letters() => InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT)
            ?.Letters.Where(static letter => letter.Source == InboxTray.Letter.eSource.evs)
            ?? [];
    }

    [Fact]
    public void Play_money_buys_what_it_is_enough_for_and_a_no_costs_nothing()
    {
        game.Tap("ShopButton");
        game.RunUntil(() => game.Find("Scroll")!.GetAllBelow<ScreenShopItemHCPack>().Count > 0);
        game.Tap("TabResources");
        Assert.All(ShopManager.Instance.getItemsForGroup(5, ShopManager.EShopType.E_NORMAL).Where(static item => item.CurrencyType == E_REAL),
            static item => Assert.True(item.IsPlayMoney));
        var marbles = Have(E_HARD);
        Ask("com.norvane.stonewake.hc1", "ButtonCancel");
        Assert.Equal((marbles, false), (Have(E_HARD), ShopManager.Instance.Blocked));
        Ask("com.norvane.stonewake.hc2", "ButtonPay");
        game.RunUntil(() => Have(E_HARD) > marbles);
        marbles = Have(E_HARD);
        game.Run(1);
        game.Tap("ButtonCollect");
        // Next to nothing is left.
        Ask("com.norvane.stonewake.hc1", "ButtonCancel");
        game.Restart();
        Assert.Equal(marbles, Have(E_HARD));
    }

    private void Ask(string sku, string answer)
    {
        ShopManager.Instance.buy(ShopManager.Instance.get(sku));
        game.RunUntil(() => game.Find(answer).Exists());
        game.Run(0.5);
        game.Tap(answer);
    }

    private static int Have(Currency.eType good) => (int)PlayerProfile.Instance.getCurrency(good);
}
