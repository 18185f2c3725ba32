using System.Collections.Concurrent;
using System.Diagnostics;
using System.Numerics;
using Raylib_cs;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Desktop.Drawing;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>Draws the canvases. The triangles of a canvas are made again only when something on it has changed.</summary>
public sealed class UiPass : IDrawPass
{
    /// <summary>How long a frame may wait for pictures that are still being painted.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromMilliseconds(14), LongPatience = TimeSpan.FromSeconds(1), LongStep = TimeSpan.FromMilliseconds(16);

    /// <summary>For how long the window shows the frame before, rather than a screen without half of its pictures.</summary>
    private static readonly TimeSpan LongestHold = TimeSpan.FromSeconds(0.2);

    /// <summary>The same while everything is painted anew because there was no room left: without that, the window would lose what it already shows.</summary>
    private static readonly TimeSpan LongestRenewal = TimeSpan.FromSeconds(4);

    private const int SweepFrames = 60;
    private const string ShaderPath = "Shaders/UI/Menus/UI-ImageModifier";

    private readonly World world;
    private readonly ShaderProgram program;
    private readonly TextureStore textures;
    private readonly Atlas atlas = new();
    private readonly ArtStore art;
    private readonly PortraitStudio portraits;
    private readonly CanvasPainter painter;
    private readonly ConcurrentQueue<ObjectTemplate> newTemplates = new();
    private readonly CanvasBuffer part = new();
    private readonly List<Rect> changed = [];
    private readonly InterfacePicture picture = new();
    private TimeSpan patience;
    private long renewedSince;
    private readonly Dictionary<UiCanvas, ShownCanvas> entries = [];
    private readonly Dictionary<(bool, bool, bool, int), UiShader> shaders = [];

    public UiPass(World world, TextureStore textures)
    {
        (this.world, this.textures) = (world, textures);
        program = world.Assets.Load<ShaderProgram>(ShaderPath) ?? throw new InvalidOperationException($"{ShaderPath} cannot be read.");
        var pictures = new PicturePainter(Theme.Current, world.Log);
        textures.PaintDrawing = pictures.PaintForScene;
        art = new ArtStore(atlas, pictures, new LetterPainter(), portraits = new PortraitStudio(world));
        painter = new CanvasPainter(art);
        world.Assets.Loaded += Prepare;
    }

    /// <summary>Draw calls of the last frame.</summary>
    public int Calls { get; private set; }
    /// <summary>Triangles of the last frame.</summary>
    public int Triangles { get; private set; }
    /// <summary>Canvases that were painted anew in the last frame.</summary>
    public int Repainted { get; private set; }
    /// <summary>Whether every picture that the canvases want has been painted.</summary>
    public bool IsComplete => entries.Values.All(entry => entry is { HeldSince: 0, LacksPortraits: false });
    /// <summary>Processor time of the last frame without the graphics card's (or its stand-in's) own work.</summary>
    public TimeSpan PaintTime { get; private set; }

    /// <summary>Has the pictures of a template painted before it is shown.</summary>
    public void Prepare(Asset? asset)
    {
        if (asset is ObjectTemplate template) newTemplates.Enqueue(template);
    }

    /// <summary>A canvas still waits for its pictures. Whatever is drawn now would show the old screen with parts of the new one.</summary>
    public bool IsHeld { get; private set; }

    /// <summary>Nothing of the scene can be seen in this frame.</summary>
    public bool HidesScene { get; private set; }

    /// <summary>This frame has taken long before anything was drawn: what nobody sees can wait.</summary>
    public bool IsLate { get; private set; }

    /// <summary>This frame has already drawn a model.</summary>
    public bool TakesPortraits => portraits.IsAtWork;

    /// <summary>Makes the triangles of what lies over the scene, before the scene itself is drawn.</summary>
    /// <param name="passed">What this frame has taken already.</param>
    public void Paint(TimeSpan passed)
    {
        // Only the very first picture is worth a longer frame.
        IsLate = passed >= LongStep && Calls > 0;
        patience = art.Renew() ? LongPatience : IsLate ? default : Patience;
        Calls = Triangles = Repainted = 0;
        PaintTime = default;
        portraits.Work();
        var canvases = world.Service<CanvasList>().Canvases;
        var window = world.Window.Size;
        var scale = MathF.Min(window.X / UiCanvas.ReferenceSize.X, window.Y / UiCanvas.ReferenceSize.Y);
        if (world.Clock.Frame % SweepFrames == 0) art.Sweep();
        while (newTemplates.TryDequeue(out var template)) art.Prepare(template.Root, scale);
        HidesScene = IsHeld = false;
        var isComplete = true;
        foreach (var canvas in canvases)
        {
            // Those in the scene are painted when a camera sees them, but what they have shown is gone as well.
            if (canvas.IsInWorld && (renewedSince == 0 || !entries.ContainsKey(canvas))) continue;
            var entry = Painted(canvas);
            HidesScene |= entry.HidesScene;
            IsHeld |= entry.IsHeld;
            isComplete &= entry.HeldSince == 0;
        }
        if (isComplete) renewedSince = 0;
        foreach (var canvas in entries.Keys.Where(canvas => !canvases.Contains(canvas)).ToArray())
        {
            entries[canvas].Buffer.Dispose();
            entries.Remove(canvas);
        }
    }

    /// <summary>What lies over the scene as one picture, if little of it moves: then it costs less to lay that over the scene.</summary>
    internal InterfacePicture? Kept { get; private set; }

    /// <summary>Set by whoever has laid it over the scene in this frame.</summary>
    internal bool IsLaid { get; set; }

    internal WindowMemory Window { get; } = new();

    /// <summary>Brings the kept picture up to date, on machines for which that is worth it.</summary>
    public void Keep()
    {
        IsLaid = false;
        if (IsHeld) return;
        Kept = null;
        if (!KeepsPictures) return;
        picture.Marks.Begin(world.Window.Size);
        picture.Marks.AddEverywhere((ulong)art.Version);
        foreach (var canvas in Overlays) canvas.Mark(picture.Marks, textures, world.Clock.Frame);
        if (!HidesScene && picture.Update(world.Window.Size, DrawPart)) Kept = picture;
    }

    public void Draw()
    {
        if (!IsLaid) DrawOverlays();
        IsLaid = false;
        Window.Finish();
    }

    /// <summary>Draws the canvases that stand in the scene and that this camera sees, after everything solid. False if there are none.</summary>
    public bool DrawInScene(ViewCamera camera, Matrix4x4 toScreen)
    {
        var isAny = false;
        foreach (var canvas in world.Service<CanvasList>().Canvases)
        {
            if (!canvas.IsInWorld || !(canvas.Camera == null ? camera.Sees(canvas.Owner) : canvas.Camera == camera)) continue;
            Draw(Painted(canvas).Buffer, toScreen);
            isAny = true;
        }
        return isAny;
    }

    public void Dispose()
    {
        foreach (var entry in entries.Values) entry.Buffer.Dispose();
        foreach (var shader in shaders.Values) shader.Dispose();
        portraits.Dispose();
        picture.Dispose();
        part.Dispose();
        atlas.Dispose();
    }

    private bool KeepsPictures =>
        world.Service<RenderQuality>() is { KeepsScenery: true } quality && quality.MostPixels < world.Window.Size.X * world.Window.Size.Y;

    private IEnumerable<ShownCanvas> Overlays =>
        world.Service<CanvasList>().Canvases.Where(static canvas => !canvas.IsInWorld).Select(canvas => entries[canvas]);

    /// <summary>Pixels with the origin at the bottom left.</summary>
    private Matrix4x4 ToWindow => Matrix4x4.CreateOrthographicOffCenter(0, world.Window.Size.X, 0, world.Window.Size.Y, -10000, 10000);

    private void DrawOverlays()
    {
        // Whatever lies over a scene has to be drawn whenever that is.
        var coversAll = HidesScene && KeepsPictures;
        if (coversAll) Window.Choose(world.Window.Size, changed, picture.Marks);
        if (coversAll && TileMarks.Count(changed) < InterfacePicture.Calm * picture.Marks.All.Length) PictureTools.Cut(changed, DrawPart);
        else
            foreach (var canvas in Overlays) Draw(canvas.Buffer, ToWindow);
        if (coversAll) Window.Leave();
    }

    private void DrawPart(Rect area)
    {
        foreach (var canvas in Overlays)
        {
            part.Fill(canvas.Mesh, area);
            Draw(part, ToWindow);
        }
    }

    private ShownCanvas Painted(UiCanvas canvas)
    {
        if (!entries.TryGetValue(canvas, out var entry)) entries[canvas] = entry = new ShownCanvas();
        var fonts = world.Service<FontSet>().Version;
        if (entry.Version != canvas.Version || entry.ArtVersion != art.Version || entry.FontVersion != fonts || entry.HeldSince != 0 || entry.LacksPortraits)
            Repaint(canvas, entry, fonts);
        return entry;
    }

    private void Repaint(UiCanvas canvas, ShownCanvas entry, int fonts)
    {
        Repainted++;
        var start = Stopwatch.GetTimestamp();
        (entry.Version, entry.ArtVersion, entry.FontVersion) = (canvas.Version, art.Version, fonts);
        painter.Paint(canvas, entry.Next, world.Window.Size);
        if (art.HasWanted)
        {
            var state = art.PaintWanted(patience, all: patience == LongPatience);
            entry.LacksPortraits = state != Painting.Complete;
            if (state != Painting.Incomplete) entry.HeldSince = 0;
            else if (entry.HeldSince == 0) entry.HeldSince = start;
            if (art.IsFull && renewedSince == 0) renewedSince = start;
            entry.IsHeld = entry.HeldSince != 0 && (renewedSince == 0
                ? Stopwatch.GetElapsedTime(entry.HeldSince) < LongestHold
                : Stopwatch.GetElapsedTime(renewedSince) < LongestRenewal);
            if (entry.IsHeld) return;
            painter.Paint(canvas, entry.Next, world.Window.Size);
        }
        else (entry.HeldSince, entry.IsHeld, entry.LacksPortraits) = (0, false, false);
        PaintTime += Stopwatch.GetElapsedTime(start);
        entry.ShowNext();
    }

    private void Draw(CanvasBuffer buffer, Matrix4x4 toScreen)
    {
        if (buffer.Runs.Count == 0) return;
        Rlgl.DrawRenderBatchActive();
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.SetBlendMode(Raylib_cs.BlendMode.AlphaPremultiply);
        buffer.Begin();
        Rlgl.ActiveTextureSlot(1);
        Rlgl.EnableTexture(atlas.Texture);
        Rlgl.ActiveTextureSlot(0);
        foreach (var run in buffer.Runs)
        {
            var texture = atlas.Texture;
            if (run.Texture is not null)
            {
                if (textures.Find(run.Texture) is not { } own) continue;
                texture = own.Texture;
            }
            // Most materials change nothing and only name the shader.
            var coloured = run.Material is { Matrices.Count: > 0 } or { Values.Count: > 0 };
            var gradients = run.Material?.Texture("_GradientTex") is { } colours ? textures.Find(colours) : null;
            var shader = Shader((run.Texture is not (null or PictureTarget), run.IsMasked, coloured, gradients is null ? 0 : Channels(run.Material!)));
            shader.Begin(toScreen);
            if (gradients is not null) shader.SetGradients(gradients.Texture, run.Material!.Float("_GradientIdx"), run.Material.Float("_GradientsCount"));
            // On the atlas a blur would mix neighbours, so only pictures of their own are blurred.
            var reach = !coloured || run.Texture is null
                ? Vector2.Zero
                : new Vector2(run.Material!.Float("_BlurSize")) / new Vector2(run.Texture.Width, run.Texture.Height);
            if (coloured) shader.SetLook(run.Material!.Matrix("_ColorSpaceMtx"), run.Material.Vector("_TintAdditiveColor"), reach);
            Rlgl.EnableTexture(texture);
            Rlgl.DrawVertexArray(run.Start, run.Count);
            Calls++;
            Triangles += run.Count / 3;
        }
        Rlgl.ActiveTextureSlot(1);
        Rlgl.DisableTexture();
        Rlgl.ActiveTextureSlot(0);
        Rlgl.DisableTexture();
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.SetBlendMode(Raylib_cs.BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
    }

    private UiShader Shader((bool PlainAlpha, bool Masked, bool Matrix, int Gradients) form)
    {
        if (!shaders.TryGetValue(form, out var shader))
            shaders[form] = shader = new UiShader(program, form.PlainAlpha, form.Masked, form.Matrix, form.Gradients);
        return shader;
    }

    /// <summary>How many parts of a picture have gradients of their own.</summary>
    private static int Channels(SurfaceMaterial material)
    {
        for (var count = 4; count > 0; count--)
            if (material.IsKeywordOn(FormattableString.Invariant($"GRADIENTS_{count}"))) return count;
        return 0;
    }
}
