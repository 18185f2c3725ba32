using System.Numerics;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Graphics;

/// <summary>A part of a texture that is shown by itself.</summary>
public sealed class Sprite(Texture texture, Rect area) : Asset
{
    public Texture Texture => texture;

    /// <summary>In pixels from the bottom left of the texture.</summary>
    public Rect Area => area;

    /// <summary>Widths of the frame that keeps its size when the sprite is stretched: left, bottom, right, top.</summary>
    public Vector4 Border { get; init; }

    /// <summary>The point that stands on the node, from 0 to 1.</summary>
    public Vector2 Pivot { get; init; } = new(0.5f);
    public float PixelsPerUnit { get; init; } = 100;

    public Bounds Bounds => new(new Vector3((new Vector2(0.5f) - Pivot) * area.Size / PixelsPerUnit, 0), new Vector3(area.Size / PixelsPerUnit, 0));
}
