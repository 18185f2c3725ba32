using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tests.Guilds;

public sealed class RaidLadderTests
{
    private readonly TestGame game = new();

    /// <summary>Its rungs begin at 0, 20,000, 80,000 and 250,000.</summary>
    [Theory]
    [InlineData(-1, "", 0, 0, 0)]
    [InlineData(0, "x...", 0.25, 0, 20_000)]
    [InlineData(20_000, ".x..", 0.5, 20_000, 80_000)]
    [InlineData(79_999, ".x..", 0.5, 20_000, 80_000)]
    [InlineData(900_000, "...x", 1, 250_000, -1)]
    public void Damage_climbs_the_ladder_of_rewards(long damage, string marked, double filled, long from, long to)
    {
        var panel = new SceneObject("Board", rect: true).Node.Make("UI/Popups/PopupGuildRaidDetail Items/RewardLadder");
        UIUtils.configureRaidRewardsPanel(panel, "raid_region_0001", damage);
        var rungs = panel.FindBelow("Rewards")!.Node.Children;
        Assert.Equal(4, rungs.Count);
        Assert.Equal(marked, damage < 0 ? "" : string.Concat(rungs.Select(static rung => rung.Owner.FindBelow("Check")!.ActiveSelf ? 'x' : '.')));
        Assert.Equal(filled, panel.FindBelow("BarFill")!.Get<ImageView>()!.FillAmount, 5);
        Assert.Equal(("+6", "+500"), (rungs[1].Owner.FindBelow("ItemAmount1")!.Get<TextView>()!.Text, rungs[1].Owner.FindBelow("ItemAmount2")!.Get<TextView>()!.Text));
        Assert.True(RaidsManager.Instance.tryGetMinDamageForDifficultyLevelSkuAndDamage(RaidsManager.Instance.Levels.First().DifficultyLevels[0], damage, out var min, out var max));
        Assert.Equal((from, to), (min, max));
        Assert.Empty(game.Messages);
    }
}
