using Stonewake.RandomBattles;

namespace Stonewake.Game.Tests.Battle;

/// <summary>Anybody can meet anybody. `tools/RandomBattles` does the same for as long as one likes.</summary>
public sealed class RandomBattleTests
{
    private const int Battles = 100;

    [Theory]
    [InlineData(1)]
    [InlineData(101)]
    [InlineData(201)]
    public void Random_battles_keep_to_the_rules(int seed)
    {
        using var fights = new RandomFights(seed);
        for (var fight = 0; fight < Battles; fight++)
        {
            var one = fights.Next();
            Assert.True(one.Problem.Length == 0, $"{one.Problem}: seed {one.Seed}, {one.Kind} {one.How} {one.Who}");
        }
    }
}
