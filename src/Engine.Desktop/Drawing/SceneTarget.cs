using System.Runtime.InteropServices;
using Raylib_cs;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>A picture with depths that the scene is drawn into before it reaches the window.</summary>
internal sealed unsafe partial class SceneTarget : IDisposable
{
    private readonly uint depth;

    public SceneTarget(int width, int height)
    {
        (Width, Height) = (width, height);
        Framebuffer = Rlgl.LoadFramebuffer();
        Texture = Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
        PictureTools.Smooth(Texture, width, height, mipmaps: false);
        depth = Rlgl.LoadTextureDepth(width, height, true);
        const int renderBuffer = 200;
        Rlgl.FramebufferAttach(Framebuffer, Texture, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        Rlgl.FramebufferAttach(Framebuffer, depth, FramebufferAttachType.Depth, (FramebufferAttachTextureType)renderBuffer, 0);
        Rlgl.DisableFramebuffer();
    }

    public int Width { get; }
    public int Height { get; }
    public uint Framebuffer { get; }
    public uint Texture { get; }

    /// <summary>Copies colours and depths from a target of the same size.</summary>
    public void CopyFrom(SceneTarget source)
    {
        const uint readTarget = 0x8CA8, drawTarget = 0x8CA9;
        const int colourAndDepth = 0x4100;
        Rlgl.BindFramebuffer(readTarget, source.Framebuffer);
        Rlgl.BindFramebuffer(drawTarget, Framebuffer);
        Blit(0, 0, Width, Height, 0, 0, Width, Height, colourAndDepth);
    }

    public void Dispose()
    {
        // Freeing the framebuffer frees its depths too.
        Rlgl.UnloadFramebuffer(Framebuffer);
        Rlgl.UnloadTexture(Texture);
    }

    // The library's C# side leaves this one out.
    [LibraryImport("raylib", EntryPoint = "rlBlitFramebuffer")]
    private static partial void Blit(int x, int y, int width, int height, int toX, int toY, int toWidth, int toHeight, int parts);
}
