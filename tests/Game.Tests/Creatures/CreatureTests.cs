using static Stonewake.Game.Creatures.CreatureData.eStatType;

namespace Stonewake.Game.Tests.Creatures;

public sealed class CreatureTests
{
    /// <summary>An attacker of natural rank 1 with a life of 480, an attack of 200 and a defence of 50.</summary>
    private const string Snuffkin = "creature_0000";

    private readonly TestGame game = new();

    private static CreatureData Make(string sku, int rank = 1, int level = 1)
    {
        var creature = CreatureManager.Instance.cloneFromBase(sku)!;
        (creature.Rank, creature.Level) = (rank, level);
        return creature;
    }

    [Theory]
    [InlineData(1, 1, 480, 200, 50)]
    [InlineData(1, 10, 682, 288, 56)]
    [InlineData(2, 1, 668, 283, 55)]
    [InlineData(3, 20, 1406, 622, 69)]
    [InlineData(5, 35, 3286, 1569, 90)]
    [InlineData(7, 35, 3833, 1830, 97)]
    public void Life_attack_and_defence_grow_with_rank_and_level(int rank, int level, float life, float attack, float defence)
    {
        var creature = Make(Snuffkin, rank, level);
        Assert.Equal(life, creature.getStat(hp), 1f);
        Assert.Equal(attack, creature.getStat(CreatureData.eStatType.attack), 1f);
        Assert.Equal(defence, creature.getStat(defense), 1f);
        Assert.Equal(18, creature.getStat(criticalChance));
    }

    /// <summary>The first three stars add 25, 50 and 75.</summary>
    [Theory]
    [InlineData(0, "", 200)]
    [InlineData(1, "attack", 225)]
    [InlineData(3, "attack", 350)]
    [InlineData(1, "attack%", 250)]
    [InlineData(3, "speed", 200)]
    public void Heroic_stars_raise_one_stat(int stars, string stat, float attack)
    {
        var creature = Make(Snuffkin);
        (creature.HeroicRank, creature.HeroicStat) = (stars, stat);
        Assert.Equal(attack, creature.getStat(CreatureData.eStatType.attack), 0.1f);
        Assert.Equal(200, creature.getStat(CreatureData.eStatType.attack, avoidHeroic: true), 0.1f);
    }

    [Fact]
    public void All_creatures_load_and_nothing_is_complained_about()
    {
        Assert.True(CreatureManager.Instance.Count > 50);
        Assert.True(CreatureManager.Instance.CountBosses > 10);
        Assert.Empty(game.Messages);
    }
}
