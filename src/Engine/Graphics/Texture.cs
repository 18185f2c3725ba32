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
    private byte[]? pixels = pixels;
    private Func<byte[]>? unpack;

    public override int Width => width;
    public override int Height => height;
    public byte[] Pixels => pixels ??= unpack!();

    /// <summary>More than one if copies of half, a quarter and so on of its size follow the pixels.</summary>
    public int Levels { get; private init; } = 1;

    /// <summary>Nothing behind it can be seen.</summary>
    public bool IsOpaque { get; init; }

    /// <summary>Nobody reads or changes its pixels once the backend has them.</summary>
    public bool IsOnlyShown { get; set; }

    /// <summary>Raise this after changing pixels, so that the backend sends them again.</summary>
    public int Version { get; set; }

    /// <summary>The backend has the pixels; most pictures need them no second time.</summary>
    public void Sent()
    {
        if (IsOnlyShown) pixels = [];
    }

    /// <summary>It may take long until somebody wants to see it: until then only what it can be made from is kept.</summary>
    public void PutAside(Func<byte[]> unpack) => (this.unpack, pixels) = (unpack, null);

    /// <summary>A square picture that is also seen from far away, and only shown. Its size is a power of two.</summary>
    public static Picture WithLevels(int size, byte[] pixels)
    {
        var (from, length) = (0, pixels.Length);
        Array.Resize(ref pixels, (4 * pixels.Length - 4) / 3);
        var levels = 1;
        for (var row = size * 4; row > 4; row /= 2, levels++)
        {
            var to = from + length;
            for (int i = to, above = from; i < to + length / 4; above += row)
                for (var end = above + row; above < end; above += 4)
                    for (var part = 0; part < 4; part++, above++)
                        pixels[i++] = (byte)((pixels[above] + pixels[above + 4] + pixels[above + row] + pixels[above + row + 4] + 2) / 4);
            (from, length) = (to, length / 4);
        }
        return new Picture(size, size, pixels) { Levels = levels, IsOnlyShown = true };
    }
}

/// <summary>A picture that cameras draw into. Has one owner, who releases it.</summary>
public sealed class PictureTarget(int width, int height) : Texture
{
    public override int Width => width;
    public override int Height => height;

    public void Release() => WasDestroyed = true;
}
