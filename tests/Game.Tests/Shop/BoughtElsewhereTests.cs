using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tests.Shop;

/// <summary>The shop lies over the place where something was missing.</summary>
public sealed class BoughtElsewhereTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    [Fact]
    public void What_was_bought_is_there_when_the_shop_closes()
    {
        game.LogIn();
        var (teas, creatures) = (PotionsManager.Instance, CreatureManager.Instance);
        foreach (var sku in teas.Skus) teas.removeObtainedItem(sku, teas.countObtained(sku));
        game.Tap("TeamManagementButton");
        var small = creatures.SorteredObtainedSkus.First(id => !creatures.get(id)!.IsMaxLevel);
        game.Tap(game.Places().First().GetAllBelow<TCreatureFilterHolder>(inactive: false).First(card => card.Id == small).Owner);
        game.Tap("ButtonGodAltar");
        Assert.False(game.Find("ButtonLevelUp")!.Get<PushButton>()!.Interactable);
        Buy("shop_basket_tea");
        game.Tap("ButtonLevelUp");
        Assert.True(PopupManager.Instance.exists("GodAltarLevelUp"));

        game.Press(Key.Back);
        game.Press(Key.Back);
        game.Tap(game.Find("Runes")!.GetBelow<CreatureHolderRune>()!.Owner);
        Buy("shop_honey_glyph");
        Assert.All(game.Find("LeftPanel")!.GetAllBelow<ScreenCharacterRunesListRuneFilterItem>(), static set =>
            Assert.Equal($"{RuneManager.Instance.countOfTypeNotEngraved(set.Id)}", set.Owner.FindBelow("Text")!.Get<TextView>()!.Text));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_is_bought_in_the_book_is_met_there(bool onPage)
    {
        game.LogIn();
        CreatureManager.Instance.Codex.Clear();
        game.Go(ManagerGameFlow.eGameState.E_CHARACTER_COLLECTION);
        var (nobody, list) = (game.Text("Number"), game.Places().First().GetAllBelow<ScrollBox>(inactive: false).First(static box => box.Count > 0));
        var place = list.ScrollPosition = 0.5f;
        if (onPage) game.Go(ManagerGameFlow.eGameState.E_CREATURE_VIEWER, "creature_0000");
        Buy("shop_guest_0000");
        if (onPage) game.Press(Key.Back);
        game.Run(0.5);
        Assert.Equal((nobody.Replace(">0<", ">1<"), place), (game.Text("Number"), list.ScrollPosition));
    }

    private void Buy(string sku)
    {
        // A place that still opens takes no presses.
        while (ManagerGameFlow.getThis().CurrentState != ManagerGameFlow.eGameState.E_SHOP) game.Tap("ButtonAdd");
        ShopManager.Instance.buy(ShopManager.Instance.get(sku));
        game.Run(1.5);
        if (PopupManager.Instance.exists("DialogConfirmSpendCurrency")) game.Tap("ButtonContinue");
        game.Settle();
        game.Run(1);
        while (ManagerGameFlow.getThis().CurrentState == ManagerGameFlow.eGameState.E_SHOP || PopupManager.Instance.PopupsOpen) game.Press(Key.Back);
    }
}
