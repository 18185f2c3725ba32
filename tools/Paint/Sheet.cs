using SkiaSharp;

namespace Stonewake.Paint;

/// <summary>A grid of named pictures, saved as one.</summary>
internal sealed class Sheet(int columns, int width, int height)
{
    private readonly List<(Picture Picture, string Caption)> cells = [];

    public IReadOnlyList<(Picture Picture, string Caption)> Cells => cells;

    public void Add(Picture picture, string caption) => cells.Add((picture, caption));

    /// <summary>One picture as it is: as JPEG where nothing of it is transparent and the name says so.</summary>
    public static void Save(Picture picture, string path)
    {
        if (!path.EndsWith(".jpg", StringComparison.Ordinal))
        {
            File.WriteAllBytes(path, PngFile.Write(picture));
            return;
        }
        using var image = SKImage.FromPixelCopy(new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Opaque), picture.Pixels);
        using var pixels = image.PeekPixels();
        using var data = pixels.Encode(new SKJpegEncoderOptions(90, SKJpegEncoderDownsample.Downsample444, SKJpegEncoderAlphaOption.Ignore));
        File.WriteAllBytes(path, data!.ToArray());
    }

    public void Save(string path)
    {
        var rows = (cells.Count + columns - 1) / columns;
        using var sheet = new SKBitmap(columns * width, rows * height);
        using var canvas = new SKCanvas(sheet);
        using var font = new SKFont(SKTypeface.Default, 15);
        using var ink = new SKPaint { Color = new SKColor(40, 30, 60), IsAntialias = true };
        for (var i = 0; i < cells.Count; i++)
        {
            var (picture, caption) = cells[i];
            int x = i % columns * width, y = i / columns * height;
            using var image = SKImage.FromPixelCopy(new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Opaque), picture.Pixels);
            canvas.DrawImage(image, new SKRect(x, y, x + width, y + height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            canvas.DrawText(caption, x + 6, y + height - 7, SKTextAlign.Left, font, ink);
        }
        using var data = sheet.Encode(SKEncodedImageFormat.Png, 90);
        File.WriteAllBytes(path, data.ToArray());
    }
}
