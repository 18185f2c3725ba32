using System.Diagnostics;
using System.Numerics;
using Raylib_cs;
using Stonewake.Engine.Desktop.Ui;
using Stonewake.Engine.Effects;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Places;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>Draws what the cameras see: those with a target into their pictures, the others one over the other into the window.</summary>
public sealed class WorldPass : IDrawPass, IRenderBackend
{
    private const int DepthSlot = 9;
    private const double LongestForCard = 40;

    private readonly World world;
    private readonly TextureStore textures;
    private readonly UiPass ui;
    private readonly QuadBuffer quads = new();
    private readonly ProgramStore programs;
    private readonly MeshStore meshes = new();
    private readonly PictureTools tools;
    private readonly SurfaceDrawing surfaces;
    private readonly SpriteQuads sprites = new();
    private readonly EffectPainter effects;
    private readonly Dictionary<Place, PlaceLight> lights = [];
    private readonly PlaceLight plainLight;
    private readonly ScreenPicture screen;
    private readonly KeptScenery scenery;
    private readonly List<SurfaceView> seen = [];
    private (ViewCamera Camera, PictureTarget Target)? last;
    private bool? isSlow;

    public WorldPass(World world, TextureStore textures, UiPass ui)
    {
        (this.world, this.textures, this.ui) = (world, textures, ui);
        programs = new ProgramStore(world.Assets);
        tools = new PictureTools(programs, quads);
        surfaces = new SurfaceDrawing(programs, meshes, textures, tools);
        effects = new EffectPainter(sprites);
        plainLight = new PlaceLight(null, tools);
        screen = new ScreenPicture(textures, programs, tools);
        scenery = new KeptScenery(textures);
        world.Service<GraphicsDevice>().Backend = this;
    }

    /// <summary>Draw calls of the last frame.</summary>
    public int DrawCalls { get; private set; }
    public bool RunsEffects => true;
    public bool IsSlow => isSlow ??= MeasureIsSlow();

    private SceneViews Views => world.Service<SceneViews>();
    private RenderQuality Quality => world.Service<RenderQuality>();
    private float Time => (float)(world.Clock.GameTime % 1000);

    public void Draw()
    {
        Rlgl.DrawRenderBatchActive();
        surfaces.DrawCalls = 0;
        surfaces.BeginFrame();
        screen.Begin(world.Window.Size, Quality.MostPixels);
        foreach (var camera in Views.Cameras.OrderBy(camera => camera.Depth).ToArray()) Draw(camera);
        screen.Finish(world.Window.Size, Quality.Bloom ? LightOf(out _).Air.Bloom : 0, Quality.SmoothEdges);
        DrawCalls = surfaces.DrawCalls;
        meshes.Sweep();
        Forget();
        Restore();
    }

    /// <summary>Draws a camera's picture outside the frame's own drawing.</summary>
    void IRenderBackend.Draw(ViewCamera camera)
    {
        if (!camera.Target.Exists()) return;
        surfaces.BeginFrame();
        Draw(camera);
        Restore();
    }

    private void Draw(ViewCamera camera)
    {
        var intoWindow = !camera.Target.Exists();
        var target = intoWindow ? screen.Target : camera.Target!;
        // Some cameras only lend their place in the order to an effect.
        if (camera.LayerMask != 0)
        {
            Draw(camera, target, intoWindow);
            if (camera.Clear == ClearMode.Sky) last = (camera, target);
        }
        var device = world.Service<GraphicsDevice>();
        foreach (var component in camera.Owner.Components)
        {
            if (component is not CameraEffect { IsRunning: true, IsNeeded: true } effect) continue;
            var source = device.TakeTarget(target.Width, target.Height);
            Pass(target, source, null);
            effect.OnPicture(device, source, target);
            device.GiveBack(source);
        }
    }

    public void Pass(Texture source, PictureTarget? target, SurfaceMaterial? material)
    {
        if (textures.Find(source) is not { } from) return;
        var size = target.Exists() ? new Vector2(target.Width, target.Height) : world.Window.Size;
        var program = (material is null ? null : programs.Find(material, false)) ?? programs.Find("Shaders/Picture/Copy");
        if (program is null) return;
        Rlgl.EnableFramebuffer(target.Exists() ? textures.Find(target)!.Framebuffer : 0);
        Rlgl.Viewport(0, 0, (int)size.X, (int)size.Y);
        Rlgl.DisableColorBlend();
        program.Use();
        if (material is { Shader: not null }) surfaces.Send(program, material, firstSlot: 1);
        program.Set("time", Time);
        program.Set("texel", new Vector2(1 / size.X, 1 / size.Y));
        if (last is { } seen && material.Exists(out var own) && own.Shader!.Defines.Contains("DEPTH"))
        {
            program.Bind("depths", textures.Find(seen.Target)!.Depth, DepthSlot);
            program.Set("range", new Vector2(seen.Camera.Near, seen.Camera.Far));
        }
        tools.Fill(program, from.Texture);
        Rlgl.EnableColorBlend();
        Rlgl.DisableFramebuffer();
    }

    public unsafe Picture? Read(PictureTarget? target)
    {
        if (target.Exists() && textures.Find(target) is not { } found) return null;
        var (width, height) = target.Exists() ? (target.Width, target.Height) : ((int)world.Window.Size.X, (int)world.Window.Size.Y);
        var pixels = new byte[width * height * 4];
        byte* read;
        if (target.Exists()) read = (byte*)Rlgl.ReadTexturePixels(textures.Find(target)!.Texture, width, height, PixelFormat.UncompressedR8G8B8A8);
        else read = Rlgl.ReadScreenPixels(width, height);
        // What cameras draw has its first row at the bottom; the window is turned round by the library.
        for (var row = 0; row < height; row++)
            new ReadOnlySpan<byte>(read + (target.Exists() ? height - 1 - row : row) * width * 4, width * 4).CopyTo(pixels.AsSpan(row * width * 4));
        Raylib.MemFree(read);
        return new Picture(width, height, pixels);
    }

    public void Dispose()
    {
        foreach (var light in lights.Values) light.Dispose();
        plainLight.Dispose();
        screen.Dispose();
        scenery.Dispose();
        tools.Dispose();
        quads.Dispose();
        meshes.Dispose();
        programs.Dispose();
    }

    /// <summary>A few passes over a picture take a graphics card no time.</summary>
    private bool MeasureIsSlow()
    {
        const int passes = 8;
        var pictures = (From: new PictureTarget(1280, 720), To: new PictureTarget(1280, 720));
        var blur = new SurfaceMaterial(ShaderProgram.Find("Shaders/Picture/Blur"));
        Pass(pictures.From, pictures.To, blur);
        Read(pictures.To);
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < passes; i++) Pass(pictures.From, pictures.To, blur);
        Read(pictures.To);
        var time = Stopwatch.GetElapsedTime(start);
        pictures.From.Release();
        pictures.To.Release();
        return time.TotalMilliseconds > LongestForCard;
    }

    private PlaceLight LightOf(out Matrix4x4 placeToWorld)
    {
        placeToWorld = Matrix4x4.Identity;
        if (Views.Places.Count == 0) return plainLight;
        var view = Views.Places[^1];
        placeToWorld = view.Node.ToWorld;
        if (!lights.TryGetValue(view.Place, out var light)) lights[view.Place] = light = new PlaceLight(view.Place, tools);
        return light;
    }

    private void Draw(ViewCamera camera, PictureTarget target, bool intoWindow)
    {
        var framebuffer = textures.Find(target)!.Framebuffer;
        var picture = new Vector2(target.Width, target.Height);
        // Pictures for the interface have a light of their own, wherever the battle is.
        var placeToWorld = Matrix4x4.Identity;
        var light = !intoWindow && !camera.IsMirrored && camera.Clear != ClearMode.Sky ? plainLight : LightOf(out placeToWorld);
        var lens = Lens.Of(camera, placeToWorld, picture, !intoWindow ? Vector2.Zero : ViewShake.Offset(Views, camera, world.Clock.GameTime));
        var ray = world.Service<ShaderGlobals>().Float("_RayLightValue");
        Collect(camera, lens);
        if (Quality.Shadows && !ReferenceEquals(light, plainLight)) CastShadows(lens, light);
        else light.ForgetMovingShadows();

        var keeps = intoWindow && Quality is { KeepsScenery: true, SceneryRests: true } && camera.Clear == ClearMode.Sky && camera.Area == new Rect(0, 0, 1, 1);
        if (!keeps || !scenery.CopyTo(target, lens, light, () => DrawScenery(camera, lens, light, ray)))
        {
            Open(camera, framebuffer, picture);
            DrawScenery(camera, lens, light, ray);
        }
        Open(camera, framebuffer, picture);
        surfaces.Begin(lens, light, Views, Time, ray, Quality);
        DrawModels(picture);
        DrawSprites(camera, lens, light);
        Rlgl.DisableDepthTest();
        ui.DrawInScene(camera, lens.ToPlace * lens.ToPicture);
        Rlgl.DisableFramebuffer();
    }

    private static void Open(ViewCamera camera, uint framebuffer, Vector2 picture)
    {
        Rlgl.EnableFramebuffer(framebuffer);
        var area = camera.Area;
        Rlgl.Viewport((int)(area.X * picture.X), (int)(area.Y * picture.Y), (int)(area.Width * picture.X), (int)(area.Height * picture.Y));
        Rlgl.EnableDepthMask();
        Blend();
    }

    /// <summary>Sky, land, plants and buildings.</summary>
    private void DrawScenery(ViewCamera camera, Lens lens, PlaceLight light, float ray)
    {
        Clear(camera);
        Blend();
        if (camera.Clear == ClearMode.Sky) DrawSky(lens, light);
        surfaces.Begin(lens, light, Views, Time, ray, Quality);
        foreach (var view in seen)
            if (IsScenery(view)) surfaces.Draw(view);
    }

    private void Collect(ViewCamera camera, Lens lens)
    {
        seen.Clear();
        foreach (var view in Views.Surfaces)
            if (view.IsShown && camera.Sees(view.Owner) && (view is not (MeshView or SkinnedMeshView) || lens.Sees(view.WorldBounds))) seen.Add(view);
    }

    private static void Clear(ViewCamera camera)
    {
        if (camera.Clear == ClearMode.Nothing) return;
        var colour = camera.Background;
        var keepsColours = camera.Clear == ClearMode.DepthOnly;
        if (keepsColours) Rlgl.ColorMask(false, false, false, false);
        Rlgl.ClearColor((byte)(colour.R * colour.A * 255), (byte)(colour.G * colour.A * 255), (byte)(colour.B * colour.A * 255), (byte)(colour.A * 255));
        // Several cameras may share a picture, each with a part of it.
        var isPart = camera.Area != new Rect(0, 0, 1, 1);
        if (isPart)
        {
            var (area, picture) = (camera.Area, camera.PictureSize);
            Rlgl.EnableScissorTest();
            Rlgl.Scissor((int)(area.X * picture.X), (int)(area.Y * picture.Y), (int)(area.Width * picture.X), (int)(area.Height * picture.Y));
        }
        Rlgl.ClearScreenBuffers();
        if (isPart) Rlgl.DisableScissorTest();
        if (keepsColours) Rlgl.ColorMask(true, true, true, true);
    }

    /// <summary>Colours mix as usual, and pictures with a clear background keep their alpha.</summary>
    private static void Blend()
    {
        const int one = 1, sourceAlpha = 0x0302, restOfAlpha = 0x0303, add = 0x8006;
        Rlgl.SetBlendFactorsSeparate(sourceAlpha, restOfAlpha, one, restOfAlpha, add, add);
        Rlgl.SetBlendMode(Raylib_cs.BlendMode.CustomSeparate);
    }

    private void CastShadows(Lens lens, PlaceLight light)
    {
        if (programs.Find("Shaders/Shadows/Still") is not { } still || programs.Find("Shaders/Shadows/Moved") is not { } moved) return;
        foreach (var program in new[] { still, moved })
        {
            program.Use();
            program.Set("toPicture", light.ToSun);
        }
        surfaces.Begin(lens, light, Views, Time, 0, Quality);
        if (!light.HasStillShadows)
            light.CastShadows(true, () =>
            {
                foreach (var view in Views.Surfaces)
                    if (IsScenery(view)) surfaces.DrawShadow(view, still, moved);
            });
        light.CastShadows(false, () =>
        {
            foreach (var view in seen)
                if (view is SkinnedMeshView { CastsShadows: true } or MeshView { CastsShadows: true } && !IsScenery(view)) surfaces.DrawShadow(view, still, moved);
        });
    }

    /// <summary>Land, plants and buildings of a place never move.</summary>
    private bool IsScenery(SurfaceView view)
    {
        if (view is not MeshView || Views.Places.Count == 0) return false;
        var place = Views.Places[^1].Node;
        return view.Node.Parent is { } parent && parent == place;
    }

    private void DrawSky(Lens lens, PlaceLight light)
    {
        if (programs.Find("Shaders/Picture/Backdrop") is not { } program) return;
        // A wall far behind everything; beyond the painted part its edge colours go on.
        Span<SpriteQuads.Corner> wall = stackalloc SpriteQuads.Corner[4];
        for (var i = 0; i < 4; i++)
        {
            float x = i is 2 or 3 ? 3 : -3, y = i is 0 or 3 ? 3 : -3;
            wall[i] = new SpriteQuads.Corner(lens.Eye + new Vector3(x, y, 1) * 120, new Vector2((x + 0.62f) / 1.24f, (y + 0.05f) / 0.35f), new Colour32(255, 255, 255, 255));
        }
        program.Use();
        program.Set("toPicture", lens.ToPicture);
        program.Bind("picture", light.Sky, 0);
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        surfaces.DrawCalls += quads.Draw(wall);
        Rlgl.EnableBackfaceCulling();
    }

    private void DrawModels(Vector2 picture)
    {
        foreach (var view in seen)
            if (IsSolid(view) && !IsScenery(view)) surfaces.Draw(view);
        if (Quality.Outlines)
            foreach (var view in seen)
                if (view is SkinnedMeshView skinned && IsSolid(view)) surfaces.DrawOutline(skinned, OutlineWidth(picture));
        foreach (var view in seen)
            if (!IsSolid(view) && !IsScenery(view)) surfaces.Draw(view);
    }

    private static float OutlineWidth(Vector2 picture) => Math.Clamp(picture.Y / 480, 0.8f, 2.4f);

    private static bool IsSolid(SurfaceView view) =>
        view.SharedMaterial is { } material && !material.IsKeywordOn("EYES") && material.Shader is { Blend: Graphics.BlendMode.Solid } && material.Vector("_Color").W >= 0.999f;

    private void DrawSprites(ViewCamera camera, Lens lens, PlaceLight light)
    {
        sprites.Clear();
        effects.Face(camera);
        if (camera.Clear == ClearMode.Sky && Views.Places.Count > 0)
        {
            var place = Views.Places[^1];
            foreach (var lamp in place.Place.Lamps)
                effects.PaintHalo(SpriteSheet.Number("glow"), place.Node.ToWorldPoint(lamp.At), lamp.Halo * (1 + 0.05f * MathF.Sin(Time * 3 + lamp.At.X * 5)), lamp.Colour, 0.25f + 0.25f * light.Air.Lamps);
        }
        foreach (var view in seen) effects.Paint(view);
        DrawSprites(lens, SpriteSheet.Picture);
        foreach (var view in seen.OfType<SpriteView>().OrderBy(static view => view.SortingOrder))
        {
            sprites.Clear();
            view.Paint(sprites);
            if (view.Sprite.Exists()) DrawSprites(lens, view.Sprite.Texture);
        }
    }

    private void DrawSprites(Lens lens, Texture picture)
    {
        if (sprites.Corners.IsEmpty || programs.Find("Shaders/Particles/Sprites") is not { } program || textures.Find(picture) is not { } sheet) return;
        // Changing the blend mode lets go of the shader.
        Rlgl.SetBlendMode(Raylib_cs.BlendMode.AlphaPremultiply);
        Rlgl.EnableDepthTest();
        Rlgl.DisableDepthMask();
        Rlgl.DisableBackfaceCulling();
        program.Use();
        program.Set("toPicture", lens.ToPlace * lens.ToPicture);
        program.Bind("picture", sheet.Texture, 0);
        surfaces.DrawCalls += quads.Draw(sprites.Corners);
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();
    }

    /// <summary>Frees the light of places that are gone.</summary>
    private void Forget()
    {
        foreach (var place in lights.Keys.Where(place => Views.Places.All(view => !ReferenceEquals(view.Place, place))).ToArray())
        {
            lights[place].Dispose();
            lights.Remove(place);
        }
    }

    /// <summary>Leaves the library as others expect it.</summary>
    private void Restore()
    {
        Rlgl.DisableShader();
        Rlgl.DisableVertexArray();
        Rlgl.DisableDepthTest();
        Rlgl.SetBlendMode(Raylib_cs.BlendMode.Alpha);
        for (var slot = 11; slot >= 0; slot--)
        {
            Rlgl.ActiveTextureSlot(slot);
            Rlgl.DisableTexture();
        }
        Rlgl.Viewport(0, 0, Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
    }
}
