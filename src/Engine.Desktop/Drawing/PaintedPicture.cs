using Raylib_cs;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>A picture that a shader paints once, in steps for those who have little time in a frame. Smaller copies follow at the end.</summary>
internal sealed unsafe class PaintedPicture(PictureTools tools, string shader, int width, int height, Action<GpuProgram> prepare) : IDisposable
{
    private uint target;
    private int rows;

    public uint Texture { get; private set; }
    public bool IsReady => rows == height;

    public void Paint(int more)
    {
        if (Texture == 0)
        {
            Texture = Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
            target = Rlgl.LoadFramebuffer();
            Rlgl.FramebufferAttach(target, Texture, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        }
        more = Math.Min(more, height - rows);
        Rlgl.EnableFramebuffer(target);
        Rlgl.Viewport(0, 0, width, height);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(0, rows, width, more);
        Rlgl.DisableColorBlend();
        tools.Fill(shader, prepare);
        Rlgl.EnableColorBlend();
        Rlgl.DisableScissorTest();
        Rlgl.DisableFramebuffer();
        rows += more;
        if (!IsReady) return;
        Rlgl.UnloadFramebuffer(target);
        int levels;
        Rlgl.GenTextureMipmaps(Texture, width, height, PixelFormat.UncompressedR8G8B8A8, &levels);
        PictureTools.Smooth(Texture, mipmaps: true);
    }

    public void Dispose()
    {
        if (Texture == 0) return;
        if (!IsReady) Rlgl.UnloadFramebuffer(target);
        Rlgl.UnloadTexture(Texture);
    }
}
