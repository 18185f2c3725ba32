using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tests.Guilds;

public sealed class RaidLadderTests
{
    private readonly TestGame game = new();

    /// <summary>Who sees prizes on his way up gets all of them in the end.</summary>
    [Fact, Trait("Checks", "Content")]
    public void Each_rung_holds_what_those_below_it_hold()
    {
        foreach (var difficulty in RaidsManager.Instance.Levels.Select(static level => level.DifficultyLevels[0]))
        {
            var rungs = RaidsManager.Instance.getLadder(difficulty).Select(static rung => RewardsParser.getRewards(rung.Rewards)).ToArray();
            foreach (var (lower, higher) in rungs.Zip(rungs.Skip(1)))
                Assert.All(lower.Rewards, reward => Assert.True(higher.maxAmountByRewardType(reward.Type) >= reward.Amount, $"{difficulty}: {reward.Type}"));
        }
        Assert.Empty(game.Messages);
    }

    /// <summary>Its rungs begin at 50, 500, 1,500 and 4,000.</summary>
    [Theory]
    [InlineData(-1, "", 0, 0, 50)]
    [InlineData(49, "....", 0, 0, 50)]
    [InlineData(50, "x...", 0.25, 50, 500)]
    [InlineData(500, ".x..", 0.5, 500, 1500)]
    [InlineData(1499, ".x..", 0.5, 500, 1500)]
    [InlineData(900_000, "...x", 1, 4000, -1)]
    public void Damage_climbs_the_ladder_of_rewards(long damage, string marked, double filled, long from, long to)
    {
        var panel = new SceneObject("Board", rect: true).Node.Make("UI/Popups/PopupGuildRaidDetail Items/RewardLadder");
        UIUtils.configureRaidRewardsPanel(panel, "raid_region_0001", damage);
        var rungs = panel.FindBelow("Rewards")!.Node.Children;
        Assert.Equal(4, rungs.Count);
        Assert.Equal(marked, damage < 0 ? "" : string.Concat(rungs.Select(static rung => rung.Owner.FindBelow("Check")!.ActiveSelf ? 'x' : '.')));
        Assert.Equal(filled, panel.FindBelow("BarFill")!.Get<ImageView>()!.FillAmount, 5);
        Assert.Equal(("+6", "+500"),
            (rungs[1].Owner.FindBelow("ItemAmount1")!.Get<TextView>()!.Text, rungs[1].Owner.FindBelow("ItemAmount2")!.Get<TextView>()!.Text));
        Assert.True(RaidsManager.Instance.tryGetMinDamageForDifficultyLevelSkuAndDamage(RaidsManager.Instance.Levels.First().DifficultyLevels[0],
            damage, out var min, out var max));
        Assert.Equal((from, to), (min, max));
        Assert.Empty(game.Messages);
    }
}
