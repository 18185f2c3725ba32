/*
 * Turns an ImageView or a TextureView into quads and triangles on the current CanvasMesh. For a
 * sprite, Find names the texture and the part of it to use, and then Tile, Radial, Sliced or Cut
 * lays it out; a texture goes through the local function Put, once or repeated.
 * CanvasMeshTools.Enter must have run for the element first, since Area, PaintScale and the axes
 * of the mesh come from it. Mesh.Use comes before the triangles, because they are drawn with the
 * state set last.
 */
using System.Numerics;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Models;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>Paints sprites and textures.</summary>
internal sealed class ImageTool(CanvasMeshTools tools)
{
    /// <summary>
    /// No Texture stands for the atlas. From is the upper left and To the lower right corner as
    /// shares of the texture, while Size, Border and Bleed are in pixels of the picture. Bleed is
    /// how far the picture reaches beyond the element on each side.
    /// </summary>
    private readonly record struct Source(Texture? Texture, Vector2 From, Vector2 To, Vector2 Size, float Border, float Bleed);

    public void Paint(ImageView view)
    {
        if (view.Sprite is not { WasDestroyed: false } sprite || view.FillAmount <= 0) return;
        var area = tools.Area;
        if (area.Width <= 0 || area.Height <= 0) return;
        if (view.Mode == ImageMode.Fitted) area = Fit(area, sprite.Area.Size);
        if (Find(sprite, area) is not { } source) return;
        tools.Mesh.Use(source.Texture, view.Material);
        if (view.Mode == ImageMode.Fitted && sprite.Texture is VectorPicture)
        {
            // Painted in just this size: it only has to lie on whole pixels.
            var size = source.Size;
            area = tools.Snap(new Rect(area.Center.X - size.X / 2, area.Center.Y - size.Y / 2, size.X, size.Y));
        }
        // The order decides: tiles ignore the fill, and a radial fill goes before the border, so
        // it stretches the whole picture instead of keeping its corners.
        if (view.Mode == ImageMode.Tiled) Tile(source, area, view);
        else if (view.FillAmount < 1 && view.FillFrom == FillFrom.Radial) Radial(source, tools.Snap(area), view);
        else if (source.Border > 0) Sliced(source, Shorten(area, view, source.Border * 2), view);
        else Cut(source, tools.Snap(Grow(area, source.Bleed)), view);
    }

    public void Paint(TextureView view)
    {
        if (view.Texture is not { WasDestroyed: false } texture) return;
        // Put maps shares from 0 to 1 through start and size: the whole texture at first, or the
        // picture's place on the atlas once Find has given one.
        Vector2 start = Vector2.Zero, size = Vector2.One;
        // What cameras draw has its first row at the bottom, everything else at the top.
        var flipped = texture is PictureTarget;
        if (texture is VectorPicture or ModelPortrait)
        {
            if (Find(new Sprite(texture, new Rect(0, 0, texture.Width, texture.Height)), tools.Area) is not { } source) return;
            (start, size, texture) = (source.From, source.To - source.From, source.Texture!);
        }
        tools.Mesh.Use(texture, view.Material);
        Rect area = tools.Snap(tools.Area), window = view.Window;
        // A window inside the picture needs one quad. An empty window goes the same way, which
        // keeps the division by its size below from meeting zero.
        if (window.Width <= 0 || window.Height <= 0 || window is { X: >= 0, Y: >= 0 } && window.X + window.Width <= 1 && window.Y + window.Height <= 1)
            Put(area, window);
        else
        {
            // Beyond its edges the picture begins again.
            for (var y = MathF.Floor(window.Y); y < window.Y + window.Height; y++)
                for (var x = MathF.Floor(window.X); x < window.X + window.Width; x++)
                {
                    // The part of the window that falls on this copy. A window from 0.5 with width
                    // 2 meets three copies, with widths 0.5, 1 and 0.5.
                    float left = MathF.Max(x, window.X), low = MathF.Max(y, window.Y);
                    float width = MathF.Min(x + 1, window.X + window.Width) - left, height = MathF.Min(y + 1, window.Y + window.Height) - low;
                    Vector2 scale = new(area.Width / window.Width, area.Height / window.Height);
                    Put(new Rect(area.X + (left - window.X) * scale.X, area.Y + (low - window.Y) * scale.Y, width * scale.X, height * scale.Y),
                        new Rect(left - x, low - y, width, height));
                }
        }

        void Put(Rect place, Rect part)
        {
            // Windows count upwards from the bottom, but texture rows run from the top. The lowest
            // quarter, Y 0 and Height 0.25, gives 0.75 to 1, or 0.25 to 0 when flipped.
            Vector2 from = new(part.X, flipped ? part.Y + part.Height : 1 - part.Y - part.Height), to = new(part.X + part.Width, flipped ? part.Y : 1 - part.Y);
            tools.Mesh.Quad(place, start + size * from, start + size * to, view.Colour, view.Colour);
        }
    }

    /// <summary>Frames are painted in their own size, all other drawings as high as they are shown, though never larger than a screen.</summary>
    public static int PaintHeight(VectorPicture picture, float shownHeight, float scale) =>
        (int)Math.Clamp(MathF.Round(picture.Slice > 0 ? picture.ViewSize.Y * scale : shownHeight * picture.ViewSize.Y / MathF.Max(picture.Height, 1)), 4, 1080);

    private Source? Find(Sprite sprite, Rect area)
    {
        if (sprite.Texture is VectorPicture picture)
        {
            var height = PaintHeight(picture, area.Height, tools.PaintScale);
            if (tools.Art.Picture(picture, height) is not { } entry) return null;
            // A large picture has a texture of its own and uses all of it, from 0 to 1. If that
            // texture cannot be had, null makes the caller paint nothing.
            if (entry.IsLarge)
            {
                if (entry.TakeLarge() is { } large)
                    return new Source(large, Vector2.Zero, Vector2.One, new Vector2(large.Width, large.Height), entry.Slice, entry.Bleed);
                tools.Art.Lose(picture, height);
                return null;
            }
            Vector2 corner = new(entry.Area.X, entry.Area.Y), size = new(entry.Area.Width, entry.Area.Height);
            return new Source(null, corner / tools.Art.Atlas.Size, (corner + size) / tools.Art.Atlas.Size, size, entry.Slice, entry.Bleed);
        }
        if (sprite.Texture is ModelPortrait portrait)
        {
            // The longer side decides the size asked for, held between 16 and the larger of twice
            // ModelPortrait.Size and the portrait's height.
            if (tools.Art.Portrait(portrait,
                (int)Math.Clamp(MathF.Round(MathF.Max(area.Width, area.Height)), 16, Math.Max(ModelPortrait.Size * 2, portrait.Height))) is not { } taken)
                return null;
            Vector2 start = new(taken.Area.X, taken.Area.Y), side = new(taken.Area.Width, taken.Area.Height);
            return new Source(null, start / tools.Art.Atlas.Size, (start + side) / tools.Art.Atlas.Size, side, 0, 0);
        }
        // Sprite areas count from the bottom, texture rows from the top: in a texture 100 high, a
        // part at Y 10 with Height 30 covers 0.6 to 0.9. Border.X serves for all four sides.
        var whole = new Vector2(sprite.Texture.Width, sprite.Texture.Height);
        var part = sprite.Area;
        return new Source(sprite.Texture, new Vector2(part.X, whole.Y - part.Y - part.Height) / whole,
            new Vector2(part.X + part.Width, whole.Y - part.Y) / whole,
            part.Size, sprite.Border.X, 0);
    }

    /// <summary>Corners keep their size, edges and middle are stretched.</summary>
    private void Sliced(Source source, Rect area, ImageView view)
    {
        if (area.Width <= 0) return;
        area = tools.Snap(Grow(area, source.Bleed));
        // The area has just grown by the bleed, so the corners must take it in as well.
        var border = source.Border + source.Bleed;
        // Corners shrink together when two of them do not fit: with a border of 12 in an area 60
        // by 18, shrink is 18 / 24 = 0.75 and the corners become 9 pixels.
        var shrink = MathF.Min(1, MathF.Min(area.Width, area.Height) / (2 * border));
        var edge = (source.To - source.From) * border / source.Size;
        Span<float> u = [source.From.X, source.From.X + edge.X, source.To.X - edge.X, source.To.X],
            v = [source.From.Y, source.From.Y + edge.Y, source.To.Y - edge.Y, source.To.Y];
        Span<float> x = [area.X, area.X + border * shrink, area.X + area.Width - border * shrink, area.X + area.Width];
        // Runs from the top edge down, so that row 0 meets the first entry of v, the top of the
        // texture.
        Span<float> y = [area.Y + area.Height, area.Y + area.Height - border * shrink, area.Y + border * shrink, area.Y];
        // Up to nine quads. Strips that have vanished, such as the middle row when the corners
        // meet, are left out.
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
                if (x[column + 1] - x[column] > 0.01f && y[row] - y[row + 1] > 0.01f)
                    tools.Mesh.Quad(Rect.FromMinMax(new Vector2(x[column], y[row + 1]), new Vector2(x[column + 1], y[row])),
                        new Vector2(u[column], v[row]), new Vector2(u[column + 1], v[row + 1]), view.Colour, view.Colour, view.Glows);
    }

    /// <summary>A part of the picture, cut off straight.</summary>
    private void Cut(Source source, Rect area, ImageView view)
    {
        var part = Shorten(area, view, 0);
        // Texture share per painted pixel. It turns the shortened rectangle into the matching part
        // of the picture, so a fill cuts and does not squeeze: a quarter from the right of 200
        // pixels starts at pixel 150 and at 0.75 of the picture.
        var way = (source.To - source.From) / area.Size;
        Vector2 from = source.From + way * new Vector2(part.X - area.X, area.Y + area.Height - part.Y - part.Height), to = from + way * part.Size;
        tools.Mesh.Quad(part, from, to, view.Colour, view.Colour, view.Glows);
    }

    private void Tile(Source source, Rect area, ImageView view)
    {
        // Vector pictures come from Find in painted pixels already; other sprites are scaled from
        // their own pixels.
        var size = source.Size * (view.Sprite!.Texture is VectorPicture ? 1 : tools.PaintScale);
        // Also guards the loops, which would never end with a step of zero.
        if (size.X < 1 || size.Y < 1) return;
        for (var y = area.Y; y < area.Y + area.Height; y += size.Y)
            for (var x = area.X; x < area.X + area.Width; x += size.X)
            {
                // The last tile of a row or column is cut to what is left: in 250 pixels, the
                // third tile of 100 keeps 0.5. Tiles start at the bottom, so a cut one keeps the
                // lower part of its picture.
                var part = new Vector2(MathF.Min(1, (area.X + area.Width - x) / size.X), MathF.Min(1, (area.Y + area.Height - y) / size.Y));
                var span = source.To - source.From;
                tools.Mesh.Quad(new Rect(x, y, size.X * part.X, size.Y * part.Y), source.From + span * new Vector2(0, 1 - part.Y),
                    source.From + span * new Vector2(part.X, 1), view.Colour, view.Colour, view.Glows);
            }
    }

    /// <summary>The share that a clock hand has passed, clockwise from the top.</summary>
    private void Radial(Source source, Rect area, ImageView view)
    {
        const int steps = 48;
        // Polygon takes vertices with packed colours, whereas Quad packs them itself.
        var colour = tools.Mesh.Pack(view.Colour, view.Glows);
        Span<UiVertex> corners = stackalloc UiVertex[3];
        // A fan around the centre, whose last triangle ends at the exact fill: 0.26 gives 12.48,
        // so 13 triangles, the last reaching 0.26 instead of 13 / 48.
        for (var i = 0; i < steps * view.FillAmount; i++)
        {
            corners[0] = Corner(new Vector2(0.5f));
            corners[1] = Corner(Edge(i / (float)steps));
            corners[2] = Corner(Edge(MathF.Min(view.FillAmount, (i + 1) / (float)steps)));
            tools.Mesh.Polygon(corners);
        }

        // Here 0, 0 is the upper left corner, as in the texture; the place is turned over because
        // y points up in painting space.
        UiVertex Corner(Vector2 at) =>
            tools.Mesh.Vertex(area.X + at.X * area.Width, area.Y + area.Height * (1 - at.Y), source.From + (source.To - source.From) * at, colour);

        static Vector2 Edge(float turn)
        {
            var (sin, cos) = MathF.SinCos(turn * MathF.Tau);
            // Stretches the circle to the square around it. An eighth of a turn gives exactly the
            // upper right corner, 1, 0, and as 48 is divisible by 8, a full fill meets all four
            // corners.
            var reach = 0.5f / MathF.Max(MathF.Abs(sin), MathF.Abs(cos));
            return new Vector2(0.5f + sin * reach, 0.5f - cos * reach);
        }
    }

    /// <summary>A partly filled bar keeps its round ends as long as there is room for them.</summary>
    private static Rect Shorten(Rect area, ImageView view, float least)
    {
        if (view.FillAmount >= 1 || view.FillFrom == FillFrom.Radial) return area;
        // The least length wins over a small fill, but never exceeds the area: 0.05 of 200 is 10,
        // and a least of 24 makes it 24; a bar just 20 wide stays 20.
        float width = MathF.Max(area.Width * view.FillAmount, MathF.Min(area.Width, least)),
            height = MathF.Max(area.Height * view.FillAmount, MathF.Min(area.Height, least));
        // The named side stays in place and the opposite one moves; any other value keeps the
        // upper edge.
        return view.FillFrom switch
        {
            FillFrom.Left => area with { Width = width },
            FillFrom.Right => area with { X = area.X + area.Width - width, Width = width },
            FillFrom.Bottom => area with { Height = height },
            _ => area with { Y = area.Y + area.Height - height, Height = height },
        };
    }

    private static Rect Fit(Rect area, Vector2 size)
    {
        if (size.X <= 0 || size.Y <= 0) return area;
        // The smaller ratio fits both sides: 50 by 50 in 200 by 100 is doubled to 100 by 100 and
        // centred.
        size *= MathF.Min(area.Width / size.X, area.Height / size.Y);
        return new Rect(area.Center.X - size.X / 2, area.Center.Y - size.Y / 2, size.X, size.Y);
    }

    private static Rect Grow(Rect area, float by) => new(area.X - by, area.Y - by, area.Width + 2 * by, area.Height + 2 * by);
}
