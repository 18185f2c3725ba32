using Stonewake.Rules.Guilds;
using static Stonewake.Game.Guilds.Raids.RaidInstance.eStatus;

namespace Stonewake.Game.Tests.Guilds;

public sealed class RaidTests
{
    /// <summary>The server counts with the life that content names, battles with that of the waves.</summary>
    [Fact, Trait("Checks", "Content")]
    public void A_beast_has_the_life_of_its_waves()
    {
        var game = new TestGame();
        Assert.Equal(Lives(static region => RaidsManager.Instance.getWaveLives(region.Sku).Sum()), Lives(static region => region.Life));
        Assert.True(game.Messages.Count == 0, string.Join('\n', game.Messages));
    }

    [Fact]
    public void Only_the_first_level_of_a_region_adds_to_its_beast()
    {
        _ = new TestGame();
        var lives = RaidsManager.Instance.getWaveLives("raid_region_0001");
        TestGame.Change("raidsDungeonLevelsDefinitions", ("raid_level_0002", "region", "raid_region_0001"));
        Assert.Equal(lives, RaidsManager.Instance.getWaveLives("raid_region_0001"));
    }

    private static string Lives(Func<RaidRegion, long> life) =>
        string.Join('\n', DefinitionsManager.SharedInstance.Table<RaidRegion>().Select(region => $"{region.Sku} life=\"{life(region)}\""));

    /// <param name="damage">In lives of waves.</param>
    [Theory]
    [InlineData(0, 0, 1, 1, 1)]
    [InlineData(0.999, 0, 0.001, 1, 1)]
    [InlineData(1, 1, 0, 1, 1)]
    [InlineData(1.25, 1, 0, 0.75, 1)]
    [InlineData(3, 3, 0, 0, 0)]
    public void Damage_goes_through_the_waves(double damage, int wave, float first, float second, float third)
    {
        _ = new TestGame();
        var raid = new RaidInstance("raid_region_0001", "raid");
        raid.DamageDone = (long)Math.Ceiling(raid.DamagePerWaves.Select((life, index) => life * Math.Clamp(damage - index, 0, 1)).Sum());
        Assert.Equal((wave, wave == 3, 0f, 0f), (raid.CurrentWave, raid.IsFinished, raid.getBossLifePerWave(-1), raid.getBossLifePerWave(3)));
        Assert.Equal([first, second, third], Enumerable.Range(0, 3).Select(index => MathF.Round(raid.getBossLifePerWave(index), 3)));
    }

    /// <summary>Whoever still fights may finish, the server is asked how it has ended, and the player is told once.</summary>
    [Fact]
    public void The_time_of_a_raid_runs_out()
    {
        var game = new TestGame();
        var raids = RaidsManager.Instance;
        raids.configure(new() { ["raidBattleGracePeriodSeconds"] = 300 });
        raids.createInstance(Status(timeToExpire: 1000));
        var raid = raids.getRaidInstanceByRaidId("raid")!;
        raids.createInstance(new() { ["errorCode"] = 500 });
        Assert.Same(raid, raids.Only);

        foreach (var (seconds, status) in new[] { (0, E_ACTIVE), (3, E_EXPIRED), (290, E_EXPIRED), (20, E_DIE) })
        {
            game.Host.RunFrame(seconds);
            raids.update();
            Assert.Equal(status, raid.Status);
        }
        Assert.Same(raid, raids.ExpiredInstance);
        raids.seenExpired(raid.Region);
        Assert.Equal((0, raid), (raids.CountInstances, raids.getLastRaid()));
        Assert.Contains("raid", PersistenceManager.Instance.ExpiredRaids!);

        // What the player knows isn't gone while the server tells of it again.
        raid.addScoreForCurrentUser(5);
        raids.createInstance(Status(timeToExpire: -1000_000));
        Assert.Equal((0, 5), (raids.CountInstances, raids.getLastRaid()!.OwnScore));
    }

    /// <summary>Others may have beaten the beast meanwhile, so only the server can say how it has ended.</summary>
    [Fact]
    public void The_program_sleeps_while_a_raid_ends()
    {
        var game = new TestGame();
        var raids = RaidsManager.Instance;
        raids.configure(new() { ["raidBattleGracePeriodSeconds"] = 300 });
        raids.createInstance(Status(timeToExpire: 1000));
        game.Host.RunFrame(5000);
        foreach (var status in new[] { E_EXPIRED, E_DIE })
        {
            raids.update();
            Assert.Equal((status, true), (raids.Only!.Status, raids.Only.IsOutdated));
        }
        raids.createInstance(Status(timeToExpire: -1000_000));
        raids.update();
        Assert.Equal((E_ACTIVE, false), (raids.Only!.Status, raids.Only.IsOutdated));
    }

    private static JsonObject Status(long timeToExpire) => new()
    {
        ["raid"] = new JsonObject
        {
            ["raidId"] = "raid", ["raidSku"] = "raid_region_0001", ["totalDamageDealt"] = 0,
            ["startedAt"] = 0, ["timeActive"] = 100_000, ["timeToExpire"] = timeToExpire,
        },
    };
}
