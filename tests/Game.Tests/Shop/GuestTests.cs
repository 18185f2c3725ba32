namespace Stonewake.Game.Tests.Shop;

public sealed class GuestTests
{
    /// <summary>As on the map.</summary>
    [Fact]
    public void Footprints_lead_nobody_to_a_place_that_opens_later()
    {
        using var game = new PlayedGame();
        game.LogIn();
        game.Tap("ShopButton");
        game.Tap("TabCreatures");
        game.Tap(game.Find("Scroll")!.GetAllBelow<IScreenShopItem>().First(static card => card.Sku == "shop_guest_0000").Owner);
        game.Tap("ButtonShortcut");
        Assert.True(PopupManager.Instance.exists("ShopPurchaseCreature"));
    }
}
