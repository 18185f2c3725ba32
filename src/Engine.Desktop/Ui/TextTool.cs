/*
 * Lays out the quads of a text on the canvas mesh. Paint takes the lines of the layout and sends
 * each through Letters once per pass, from the back to the front. Letters chooses colours and
 * outline width, gets the painted letter from the art store through Find, and adds it by Put or,
 * for the front, by Fill. A fill is either a colour, a gradient or a stack of pictures that the
 * letter cuts out.
 */
using System.Numerics;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>
/// Draws texts from letters that were painted in just their size, which keeps them sharp. First the drops, then the outlines, then the letters.
/// </summary>
internal sealed class TextTool(CanvasMeshTools tools)
{
    private enum Pass { Drop, Rim, Inner, Fill }

    /// <summary>
    /// These fields belong to the text that Paint is working on, so one tool can paint only one
    /// text at a time.
    /// </summary>
    private TextView view = null!;
    private TextLayout layout = null!;
    private TextLook look = null!;
    private Rect fillArea;

    public void Paint(TextView text)
    {
        if (text.Text.Length == 0) return;
        (view, layout, look) = (text, text.Layout, text.Look);
        tools.Mesh.Use(null, text.Material);
        var scale = tools.PaintScale;
        // Y grows upwards here: the text starts at the upper edge of its area, and baselines are
        // subtracted from it.
        float left = tools.Area.X + text.Pad.X * scale, top = tools.Area.Y + tools.Area.Height - text.Pad.Y * scale;
        float drop = MathF.Round((text.Drop ?? look.Drop) * scale), side = MathF.Round(look.DropSide * scale);
        foreach (var line in layout.Lines)
        {
            float x = left + line.Left * scale, y = top - line.Baseline * scale;
            // A baseline between two pixels would blur the painted letters. On a turned or scaled
            // mesh rounding wouldn't help.
            if (tools.Mesh.IsStraight) y = MathF.Round(y);
            if (drop != 0 || side != 0) Letters(line, x + side, y - drop, Pass.Drop);
            if (look.Outline > 0) Letters(line, x, y, Pass.Rim);
            if (look.InnerLine > 0) Letters(line, x, y, Pass.Inner);
            // Has to be set before the fill pass, which reads it for each letter.
            fillArea = FillArea(line, left, top, y);
            Letters(line, x, y, Pass.Fill);
        }
    }

    /// <summary>What the fill's picture is stretched over: one line from its capitals down, or all lines.</summary>
    private Rect FillArea(TextLine line, float left, float top, float baseline)
    {
        float scale = tools.PaintScale, size = view.LetterSize * layout.Factor * scale;
        // A size of 40 pixels reaches from 8.8 below the baseline to 31.2 above it.
        if (view.Fill is not { OverWholeText: true }) return new Rect(left + line.Left * scale, baseline - size * 0.22f, line.Width * scale, size);
        var lines = layout.Lines;
        // Reaches from the lower edge of the last line to the upper edge of the first, and as wide
        // as the outermost lines.
        float start = lines.Min(each => each.Left), end = lines.Max(each => each.Left + each.Width), low = top - lines[^1].Baseline * scale - size * 0.22f;
        return new Rect(left + start * scale, low, (end - start) * scale, top - lines[0].Baseline * scale + size * 0.78f - low);
    }

    private void Letters(TextLine line, float x, float y, Pass pass)
    {
        // The text's own line colour goes before that of the look, except for the inner line. A
        // drop colour in the look replaces both for the drop.
        var colour = pass == Pass.Inner ? look.InnerColour : view.LineColour ?? look.LineColour;
        var top = pass == Pass.Rim && view.LineColour is null ? look.LineTop ?? colour : colour;
        if (pass == Pass.Drop && look.DropColour is { } own) (colour, top) = (own, look.DropTop ?? own);
        // The rim includes the inner line, which is painted over it later: an outline of 3 and an
        // inner line of 1 need a rim of 4.
        var width = pass == Pass.Inner ? look.InnerLine : look.Outline + look.InnerLine;
        for (var i = line.Start; i < line.End; i++)
        {
            var letter = layout.Shown[i];
            var pixels = letter.Style.Size * layout.Factor * tools.PaintScale;
            // Letters smaller than the look's size get a thinner line: at half the size it has 0.6
            // of its width, and from 0.9 on the full one.
            var outline = width * tools.PaintScale * MathF.Min(1, pixels / (look.Size * tools.PaintScale) + 0.1f);
            var pen = x;
            // Moves on before the letter is looked up, so that spaces and letters without a
            // picture still take their room.
            x += letter.Advance * layout.Factor * layout.Narrow * tools.PaintScale;
            if (letter.IsSpace || Find(letter, pixels, outline, ref pen) is not { } painted) continue;
            // With an outline the drop has the shape of the rim; without one it is the bare letter
            // at 0.7 of the opacity.
            if (pass == Pass.Fill) Fill(painted, letter, pen, y, pixels);
            else if (outline > 0) Put(painted.Rim, pen + painted.RimX, y - painted.RimY, Seen(top), Seen(colour));
            else if (pass == Pass.Drop) Put(painted.Fill, pen + painted.FillX, y - painted.FillY, Seen(top, 0.7f), Seen(colour, 0.7f));
        }
    }

    private void Fill(LetterEntry painted, Letter letter, float x, float y, float pixels)
    {
        // The letter itself serves as the mask of a picture fill, so this works only where no
        // other mask is set. Letters with a colour of their own keep it.
        if (view.Fill is { } fill && letter.Style.Colour is null && tools.Mesh.Mask is null)
        {
            for (var layer = fill; layer is not null; layer = layer.Above)
                Fill(layer, painted.Fill, new Rect(x + painted.FillX, y - painted.FillY - painted.Fill.Height, painted.Fill.Width, painted.Fill.Height));
            return;
        }
        // White counts as no choice and leads to the gradient of the look.
        var colour = letter.Style.Colour ?? (IsWhite(view.Colour) ? null : view.Colour);
        Colour top, bottom;
        if (colour is { } own) top = bottom = own;
        else
        {
            // The gradient runs over the height of a capital letter.
            var cap = pixels * TextLayout.CapHeight;
            // FillY counts downwards from the baseline. With capitals 20 pixels high, a letter
            // from -20 to 0 gets the shares 0 and 1, thus the whole gradient; what hangs below the
            // baseline stays at 1.
            top = Colour.Mix(look.Top, look.Bottom, Math.Clamp(1 + painted.FillY / cap, 0, 1));
            bottom = Colour.Mix(look.Top, look.Bottom, Math.Clamp(1 + (painted.FillY + painted.Fill.Height) / cap, 0, 1));
        }
        // The text's own colour already carries its alpha, which Seen would apply a second time.
        if (letter.Style.Colour is not null || colour is null) (top, bottom) = (Seen(top), Seen(bottom));
        Put(painted.Fill, x + painted.FillX, y - painted.FillY, top, bottom);
    }

    /// <summary>The letter cuts its shape out of the picture.</summary>
    private void Fill(TextFill fill, AtlasArea shape, Rect place)
    {
        // Along divides by the width of the fill area.
        if (shape.Width == 0 || fillArea.Width <= 0) return;
        Vector2 from = Along(place.X, place.Y + place.Height), to = Along(place.X + place.Width, place.Y);
        tools.Mesh.Use(fill.Picture, view.Material, hasOwnMask: true);
        tools.Mesh.Quad(place, from, to, Seen(fill.Tint), Seen(fill.Tint), false,
            new Vector2(shape.X, shape.Y) / tools.Art.Atlas.Size, new Vector2(shape.X + shape.Width, shape.Y + shape.Height) / tools.Art.Atlas.Size);

        Vector2 Along(float px, float py)
        {
            // Turns Y round, as the picture is read from its top. Parts of a letter that stick out
            // of the area get the picture's edge.
            var at = Vector2.Clamp(new Vector2((px - fillArea.X) / fillArea.Width, (fillArea.Y + fillArea.Height - py) / fillArea.Height),
                Vector2.Zero, Vector2.One);
            return new Vector2(fill.FlipX ? 1 - at.X : at.X, fill.FlipY ? 1 - at.Y : at.Y);
        }
    }

    private void Put(AtlasArea picture, float x, float top, Colour upper, Colour lower)
    {
        if (picture.Width == 0) return;
        tools.Mesh.Use(null, view.Material);
        Vector2 from = new Vector2(picture.X, picture.Y) / tools.Art.Atlas.Size,
            to = new Vector2(picture.X + picture.Width, picture.Y + picture.Height) / tools.Art.Atlas.Size;
        tools.Mesh.Quad(new Rect(x, top - picture.Height, picture.Width, picture.Height), from, to, upper, lower);
    }

    /// <summary>Small letters exist in four places between two pixels, so that their spacing stays even.</summary>
    private LetterEntry? Find(Letter letter, float pixels, float outline, ref float x)
    {
        // At x = 10.6 a small letter is placed at 10 and painted in phase 2, half a pixel further
        // right. From 40 pixels on the phase stays 0. Only the caller's pen is changed, not its
        // running position, so the rounding doesn't add up.
        var phase = 0;
        if (tools.Mesh.IsStraight)
        {
            var whole = MathF.Floor(x);
            if (pixels < 40) phase = (int)((x - whole) * 4);
            x = whole;
        }
        // Sizes are rounded to eighths, so that nearly equal ones share a painted letter: 20.05
        // becomes 20.
        return tools.Art.Letter(new LetterKey(letter.Font, letter.Glyph, MathF.Round(pixels * 8) / 8,
            MathF.Round(outline * 8) / 8, phase, layout.Narrow, letter.Style.IsItalic));
    }

    /// <summary>
    /// The alpha of the text fades its lines and drops along with the letters.
    /// </summary>
    private Colour Seen(Colour colour, float share = 1) => colour.WithAlpha(colour.A * view.Colour.A * share);

    private static bool IsWhite(Colour colour) => colour is { R: 1, G: 1, B: 1 };
}
