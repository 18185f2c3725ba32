using Stonewake.Engine.Ui;
using static Stonewake.Game.Economy.Currency.eType;

namespace Stonewake.Game.Tests.Shop;

/// <summary>What the town offers for a while, with its server behind it.</summary>
public sealed class OfferTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public OfferTests()
    {
        game.LogIn();
        WaitForOffers();
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Glyphs_of_the_chosen_set_are_bought_once()
    {
        game.Tap("TriggeredOffers");
        game.Tap("Tab2");
        game.Tap("ButtonSelect");
        game.Tap(game.Find("Box")!.GetAllBelow<IScrollBoxItem>(inactive: false)[1].Owner);
        game.Tap("ButtonDone");
        var pack = game.Find("Packs")!.GetBelow<TriggeredOfferRunePackDetail>()!;
        Assert.StartsWith("shop_glyphs_", pack.Sku);
        var (marbles, glyphs, sku) = (Have(E_HARD), RuneManager.Instance.Obtained.Count, pack.Sku);
        var price = ShopManager.Instance.get(sku)!.Price;
        game.Tap("ButtonBuy");
        game.Tap("ButtonContinue");
        game.Tap("ButtonCollect");
        Assert.Equal((marbles - price, glyphs + 3), (Have(E_HARD), RuneManager.Instance.Obtained.Count));
        game.Restart();
        WaitForOffers();
        Assert.Equal((marbles - price, glyphs + 3, true),
            (Have(E_HARD), RuneManager.Instance.Obtained.Count, ShopManager.Instance.getSpecialOfferInAll(sku)!.Purchased));
    }

    /// <summary>Also on the page of a pack alone, and in the shop.</summary>
    [Fact]
    public void Nobody_buys_glyphs_for_which_he_has_no_room()
    {
        for (var i = 0; i < LimitationsManager.Instance.SoftRunesInventory; i++) RuneManager.Instance.addRune($"{90_000 + i}", "rune_01_1_3", null, isNew: false);
        var before = (Have(E_HARD), Have(E_AMBER));
        game.Tap("TriggeredOffers");
        game.Tap("Tab2");
        game.Tap("ButtonSelect");
        game.Tap(game.Find("Box")!.GetAllBelow<IScrollBoxItem>(inactive: false)[1].Owner);
        game.Tap("ButtonDone");
        game.Tap("ButtonInfo");
        game.Tap("ButtonBuy");
        game.RunUntil(static () => PopupManager.Instance.exists("DialogRunesLimitation"));
        game.Tap("ButtonGoToRunes");
        game.RunUntil(static () => PopupManager.Instance.exists("RuneMassSell"));
        ShopManager.Instance.buy(ShopManager.Instance.get("shop_honey_glyph"));
        game.Run(1);
        Assert.Equal(before, (Have(E_HARD), Have(E_AMBER)));
    }

    [Fact]
    public void An_offer_is_over_for_good_when_its_time_is_up()
    {
        Assert.True(Open("normal"));
        game.Pass(TimeSpan.FromDays(8));
        Assert.False(Open("normal"));
        game.Restart();
        WaitForOffers();
        Assert.False(Open("normal"));
        Assert.True(Open("evolution"));
    }

    [Fact]
    public void No_button_of_the_town_leads_to_what_has_run_out()
    {
        game.Pass(TimeSpan.FromDays(14) - TimeSpan.FromMinutes(2));
        game.Restart();
        game.RunUntil(() => game.Find("StarterPack").Exists());
        game.Pass(TimeSpan.FromMinutes(3));
        game.Settle();
        Assert.Null(game.Find("StarterPack"));
    }

    [Fact]
    public void The_detail_of_an_offer_says_what_each_thing_is_for()
    {
        game.Tap("EvolutionOffers");
        Assert.Null(game.Find("RewardsInline")!.FindBelow("Description"));
        game.Tap("ButtonInfo");
        var rows = game.Find("Anchor")!.FindBelow("RewardsInline")!.Node.Children;
        Assert.Equal(3, rows.Count);
        Assert.All(rows, static row => Assert.NotEmpty(row.Owner.FindBelow("Description")!.Get<TextView>()!.Text));
    }

    [Fact]
    public void An_offer_that_runs_out_while_it_is_looked_at_says_so()
    {
        game.Tap("TriggeredOffers");
        game.Tap("Tab2");
        game.Pass(TimeSpan.FromDays(8));
        game.Tap("Tab1");
        var pack = game.Find("Packs")!.GetBelow<TriggeredOfferPackDetail>()!;
        Assert.True(pack.Owner.FindBelow("ExpiredFeedback")!.ActiveSelf);
        Assert.False(pack.Owner.FindBelow("ButtonBuy")!.ActiveSelf);
    }

    [Fact]
    public void Town_and_popup_tell_which_offers_will_soon_be_gone()
    {
        Assert.False(IsMarked("TriggeredOffers", "Notification2Days"));
        game.Tap("TriggeredOffers");
        Assert.False(IsMarked("Header", "Notification2Days"));
        game.Pass(TimeSpan.FromDays(5.5));
        Assert.True(IsMarked("Header", "Notification2Days"));
        game.Restart();
        WaitForOffers();
        Assert.True(IsMarked("TriggeredOffers", "Notification2Days"));
    }

    [Fact]
    public void The_way_to_the_sash_tells_its_time_once_the_season_was_looked_at()
    {
        game.RunUntil(() => BattlePassManager.Instance.IsSeasonActive());
        Assert.False(IsMarked("BattlePassButton", "SeasonActiveFeedback"));
        BattlePassManager.Instance.PersistSeason();
        game.RunUntil(() => IsMarked("BattlePassButton", "SeasonActiveFeedback"));
        Assert.Equal(TimeUtils.getShortTimeNoMonth(BattlePassManager.Instance.GetSeasonRemainingTime()),
            game.Find("BattlePassButton")!.FindBelow("SeasonTextFeedback")!.Get<TextView>()!.Text);
    }

    private bool IsMarked(string owner, string mark) => game.Find(owner)!.FindBelow(mark)!.ActiveSelf;
    private void WaitForOffers() => game.RunUntil(() => game.Find("TriggeredOffers").Exists());
    private static bool Open(string key) => ShopManager.Instance.firstSpecialOffersByKey(key).Count > 0;
    private static int Have(Currency.eType good) => (int)PlayerProfile.Instance.getCurrency(good);
}
