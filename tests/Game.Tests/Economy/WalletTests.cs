using Stonewake.Engine.Input;
using Stonewake.Game.Economy;

namespace Stonewake.Game.Tests.Economy;

/// <summary>What a player carries, as he looks into it every day.</summary>
public sealed class WalletTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Letters_bring_their_goods_once()
    {
        game.LogIn();
        game.RunUntil(static () => Letters() > 0);
        game.Tap("InboxButton");
        var before = (Held(Currency.eType.E_ENERGY), Held(Currency.eType.E_HARD));
        var letters = Letters();
        Assert.Equal(7, letters);
        game.Tap("ButtonCollect");
        game.Tap("ButtonResources");
        game.Tap("ButtonCollect");
        Assert.Equal((before.Item1 + 5, before.Item2 + 5, 5), (Held(Currency.eType.E_ENERGY), Held(Currency.eType.E_HARD), Letters()));
        Assert.Equal(4, game.Find("Box")!.GetAllBelow<PopupInboxGiftsItemCollect>(inactive: false).Count);

        game.Restart();
        Assert.Equal((before.Item1 + 5, before.Item2 + 5), (Held(Currency.eType.E_ENERGY), Held(Currency.eType.E_HARD)));
        game.RunUntil(() => Letters() == 5);
        Assert.DoesNotContain(game.Messages, static message => message.Contains("Out of step", StringComparison.Ordinal));
    }

    [Fact]
    public void The_bag_shows_what_there_is_and_leads_to_more()
    {
        game.LogIn();
        game.Tap("InventoryButton");
        Assert.Equal("50,000", game.Text("AmountText"));
        game.Tap("TabMaterials");
        game.Tap("ButtonFindMore");
        Assert.True(PopupManager.Instance.exists("FindMore"));
        game.Press(Key.Back);
        Assert.Equal((true, false), (PopupManager.Instance.exists("Inventory"), PopupManager.Instance.exists("FindMore")));
        game.Tap("ButtonFindMore");
        game.Tap("ButtonGo");
        game.RunUntil(static () => ScreenManager.Instance.exists("Map"));
        Assert.False(PopupManager.Instance.PopupsOpen);
    }

    private static int Letters() => InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT)?.Count ?? 0;
    private static double Held(Currency.eType good) => PlayerProfile.Instance.getCurrency(good);
}
