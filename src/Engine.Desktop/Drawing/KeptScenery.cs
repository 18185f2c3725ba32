using System.Runtime.InteropServices;
using Raylib_cs;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>A picture of the scenery with its depths, so that a resting camera needs to draw only what moves.</summary>
internal sealed partial class KeptScenery(TextureStore textures) : IDisposable
{
    private PictureTarget? kept;
    private (Lens, PlaceLight?) last, drawn;

    /// <summary>False while the camera moves: then the scenery has to be drawn as always.</summary>
    public bool CopyTo(PictureTarget target, Lens lens, PlaceLight light, Action draw)
    {
        var rests = (lens, light) == last;
        last = (lens, light);
        if (!rests) return false;
        if (kept is null || kept.Width != target.Width || kept.Height != target.Height)
        {
            kept?.Release();
            kept = new PictureTarget(target.Width, target.Height);
            drawn = default;
        }
        if (drawn != last)
        {
            Rlgl.EnableFramebuffer(textures.Find(kept)!.Framebuffer);
            Rlgl.Viewport(0, 0, kept.Width, kept.Height);
            Rlgl.EnableDepthMask();
            draw();
            drawn = last;
        }
        Copy(kept, target);
        return true;
    }

    /// <summary>The scenery has changed.</summary>
    public void Forget() => drawn = default;

    public void Dispose() => kept?.Release();

    /// <summary>Colours and depths.</summary>
    private void Copy(PictureTarget from, PictureTarget to)
    {
        const uint readTarget = 0x8CA8, drawTarget = 0x8CA9;
        const int colourAndDepth = 0x4100;
        Rlgl.BindFramebuffer(readTarget, textures.Find(from)!.Framebuffer);
        Rlgl.BindFramebuffer(drawTarget, textures.Find(to)!.Framebuffer);
        Blit(0, 0, from.Width, from.Height, 0, 0, to.Width, to.Height, colourAndDepth);
    }

    // The library's C# side leaves this one out.
    [LibraryImport("raylib", EntryPoint = "rlBlitFramebuffer")]
    private static partial void Blit(int x, int y, int width, int height, int toX, int toY, int toWidth, int toHeight, int parts);
}
