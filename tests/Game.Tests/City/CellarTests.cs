using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.City;

public sealed class CellarTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_glyph_that_was_found_can_be_sold_at_once_and_others_are_announced_as_they_come()
    {
        game.LogIn();
        game.Go(E_COLLECT_REWARD);
        game.RunUntil(static () => PopupManager.Instance.get("RudovuDuzuvoRewards").Exists(out var popup) && popup.Get<IPopup>()!.IsFullyLoaded);
        var rune = RuneManager.Instance.Obtained.Values.First(static rune => !CreatureManager.Instance.Obtained.isRuneEngraved(rune.ID));
        game.Find("Items")!.Get<RewardPanel>()!.show(new TRewardPack([new TSingleReward_Rune(rune.Sku, null, int.Parse(rune.ID))]));
        game.Run(0.5);
        game.Tap("SellButton");
        game.RunUntil(() => !RuneManager.Instance.Obtained.ContainsKey(rune.ID));

        game.Open<PopupRudovuDuzuvoInfo>("RudovuDuzuvoInfo", "12");
        Assert.Contains(game.Find("Items")!.GetAllBelow<Reward>(), static find => find.NewType == TSingleReward.eRewardType.multiRune
            && find.Owner.FindBelow("Amount")!.Get<Engine.Ui.TextView>()!.Text == "1");

        // More than find room begin with the first one.
        var row = (RectNode)game.Find("Items")!.Node;
        Assert.Equal(((RectNode)row.Parent!).WorldRect.Min.X, row.WorldRect.Min.X);
    }
}
