using Stonewake.Rules.Definitions;
using Stonewake.Rules.Prizes;
using Stonewake.Rules.Shops;

namespace Stonewake.Rules.Tests;

public sealed class PrizeFormulaTests
{
    /// <summary>Patterns of content, and dice that fall as the test says.</summary>
    private sealed class Table(params int[] draws) : IPrizeContent
    {
        public readonly List<int> Bounds = [];

        public IReadOnlyList<string> RunesOf(string pattern) => pattern == "runes" ? ["r1", "r2", "r3"] : [];
        public EvolutionItemPattern? EvolutionItemsOf(string pattern) => pattern == "items" ? new(5, 2, ["s1", "s2"], ["b1", "b2"]) : null;
        public IReadOnlyList<string> CreaturesOf(string pattern) => pattern == "creatures" ? ["a", "b", "c"] : [];
        public string LookOf(string rune) => rune.Split('_')[0];
        public int DrawRune(int bound) => Draw(bound);

        public int Draw(int bound)
        {
            Bounds.Add(bound);
            return draws[Bounds.Count - 1];
        }
    }

    private static string Read(string formula, PrizePurpose purpose, Table table, int wave = -1, Action<string>? report = null) =>
        string.Join(' ', new PrizeEvaluation(table, purpose, wave).Evaluate(formula, report)
            .Select(
                prize =>
                    $"{prize.Good}{(prize.Sku.Length > 0 ? "=" + prize.Sku : "")}{(prize.Refill ? "+max" : "*" + prize.Amount)}{(prize.Days > 0 ? "/" + prize.Days : "")}"));

    [Theory]
    [InlineData("sc:10;sc:20", "sc*10 sc*20")]
    [InlineData("sc:\n100;\thc:-5", "sc*100 hc*-5")]
    [InlineData("energy:addMax;energy:5;pvpEnergy:addMax", "energy+max energy*5 pvpEnergy+max")]
    [InlineData("daily:7[sc:100]", "sc*100/7")]
    [InlineData("rune:scroll;creature:creature_0001;guildPotion:tea:3", "rune=scroll*1 creature=creature_0001*1 guildPotion=tea*3")]
    [InlineData("scorePoint:10", "scorePoint*10")]
    [InlineData("w:2[xp:100];victory[sc:5]", "xp*100")]
    [InlineData("creaturePattern:nobody:1;runePattern:nothing:4;evolutionItemPattern:nothing:1", "")]
    [InlineData("sc:100,hc:5", "sc*100")]
    public void A_formula_says_what_it_gives(string formula, string expected)
    {
        Assert.Equal(expected, Read(formula, PrizePurpose.Default, new Table(), report: message => Assert.Fail(message)));
    }

    [Theory]
    [InlineData("sc: 100", "sc*100")]                            // a space means nothing
    [InlineData("sc:100;;hc:5", "sc*100 hc*5")]
    [InlineData("sc:1;creature:123;hc:2", "sc*1 hc*2")]          // a number is no sku
    [InlineData("sc:1;rune:sc", "sc*1")]                         // nor is the name of a good
    [InlineData("xp:100;sc:1", "sc*1")]                          // experience is won in battles only
    [InlineData("p:10[5(sc:1),5(daily:1[sc:1])];hc:1", "hc*1")]
    [InlineData("victory [sc:1]", "")]
    [InlineData("w:1[sc:1", "")]
    [InlineData("sc:99999999999999999999;?", "sc*2147483647")]
    [InlineData("", "")]
    public void Damaged_terms_are_reported_and_left_out(string formula, string expected)
    {
        var reports = 0;
        Assert.Equal(expected, Read(formula, PrizePurpose.Default, new Table(), report: _ => reports++));
        Assert.Equal(formula.StartsWith("sc:9") ? 2 : formula == "victory [sc:1]" ? 2 : 1, reports);
    }

    [Theory]
    [InlineData("p:100[50(sc:10),50(hc:1)]", 50, "sc*10")]       // the first part covers one number more
    [InlineData("p:100[50(sc:10),50(hc:1)]", 51, "hc*1")]
    [InlineData("p:100[0(sc:10),100(hc:1)]", 0, "sc*10")]
    [InlineData("p:100[10(sc:1),10(hc:1)]", 21, "")]
    [InlineData("creaturePattern:creatures:3", 1, "creature=b*3")]
    public void Chance_picks_one_part(string formula, int drawn, string expected) =>
        Assert.Equal(expected, Read(formula, PrizePurpose.Victory, new Table(drawn)));

    [Fact]
    public void Draws_follow_the_text_so_that_both_sides_get_the_same()
    {
        var table = new Table(0, 1, 2, 1, 0);
        Assert.Equal("rune=r2*1 rune=r3*1 evolutionItem=b2*2 evolutionItem=s1*5",
            Read("p:7[7(runePattern:runes:2)];evolutionItemPattern:items:4", PrizePurpose.Victory, table));
        Assert.Equal([7, 3, 3, 2, 2], table.Bounds);
    }

    [Theory]
    [InlineData("runePattern:runes:4", PrizePurpose.All, "rune=r1*1 rune=r2*1 rune=r3*1")]
    [InlineData("runePattern:runes:4", PrizePurpose.Expanded, "rune=r1*4")]
    [InlineData("evolutionItemPattern:items:4", PrizePurpose.Expanded, "evolutionItem=b1*8 evolutionItem=s1*20")]
    [InlineData("creaturePattern:creatures:3", PrizePurpose.All, "creature=a*1 creature=b*1 creature=c*1")]
    [InlineData("p:9[4(rune:x_1,sc:1),5(rune:x_2,hc:1)]", PrizePurpose.All, "rune=x_1*1 sc*1 hc*1")]
    [InlineData("victory[sc:4,p:9[4(sc:3),5(hc:1)],runePattern:runes:4]", PrizePurpose.Certain, "sc*4 rune=r1*1 rune=r2*1 rune=r3*1")]
    [InlineData("w:1[sc:1];victory[hc:1]", PrizePurpose.Expanded, "hc*1")]
    [InlineData("w:1[sc:1];victory[hc:1]", PrizePurpose.Victory, "hc*1")]
    [InlineData("w:1[sc:1];w:2[sc:2];victory[hc:1]", PrizePurpose.Wave, "sc*2")]
    public void Lists_never_draw_and_blocks_know_their_battle(string formula, PrizePurpose purpose, string expected) =>
        Assert.Equal(expected, Read(formula, purpose, new Table(), wave: 2));

    /// <summary>A misspelt good would be paid for and never come.</summary>
    [Theory]
    [InlineData("hc:3;creature:creature_0001;", true)]
    [InlineData("p:100[50(hc:3),50(creature:creature_0001)]", true)]
    [InlineData("", false)]
    [InlineData("hc:0", false)]
    [InlineData("marbles:3", false)]
    [InlineData("hc:3;marbles:3", false)]
    [InlineData("creature:creature_0002", false)]
    [InlineData("p:100[50(hc:3),50(creature:creature_0002)]", false)]
    public void Only_what_can_be_given_is_sold(string goodies, bool isSold)
    {
        var content = new DefinitionTables();
        Assert.True(content.Add("creatures", "creatures", "<Definitions><Definition sku=\"creature_0001\"/></Definitions>"));
        Assert.Equal(isSold, new ShopItem("basket", true, 5, "hc", 1, "specialPack", goodies).IsSold(content));
    }
}
