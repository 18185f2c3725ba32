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
            Assert.True(rungs.Length > 0, $"{difficulty} has no row in guildRaidLadderRewardDefinitions.xml.");
            foreach (var (lower, higher) in rungs.Zip(rungs.Skip(1)))
                Assert.All(lower.Rewards, reward => Assert.True(higher.maxAmountByRewardType(reward.Type) >= reward.Amount, $"{difficulty}: {reward.Type}"));
        }
        Assert.True(game.Messages.Count == 0, string.Join('\n', game.Messages));
    }

    [Fact]
    public void Damage_climbs_the_ladder_of_rewards()
    {
        var difficulty = RaidsManager.Instance.Levels.First().DifficultyLevels[0];
        long[] rungs = [.. RaidsManager.Instance.getLadder(difficulty).Select(static rung => rung.MinDamage)];
        AssertMarked(-1, -1, 0, rungs[0]);
        AssertMarked(rungs[0] - 1, -1, 0, rungs[0]);
        for (var rung = 0; rung < rungs.Length; rung++)
        {
            var next = rungs.ElementAtOrDefault(rung + 1) is > 0 and var above ? above : -1;
            AssertMarked(rungs[rung], rung, rungs[rung], next);
            AssertMarked(next > 0 ? next - 1 : 900_000, rung, rungs[rung], next);
        }
        Assert.Empty(game.Messages);

        void AssertMarked(long damage, int reached, long from, long to)
        {
            var panel = new SceneObject("Board", rect: true).Node.Make("UI/Popups/PopupGuildRaidDetail Items/RewardLadder");
            UIUtils.configureRaidRewardsPanel(panel, "raid_region_0001", damage);
            var shown = panel.FindBelow("Rewards")!.Node.Children;
            Assert.Equal(rungs.Length, shown.Count);
            if (damage >= 0)
                Assert.Equal(reached, shown.Select(static rung => rung.Owner.FindBelow("Check")!.ActiveSelf).ToList().IndexOf(true));
            Assert.Equal((reached + 1f) / rungs.Length, panel.FindBelow("BarFill")!.Get<ImageView>()!.FillAmount, 5);
            Assert.True(RaidsManager.Instance.tryGetMinDamageForDifficultyLevelSkuAndDamage(difficulty, damage, out var min, out var max));
            Assert.Equal((from, to), (min, max));
        }
    }
}
