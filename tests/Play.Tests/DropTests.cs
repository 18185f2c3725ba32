/*
 * Writes a PNG to a temporary file, whole or cut short, and checks which size DroppedPictures
 * reads from it, where an empty string stands for a refusal.
 */
using Stonewake.Engine.Desktop;

namespace Stonewake.Play.Tests;

public sealed class DropTests : IDisposable
{
    private readonly string file = Path.GetTempFileName();

    public void Dispose() => File.Delete(file);

    /// <summary>What is no whole picture is refused, and none comes larger than a window can show.</summary>
    [Theory]
    [InlineData(300, 200, 1, "300 x 200")]
    [InlineData(5000, 2500, 1, "2048 x 1024")]
    [InlineData(300, 200, 0.5, "")]
    [InlineData(300, 200, 0, "")]
    public void A_dropped_picture_fits_or_is_refused(int width, int height, double share, string seen)
    {
        // 5000 x 2500 is larger than allowed and shrinks to 2048 x 1024, so its shape is kept.
        var pixels = new byte[width * height * 4];
        new Random(1).NextBytes(pixels);
        var whole = PngFile.Write(new Picture(width, height, pixels));
        // Half the bytes make a broken picture, and a share of 0 leaves an empty file.
        File.WriteAllBytes(file, whole[..(int)(whole.Length * share)]);
        var read = DroppedPictures.Read(file);
        Assert.Equal(seen, read.Exists() ? $"{read.Width} x {read.Height}" : "");
    }
}
