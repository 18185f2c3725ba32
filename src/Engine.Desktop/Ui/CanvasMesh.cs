using System.Numerics;
using System.Runtime.InteropServices;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>Colours are premultiplied; Mask is the place on the atlas whose opacity cuts the picture.</summary>
[StructLayout(LayoutKind.Sequential)]
internal record struct UiVertex(Vector3 Place, Vector2 Texture, uint Colour, Vector2 Mask);

/// <summary>Triangles that are drawn in one call. No texture stands for the atlas.</summary>
internal readonly record struct UiRun(int Start, int Count, Texture? Texture, SurfaceMaterial? Material, bool IsMasked);

/// <summary>The triangles of one canvas. Places are given in the painting space of the current element: its units in painted pixels, y up.
/// Clips cut the triangles themselves, so they never break a run.</summary>
internal sealed class CanvasMesh
{
    private UiVertex[] vertices = new UiVertex[1024];
    private readonly List<UiRun> runs = [];
    private int count, runStart;
    private Vector2 room;
    private (Texture? Texture, SurfaceMaterial? Material, bool IsMasked) state;

    public ReadOnlySpan<UiVertex> Vertices => vertices.AsSpan(0, count);
    public List<UiRun> Runs => runs;

    // From painting space to pixels of the window, or to the scene.
    public Vector3 Origin { get; set; }
    public Vector3 AxisX { get; set; }
    public Vector3 AxisY { get; set; }
    public bool IsStraight { get; set; }

    public Rect? Clip { get; set; }
    public float Alpha { get; set; }

    /// <summary>Scale and offset from pixels to the mask's place on the atlas.</summary>
    public (Vector2 Scale, Vector2 Offset)? Mask { get; set; }

    /// <summary>An opaque picture covers all of it, and with it the scene behind the interface.</summary>
    public bool HidesScene { get; private set; }

    /// <param name="window">Its size, or none for a canvas that stands in the scene.</param>
    public void Begin(Vector2 window)
    {
        (room, HidesScene) = (window, false);
        count = runStart = 0;
        runs.Clear();
        state = default;
    }

    public void End() => Use(null, null, finish: true);

    /// <summary>What the next triangles are drawn with.</summary>
    public void Use(Texture? texture, SurfaceMaterial? material, bool finish = false, bool hasOwnMask = false)
    {
        var next = (texture, material, Mask is not null || hasOwnMask);
        if (!finish && ReferenceEquals(next.texture, state.Texture) && ReferenceEquals(next.material, state.Material) && next.Item3 == state.IsMasked) return;
        if (count > runStart) runs.Add(new UiRun(runStart, count - runStart, state.Texture, state.Material, state.IsMasked));
        runStart = count;
        state = next;
    }

    /// <summary>A rectangle with a texture area given by its upper left and lower right corner.</summary>
    public void Quad(Rect target, Vector2 from, Vector2 to, Colour top, Colour bottom, bool glows = false, Vector2 maskFrom = default, Vector2 maskTo = default)
    {
        if (IsStraight && Clip is { } clip)
        {
            float left = MathF.Max(target.X, clip.X), right = MathF.Min(target.X + target.Width, clip.X + clip.Width);
            float low = MathF.Max(target.Y, clip.Y), high = MathF.Min(target.Y + target.Height, clip.Y + clip.Height);
            if (left >= right || low >= high) return;
            var upper = target.Y + target.Height;
            Vector2 start = new Vector2(left - target.X, upper - high) / target.Size, end = new Vector2(right - target.X, upper - low) / target.Size;
            (from, to) = (Vector2.Lerp(from, to, start), Vector2.Lerp(from, to, end));
            (maskFrom, maskTo) = (Vector2.Lerp(maskFrom, maskTo, start), Vector2.Lerp(maskFrom, maskTo, end));
            if (top != bottom)
                (top, bottom) = (Colour.Mix(top, bottom, (upper - high) / target.Height), Colour.Mix(top, bottom, (upper - low) / target.Height));
            target = new Rect(left, low, right - left, high - low);
        }
        uint above = Pack(top, glows), below = top == bottom ? above : Pack(bottom, glows);
        HidesScene |= IsStraight && Mask is null && state is { Texture: Picture { IsOpaque: true }, Material: null } && above >> 24 == 255 && below >> 24 == 255
            && room.X > 0 && target.X <= 0 && target.Y <= 0 && target.X + target.Width >= room.X && target.Y + target.Height >= room.Y;
        ReadOnlySpan<UiVertex> corners =
        [
            Vertex(target.X, target.Y + target.Height, from, above, maskFrom),
            Vertex(target.X, target.Y, new Vector2(from.X, to.Y), below, new Vector2(maskFrom.X, maskTo.Y)),
            Vertex(target.X + target.Width, target.Y, to, below, maskTo),
            Vertex(target.X + target.Width, target.Y + target.Height, new Vector2(to.X, from.Y), above, new Vector2(maskTo.X, maskFrom.Y)),
        ];
        Polygon(corners, isCut: IsStraight);
    }

    /// <summary>A convex shape, corners in turn.</summary>
    public void Polygon(ReadOnlySpan<UiVertex> corners, bool isCut = false)
    {
        if (!isCut && Clip is { } clip)
        {
            Span<UiVertex> room = stackalloc UiVertex[corners.Length + 4];
            var kept = PolygonClip.Cut(corners, room, clip);
            Fan(room[..kept]);
        }
        else Fan(corners);
    }

    public UiVertex Vertex(float x, float y, Vector2 texture, uint colour, Vector2 mask = default) =>
        new(Origin + AxisX * x + AxisY * y, texture, colour, mask);

    public uint Pack(Colour c, bool glows)
    {
        var alpha = Math.Clamp(c.A * Alpha, 0, 1) * 255;
        return (uint)(Math.Clamp(c.R, 0, 1) * alpha + 0.5f) | (uint)(Math.Clamp(c.G, 0, 1) * alpha + 0.5f) << 8
            | (uint)(Math.Clamp(c.B, 0, 1) * alpha + 0.5f) << 16 | (glows ? 0 : (uint)(alpha + 0.5f) << 24);
    }

    private void Fan(ReadOnlySpan<UiVertex> corners)
    {
        if (corners.Length < 3) return;
        var needed = count + (corners.Length - 2) * 3;
        if (needed > vertices.Length) Array.Resize(ref vertices, Math.Max(needed, vertices.Length * 2));
        for (var i = 2; i < corners.Length; i++)
        {
            Add(corners[0]);
            Add(corners[i - 1]);
            Add(corners[i]);
        }
    }

    private void Add(UiVertex vertex)
    {
        if (Mask is { } mask) vertex.Mask = new Vector2(vertex.Place.X, vertex.Place.Y) * mask.Scale + mask.Offset;
        vertices[count++] = vertex;
    }
}
