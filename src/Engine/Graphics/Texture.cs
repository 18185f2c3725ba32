using Stonewake.Engine.Assets;

namespace Stonewake.Engine.Graphics;

/// <summary>Something that can be shown as a picture. The backend keeps its graphics memory, found by this object.</summary>
public abstract class Texture : Asset
{
    public abstract int Width { get; }
    public abstract int Height { get; }
}

/// <summary>A picture in memory: four bytes a pixel (red, green, blue, alpha; not premultiplied), top row first.</summary>
public sealed class Picture(int width, int height, byte[] pixels) : Texture
{
    public override int Width => width;
    public override int Height => height;
    public byte[] Pixels => pixels;

    /// <summary>Raise this after changing pixels, so that the backend sends them again.</summary>
    public int Version { get; set; }
}

/// <summary>A picture that cameras draw into. Has one owner, who releases it.</summary>
public sealed class PictureTarget(int width, int height) : Texture
{
    public override int Width => width;
    public override int Height => height;

    public void Release() => WasDestroyed = true;
}
