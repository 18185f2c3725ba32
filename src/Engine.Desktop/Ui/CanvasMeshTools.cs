using System.Numerics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>What all kinds of graphics need to paint the current element.</summary>
internal sealed class CanvasMeshTools
{
    public CanvasMeshTools(ArtStore art)
    {
        Art = art;
        Images = new ImageTool(this);
        Texts = new TextTool(this);
    }

    public ArtStore Art { get; }
    public ImageTool Images { get; }
    public TextTool Texts { get; }
    public CanvasMesh Mesh { get; set; } = null!;

    /// <summary>Painted pixels of one unit of the element.</summary>
    public float PaintScale { get; private set; }
    /// <summary>The element in painting space.</summary>
    public Rect Area { get; private set; }

    /// <summary>Elements that are neither turned nor scaled are painted pixel by pixel; all others get pictures of the next size and are stretched.</summary>
    public void Enter(RectNode node, UiCanvas canvas)
    {
        var m = node.ToWorld;
        var scale = canvas.IsInWorld ? canvas.PixelsPerUnit : canvas.Scale;
        if (!canvas.IsInWorld && m.M12 == 0 && m.M21 == 0 && MathF.Abs(m.M11 / scale - 1) < 0.0005f && MathF.Abs(m.M22 / scale - 1) < 0.0005f)
        {
            PaintScale = scale;
            Area = node.WorldRect;
            (Mesh.Origin, Mesh.AxisX, Mesh.AxisY, Mesh.IsStraight) = (default, Vector3.UnitX, Vector3.UnitY, true);
            return;
        }
        Vector3 x = new(m.M11, m.M12, m.M13), y = new(m.M21, m.M22, m.M23);
        PaintScale = scale * (canvas.IsInWorld ? 1 : Step(MathF.Max(x.Length(), y.Length()) / scale));
        var own = node.Rect;
        Area = new Rect(own.X * PaintScale, own.Y * PaintScale, own.Width * PaintScale, own.Height * PaintScale);
        (Mesh.Origin, Mesh.AxisX, Mesh.AxisY, Mesh.IsStraight) = (m.Translation, x / PaintScale, y / PaintScale, false);
    }

    public void SetMask(VectorPicture shape, Rect area, float scale)
    {
        int width = (int)MathF.Round(area.Width), height = (int)MathF.Round(area.Height);
        if (width <= 0 || height <= 0 || Art.Mask(shape, width, height, scale) is not { } mask) return;
        // Half a pixel inwards, so that the neighbours on the atlas never shine in.
        var size = new Vector2(mask.Area.Width - 1, mask.Area.Height - 1) / Art.Atlas.Size;
        var step = new Vector2(size.X / width, -size.Y / height);
        var corner = new Vector2(mask.Area.X + 0.5f, mask.Area.Y + 0.5f) / Art.Atlas.Size;
        Mesh.Mask = (step, corner - step * new Vector2(MathF.Round(area.X), MathF.Round(area.Y + area.Height)));
    }

    public void Shape(Graphic graphic, IReadOnlyList<GraphicVertex> shape)
    {
        Mesh.Use((graphic as TextureView)?.Texture, graphic.Material);
        var isPlain = (graphic as TextureView)?.Texture is null;
        var white = new Vector2(Art.Atlas.White.X + 1, Art.Atlas.White.Y + 1) / Art.Atlas.Size;
        Span<UiVertex> corners = stackalloc UiVertex[3];
        var middle = Area.Center;
        for (var i = 0; i + 2 < shape.Count; i += 3)
        {
            for (var j = 0; j < 3; j++)
            {
                var place = shape[i + j].Place * PaintScale + middle;
                corners[j] = Mesh.Vertex(place.X, place.Y, isPlain ? white : shape[i + j].Texture, Mesh.Pack(shape[i + j].Colour * graphic.Colour, false));
            }
            Mesh.Polygon(corners);
        }
    }

    public Rect Snap(Rect box)
    {
        if (!Mesh.IsStraight) return box;
        float x = MathF.Round(box.X), y = MathF.Round(box.Y);
        return new Rect(x, y, MathF.Round(box.X + box.Width) - x, MathF.Round(box.Y + box.Height) - y);
    }

    /// <summary>Few sizes, so that a growing popup does not paint its pictures anew in every frame. A little too small is not seen.</summary>
    private static float Step(float scale) => MathF.Pow(2, MathF.Ceiling(MathF.Log2(MathF.Max(scale, 0.05f) / 1.13f) * 2) / 2);
}
