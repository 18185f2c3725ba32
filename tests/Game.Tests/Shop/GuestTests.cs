namespace Stonewake.Game.Tests.Shop;

public sealed class GuestTests
{
    /// <summary>As on the map.</summary>
    [Fact]
    public void Footprints_lead_nobody_to_a_place_that_opens_later()
    {
        using var game = new PlayedGame();
        game.LogIn();
        AskForGuest(game);
        game.Tap("ButtonShortcut");
        Assert.True(PopupManager.Instance.exists("ShopPurchaseCreature"));
    }

    /// <summary>From a battle the chat leads to the shop and back.</summary>
    [Fact]
    public void Footprints_lead_nobody_out_of_a_battle()
    {
        using var game = new PlayedGame(newPlayer: static account => account["profile"]!["level"] = 20);
        game.LogIn();
        game.Go(ManagerGameFlow.eGameState.E_MAP);
        game.Go(ManagerGameFlow.eGameState.E_MAP_DETAIL, "region_0000");
        game.Tap("ButtonPlay");
        var choice = ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")!;
        game.RunUntil(() => choice.ScrollList is { Loaded: true, Count: > 0 });
        game.Run(1);
        if (choice.CountSelected == 0) game.Tap(choice.ScrollList!.getAt(0)!);
        game.Tap("Start");
        game.RunUntil(static () => ManagerGameFlow.getThis().CurrentState == ManagerGameFlow.eGameState.E_PLAYING && ScreenManager.Instance.exists("UI"));
        Assert.True(ManagerGameFlow.getThis().openShop("", ""));
        game.Run(1);
        AskForGuest(game);
        Assert.Null(game.Find("ButtonShortcut"));
        Assert.False(ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_SD_MAP_DETAIL));
    }

    private static void AskForGuest(PlayedGame game)
    {
        if (!ScreenManager.Instance.exists("Shop")) game.Tap("ShopButton");
        game.Tap("TabCreatures");
        game.Tap(game.Find("Scroll")!.GetAllBelow<IScreenShopItem>().First(static card => card.Sku == "shop_guest_0000").Owner);
    }
}
