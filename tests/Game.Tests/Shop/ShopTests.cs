using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Economy.Currency.eType;

namespace Stonewake.Game.Tests.Shop;

/// <summary>The shop as a player uses it, with its server behind it.</summary>
public sealed class ShopTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public ShopTests()
    {
        game.LogIn();
        game.Tap("ShopButton");
        game.RunUntil(() => game.Find("Scroll")!.GetAllBelow<IScreenShopItem>().Count > 30);
        game.Run(0.5);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void What_was_bought_is_there_after_a_restart_and_stays_sold_out()
    {
        Press("shop_free_daily");
        game.Tap("ButtonBuyFree");
        game.Tap("ButtonCollect");
        var basket = ShopManager.Instance.get("shop_basket_books")!;
        var bought = (Have(E_HARD) - (int)basket.Price,
            EvolveItemsManager.Instance.ObtainedBook + ShopManager.getAmountFromStr(basket.Rewards, TSingleReward.eRewardType.book));
        var marbles = Have(E_HARD);
        game.Tap("TabPacks");
        Press("shop_basket_books");
        game.Tap("ButtonBuyHC");
        Assert.Equal(marbles, Have(E_HARD));
        game.Tap("ButtonContinue");
        game.Tap("ButtonCollect");
        Assert.Equal(bought, (Have(E_HARD), EvolveItemsManager.Instance.ObtainedBook));
        // Neither is sold twice.
        Press("shop_basket_books");
        Assert.False(PopupManager.Instance.PopupsOpen);
        game.Restart();
        Assert.Equal(bought, (Have(E_HARD), EvolveItemsManager.Instance.ObtainedBook));
        Assert.False(ShopManager.Instance.get("shop_basket_books")!.IsAvailable);
        Assert.False(ShopManager.Instance.get("shop_free_daily")!.IsAvailable);
        game.Pass(TimeSpan.FromDays(7));
        Assert.True(ShopManager.Instance.get("shop_basket_books")!.IsAvailable);
        AssertInStep();
    }

    [Fact]
    public void A_guest_is_greeted_and_the_way_leads_back_to_the_shelf()
    {
        var (guests, footprints) = (CreatureManager.Instance.SorteredObtainedSkus.Count, Have(E_CREATURE_PART_1_STAR));
        var price = ShopManager.Instance.get("shop_guest_0000")!.Price;
        game.Tap("TabCreatures");
        Press("shop_guest_0000");
        game.Tap("ButtonBuy");
        game.RunUntil(() => game.Find("ButtonContinue").Exists());
        game.Run(3);
        game.Tap("ButtonContinue");
        Assert.Equal((guests + 1, footprints - price), (CreatureManager.Instance.SorteredObtainedSkus.Count, Have(E_CREATURE_PART_1_STAR)));
        Press("shop_guest_0000");
        Assert.False(PopupManager.Instance.PopupsOpen);
        game.Press(Key.Back);
        Assert.Equal((false, true), (ScreenManager.Instance.exists("Shop"), ScreenManager.Instance.exists("CityBuilding")));
        game.Restart();
        Assert.Equal(guests + 1, CreatureManager.Instance.SorteredObtainedSkus.Count);
        AssertInStep();
    }

    [Fact]
    public void Who_cannot_pay_pays_nothing()
    {
        PlayerProfile.Instance.setCurrency(E_HARD, 10);
        game.Tap("TabPacks");
        Press("shop_basket_books");
        game.Tap("ButtonBuyHC");
        Assert.Equal(10, Have(E_HARD));
        // The way to more of it.
        game.Tap("ButtonContinue");
        Assert.NotEmpty(game.Find("Scroll")!.GetAllBelow<ScreenShopItemHCPack>(inactive: false));
    }

    /// <summary>Parts of the shelf tell that they are seen while the player is still on his way to another one.</summary>
    [Fact]
    public void Who_wants_more_Pep_sees_the_tab_of_the_goods_lit()
    {
        var shop = ScreenManager.Instance.get<ScreenShop>(ScreenShop.NAME)!;
        shop.fill(nameof(E_ENERGY));
        shop.setActiveElement("1");
        game.Run(0.5);
        Assert.Equal(["TabResources"], game.Find("ButtonGroup")!.GetAllBelow<PushButton>()
            .Where(static tab => tab.Get<ImageView>()!.Sprite!.Texture is VectorPicture { Ramp: "gold" }).Select(static tab => tab.Owner.Name));
    }

    private void Press(string sku) => game.Tap(game.Find("Scroll")!.GetAllBelow<IScreenShopItem>().Single(card => card.Sku == sku).Owner);
    private static int Have(Currency.eType good) => (int)PlayerProfile.Instance.getCurrency(good);

    private void AssertInStep() => Assert.DoesNotContain(game.Messages,
        static message => message.Contains("Out of step", StringComparison.Ordinal) || message.Contains("are to be paid", StringComparison.Ordinal));
}
