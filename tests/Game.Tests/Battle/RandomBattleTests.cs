using Stonewake.RandomBattles;

namespace Stonewake.Game.Tests.Battle;

/// <summary>Anybody can meet anybody. `tools/RandomBattles` does the same for as long as one likes.</summary>
public sealed class RandomBattleTests
{
    private const int Battles = 400;

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Random_battles_come_to_an_end(int seed)
    {
        using var fights = new RandomFights(seed);
        for (var fight = 0; fight < Battles; fight++)
        {
            var one = fights.Next();
            Assert.True(one.Problem.Length == 0, $"{one.Kind} {one.Who}: {one.Problem}");
        }
    }
}
