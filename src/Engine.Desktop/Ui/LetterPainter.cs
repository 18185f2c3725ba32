/*
 * Paints a glyph from its outline path into a bitmap, and a second, wider one for the rim if the
 * key asks for an outline. Paint sets up font and paints, and Draw measures the path and makes the
 * bitmap.
 */
using System.Collections.Concurrent;
using SkiaSharp;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>Paints letters in white; their colours come from the vertices.</summary>
internal sealed class LetterPainter
{
    /// <summary>
    /// X and Y lead from the glyph's origin to the bitmap's upper left corner, y down. The receiver
    /// has to dispose the bitmap.
    /// </summary>
    public readonly record struct Painted(SKBitmap Bitmap, int X, int Y);

    private readonly ConcurrentDictionary<FontFile, SKTypeface> faces = new();

    public (Painted? Fill, Painted? Rim) Paint(LetterKey key)
    {
        var face = faces.GetOrAdd(key.Font, font => SKTypeface.FromFile(font.FilePath));
        using var font = new SKFont(face, key.Pixels)
        {
            Edging = SKFontEdging.Antialias, Subpixel = true, Hinting = SKFontHinting.None, ScaleX = key.Narrow, SkewX = key.IsItalic ? -0.21f : 0,
        };
        using var path = font.GetGlyphPath(key.Glyph);
        if (path is null || path.IsEmpty) return (null, null);
        // Phase counts quarters of a pixel: 3 moves the glyph 0.75 to the right.
        var shift = key.Phase / 4f;
        using var inner = new SKPaint { IsAntialias = true, Color = SKColors.White };
        var fill = Draw(path, inner, shift, 1);
        if (key.Outline <= 0) return (fill, null);
        // A stroke lies half inside the path, so twice the width reaches Outline pixels outwards.
        using var outer = new SKPaint
        {
            IsAntialias = true, Color = SKColors.White, Style = SKPaintStyle.StrokeAndFill,
            StrokeWidth = key.Outline * 2, StrokeJoin = SKStrokeJoin.Round,
        };
        return (fill, Draw(path, outer, shift, key.Outline + 1));
    }

    private static Painted Draw(SKPath path, SKPaint paint, float shift, float margin)
    {
        var bounds = path.Bounds;
        int x = (int)MathF.Floor(bounds.Left - margin), y = (int)MathF.Floor(bounds.Top - margin);
        // The extra pixel on the right makes room for the shift, which the bounds leave out.
        var bitmap = Atlas.NewBitmap((int)MathF.Ceiling(bounds.Right + margin + 1) - x, (int)MathF.Ceiling(bounds.Bottom + margin) - y);
        using var canvas = new SKCanvas(bitmap);
        canvas.Translate(shift - x, -y);
        canvas.DrawPath(path, paint);
        return new Painted(bitmap, x, y);
    }
}
