using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Tests;

public sealed class TableTests
{
    public enum Kind { None, Fire, Water }

    public sealed record Effect([Column("effect#")] string Name, [Column("effect#Turns")] int Turns = 1,
        [Column("effect#On"), Separated('|')] string[]? On = null);

    [Table("stones")]
    public sealed record Stone(string Sku, int Price, Kind Kind, [Separated(',')] int[] Levels, [Numbered(1, 3)] IReadOnlyList<double> Chance,
        [Numbered(0)] string[] Spell, [Numbered(0)] IReadOnlyList<Effect> Effects, [Column("name_id")] string Name = "nobody", bool? Open = null);

    [Table("seeds")]
    public sealed record Seed(string Sku, [WhenEmpty(1)] float Growth, int Depth, [Numbered(1, 3), WhenEmpty(1)] IReadOnlyList<double> Water,
        [Numbered(0)] IReadOnlyList<Sprout> Sprouts, int Days = 7, bool Sweet = true, [WhenEmpty(0)] int Price = 99);

    public sealed record Sprout([Column("sprout#")] string Name, [Column("sprout#Place")] string Place);

    private readonly List<string> reports = [];
    private readonly DefinitionTables tables;

    public TableTests() => tables = new DefinitionTables(reports.Add);

    private void Add(string file, params string[] rows) => tables.Add(file, file, $"<D>\n{string.Join('\n', rows.Select(row => $"<Definition {row}/>"))}</D>");

    [Fact]
    public void A_record_is_filled_from_the_columns_of_its_name()
    {
        Add("stones",
            "sku='a' price='5' kind='fire' levels='1, 7,' chance2='0.5' spell0='x' spell1='y' spell3='z' name_id='Ann' effect0='heal' effect1='stun' effect1Turns='2' effect1On='elf|owl' effect3='lost'");
        Add("stones12", "sku='b' price='-1' kind='' levels='' open='2'");
        Add("stonesOfOthers", "sku='c'");
        var stones = tables.Table<Stone>();
        Assert.Equal(["a", "b"], stones.Select(stone => stone.Sku));
        Assert.Equal((5, Kind.Fire, "Ann", null), (stones["a"]!.Price, stones["a"]!.Kind, stones["a"]!.Name, stones["a"]!.Open));
        Assert.Equal((-1, Kind.None, "nobody", true), (stones[1].Price, stones[1].Kind, stones[1].Name, stones[1].Open));
        Assert.Equal([1, 7], stones[0].Levels);
        Assert.Equal([0, 0.5, 0], stones[0].Chance);
        Assert.Equal(["x", "y"], stones[0].Spell);
        Assert.Equal([("heal", 1), ("stun", 2)], stones[0].Effects.Select(static effect => (effect.Name, effect.Turns)));
        Assert.Equal(["elf", "owl"], stones[0].Effects[1].On!);
        Assert.Null(stones["c"]);
        Assert.Empty(reports);
    }

    [Fact]
    public void An_empty_value_is_its_default()
    {
        Add("seeds", "sku='a' growth='' depth='' water2='' days='' sweet='' price=''", "sku='b' growth='2' depth='3' sweet='-1'");
        var seeds = tables.Table<Seed>();
        Assert.Equal((1, 0, 7, true, 0), (seeds[0].Growth, seeds[0].Depth, seeds[0].Days, seeds[0].Sweet, seeds[0].Price));
        Assert.Equal((2, 3, 7, true, 99), (seeds[1].Growth, seeds[1].Depth, seeds[1].Days, seeds[1].Sweet, seeds[1].Price));
        Assert.Equal([0, 1, 0], seeds[0].Water);
        Assert.Empty(reports);
    }

    [Fact]
    public void What_is_not_whole_ends_a_list_and_is_named()
    {
        Add("seeds", "sku='a' growth='1' depth='1' sprout0='leaf' sprout0Place='bed' sprout1='root' sprout2='bud' sprout2Place='pot'");
        Assert.Equal("leaf", Assert.Single(tables.Table<Seed>()[0].Sprouts).Name);
        Assert.Equal("seeds, line 2, a: the column sprout1Place is missing.", Assert.Single(reports));
    }

    [Theory]
    [InlineData("sku='a' kind='fire' levels=''", "stones, line 2, a: the column price is missing.")]
    [InlineData("sku='a' price='5' kind='9' levels=''", "stones, line 2, a: kind=\"9\" is no Kind.")]
    [InlineData("sku='a' price='5' kind='fire' levels='1;2'", "stones, line 2, a: levels=\"1;2\" is not a number.")]
    [InlineData("sku='a' price='5' kind='fire' levels='' chance3='x'", "stones, line 2, a: chance3=\"x\" is not a number.")]
    [InlineData("sku='a' price='5' kind='fire' levels='' chance3='0,2'", "stones, line 2, a: chance3=\"0,2\" is not a number.")]
    public void A_row_that_cannot_be_read_says_why_and_leaves_the_others(string row, string fault)
    {
        Add("stones", row, "sku='good' price='5' kind='fire' levels=''");
        Assert.Equal("good", Assert.Single(tables.Table<Stone>()).Sku);
        Assert.Equal(fault, Assert.Single(reports));
    }

    [Theory]
    [InlineData("spell12", true)]
    [InlineData("chance4", false)]
    [InlineData("effect7Turns", true)]
    [InlineData("effect7Turn", false)]
    [InlineData("effects", false)]
    public void It_is_known_which_columns_are_read(string column, bool isRead) => Assert.Equal(isRead, RecordReader.Of(typeof(Stone)).Reads(column));

    [Fact]
    public void A_missing_table_is_named() => Assert.Equal((0, "The table stones is missing."), (tables.Table<Stone>().Count, Assert.Single(reports)));
}
