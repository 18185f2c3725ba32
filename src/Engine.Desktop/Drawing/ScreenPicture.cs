using System.Numerics;
using Raylib_cs;
using Stonewake.Engine.Desktop.Ui;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>The scene on its way to the window: drawn at its own sharpness, then smoothed and given its shine.</summary>
internal sealed class ScreenPicture(TextureStore textures, ProgramStore programs, PictureTools tools) : IDisposable
{
    private readonly List<Rect> changed = [];
    private PictureTarget? scene, small, quarter, quarterToo;
    private ulong[] finished = [];

    public PictureTarget Target => scene!;

    /// <summary>Something has been drawn into it in this frame.</summary>
    public bool IsUsed { get; set; }

    /// <summary>How the scene looks in this frame.</summary>
    public TileMarks Marks { get; } = new();

    private Vector2 Texel => new(1f / scene!.Width, 1f / scene.Height);

    public void Begin(Vector2 window, RenderQuality quality)
    {
        var (width, height) = quality.PictureSize(window);
        IsUsed = false;
        // Smoothing and enlarging mix neighbours.
        Marks.Begin(window, 3 * window.X / width);
        if (scene is not null && scene.Width == width && scene.Height == height) return;
        Dispose();
        scene = new PictureTarget(width, height);
        quarter = new PictureTarget(Math.Max(1, width / 4), Math.Max(1, height / 4));
        quarterToo = new PictureTarget(quarter.Width, quarter.Height);
    }

    /// <summary>Whether what was drawn last would be drawn as large again.</summary>
    public bool Fits(Vector2 window, RenderQuality quality) =>
        scene is not null && Marks.Window == window && (scene.Width, scene.Height) == quality.PictureSize(window);

    /// <param name="ui">If it is kept as a picture, it is laid over the scene in the same go.</param>
    public void Finish(Vector2 window, float bloom, bool smoothEdges, UiPass ui)
    {
        Rlgl.DisableColorBlend();
        if (ui.Kept is null) ui.Window.Forget();
        var isPlain = bloom <= 0 && !smoothEdges;
        if (isPlain && scene!.Width < window.X) FinishSmall(window, ui);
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
    private void FinishSmall(Vector2 window, UiPass ui)
    {
        if (programs.Find("Shaders/Picture/FinishSmall") is not { } finish) return;
        if (small is null || finished.Length != Marks.All.Length) finished = new ulong[Marks.All.Length];
        small ??= new PictureTarget(scene!.Width, scene.Height);
        Marks.FindChanges(finished, changed);
        Marks.All.CopyTo(finished);
        Open(small);
        finish.Use();
        finish.Set("texel", Texel);
        tools.Fill(finish, textures.Find(scene!)!.Texture, changed.ConvertAll(area => Around(area, window)));
        var result = textures.Find(small)!;
        if (ui.Kept is { } above && programs.Find("Shaders/Picture/Lay") is { } lay)
        {
            OpenWindow(window);
            ui.Window.Choose(window, changed, Marks, above.Marks);
            lay.Use();
            lay.Bind("above", above.Texture, 1);
            tools.Fill(lay, result.Texture,
                changed.ConvertAll(area => new Rect(area.X / window.X, area.Y / window.Y, area.Width / window.X, area.Height / window.Y)));
            ui.Window.Leave();
            ui.IsLaid = true;
            return;
        }
        if (DrawingCalls.Enlarge(result.Framebuffer, new Vector2(small.Width, small.Height), window) || programs.Find("Shaders/Picture/Copy") is not { } copy)
            return;
        OpenWindow(window);
        copy.Use();
        tools.Fill(copy, result.Texture);
    }

    /// <summary>
    /// The share of the small picture that is seen in an area of the window: whole points, and one more to each side because enlarging mixes them.
    /// </summary>
    private Rect Around(Rect area, Vector2 window)
    {
        var points = new Vector2(scene!.Width, scene.Height);
        Vector2 low = area.Min / window * points, high = area.Max / window * points;
        low = new Vector2(MathF.Floor(low.X) - 1, MathF.Floor(low.Y) - 1);
        high = new Vector2(MathF.Ceiling(high.X) + 1, MathF.Ceiling(high.Y) + 1);
        return Rect.FromMinMax(low / points, high / points);
    }

    private static void OpenWindow(Vector2 window)
    {
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, (int)window.X, (int)window.Y);
    }

    private void Open(PictureTarget target)
    {
        Rlgl.EnableFramebuffer(textures.Find(target)!.Framebuffer);
        Rlgl.Viewport(0, 0, target.Width, target.Height);
    }

    private void Step(GpuProgram program, PictureTarget from, PictureTarget to, Vector2 texel)
    {
        Open(to);
        program.Use();
        program.Set("texel", texel);
        tools.Fill(program, textures.Find(from)!.Texture);
    }
}
