using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Tests;

public sealed class PictureFileTests
{
    private const string Photo = "/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDAA0JCgsKCA0LCgsODg0PEyAVExISEyccHhcgLikxMC4pLSwzOko+MzZGNywtQFdBRkxOUlNSMj5aYVpQYEpRUk//2wBDAQ4ODhMREyYVFSZPNS01T09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT0//wAARCAADAAUDAREAAhEBAxEB/8QAFAABAAAAAAAAAAAAAAAAAAAABv/EABgQAQADAQAAAAAAAAAAAAAAAAEAAhED/8QAFAEBAAAAAAAAAAAAAAAAAAAABf/EABkRAAIDAQAAAAAAAAAAAAAAAAABAhExA//aAAwDAQACEQMRAD8AQc1turE+jrAWCvT/2Q==";

    [Fact]
    public void What_a_file_holds_decides_how_it_is_read()
    {
        var files = new PictureFile(static _ => [1, 2, 3, 4]);
        Assert.Equal((7, 5), SizeOf(files.Read(PngFile.Write(new Picture(7, 5, new byte[140])))));
        var photo = files.Read(Convert.FromBase64String(Photo));
        Assert.Equal((5, 3), SizeOf(photo));
        Assert.Equal([1, 2, 3, 4], photo.Pixels);
        Assert.True(photo.IsOpaque);
    }

    /// <summary>One bit for each pixel.</summary>
    [Fact]
    public void A_rare_kind_of_png_is_left_to_the_window()
    {
        var file = Convert.FromBase64String("iVBORw0KGgoAAAANSUhEUgAAAAgAAAABAQAAAADLe9LuAAAACklEQVR4nGNYBQAArACrZgvkawAAAABJRU5ErkJggg==");
        Assert.Equal([1, 2, 3, 4], new PictureFile(static _ => [1, 2, 3, 4]).Read(file).Pixels);
        Assert.Throws<InvalidDataException>(() => new PictureFile().Read(file));
    }

    [Fact]
    public void Where_nothing_is_drawn_a_photo_still_has_its_size() =>
        Assert.Equal((5, 3), SizeOf(new PictureFile().Read(Convert.FromBase64String(Photo))));

    [Theory]
    [InlineData(3)]
    [InlineData(60)]
    [InlineData(160)]
    public void A_photo_without_a_size_is_refused(int length) =>
        Assert.Throws<InvalidDataException>(() => new PictureFile().Read(Convert.FromBase64String(Photo)[..length]));

    private static (int, int) SizeOf(Picture picture) => (picture.Width, picture.Height);
}
