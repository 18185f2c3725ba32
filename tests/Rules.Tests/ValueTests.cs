using Stonewake.Rules.Chance;
using Stonewake.Rules.Values;

namespace Stonewake.Rules.Tests;

public sealed class ValueTests
{
    [Fact]
    public void The_seeded_sequence_is_the_server_s()
    {
        var sequence = new Md5Sequence(0);
        Assert.Equal([61, 97, 58, 63, 22], Enumerable.Range(0, 5).Select(_ => sequence.Next(100)));
        var continued = new Md5Sequence(sequence.Seed);
        Assert.Equal(sequence.Next(1000), continued.Next(1000));
        Assert.Equal(5, new Md5Sequence(1).Next(100));

        var still = sequence.Seed;
        Assert.Equal(0, sequence.Next(0));
        Assert.Equal(still, sequence.Seed);
        Assert.Equal(0, sequence.Next(1));
        Assert.NotEqual(still, sequence.Seed);
    }

    [Theory]
    [InlineData("[1..5]:x", "1 2 3 4 5")]
    [InlineData("(1..5):x", "2 3 4")]
    [InlineData("[-3..0):x", "-3 -2 -1")]
    [InlineData("7:x", "7")]
    [InlineData("[5..1]:x", "")]
    public void A_set_of_numbers_is_read_from_its_text(string text, string members) =>
        Assert.Equal(members, string.Join(' ', Enumerable.Range(-9, 20).Where(IRange.create(text)!.isValid)));

    [Theory]
    [InlineData("7")]
    [InlineData("1:2:3")]
    [InlineData("[1..5:x")]
    [InlineData("[(1..5]:x")]
    [InlineData("a:x")]
    public void A_text_of_another_form_is_no_set(string text) => Assert.Null(IRange.create(text));
}
