using Stonewake.Rules.Runes;

namespace Stonewake.Rules.Tests;

public sealed class RuneStatTests
{
    [Theory]
    [InlineData("5,10", 5, 9)]
    [InlineData("0.5,1.5", 0.5f, 1.4f)]
    [InlineData("0.01,0.022", 0.01f, 0.021f)]
    public void A_new_stat_has_any_value_of_its_range_but_the_greatest(string range, float least, float most)
    {
        var stat = new TRuneSecondaryStat("", "", "rare:" + range, "", "", "", "", "");
        Assert.Equal((least, most), (Draw(static _ => 0), Draw(static bound => bound - 1)));

        float Draw(Func<int, int> draw) => stat.getValueAtRankAndRarity(1, "rare", draw);
    }
}
