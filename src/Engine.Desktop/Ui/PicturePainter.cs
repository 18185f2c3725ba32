/*
 * Turns vector pictures into bitmaps. The source text first gets its colour names replaced and its
 * gradients inserted, then the SVG library draws it at the wanted scale, and pictures that ask for
 * it get a dark rim and drop beneath. Paint does this work; PaintForScene runs it at a larger
 * factor and passes the bitmap to ToPicture, which copies the pixels into a Picture. A drawing
 * that cannot be coloured or drawn is logged and replaced by a grey plate. The caller owns the
 * bitmap that Paint returns and has to dispose it.
 */
using System.Text;
using System.Text.RegularExpressions;
using SkiaSharp;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Platform;
using Stonewake.Engine.Ui;
using Svg.Skia;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>Colours and paints drawings. Works on any thread.</summary>
internal sealed unsafe partial class PicturePainter(Theme theme, EngineLog log)
{
    /// <summary>The libraries take their time with the first drawing of a run.</summary>
    public static void Warm(AssetStore assets)
    {
        // The bitmap is thrown away at once: only the loading of the libraries counts. Without a
        // theme, or if the icon is no vector picture, nothing is warmed.
        if (assets.Load<Theme>(Theme.Path) is { } theme && assets.Load<Texture>("UI/Art/Icons/Star") is VectorPicture first)
            new PicturePainter(theme, assets.Log).Paint(first, 0.5f).Dispose();
    }

    public SKBitmap Paint(VectorPicture picture, float factor)
    {
        // Rounding goes to the even number at a half: a view 33 wide at factor 0.5 gives 16.5 and
        // so 16 pixels. The canvas is then scaled by 16/33 rather than by 0.5.
        var bitmap = Atlas.NewBitmap((int)MathF.Round(picture.ViewSize.X * factor), (int)MathF.Round(picture.ViewSize.Y * factor));
        using (var canvas = new SKCanvas(bitmap))
        {
            // The colouring lies inside as well, so that an unknown ramp or colour name ends in
            // the grey plate just like a broken drawing.
            try
            {
                using var svg = SKSvg.CreateFromSvg(Coloured(picture));
                // To the edge of the last pixel: half a pixel there would be seen wherever the picture is stretched.
                canvas.Scale(bitmap.Width / picture.ViewSize.X, bitmap.Height / picture.ViewSize.Y);
                canvas.DrawPicture(svg.Picture ?? throw new InvalidDataException("it shows nothing"));
            }
            catch (Exception error)
            {
                log.Error($"The drawing {picture.Name} cannot be painted: {error.Message}");
                using var plain = new SKPaint { Color = new SKColor(128, 128, 140, 160), IsAntialias = true };
                // The plate is measured in pixels of the bitmap, but the scale of the drawing may
                // already be set.
                canvas.ResetMatrix();
                canvas.DrawRoundRect(new SKRect(1, 1, bitmap.Width - 1, bitmap.Height - 1), 8, 8, plain);
                return bitmap;
            }
        }
        if (!picture.HasRim) return bitmap;
        // The rim grows with the factor but not evenly: 1.6 pixels at factor 0.5, 2.6 at 1, and
        // 3.8 at 2, where the second limit holds. WithRim paints into a new bitmap, so the bare
        // one is disposed here.
        using (bitmap) return WithRim(bitmap, MathF.Min(MathF.Max(2.6f * factor, 1.6f), 1.8f + factor));
    }

    /// <summary>Large enough for a look from near.</summary>
    public Picture PaintForScene(VectorPicture picture)
    {
        // Brings low pictures to a height of 256: a view 64 high is painted at factor 4. Higher
        // ones keep their size.
        using var painted = Paint(picture, MathF.Max(1, 256 / picture.ViewSize.Y));
        return ToPicture(painted);
    }

    /// <summary>
    /// Copies into straight RGBA, whatever layout the bitmap has. The bitmap stays with the caller.
    /// </summary>
    public static Picture ToPicture(SKBitmap painted)
    {
        var pixels = new byte[painted.Width * painted.Height * 4];
        fixed (byte* target = pixels)
        {
            using var shown = painted.PeekPixels();
            shown.ReadPixels(new SKImageInfo(painted.Width, painted.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)target, painted.Width * 4);
        }
        var isOpaque = true;
        // Alpha is the fourth byte of a pixel. The first one below 255 ends the search.
        for (var alpha = 3; isOpaque && alpha < pixels.Length; alpha += 4) isOpaque = pixels[alpha] == 255;
        return new Picture(painted.Width, painted.Height, pixels) { IsOpaque = isOpaque };
    }

    /// <summary>Every icon gets the same dark rim and drop, so that its file holds only the bare shapes.</summary>
    private SKBitmap WithRim(SKBitmap bare, float width)
    {
        var smooth = new SKSamplingOptions(SKFilterMode.Linear);
        using var icon = SKImage.FromBitmap(bare);
        using var rimBitmap = Atlas.NewBitmap(bare.Width, bare.Height);
        using (var canvas = new SKCanvas(rimBitmap))
        using (var deep = new SKPaint { ColorFilter = SKColorFilter.CreateBlendMode(SKColor.Parse(Hex(theme.ColourOf("night.deep"))), SKBlendMode.SrcIn) })
        {
            // Fourteen copies of the icon, shifted around a circle, together make a shape that is
            // wider by the rim on each side. SrcIn keeps the alpha of the icon and replaces its
            // colour.
            for (var i = 0; i < 14; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / 14);
                canvas.DrawImage(icon, cos * width, sin * width, smooth, deep);
            }
        }
        using var rim = SKImage.FromBitmap(rimBitmap);
        using var faint = new SKPaint { Color = SKColors.White.WithAlpha(115) };
        var result = Atlas.NewBitmap(bare.Width, bare.Height);
        using var target = new SKCanvas(result);
        // The order matters, from the back to the front: the faint drop, the rim, the icon. A rim
        // of 2.6 pixels drops by 3.
        target.DrawImage(rim, 0, MathF.Ceiling(width), smooth, faint);
        target.DrawImage(rim, 0, 0, smooth);
        target.DrawImage(icon, 0, 0, smooth);
        return result;
    }

    /// <summary>Fills in colour names ($gold.dark, $light for the chosen ramp) and the gradients that the drawing uses.</summary>
    private string Coloured(VectorPicture picture)
    {
        var ramp = theme.Ramps.GetValueOrDefault(picture.Ramp) ?? throw new InvalidDataException($"there is no ramp {picture.Ramp}");
        var text = ColourName().Replace(picture.Source, match =>
        {
            // The chosen ramp is asked first, and the theme only if the ramp has no shade of that
            // name.
            var name = match.Groups[1].Value;
            return Hex(ramp.Shade(name) ?? (theme.TryColour(name, out var colour) ? colour : throw new InvalidDataException($"there is no colour {name}")));
        });
        var gradients = new StringBuilder("<defs>");
        // Each gradient is defined once, however often it is used. The name "ramp" stands for the
        // chosen ramp; a name without a ramp gets no definition here.
        foreach (var use in GradientUse().Matches(text).Select(m => m.Groups[1].Value).Distinct())
            if ((use == "ramp" ? ramp : theme.Ramps.GetValueOrDefault(use)) is { } shades) AddGradient(gradients, use, shades);
        gradients.Append("</defs>");
        // The search starts at the svg tag, because an XML declaration before it has a closing
        // bracket too.
        return text.Insert(text.IndexOf('>', text.IndexOf("<svg", StringComparison.Ordinal)) + 1, gradients.ToString());
    }

    private static void AddGradient(StringBuilder text, string id, Ramp ramp) =>
        text.Append($"<linearGradient id=\"{id}\" x1=\"0\" y1=\"0\" x2=\"0\" y2=\"1\"><stop offset=\"0\" stop-color=\"{Hex(ramp.Light)}\"/>")
            .Append($"<stop offset=\"0.45\" stop-color=\"{Hex(ramp.Base)}\"/><stop offset=\"1\" stop-color=\"{Hex(ramp.Dark)}\"/></linearGradient>");

    /// <summary>
    /// Expects parts from 0 to 1, as a larger one could need three digits. Alpha is left out.
    /// </summary>
    private static string Hex(Colour c) => $"#{(int)MathF.Round(c.R * 255):X2}{(int)MathF.Round(c.G * 255):X2}{(int)MathF.Round(c.B * 255):X2}";

    [GeneratedRegex(@"\$([a-z]+(?:\.[a-z]+)?)")]
    private static partial Regex ColourName();

    [GeneratedRegex(@"url\(#([a-z]+)\)")]
    private static partial Regex GradientUse();
}
