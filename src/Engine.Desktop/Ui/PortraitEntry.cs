/*
 * Scales a portrait to a square bitmap, in grey if wanted, once the task that delivers it has
 * ended. If that task gives null, the bitmap stays as it was created.
 */
using SkiaSharp;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>A portrait in the size in which it is shown.</summary>
internal sealed unsafe class PortraitEntry(Task<Picture?> source, int height, bool isGrey) : SinglePictureEntry
{
    private Task<Picture?>? source = source;

    public override bool IsUrgent => false;

    /// <summary>
    /// Paint runs on a worker thread after the source has ended, so reading its result there
    /// doesn't block.
    /// </summary>
    protected override Task Start() => source!.ContinueWith(_ => Paint(), TaskScheduler.Default);

    protected override void Paint()
    {
        Painted = Atlas.NewBitmap(height, height);
        var taken = source!.Result;
        // Lets go of the large picture. Paint can therefore run only once.
        source = null;
        if (taken is not { } picture) return;
        fixed (byte* pixels = picture.Pixels)
        {
            // What cameras draw over a clear background is premultiplied.
            using var large = SKImage.FromPixelCopy(new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Premul), (nint)pixels);
            using var canvas = new SKCanvas(Painted);
            using var paint = new SKPaint();
            // The three weights add up to 1, so white stays white. The last row keeps alpha.
            if (isGrey)
                paint.ColorFilter = SKColorFilter.CreateColorMatrix([.31f, .61f, .08f, 0, 0, .31f, .61f, .08f, 0, 0, .31f, .61f, .08f, 0, 0, 0, 0, 0, 1, 0]);
            canvas.DrawImage(large, new SKRect(0, 0, height, height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), paint);
        }
    }
}
