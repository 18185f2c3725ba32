using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>
/// A picture of the scenery with its depths, so that a resting camera needs to draw only what moves.
/// In its first frames the scenery is drawn again, each time a part of a pixel aside, and mixed in: that smooths the stair steps along its edges.
/// </summary>
internal sealed partial class KeptScenery(TextureStore textures, ProgramStore programs, PictureTools tools) : IDisposable
{
    /// <summary>In pixels. Depths are those of the first one.</summary>
    private static readonly Vector2[] Places = [Vector2.Zero, new(0.125f, 0.375f), new(-0.375f, 0.125f), new(0.375f, -0.125f), new(-0.125f, -0.375f)];

    private PictureTarget? kept, next, full;
    private (Lens, PlaceLight?) last, drawn;
    private int drawings, drawnThings;

    /// <summary>Moves when the scenery looks different anywhere; things that no longer rest are not meant.</summary>
    public ulong Version { get; private set; }

    /// <summary>False while the camera moves: then the scenery has to be drawn as always.</summary>
    /// <param name="things">Another number when other things rest, or again.</param>
    /// <param name="drawThings">Adds those that rest to the picture of the scenery.</param>
    public bool CopyTo(PictureTarget target, Lens lens, PlaceLight light, int things, Action<Lens> draw, Action<PictureTarget> drawThings)
    {
        var rests = (lens, light) == last;
        last = (lens, light);
        if (!rests) return false;
        if (kept is null || next is null || full is null || kept.Width != target.Width || kept.Height != target.Height)
        {
            Dispose();
            (kept, next, full) = (new PictureTarget(target.Width, target.Height),
                new PictureTarget(target.Width, target.Height), new PictureTarget(target.Width, target.Height));
            drawn = default;
        }
        if (drawn != last) (drawn, drawings) = (last, 0);
        if (drawings < Places.Length || drawnThings != things)
        {
            if (drawings < Places.Length) Draw(kept, next, lens, draw);
            Copy(kept, full);
            drawThings(full);
            drawnThings = things;
        }
        Copy(full, target);
        return true;
    }

    public void Dispose()
    {
        kept?.Release();
        next?.Release();
        full?.Release();
    }

    private void Draw(PictureTarget picture, PictureTarget aside, Lens lens, Action<Lens> draw)
    {
        Version++;
        var shift = Places[drawings] * 2 / lens.Picture;
        Open(drawings == 0 ? picture : aside);
        Rlgl.EnableDepthMask();
        draw(lens with { ToPicture = lens.ToPicture * Matrix4x4.CreateTranslation(shift.X, shift.Y, 0) });
        if (drawings++ == 0 || programs.Find("Shaders/Picture/Mix") is not { } mix) return;
        Open(picture);
        mix.Use();
        mix.Set("share", 1f / drawings);
        tools.Fill(mix, textures.Find(aside)!.Texture);
    }

    private void Open(PictureTarget target)
    {
        Rlgl.EnableFramebuffer(textures.Find(target)!.Framebuffer);
        Rlgl.Viewport(0, 0, target.Width, target.Height);
    }

    /// <summary>Colours and depths.</summary>
    private void Copy(PictureTarget from, PictureTarget to)
    {
        const uint readTarget = 0x8CA8, drawTarget = 0x8CA9;
        const int colourAndDepth = 0x4100;
        // Making a target unbinds whatever is bound, so both are made first.
        uint source = textures.Find(from)!.Framebuffer, goal = textures.Find(to)!.Framebuffer;
        Rlgl.BindFramebuffer(readTarget, source);
        Rlgl.BindFramebuffer(drawTarget, goal);
        Blit(0, 0, from.Width, from.Height, 0, 0, to.Width, to.Height, colourAndDepth);
    }

    // The library's C# side leaves this one out.
    [LibraryImport("raylib", EntryPoint = "rlBlitFramebuffer")]
    private static partial void Blit(int x, int y, int width, int height, int toX, int toY, int toWidth, int toHeight, int parts);
}
