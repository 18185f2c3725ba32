using static Stonewake.Game.Creatures.CreatureData.eStatType;

namespace Stonewake.Game.Tests.Creatures;

public sealed class CreatureTests
{
    /// <summary>An attacker of natural rank 1.</summary>
    private const string Snuffkin = "creature_0000";

    private readonly TestGame game = new();

    /// <summary>Numbers that are easy to reckon with.</summary>
    private static void MakeSimple()
    {
        TestGame.Change("creaturesDefinitions", (Snuffkin, "hp", "100"), (Snuffkin, "attack", "200"), (Snuffkin, "defense", "50"), (Snuffkin, "criticalChance", "18"));
        TestGame.Change("rankUpConstantsDefinitions", [.. Enumerable.Range(1, 5).SelectMany(static rank => new[]
        {
            ($"rank_{rank}", "maxLevelByRank", "3"), ($"rank_{rank}", "rankUpMultiplierHp", "4"), ($"rank_{rank}", "rankUpReductorHp", "2"),
            ($"rank_{rank}", "rankUpMultiplierAtk", "4"), ($"rank_{rank}", "rankUpReductorAtk", "1"),
            ($"rank_{rank}", "rankUpMultiplierDef", "1"), ($"rank_{rank}", "rankUpReductorDef", "1"),
        })]);
        TestGame.Change("infiniteRankUpDefinitions", [.. Enumerable.Range(1, 2).SelectMany(static rank => new[]
        {
            ($"infinite_{rank}", "hpMultiplier", "10"), ($"infinite_{rank}", "atkMultiplier", "100"), ($"infinite_{rank}", "defMultiplier", "0"),
        })]);
        TestGame.Change("creaturesAuraStatsDefinitions", ("heroic_attacker", "heroicStar1", "attack:25;speed:0.001;criticalChance:1"),
            ("heroic_attacker", "heroicStar2", "attack:50;speed:0.002;criticalChance:1"), ("heroic_attacker", "heroicStar3", "attack:75;speed:0.003;criticalChance:1"));
    }

    private static CreatureData Make(string sku, int rank = 1, int level = 1)
    {
        var creature = CreatureManager.Instance.cloneFromBase(sku)!;
        (creature.Rank, creature.Level) = (rank, level);
        return creature;
    }

    [Theory]
    [InlineData(1, 1, 100, 200, 50)]
    [InlineData(1, 3, 400, 800, 50)]
    [InlineData(2, 1, 200, 800, 50)]
    [InlineData(3, 2, 800, 6400, 50)]
    [InlineData(5, 3, 6400, 204800, 50)]
    [InlineData(7, 3, 7744, 819200, 50)]
    public void Life_attack_and_defence_grow_with_rank_and_level(int rank, int level, float life, float attack, float defence)
    {
        MakeSimple();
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
        MakeSimple();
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

    /// <summary>With many stars, too: whoever has paid for it would be sorry.</summary>
    [Fact, Trait("Checks", "Content")]
    public void Another_shape_makes_nobody_weaker()
    {
        foreach (var before in CreatureManager.Instance.Skus.Select(static sku => Make(sku, 20, RankManager.INFINITE_RANK_LEVEL_MAX)))
            foreach (var after in before.EvolutionSkus.Select(static sku => Make(sku, 20, RankManager.INFINITE_RANK_LEVEL_MAX)))
                foreach (var stat in new[] { hp, attack, defense })
                    Assert.True(after.getStat(stat) >= before.getStat(stat), $"{before.Sku} loses {stat} as {after.Sku}.");
    }
}
