using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;
using Stonewake.Engine.Effects;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>Passes over whole pictures.</summary>
internal sealed unsafe class PictureTools(ProgramStore programs, QuadBuffer quads) : IDisposable
{
    private const int MinFilter = 0x2801, MagFilter = 0x2800, WrapS = 0x2802, WrapT = 0x2803, Linear = 0x2601, LinearMipmaps = 0x2703, Clamp = 0x812F;

    private static readonly SpriteQuads.Corner[] Whole =
        [Corner(0, 1), Corner(0, 0), Corner(1, 0), Corner(1, 1)];
    // Covers the picture without a matrix.
    private static readonly Matrix4x4 ToWhole = Matrix4x4.CreateScale(2, 2, 1) * Matrix4x4.CreateTranslation(-1, -1, 0);

    private readonly List<SpriteQuads.Corner> corners = [];
    private uint white;

    /// <summary>One white point.</summary>
    public uint White
    {
        get
        {
            if (white != 0) return white;
            var pixel = uint.MaxValue;
            return white = Rlgl.LoadTexture(&pixel, 1, 1, PixelFormat.UncompressedR8G8B8A8, 1);
        }
    }

    /// <summary>Fills the part of the picture that the viewport shows.</summary>
    public void Fill(GpuProgram program, uint texture) => Fill(program, texture, Whole);

    private void Fill(GpuProgram program, uint texture, ReadOnlySpan<SpriteQuads.Corner> quadCorners)
    {
        program.Set("toPicture", ToWhole);
        program.Bind("picture", texture, 0);
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        quads.Draw(quadCorners);
        Rlgl.EnableBackfaceCulling();
    }

    /// <summary>Fills only some areas, given as shares of the whole.</summary>
    public void Fill(GpuProgram program, uint texture, IEnumerable<Rect> areas)
    {
        corners.Clear();
        foreach (var area in areas)
            corners.AddRange([Corner(area.X, area.Max.Y), Corner(area.X, area.Y), Corner(area.Max.X, area.Y), Corner(area.Max.X, area.Max.Y)]);
        Fill(program, texture, CollectionsMarshal.AsSpan(corners));
    }

    /// <summary>The same with a shader that needs no picture.</summary>
    public void Fill(string shader, Action<GpuProgram> prepare)
    {
        if (programs.Find(shader) is not { } program) return;
        program.Use();
        prepare(program);
        Fill(program, White);
    }

    /// <summary>Draws some areas, given in points, and nothing around them.</summary>
    public static void Cut(List<Rect> areas, Action<Rect> draw)
    {
        // What waits in the library would be cut as well.
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableScissorTest();
        foreach (var area in areas)
        {
            Rlgl.Scissor((int)area.X, (int)area.Y, (int)area.Width, (int)area.Height);
            draw(area);
        }
        Rlgl.DisableScissorTest();
    }

    /// <summary>The very first smaller copies take long without a graphics card, so they are made before anything is to be seen.</summary>
    public static void PrepareMipmaps()
    {
        const int size = 4;
        var texture = Rlgl.LoadTexture(null, size, size, PixelFormat.UncompressedR8G8B8A8, 1);
        int levels;
        Rlgl.GenTextureMipmaps(texture, size, size, PixelFormat.UncompressedR8G8B8A8, &levels);
        Rlgl.UnloadTexture(texture);
    }

    public static void Smooth(uint texture, bool mipmaps)
    {
        Rlgl.TextureParameters(texture, MinFilter, mipmaps ? LinearMipmaps : Linear);
        Rlgl.TextureParameters(texture, MagFilter, Linear);
        Rlgl.TextureParameters(texture, WrapS, Clamp);
        Rlgl.TextureParameters(texture, WrapT, Clamp);
    }

    /// <summary>A target that keeps only depths.</summary>
    public static uint ShadowTarget(int size, out uint map)
    {
        var target = Rlgl.LoadFramebuffer();
        Rlgl.EnableFramebuffer(target);
        DrawingCalls.HasNoColours();
        map = Rlgl.LoadTextureDepth(size, size, false);
        Rlgl.FramebufferAttach(target, map, FramebufferAttachType.Depth, FramebufferAttachTextureType.Texture2D, 0);
        Rlgl.DisableFramebuffer();
        return target;
    }

    public void Dispose()
    {
        if (white != 0) Rlgl.UnloadTexture(white);
    }

    private static SpriteQuads.Corner Corner(float x, float y) => new(new Vector3(x, y, 0), new Vector2(x, y), new Colour32(255, 255, 255, 255));
}
