/*
 * Checks how line edits change a text, with lines counted from 0 in the text as it was.
 */
namespace Stonewake.Game.Tests.Content;

public sealed class DeltaFilesInfoTests
{
    /// <summary>
    /// In the fourth case U|2 still means C, although X was inserted before it. I|0 appends, and a
    /// missing line gives null.
    /// </summary>
    [Theory]
    [InlineData("A\nB\nC\n", "U|1|X", "A\nX\nC\n")]
    [InlineData("A\nB\nC\n", "U|0|X", "X\nB\nC\n")]
    [InlineData("A\nB\nC\n", "I|3|Z", "A\nB\nC\nZ\n")]
    [InlineData("A\nB\nC\n", "I|1|X\nU|2|Y", "A\nX\nB\nY\n")]
    [InlineData("A\nB\nC\n", "I|1|X", "A\nX\nB\nC\n")]
    [InlineData("A\nB\nC\n", "I|0|X", "A\nB\nC\nX\n")]
    [InlineData("A\nB\nC", "U|2|X", "A\nB\nX")]
    [InlineData("A\nB\n", "U|1|a|b\n?|0|X\nU|x|X\n\n", "A\na|b\n")]
    [InlineData("A\n", "U|4|X", null)]
    public void Lines_are_counted_as_they_were(string text, string edits, string? expected) =>
        Assert.Equal(expected, new DeltaFilesInfo(edits).ProcessDeltaModifiers(text));
}
