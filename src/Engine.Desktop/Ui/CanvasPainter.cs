/*
 * Walks the element tree of a canvas and writes its visible graphics into a CanvasMesh, parents
 * before children. The public Paint collects opacity and clips from the ancestors, then the
 * recursive Paint handles an element, its graphics and its children. Opacity is passed down as an
 * argument, while clip and mask are state of the mesh that is set for the children and put back
 * afterwards. CanvasMeshTools places the element and does the drawing.
 */
using System.Numerics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>Turns the elements of a canvas into triangles.</summary>
internal sealed class CanvasPainter(ArtStore art)
{
    private readonly CanvasMeshTools tools = new(art);
    private UiCanvas canvas = null!;
    private CanvasMesh mesh = null!;

    public void Paint(UiCanvas source, CanvasMesh target, Vector2 window)
    {
        (canvas, mesh) = (source, target);
        tools.Mesh = target;
        mesh.Begin(source.IsInWorld ? Vector2.Zero : window);
        mesh.Clip = null;
        mesh.Mask = null;
        var alpha = 1f;
        // A canvas inside another one still obeys the groups and clips around it.
        for (var node = source.Node.Parent; node is not null; node = node.Parent)
        {
            if (node is not RectNode outer) continue;
            if (outer.Group is { IsRunning: true } group) alpha *= group.Alpha;
            if (outer.Clip is { IsRunning: true }) mesh.Clip = Cut(mesh.Clip, outer.WorldRect);
        }
        Paint(source.RectNode, alpha);
        mesh.End();
    }

    private void Paint(RectNode node, float alpha)
    {
        if (node.Group is { IsRunning: true } group) alpha *= group.Alpha;
        // Opacities multiply on the way down, so the children could not be more visible and are
        // skipped too.
        if (alpha < 0.003f) return;
        var (clip, mask) = (mesh.Clip, mesh.Mask);
        var cuts = node.Clip is { IsRunning: true };
        var area = Rect.FromMinMax(default, default);
        if (cuts && !canvas.IsInWorld)
        {
            area = node.WorldRect;
            // Nothing on the mesh has been changed yet, so this return has nothing to put back.
            if (clip is { } outer && !outer.Overlaps(area)) return;
        }

        mesh.Alpha = alpha;
        // The picture of such a clip is not painted itself; its shape becomes the mask for the
        // children.
        var isMask = cuts && node.Clip!.UsesPicture;
        var placed = false;
        foreach (var component in node.Owner.Components)
        {
            if (component is not Graphic { IsRunning: true } graphic || graphic.Colour.A <= 0 || graphic is TouchArea || isMask && graphic is ImageView)
                continue;
            // Entered once, at the first graphic to be painted, so elements without one cost no
            // placing.
            if (!placed)
            {
                // Leaves the graphics but not the method, as children may lie inside the clip
                // although their parent does not.
                if (IsOutside(node)) break;
                tools.Enter(node, canvas);
                placed = true;
            }
            Paint(graphic);
        }

        if (cuts && !canvas.IsInWorld)
        {
            // Set after the element's own graphics, so its clip and mask cut the children but not
            // itself.
            mesh.Clip = Cut(clip, area);
            if (isMask && node.Owner.Get<ImageView>() is { Sprite.Texture: VectorPicture shape }) tools.SetMask(shape, area, canvas.Scale);
        }
        foreach (var child in node.Children)
            if (child is RectNode { Canvas: null, Owner.ActiveSelf: true } below) Paint(below, alpha);
        (mesh.Clip, mesh.Mask) = (clip, mask);
    }

    private void Paint(Graphic graphic)
    {
        // A shape of its own takes precedence over the kind of graphic.
        if (graphic.Shape is { } shape) tools.Shape(graphic, shape);
        else if (graphic is ImageView image) tools.Images.Paint(image);
        else if (graphic is TextureView texture) tools.Images.Paint(texture);
        else if (graphic is TextView text) tools.Texts.Paint(text);
    }

    /// <summary>Glow and outlines reach a little beyond an element.</summary>
    private bool IsOutside(RectNode node)
    {
        if (mesh.Clip is not { } clip) return false;
        const float reach = 80;
        var area = node.WorldRect;
        return !clip.Overlaps(new Rect(area.X - reach, area.Y - reach, area.Width + 2 * reach, area.Height + 2 * reach));
    }

    private static Rect Cut(Rect? outer, Rect inner)
    {
        // Whole pixels, so that a clip has no soft edge on one side only.
        inner = Rect.FromMinMax(new Vector2(MathF.Round(inner.X), MathF.Round(inner.Y)),
            new Vector2(MathF.Round(inner.X + inner.Width), MathF.Round(inner.Y + inner.Height)));
        if (outer is not { } room) return inner;
        var min = Vector2.Max(room.Min, inner.Min);
        // The outer Max keeps an empty overlap at size zero instead of a negative one: 0 to 100
        // cut with 150 to 200 gives 150 to 150.
        return Rect.FromMinMax(min, Vector2.Max(min, Vector2.Min(room.Max, inner.Max)));
    }
}
