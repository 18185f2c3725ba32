using System.Numerics;
using Raylib_cs;
using Stonewake.Engine.Desktop.Drawing;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>The interface as one picture, of which only those tiles are drawn again that have changed.</summary>
internal sealed unsafe class InterfacePicture : IDisposable
{
    /// <summary>If more than this share of it moves, it is quicker to draw it straight into the window.</summary>
    public const float Calm = 0.35f;

    private readonly List<Rect> changed = [];
    private ulong[] kept = [], last = [];
    private uint framebuffer;
    private Vector2 size;

    /// <summary>As large as the window, with premultiplied alpha.</summary>
    public uint Texture { get; private set; }

    /// <summary>How it should look in this frame.</summary>
    public TileMarks Marks { get; } = new();

    /// <summary>False if too much of it moves; then it stays as it is.</summary>
    /// <param name="draw">Draws what touches an area; the rest is cut off.</param>
    public bool Update(Vector2 window, Action<Rect> draw)
    {
        if (size != window) Make(window);
        Marks.FindChanges(last, changed);
        Marks.All.CopyTo(last);
        if (TileMarks.Count(changed) > Calm * last.Length) return false;
        Marks.FindChanges(kept, changed);
        Marks.All.CopyTo(kept);
        if (changed.Count == 0) return true;
        Rlgl.EnableFramebuffer(framebuffer);
        Rlgl.Viewport(0, 0, (int)window.X, (int)window.Y);
        Rlgl.ClearColor(0, 0, 0, 0);
        PictureTools.Cut(changed, area =>
        {
            Rlgl.ClearScreenBuffers();
            draw(area);
        });
        Rlgl.DisableFramebuffer();
        return true;
    }

    public void Dispose()
    {
        if (Texture == 0) return;
        Rlgl.UnloadFramebuffer(framebuffer);
        Rlgl.UnloadTexture(Texture);
        Texture = 0;
    }

    private void Make(Vector2 window)
    {
        Dispose();
        size = window;
        Texture = Rlgl.LoadTexture(null, (int)window.X, (int)window.Y, PixelFormat.UncompressedR8G8B8A8, 1);
        framebuffer = Rlgl.LoadFramebuffer();
        Rlgl.FramebufferAttach(framebuffer, Texture, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        (kept, last) = (new ulong[Marks.All.Length], new ulong[Marks.All.Length]);
    }
}
