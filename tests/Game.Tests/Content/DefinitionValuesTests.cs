using Stonewake.Engine;

namespace Stonewake.Game.Tests.Content;

public sealed class DefinitionValuesTests
{
    [Theory]
    [InlineData("#00FF00", 0, 1)]
    [InlineData("0x0000ff80", 0, 0)]
    [InlineData("green", 1, 0)]
    [InlineData("", 1, 0)]
    public void A_colour_that_cannot_be_read_is_red(string written, float red, float green)
    {
        var colour = DefinitionNode.Of("sky", ("shade", written)).GetAsColor("shade");
        Assert.Equal((red, green), (colour.R, colour.G));
    }

    [Fact]
    public void A_range_is_thrown_with_both_its_ends()
    {
        _ = new HeadlessHost();
        var damage = DefinitionNode.Of("claw", ("damageMin", "1"), ("damageMax", "3")).GetAsRangeInt("damage");
        Assert.Equal([1, 2, 3], Enumerable.Range(0, 200).Select(_ => damage.GetRandom()).Distinct().Order());
    }
}
