using SkiaSharp;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>Something that is painted once on a worker thread and then lies on the atlas.</summary>
internal abstract class ArtEntry
{
    private Task? work;

    public bool IsReady { get; private set; }

    /// <summary>Touches no graphics state.</summary>
    protected abstract void Paint();

    /// <summary>Brings the painted pictures to the atlas; false if it is full.</summary>
    protected abstract bool Place(Atlas atlas);

    /// <summary>Paints as soon as everything for it is there.</summary>
    protected virtual Task Start() => Task.Run(Paint);

    /// <summary>Whether others may wait for it; a portrait comes frames later and appears by itself.</summary>
    public virtual bool IsUrgent => true;

    /// <summary>Done, whether or not anybody has asked for it.</summary>
    public bool IsPainted => IsReady || work is { IsCompleted: true };

    public Task Begin() => IsReady ? Task.CompletedTask : work ??= Start();

    public bool TryFinish(Atlas atlas)
    {
        if (work is not { IsCompleted: true }) return false;
        if (!Place(atlas)) return false;
        IsReady = true;
        work = null;
        return true;
    }
}

/// <summary>One that is a single picture.</summary>
internal abstract class SinglePictureEntry : ArtEntry
{
    /// <summary>Until it lies on the atlas.</summary>
    protected SKBitmap? Painted { get; set; }

    public AtlasArea Area { get; private set; }

    protected override bool Place(Atlas atlas)
    {
        if (!atlas.TryAdd(Painted!, out var area)) return false;
        Area = area;
        Forget();
        return true;
    }

    /// <summary>Lets go of the pixels.</summary>
    public void Forget()
    {
        Painted?.Dispose();
        Painted = null;
    }
}

/// <summary>A drawing in one size. Backgrounds would fill the atlas, so they get a texture of their own, which lives as long as somebody shows it.</summary>
internal sealed class PictureEntry(PicturePainter painter, VectorPicture picture, int height) : SinglePictureEntry
{
    private const int Largest = 640;

    private readonly WeakReference<Picture> shown = new(null!);
    private Picture? fresh;

    /// <summary>In pixels of this size.</summary>
    public float Slice { get; private set; }
    public float Bleed { get; private set; }

    public bool IsLarge { get; private set; }

    /// <summary>None if nobody has shown it for a while: then it has to be painted again.</summary>
    public Picture? TakeLarge()
    {
        var taken = fresh ?? (shown.TryGetTarget(out var known) ? known : null);
        fresh = null;
        return taken;
    }

    protected override void Paint()
    {
        var factor = height / picture.ViewSize.Y;
        (Slice, Bleed) = (picture.Slice * factor, picture.Bleed * factor);
        Painted = painter.Paint(picture, factor);
        IsLarge = MathF.Max(Painted.Width, Painted.Height) > Largest;
        if (!IsLarge) return;
        shown.SetTarget(fresh = PicturePainter.ToPicture(Painted));
        fresh.IsOnlyShown = true;
        Forget();
    }

    protected override bool Place(Atlas atlas) => IsLarge || base.Place(atlas);
}

internal readonly record struct LetterKey(FontFile Font, ushort Glyph, float Pixels, float Outline, int Phase, float Narrow, bool IsItalic);

/// <summary>A letter and, if it has an outline, the shape behind it. Offsets are from the pen's place on the baseline, downwards.</summary>
internal sealed class LetterEntry(LetterPainter painter, LetterKey key) : ArtEntry
{
    private LetterPainter.Painted? fill, rim;

    public AtlasArea Fill { get; private set; }
    public int FillX { get; private set; }
    public int FillY { get; private set; }
    public AtlasArea Rim { get; private set; }
    public int RimX { get; private set; }
    public int RimY { get; private set; }

    protected override void Paint() => (fill, rim) = painter.Paint(key);

    protected override bool Place(Atlas atlas)
    {
        if (fill is { } inner)
        {
            if (!atlas.TryAdd(inner.Bitmap, out var area)) return false;
            (Fill, FillX, FillY) = (area, inner.X, inner.Y);
            inner.Bitmap.Dispose();
            fill = null;
        }
        if (rim is { } outer)
        {
            if (!atlas.TryAdd(outer.Bitmap, out var area)) return false;
            (Rim, RimX, RimY) = (area, outer.X, outer.Y);
            outer.Bitmap.Dispose();
            rim = null;
        }
        return true;
    }
}

/// <summary>The shape of a frame at the full size of an element, to cut what lies inside it.</summary>
internal sealed class MaskEntry(PicturePainter painter, VectorPicture picture, int width, int height, float factor) : SinglePictureEntry
{
    protected override void Paint()
    {
        using var frame = painter.Paint(picture, picture.Slice > 0 ? factor : height / (picture.ViewSize.Y - 2 * picture.Bleed));
        using var image = SKImage.FromBitmap(frame);
        float scale = frame.Height / picture.ViewSize.Y, bleed = picture.Bleed * scale;
        var border = (int)((picture.Slice + picture.Bleed) * scale);
        Painted = Atlas.NewBitmap(width, height);
        using var canvas = new SKCanvas(Painted);
        var target = new SKRect(-bleed, -bleed, width + bleed, height + bleed);
        if (picture.Slice > 0 && frame.Width > 2 * border && frame.Height > 2 * border)
            canvas.DrawImageNinePatch(image, new SKRectI(border, border, frame.Width - border, frame.Height - border), target, SKFilterMode.Linear);
        else canvas.DrawImage(image, target, new SKSamplingOptions(SKFilterMode.Linear));
    }
}
