using System.Numerics;
using Raylib_cs;
using SkiaSharp;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>A picture on the atlas, in pixels from the top left.</summary>
internal readonly record struct AtlasArea(int X, int Y, int Width, int Height);

/// <summary>One texture that holds every icon, frame and letter, so that a whole screen is drawn in a few calls.
/// Its pictures have premultiplied alpha.</summary>
internal sealed unsafe class Atlas : IDisposable
{
    private const int Width = 4096, Largest = 4096, Gap = 2;

    private readonly List<(int Y, int Height, int Used)> shelves = [];
    private static readonly byte[] Nothing = new byte[4 * Largest];
    private int bottom, height = Largest / 2;
    private bool hasOldPictures;

    public Atlas() => Clear();

    public uint Texture { get; private set; }

    /// <summary>In pixels.</summary>
    public Vector2 Size => new(Width, height);

    /// <summary>A solid area for plain fills.</summary>
    public AtlasArea White { get; private set; }

    /// <summary>Share of the texture that is in use.</summary>
    public float Used => bottom / (float)height;

    /// <summary>False if there is no room left.</summary>
    public bool TryAdd(SKBitmap bitmap, out AtlasArea area)
    {
        area = default;
        if (!FindPlace(bitmap.Width + Gap, bitmap.Height + Gap, out var x, out var y)) return false;
        Rlgl.UpdateTexture(Texture, x, y, bitmap.Width, bitmap.Height, PixelFormat.UncompressedR8G8B8A8, (void*)bitmap.GetPixels());
        area = new AtlasArea(x, y, bitmap.Width, bitmap.Height);
        if (hasOldPictures) ClearAround(area);
        return true;
    }

    /// <summary>Forgets all pictures.</summary>
    public void Clear()
    {
        hasOldPictures = true;
        if (Texture == 0)
        {
            Texture = Rlgl.LoadTexture(null, Width, height, PixelFormat.UncompressedR8G8B8A8, 1);
            Rlgl.TextureParameters(Texture, 0x2801, 0x2601);
            Rlgl.TextureParameters(Texture, 0x2800, 0x2601);
        }
        shelves.Clear();
        bottom = Gap;
        using var solid = NewBitmap(8, 8);
        solid.Erase(SKColors.White);
        TryAdd(solid, out var white);
        White = new AtlasArea(white.X + 2, white.Y + 2, 4, 4);
    }

    /// <summary>The same, and makes room for more.</summary>
    public void Grow()
    {
        if (height < Largest)
        {
            Dispose();
            Texture = 0;
            height *= 2;
        }
        Clear();
    }

    public void Dispose() => Rlgl.UnloadTexture(Texture);

    public static SKBitmap NewBitmap(int width, int height) =>
        new(new SKImageInfo(Math.Max(1, width), Math.Max(1, height), SKColorType.Rgba8888, SKAlphaType.Premul));

    /// <summary>A picture is drawn with a little of what lies around it. There must be nothing of those that stood there before.</summary>
    private void ClearAround(AtlasArea area)
    {
        fixed (byte* nothing = Nothing)
        {
            Rlgl.UpdateTexture(Texture, area.X - 1, area.Y - 1, area.Width + 2, 1, PixelFormat.UncompressedR8G8B8A8, nothing);
            Rlgl.UpdateTexture(Texture, area.X - 1, area.Y + area.Height, area.Width + 2, 1, PixelFormat.UncompressedR8G8B8A8, nothing);
            Rlgl.UpdateTexture(Texture, area.X - 1, area.Y, 1, area.Height, PixelFormat.UncompressedR8G8B8A8, nothing);
            Rlgl.UpdateTexture(Texture, area.X + area.Width, area.Y, 1, area.Height, PixelFormat.UncompressedR8G8B8A8, nothing);
        }
    }

    /// <summary>The lowest shelf that wastes little height, or a new one.</summary>
    private bool FindPlace(int width, int high, out int x, out int y)
    {
        for (var i = 0; i < shelves.Count; i++)
        {
            var shelf = shelves[i];
            if (high > shelf.Height || high < shelf.Height * 0.7f || shelf.Used + width > Width) continue;
            shelves[i] = shelf with { Used = shelf.Used + width };
            (x, y) = (shelf.Used, shelf.Y);
            return true;
        }
        (x, y) = (Gap, bottom);
        if (bottom + high > height || width + Gap > Width) return false;
        shelves.Add((bottom, high, Gap + width));
        bottom += high;
        return true;
    }
}
