/*
 * Decodes a picture file with Skia into RGBA bytes, and throws InvalidDataException if no codec
 * takes the file or its pixels cannot be read completely.
 */
using SkiaSharp;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>Of files that the engine can't unpack by itself.</summary>
internal static unsafe class PicturePixels
{
    /// <summary>Works on any thread.</summary>
    public static byte[] Read(byte[] file)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data) ?? throw new InvalidDataException("the picture is damaged");
        // Only the size is taken from the file; Skia converts its pixels to this layout.
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var pixels = new byte[info.BytesSize];
        fixed (byte* target = pixels)
            if (codec.GetPixels(info, (nint)target) != SKCodecResult.Success) throw new InvalidDataException("the picture is damaged");
        return pixels;
    }
}
