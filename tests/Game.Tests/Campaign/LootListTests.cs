using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tests.Campaign;

/// <summary>What a level may bring, as its panel says.</summary>
public sealed class LootListTests
{
    /// <summary>One piece is certain, and luck may add another. Something else comes only to those who clear the level at once.</summary>
    [Fact]
    public void Nothing_is_left_out_and_luck_is_told_apart()
    {
        using var game = new TestGame();
        TestGame.Change("difficultyLevelsDefinitions",
            ("difficulty_level_0000", "rewards", "victory[bigFireEvolutionItem:1,p:100[30(bigFireEvolutionItem:1)]]"),
            ("difficulty_level_0000", "rewardsInstant", "bigFireEvolutionItem:1;smallWaterEvolutionItem:5"));
        var screen = game.World.Assets.Load<ObjectTemplate>("UI/Screens/ScreenMapDetail")!.Create(null);
        var list = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, screen.FindBelow("MapLoot")!, true, true, false, "", "Loot",
            UIScrollListFilterClass.idMapLoot(LevelManager.Instance.getDifficultyLevel("difficulty_level_0000")!, normal: true, instant: true));
        game.Host.RunSeconds(1);
        Assert.Equal(["1–2", "5"], list.Box!.Objects.Select(static good => good.GetBelow<TextView>()!.Text).Order());
    }
}
