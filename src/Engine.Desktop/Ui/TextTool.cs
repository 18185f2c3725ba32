using System.Numerics;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>Draws texts from letters that were painted in just their size, which keeps them sharp. First the drops, then the outlines, then the letters.</summary>
internal sealed class TextTool(CanvasMeshTools tools)
{
    private enum Pass { Drop, Rim, Fill }

    private TextView view = null!;
    private TextLayout layout = null!;
    private TextLook look = null!;

    public void Paint(TextView text)
    {
        if (text.Text.Length == 0) return;
        (view, layout, look) = (text, text.Layout, text.Look);
        tools.Mesh.Use(null, text.Material);
        var scale = tools.PaintScale;
        float left = tools.Area.X + text.Pad.X * scale, top = tools.Area.Y + tools.Area.Height - text.Pad.Y * scale;
        var drop = MathF.Round((text.Drop ?? look.Drop) * scale);
        foreach (var line in layout.Lines)
        {
            float x = left + line.Left * scale, y = top - line.Baseline * scale;
            if (tools.Mesh.IsStraight) y = MathF.Round(y);
            if (drop > 0) Letters(line, x, y - drop, Pass.Drop);
            if (look.Outline > 0) Letters(line, x, y, Pass.Rim);
            Letters(line, x, y, Pass.Fill);
        }
    }

    private void Letters(TextLine line, float x, float y, Pass pass)
    {
        var lineColour = view.LineColour ?? look.LineColour;
        for (var i = line.Start; i < line.End; i++)
        {
            var letter = layout.Letters[i];
            var pixels = letter.Style.Size * layout.Factor * tools.PaintScale;
            var outline = look.Outline * tools.PaintScale * MathF.Min(1, pixels / (look.Size * tools.PaintScale) + 0.1f);
            var pen = x;
            x += letter.Advance * layout.Factor * tools.PaintScale;
            if (letter.IsSpace || Find(letter, pixels, outline, ref pen) is not { } painted) continue;
            if (pass == Pass.Fill) Fill(painted, letter, pen, y, pixels);
            else if (outline > 0) Put(painted.Rim, pen + painted.RimX, y - painted.RimY, Seen(lineColour), Seen(lineColour));
            else if (pass == Pass.Drop) Put(painted.Fill, pen + painted.FillX, y - painted.FillY, Seen(lineColour, 0.7f), Seen(lineColour, 0.7f));
        }
    }

    private void Fill(LetterEntry painted, Letter letter, float x, float y, float pixels)
    {
        var colour = letter.Style.Colour ?? (IsWhite(view.Colour) ? null : view.Colour);
        Colour top, bottom;
        if (colour is { } own) top = bottom = own;
        else
        {
            // The gradient runs over the height of a capital letter.
            var cap = pixels * TextLayout.CapHeight;
            top = Colour.Mix(look.Top, look.Bottom, Math.Clamp(1 + painted.FillY / cap, 0, 1));
            bottom = Colour.Mix(look.Top, look.Bottom, Math.Clamp(1 + (painted.FillY + painted.Fill.Height) / cap, 0, 1));
        }
        if (letter.Style.Colour is not null || colour is null) (top, bottom) = (Seen(top), Seen(bottom));
        Put(painted.Fill, x + painted.FillX, y - painted.FillY, top, bottom);
    }

    private void Put(AtlasArea picture, float x, float top, Colour upper, Colour lower)
    {
        if (picture.Width == 0) return;
        Vector2 from = new Vector2(picture.X, picture.Y) / Atlas.Size, to = new Vector2(picture.X + picture.Width, picture.Y + picture.Height) / Atlas.Size;
        tools.Mesh.Quad(new Rect(x, top - picture.Height, picture.Width, picture.Height), from, to, upper, lower);
    }

    /// <summary>Small letters exist in four places between two pixels, so that their spacing stays even.</summary>
    private LetterEntry? Find(Letter letter, float pixels, float outline, ref float x)
    {
        var phase = 0;
        if (tools.Mesh.IsStraight)
        {
            var whole = MathF.Floor(x);
            if (pixels < 40) phase = (int)((x - whole) * 4);
            x = whole;
        }
        return tools.Art.Letter(new LetterKey(letter.Font, letter.Glyph, MathF.Round(pixels * 8) / 8, MathF.Round(outline * 8) / 8, phase, letter.Style.IsItalic));
    }

    private Colour Seen(Colour colour, float share = 1) => colour.WithAlpha(colour.A * view.Colour.A * share);

    private static bool IsWhite(Colour colour) => colour is { R: 1, G: 1, B: 1 };
}
