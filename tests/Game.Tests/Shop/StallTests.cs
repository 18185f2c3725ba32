using static Stonewake.Game.Economy.Currency.eType;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Shop;

/// <summary>Pennyfeather's, with its server behind it.</summary>
public sealed class StallTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public StallTests() => game.LogIn();

    public void Dispose() => game.Dispose();

    private static MagicalShopManager Stall => MagicalShopManager.Instance;

    [Fact]
    public void Everything_is_sold_once_and_every_place_can_be_opened()
    {
        game.Go(E_MAGICAL_SHOP);
        game.RunUntil(static () => Stall.Slots.Count > 0);
        var places = Stall.PurchasableSlots.Count;
        Assert.NotEqual(0, places);
        for (; places > 0; places--)
        {
            var (next, held) = (Stall.PurchasableSlots[0], Have(Stall.PurchasableSlots[0].PriceType));
            Buy(game.Find("Box")!.GetAllBelow<PopupMagicalShopSlot>().Find(slot => slot.Id == $"{next.Slots}")!.Owner);
            Assert.Equal((places - 1, held - next.Price), (Stall.PurchasableSlots.Count, Have(next.PriceType)));
        }
        foreach (var slot in Stall.Slots.ToArray())
        {
            var held = Have(slot.CurrencyType) + (slot.Reward is TSingleReward_SC ? slot.Reward.Amount : 0);
            Buy(Card(slot.Sku));
            Assert.Equal((false, held - slot.Price), (Stall.Slots.Single(same => same.Sku == slot.Sku).Available, Have(slot.CurrencyType)));
        }
        game.Tap(Card(Stall.Slots[0].Sku));
        Assert.False(PopupManager.Instance.exists("MagicalShopPurchase"));

        var (clinks, marbles, count) = (Have(E_SOFT), Have(E_HARD), Stall.Slots.Count);
        game.Restart();
        Assert.Equal((clinks, marbles, count, false), (Have(E_SOFT), Have(E_HARD), Stall.Slots.Count, Stall.Slots.Any(static slot => slot.Available)));
        Assert.DoesNotContain(game.Messages,
            static message => message.Contains("Out of step", StringComparison.Ordinal) || message.Contains("are to be paid", StringComparison.Ordinal));
    }

    [Fact]
    public void The_shelf_changes_for_a_price_and_by_itself()
    {
        game.Go(E_MAGICAL_SHOP);
        game.RunUntil(static () => Stall.Slots.Count > 0);
        var (before, marbles) = (Stall.LastResetTime, Have(E_HARD));
        game.Tap("ButtonRefreshTimer");
        game.Tap("ButtonContinue");
        game.RunUntil(() => Stall.LastResetTime > before);
        marbles -= Stall.RefillPrice;
        Assert.Equal(marbles, Have(E_HARD));
        // Whoever is still asked when they change by themselves pays nothing.
        game.Tap("ButtonRefreshTimer");
        game.Pass(TimeSpan.FromHours(9));
        game.Tap("ButtonContinue");
        game.RunUntil(static () => !Stall.Expired);
        Assert.Equal(marbles, Have(E_HARD));
        game.Pass(TimeSpan.FromHours(9));
        game.RunUntil(static () => !Stall.Expired);
        game.RunUntil(() => game.Find("Box")!.GetAllBelow<PopupMagicalShopItem>().Count == Stall.Slots.Count);
    }

    private void Buy(SceneObject card)
    {
        game.Tap(card);
        game.Tap("ButtonBuy");
        if (game.Find("ButtonContinue").Exists()) game.Tap("ButtonContinue");
        game.RunUntil(() => !PopupManager.Instance.exists("MagicalShopPurchase") && ManagerGameFlow.getThis().CanChangeState);
        game.Run(0.5);
    }

    private SceneObject Card(string sku) => game.Find("Box")!.GetAllBelow<PopupMagicalShopItem>().Find(item => item.Slot.Sku == sku)!.Owner;
    private static int Have(Currency.eType good) => (int)PlayerProfile.Instance.getCurrency(good);
}
