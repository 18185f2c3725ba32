using System.Numerics;
using Raylib_cs;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>The scene on its way to the window: drawn at its own sharpness, then smoothed and given its shine.</summary>
internal sealed class ScreenPicture(TextureStore textures, ProgramStore programs, PictureTools tools) : IDisposable
{
    private PictureTarget? scene, small, quarter, quarterToo;

    public PictureTarget Target => scene!;

    /// <summary>Something has been drawn into it in this frame.</summary>
    public bool IsUsed { get; set; }

    private Vector2 Texel => new(1f / scene!.Width, 1f / scene.Height);

    public void Begin(Vector2 window, int mostPixels)
    {
        var sharpness = MathF.Min(1, MathF.Sqrt(mostPixels / MathF.Max(window.X * window.Y, 1)));
        int width = Math.Max(1, (int)(window.X * sharpness)), height = Math.Max(1, (int)(window.Y * sharpness));
        IsUsed = false;
        if (scene is not null && scene.Width == width && scene.Height == height) return;
        Dispose();
        scene = new PictureTarget(width, height);
        quarter = new PictureTarget(Math.Max(1, width / 4), Math.Max(1, height / 4));
        quarterToo = new PictureTarget(quarter.Width, quarter.Height);
    }

    public void Finish(Vector2 window, float bloom, bool smoothEdges)
    {
        Rlgl.DisableColorBlend();
        var isPlain = bloom <= 0 && !smoothEdges;
        if (isPlain && scene!.Width < window.X) FinishSmall(window);
        else if (programs.Find(isPlain ? "Shaders/Picture/FinishPlain" : "Shaders/Picture/Finish") is { } finish) Finish(finish, window, bloom, smoothEdges);
        Rlgl.EnableColorBlend();
    }

    public void Dispose()
    {
        scene?.Release();
        small?.Release();
        quarter?.Release();
        quarterToo?.Release();
        scene = small = quarter = quarterToo = null;
    }

    private void Finish(GpuProgram finish, Vector2 window, float bloom, bool smoothEdges)
    {
        if (bloom > 0 && programs.Find("Shaders/Picture/Bright") is { } bright && programs.Find("Shaders/Picture/Blur") is { } blur)
        {
            Step(bright, scene!, quarter!, Texel);
            Step(blur, quarter!, quarterToo!, new Vector2(Texel.X * 4, 0));
            Step(blur, quarterToo!, quarter!, new Vector2(0, Texel.Y * 4));
        }
        OpenWindow(window);
        finish.Use();
        finish.Set("texel", Texel);
        finish.Set("bloom", bloom);
        finish.Set("smoothing", smoothEdges ? 1f : 0);
        finish.Bind("shine", textures.Find(quarter!)!.Texture, 1);
        tools.Fill(finish, textures.Find(scene!)!.Texture);
    }

    /// <summary>A small picture gets all its looks before it is enlarged: that costs less, and its steps are larger.</summary>
    private void FinishSmall(Vector2 window)
    {
        if (programs.Find("Shaders/Picture/FinishSmall") is not { } finish) return;
        small ??= new PictureTarget(scene!.Width, scene.Height);
        Step(finish, scene!, small, Texel);
        var finished = textures.Find(small)!;
        if (DrawingCalls.Enlarge(finished.Framebuffer, new Vector2(small.Width, small.Height), window) || programs.Find("Shaders/Picture/Copy") is not { } copy) return;
        OpenWindow(window);
        copy.Use();
        tools.Fill(copy, finished.Texture);
    }

    private static void OpenWindow(Vector2 window)
    {
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, (int)window.X, (int)window.Y);
    }

    private void Step(GpuProgram program, PictureTarget from, PictureTarget to, Vector2 texel)
    {
        Rlgl.EnableFramebuffer(textures.Find(to)!.Framebuffer);
        Rlgl.Viewport(0, 0, to.Width, to.Height);
        program.Use();
        program.Set("texel", texel);
        tools.Fill(program, textures.Find(from)!.Texture);
    }
}
