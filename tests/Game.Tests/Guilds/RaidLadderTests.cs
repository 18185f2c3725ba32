using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tests.Guilds;

public sealed class RaidLadderTests
{
    private readonly TestGame game = new();

    /// <summary>Its rungs begin at 450, 900, 1,800 and 3,600.</summary>
    [Theory]
    [InlineData(-1, "", 0, 0, 450)]
    [InlineData(449, "....", 0, 0, 450)]
    [InlineData(450, "x...", 0.25, 450, 900)]
    [InlineData(900, ".x..", 0.5, 900, 1800)]
    [InlineData(1799, ".x..", 0.5, 900, 1800)]
    [InlineData(900_000, "...x", 1, 3600, -1)]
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
