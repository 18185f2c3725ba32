namespace Stonewake.Game.Tests.Shop;

public sealed class MisspeltGoodTests : IDisposable
{
    private const string Basket = "shop_basket_books";

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("stonewake-altered-");

    public void Dispose() => folder.Delete(recursive: true);

    /// <summary>What gives nothing isn't on the shelf, and an older game that still has it there pays nothing.</summary>
    [Fact]
    public void Nobody_pays_for_a_good_that_does_not_exist()
    {
        using var game = new PlayedGame(rich: true, assets: PlayedGame.Altered(folder.FullName, "shopItemsDefinitions.xml", "goodies=\"book:", "goodies=\"boook:"));
        game.LogIn();
        Assert.Null(ShopManager.Instance.get(Basket));
        Assert.NotEmpty(ShopManager.Instance.RealShopSkus);
        var marbles = PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD);
        ManagerGameFlow.getThis().__postAction(new Purchase());
        game.Settle();
        game.Restart();
        Assert.Equal(marbles, PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD));
    }

    private sealed class Purchase() : ManagerGameFlowActionGameAction("shop/purchase", IManagerGameFlowAction.eActionType.E_NOOP, "buy")
    {
        protected override void __applyAction() { }
        protected override JsonObject getData() => new() { ["itemSku"] = Basket };
    }
}
