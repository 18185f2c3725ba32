using Stonewake.Rules.Creatures;
using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Tests;

/// <summary>How creatures grow, by tables small enough to reckon with.</summary>
public sealed class RankTableTests
{
    private const string Steps = """
        <Definition sku="xp_1" rank1="0" rank2="0"/><Definition sku="note"/><Definition sku="xp_2" rank1="100" rank2="200"/><Definition sku="xp_3" rank1="300" rank2="600"/>
        """;

    private static string Rank(int rank, string more = "rankUpSC=\"500\"") =>
        $"<Definition sku=\"rank_{rank}\" maxLevelByRank=\"3\" rankUpReductorHp=\"2\" rankUpReductorAtk=\"1\" rankUpReductorDef=\"1\" rankUpMultiplierHp=\"4\" rankUpMultiplierAtk=\"9\" rankUpMultiplierDef=\"1\" {more}/>";

    private static RankTable Table(string rows)
    {
        var tables = new DefinitionTables(static message => Assert.Fail(message));
        tables.Add("ranks", "rows", $"<Definitions>{rows}</Definitions>");
        return new RankTable(tables.GetDefinitionsList("ranks"));
    }

    [Theory]
    [InlineData(1, 1, 1, 1)]
    [InlineData(1, 2, 2, 3)]      // half way, so the root
    [InlineData(1, 3, 4, 9)]
    [InlineData(2, 3, 4, 9)]
    [InlineData(4, 3, 1, 1)]      // after a gap
    [InlineData(1, 9, 1, 1)]      // beyond the cap
    public void Levels_grow_along_a_curve_up_to_the_first_missing_rank(int rank, int level, float life, float attack)
    {
        var table = Table(Rank(1) + Rank(2) + Rank(4));
        Assert.Equal(life, table.LevelFactor(GrowingStat.Hp, rank, level), 1e-5f);
        Assert.Equal(attack, table.LevelFactor(GrowingStat.Attack, rank, level), 1e-5f);
    }

    [Theory]
    [InlineData(1, 1, 1)]
    [InlineData(1, 3, 4)]
    [InlineData(1, 5, 8)]         // the missing row counts for nothing
    [InlineData(2, 9, 4)]         // infinite ranks have a growth of their own
    public void A_rise_multiplies_what_the_ranks_leave(int from, int to, float life) =>
        Assert.Equal(life, Table(Rank(1) + Rank(2) + Rank(4)).RankFactor(GrowingStat.Hp, from, to), 1e-5f);

    [Theory]
    [InlineData(99, 1)]
    [InlineData(100, 2)]          // exactly enough
    [InlineData(5000, 3)]
    public void Experience_turns_into_levels(float xp, int level)
    {
        var table = Table(Rank(1) + Rank(2) + Steps);
        var grown = new CreatureProgress(1, 1, 0).Gain(table, xp);
        Assert.Equal((level, Math.Min(xp, 300)), (grown.Level, grown.XP));
        Assert.Equal(grown, grown.Gain(table, 0));
    }

    [Fact]
    public void A_damaged_level_is_named_and_left_out()
    {
        List<string> reports = [];
        var tables = new DefinitionTables();
        tables.Add("rankUpConstantsDefinitions", "ranks", $"<Definitions>{Rank(1)}</Definitions>");
        tables.Add("xpNeededDefinitions", "levels",
            """<Definitions><Definition sku="xp_1" rank1="0"/><Definition sku="bad" rank1=";;:,"/><Definition sku="xp_2" rank1="100"/></Definitions>""");
        Assert.Equal(100, RankTable.Read(tables, reports.Add).getRank(1)!.getMaxXPForLevel(2));
        Assert.Contains("rank1", Assert.Single(reports));
    }

    [Fact]
    public void After_the_last_rank_with_levels_a_creature_rises_without_end()
    {
        var table = Table(Rank(1) + Rank(2, ""));
        Assert.Equal(new CreatureProgress(2, 1, 0), new CreatureProgress(1, 3, 300).RankUp(table));
        Assert.Equal(new CreatureProgress(3, RankTable.INFINITE_RANK_LEVEL_MAX, 600), new CreatureProgress(2, 3, 600).RankUp(table));
        Assert.Equal((500, int.MaxValue), (table.getRank(1)!.RankUpPrice, table.getRank(2)!.RankUpPrice));
    }

    [Theory]
    [InlineData(0, "a")]
    [InlineData(30, "a")]
    [InlineData(31, "b")]
    [InlineData(99, "b")]
    public void One_draw_decides_between_evolutions(int drawn, string sku)
    {
        var draws = 0;
        int Next(int bound)
        {
            draws++;
            return drawn * bound / 100;
        }

        Assert.Equal(sku, EvolutionTargets.Draw("a,30;broken;b,70", Next));
        Assert.Equal("only", EvolutionTargets.Draw("only", Next));
        Assert.Equal(1, draws);
    }

    [Theory]
    [InlineData("gone", "")]
    [InlineData("gone,30;b,70", "b")]
    [InlineData("a,30;gone,30;b,40", "a,30;b,40")]
    public void Nobody_becomes_whom_the_game_does_not_know(string targets, string known) =>
        Assert.Equal(known, EvolutionTargets.Known(targets, static sku => sku != "gone"));
}
