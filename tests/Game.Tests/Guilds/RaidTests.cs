using Stonewake.Rules.Guilds;

namespace Stonewake.Game.Tests.Guilds;

public sealed class RaidTests
{
    /// <summary>The server counts with the life that content names, battles with that of the waves.</summary>
    [Fact, Trait("Checks", "Content")]
    public void A_beast_has_the_life_of_its_waves()
    {
        var game = new TestGame();
        Assert.Equal(Lives(static region => RaidsManager.Instance.getWaveLives(region.Sku).Sum()), Lives(static region => region.Life));
        Assert.Empty(game.Messages);
    }

    private static string Lives(Func<RaidRegion, long> life) =>
        string.Join('\n', DefinitionsManager.SharedInstance.Table<RaidRegion>().Select(region => $"{region.Sku} life=\"{life(region)}\""));

    [Theory]
    [InlineData(0, 0, 1, 1, 1)]
    [InlineData(999, 0, 0.001, 1, 1)]
    [InlineData(1000, 1, 0, 1, 1)]
    [InlineData(1500, 1, 0, 0.75, 1)]
    [InlineData(6000, 3, 0, 0, 0)]
    public void Damage_goes_through_the_waves(long damage, int wave, float first, float second, float third)
    {
        var raid = new RaidInstance { RaidId = "raid", RegionSku = "" };
        raid.setDamage(damage, [1000, 2000, 3000]);
        Assert.Equal(wave, raid.CurrentWave);
        Assert.Equal([first, second, third], raid.BossLifePerWave.Values.Select(static life => MathF.Round(life, 3)));
    }
}
