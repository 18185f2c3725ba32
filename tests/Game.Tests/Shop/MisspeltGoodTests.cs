namespace Stonewake.Game.Tests.Shop;

public sealed class MisspeltGoodTests : IDisposable
{
    private const string Misspelt = "shop_basket_books", Sold = "shop_basket_tea";

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("stonewake-altered-");

    public void Dispose() => folder.Delete(recursive: true);

    /// <summary>What gives nothing isn't on the shelf, and an older game that still has it there pays nothing.</summary>
    [Fact]
    public void Nobody_pays_for_a_good_that_does_not_exist()
    {
        using var game = new PlayedGame(rich: true, assets: PlayedGame.Altered(folder.FullName, "shopItemsDefinitions.xml", "goodies=\"book:", "goodies=\"boook:"));
        game.LogIn();
        Assert.Null(ShopManager.Instance.get(Misspelt));
        var left = PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD) - ShopManager.Instance.get(Sold)!.Price;
        foreach (var item in new[] { Misspelt, Sold }) ManagerGameFlow.getThis().__postAction(new Purchase(item));
        game.Settle();
        game.Restart();
        Assert.Equal(left, PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD));
    }

    private sealed class Purchase(string item) : ManagerGameFlowActionGameAction("shop/purchase", IManagerGameFlowAction.eActionType.E_NOOP, "buy")
    {
        protected override void __applyAction() { }
        protected override JsonObject getData() => new() { ["itemSku"] = item };
    }
}
