/*
 * Look starts reading a dropped file on another thread, so that a large picture doesn't hold up
 * the frame, and hands the result to the device in a later call once it is ready. Read checks the
 * limits, decodes, turns the picture upright and shrinks it.
 */
using Raylib_cs;
using SkiaSharp;
using Stonewake.Engine.Desktop.Ui;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Platform;

namespace Stonewake.Engine.Desktop;

/// <summary>Reads pictures that the player drops on the window, whatever they weigh: none gets larger than a window.</summary>
public sealed class DroppedPictures(Device device)
{
    private const int LargestSide = 2048;
    private const long MostBytes = 100_000_000, MostPixels = 200_000_000;

    /// <summary>
    /// Null while nothing is being read. A new drop takes the place of an unfinished one, whose
    /// result is then not handed on.
    /// </summary>
    private Task<Picture?>? reading;

    /// <summary>Once a frame.</summary>
    public void Look()
    {
        // Of several files dropped together, only the first is read.
        if (Raylib.IsFileDropped() && Raylib.GetDroppedFiles() is [var file, ..]) reading = Task.Run(() => Read(file));
        if (reading is not { IsCompleted: true }) return;
        var read = reading.Result;
        reading = null;
        // Null is passed on too, when the file could not be read as a picture.
        device.DropPicture(read);
    }

    /// <summary>None for what is no picture, or too large to be looked at.</summary>
    public static Picture? Read(string file)
    {
        try
        {
            if (new FileInfo(file).Length > MostBytes) return null;
            using var codec = SKCodec.Create(file);
            // The size is known before any pixels are decoded. As an int, 50000 by 50000 would
            // overflow, hence the long.
            if (codec is null || (long)codec.Info.Width * codec.Info.Height > MostPixels) return null;
            using var whole = new SKBitmap(codec.Info.WithColorType(SKColorType.Rgba8888).WithAlphaType(SKAlphaType.Premul));
            if (codec.GetPixels(whole.Info, whole.GetPixels()) != SKCodecResult.Success) return null;
            using var upright = Turn(whole, codec.EncodedOrigin);
            var share = MathF.Min(1, (float)LargestSide / Math.Max(upright.Width, upright.Height));
            // 8192 by 4096 has a share of 0.25 and becomes 2048 by 1024. At 8192 by 2 the height
            // would be cut to 0, so at least 1 is kept.
            var size = new SKSizeI(Math.Max(1, (int)(upright.Width * share)), Math.Max(1, (int)(upright.Height * share)));
            using var small = share < 1 ? upright.Resize(size, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)) : upright.Copy();
            return small is null ? null : PicturePainter.ToPicture(small);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return null;
        }
    }

    /// <summary>Cameras store pictures as they were held and note which side is up.</summary>
    private static SKBitmap Turn(SKBitmap stored, SKEncodedOrigin origin)
    {
        var turn = origin switch { SKEncodedOrigin.BottomRight => 180, SKEncodedOrigin.RightTop => 90, SKEncodedOrigin.LeftBottom => 270, _ => 0 };
        // A copy, because the caller disposes both bitmaps.
        if (turn == 0) return stored.Copy();
        // A quarter turn swaps the sides: 4000 by 3000 becomes 3000 by 4000. The picture then
        // turns about the centre of the canvas, so it fills it exactly.
        var turned = turn == 180 ? new SKBitmap(stored.Width, stored.Height) : new SKBitmap(stored.Height, stored.Width);
        using var canvas = new SKCanvas(turned);
        canvas.Translate(turned.Width / 2f, turned.Height / 2f);
        canvas.RotateDegrees(turn);
        canvas.DrawBitmap(stored, -stored.Width / 2f, -stored.Height / 2f, SKSamplingOptions.Default);
        return turned;
    }
}
