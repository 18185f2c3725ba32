using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Tests;

public sealed class PngFileTests
{
    [Fact]
    public void A_written_picture_reads_back()
    {
        var pixels = new byte[7 * 5 * 4];
        new Random(3).NextBytes(pixels);
        var back = PngFile.Read(PngFile.Write(new Picture(7, 5, pixels)));
        Assert.Equal((7, 5), (back.Width, back.Height));
        Assert.Equal(pixels, back.Pixels);
    }

    /// <summary>Made by another program: a palette with opacity, and rows filtered in all ways.</summary>
    [Theory]
    [InlineData("iVBORw0KGgoAAAANSUhEUgAAAAIAAAABCAMAAADD/I+4AAAABlBMVEX/AAAAAP9sof2OAAAAAnRSTlP/gAgPs2oAAAALSURBVHicY2BgBAAABAACv3o/SgAAAABJRU5ErkJggg==",
        "255,0,0,255,0,0,255,128")]
    [InlineData("iVBORw0KGgoAAAANSUhEUgAAAAMAAAAFCAIAAAAPE8H1AAAAPUlEQVR4nAEyAM3/AAoUHigyPEZQWgEMGR8gGR4hHiYC9enk2NPJurimA8hjMbPY6vP3+QQ9pt0PDxggHA+YfxMQ9HCpGAAAAABJRU5ErkJggg==",
        "10,20,30,255,40,50,60,255,70,80,90,255,12,25,31,255,44,50,61,255,77,80,99,255,1,2,3,255,4,5,6,255,7,8,9,255,200,100,50,255,25,12,6,255,3,1,0,255,5,10,15,255,20,25,30,255,35,40,45,255")]
    public void Other_programs_pictures_are_read(string file, string expected)
    {
        var picture = PngFile.Read(Convert.FromBase64String(file));
        Assert.Equal(expected, string.Join(",", picture.Pixels));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(20)]
    [InlineData(48)]
    public void A_damaged_file_is_refused(int length)
    {
        var file = PngFile.Write(new Picture(4, 4, new byte[64]));
        Assert.True(Record.Exception(() => PngFile.Read(file.AsSpan(0, length))) is InvalidDataException or EndOfStreamException);
    }
}
