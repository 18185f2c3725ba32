using System.Numerics;
using Raylib_cs;
using Stonewake.Engine.Assets;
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
    /// <summary>So many pictures are busy enough with the shaders of models: nothing is measured in them.</summary>
    private const int FirstFrames = 8;

    /// <summary>In seconds. Slow things need no more pictures than this leaves time for.</summary>
    private const double Leisure = 0.025;

    private readonly World world;
    private readonly TextureStore textures;
    private readonly UiPass ui;
    private readonly QuadBuffer quads = new();
    private readonly ProgramStore programs;
    private readonly MeshStore meshes = new();
    private readonly PictureTools tools;
    private readonly SurfaceDrawing surfaces;
    private readonly SpriteDrawing sprites;
    private readonly PicturePasses passes;
    private readonly PlaceLights lights;
    private readonly PlaceLight plainLight;
    private readonly ScreenPicture screen;
    private readonly KeptScenery scenery;
    private readonly HiddenScene hidden = new();
    private readonly RestingThings resting = new();
    private readonly BoneReach reach = new();
    private readonly List<SurfaceView> seen = [];
    private bool drawsInSteps, isWhole, hasMemory, isCalm;
    private double drawnAt;

    public WorldPass(World world, TextureStore textures, UiPass ui)
    {
        (this.world, this.textures, this.ui) = (world, textures, ui);
        programs = new ProgramStore(world.Assets);
        tools = new PictureTools(programs, quads);
        PictureTools.PrepareMipmaps();
        surfaces = new SurfaceDrawing(programs, meshes, textures, tools);
        sprites = new SpriteDrawing(programs, textures, quads);
        passes = new PicturePasses(world, textures, programs, surfaces, tools);
        plainLight = new PlaceLight(null, textures, tools, coarseness: 8);
        lights = new PlaceLights(textures, tools);
        screen = new ScreenPicture(textures, programs, tools);
        scenery = new KeptScenery(textures, programs, tools);
        world.Service<GraphicsDevice>().Backend = this;
        world.Assets.Loaded += asset =>
        {
            if (asset is ObjectTemplate template) surfaces.Prepare(template.Root, Quality);
            else if (asset is Place { Parts: { } parts }) surfaces.Prepare(parts, Quality);
        };
    }

    /// <summary>Draw calls of the last frame.</summary>
    public int DrawCalls { get; private set; }
    public bool RunsEffects => true;
    public double ProbeTime => passes.ProbeTime;
    public bool IsSceneReady => hidden.IsReady;

    private SceneViews Views => world.Service<SceneViews>();
    private RenderQuality Quality => world.Service<RenderQuality>();
    private float Time => (float)(world.Clock.GameTime % 1000);

    public void Draw()
    {
        Rlgl.DrawRenderBatchActive();
        surfaces.DrawCalls = sprites.DrawCalls = 0;
        surfaces.BeginFrame();
        reach.BeginFrame();
        var rests = isCalm && !ui.HidesScene && world.Clock.RealTime - drawnAt < Leisure && screen.Fits(world.Window.Size, Quality);
        if (!rests)
        {
            screen.Begin(world.Window.Size, Quality);
            (isCalm, drawnAt) = (Quality.IsLeisurely && !ui.HidesScene, world.Clock.RealTime);
        }
        if (!hasMemory && !Quality.FineSurfaces && ui.HidesScene)
        {
            DrawingMemory.Keep();
            hasMemory = true;
        }
        if (world.Clock.Frame > FirstFrames) passes.Probe();
        if (ui.HidesScene) hidden.Begin();
        else hidden.Reveal();
        foreach (var camera in Views.Cameras.OrderBy(camera => camera.Depth).ToArray())
            if (!rests || camera.Target.Exists()) Draw(camera);
        screen.IsUsed |= ui.HidesScene && hidden.Finishes();
        // The interface may show what cameras have just drawn.
        ui.Keep();
        if (screen.IsUsed) screen.Finish(world.Window.Size, Quality.Bloom ? LightOf(out _).Air.Bloom : 0, Quality.SmoothEdges, ui);
        else if (!ui.HidesScene) Raylib.ClearBackground(Color.Black);
        DrawCalls = surfaces.DrawCalls + sprites.DrawCalls;
        meshes.Sweep();
        lights.Sweep(Views.Places);
        Restore();
    }

    /// <summary>Draws a camera's picture outside the frame's own drawing.</summary>
    bool IRenderBackend.Draw(ViewCamera camera, bool inSteps)
    {
        if (!camera.Target.Exists()) return true;
        surfaces.BeginFrame();
        (drawsInSteps, isWhole) = (inSteps, true);
        Draw(camera);
        drawsInSteps = false;
        Restore();
        return isWhole;
    }

    public void Prepare(ShaderProgram shader, IReadOnlyCollection<string> keywords) => programs.Prepare(shader, keywords, !Quality.FineSurfaces);

    public void Pass(Texture source, PictureTarget? target, SurfaceMaterial? material)
    {
        if (!target.Exists()) ui.Window.Forget();
        passes.Pass(source, target, material);
    }

    public bool CanDraw(PictureTarget target) => textures.Find(target) is { } found && Rlgl.FramebufferComplete(found.Framebuffer);

    public Picture? Read(PictureTarget? target)
    {
        // A frame that waits for its pictures has drawn nothing.
        if (!target.Exists() && ui.IsHeld)
        {
            Draw();
            ui.Draw();
        }
        return passes.Read(target);
    }

    private void Draw(ViewCamera camera)
    {
        var intoWindow = !camera.Target.Exists();
        var target = intoWindow ? screen.Target : camera.Target!;
        // Some cameras only lend their place in the order to an effect.
        if (camera.LayerMask != 0)
        {
            Draw(camera, target, intoWindow);
            if (camera.Clear == ClearMode.Sky) passes.Scene = (camera, target);
        }
        if (intoWindow && ui.HidesScene) return;
        screen.IsUsed |= intoWindow;
        var device = world.Service<GraphicsDevice>();
        foreach (var component in camera.Owner.Components)
        {
            if (component is not CameraEffect { IsRunning: true, IsNeeded: true } effect) continue;
            if (intoWindow) MarkAll();
            var source = device.TakeTarget(target.Width, target.Height);
            Pass(target, source, null);
            effect.OnPicture(device, source, target);
            device.GiveBack(source);
        }
    }

    public void Dispose()
    {
        lights.Dispose();
        plainLight.Dispose();
        screen.Dispose();
        scenery.Dispose();
        tools.Dispose();
        quads.Dispose();
        meshes.Dispose();
        programs.Dispose();
    }

    /// <param name="inSteps">It may be unready for some frames.</param>
    private PlaceLight LightOf(out Matrix4x4 placeToWorld, bool inSteps = false)
    {
        placeToWorld = Matrix4x4.Identity;
        if (Views.Places.Count == 0) return Prepared(plainLight, inSteps);
        var view = Views.Places[^1];
        placeToWorld = view.Node.ToWorld;
        return Prepared(lights.Of(view.Place, coarseness: Quality.FineSurfaces ? 1 : 2), inSteps);
    }

    private static PlaceLight Prepared(PlaceLight light, bool inSteps)
    {
        for (var once = true; !light.IsReady && (once || !inSteps); once = false) light.Prepare();
        return light;
    }

    private void Draw(ViewCamera camera, PictureTarget target, bool intoWindow)
    {
        var framebuffer = textures.Find(target)!.Framebuffer;
        var picture = new Vector2(target.Width, target.Height);
        // Pictures for the interface have a light of their own, wherever the battle is.
        var placeToWorld = Matrix4x4.Identity;
        var isHidden = intoWindow && ui.HidesScene;
        if (isHidden && ui.IsLate)
        {
            hidden.Wait();
            return;
        }
        var light = !intoWindow && !camera.IsMirrored && camera.Clear != ClearMode.Sky ? Prepared(plainLight, inSteps: false) : LightOf(out placeToWorld, inSteps: isHidden);
        var lens = Lens.Of(camera, placeToWorld, picture, !intoWindow ? Vector2.Zero : ViewShake.Offset(Views, camera, world.Clock.GameTime));
        var ray = world.Service<ShaderGlobals>().Float("_RayLightValue");
        Collect(camera, lens, all: isHidden);
        if (isHidden)
        {
            if (!light.IsReady)
            {
                hidden.Wait();
                return;
            }
            if (ui.TakesPortraits) hidden.Wait();
            else hidden.Choose(seen, HasNewShader);
            if (ui.TakesPortraits || seen.Count == 0) return;
        }
        if (drawsInSteps)
        {
            var first = seen.Find(HasNewShader);
            isWhole = seen.RemoveAll(view => view != first && HasNewShader(view)) == 0;
        }
        if (camera.Replacement is { Shader: { } shader } only)
        {
            if (intoWindow) MarkAll();
            Open(camera, framebuffer, picture);
            Clear(camera);
            if (shader.Blend == Graphics.BlendMode.Added) Rlgl.SetBlendMode(Raylib_cs.BlendMode.Additive);
            surfaces.Begin(lens, light, Views, Time, ray, Quality);
            foreach (var view in seen)
                if (view is SkinnedMeshView == shader.HasBones) surfaces.Draw(view, only);
            Rlgl.DisableFramebuffer();
            return;
        }
        // A camera that only sees the interface leaves the shadows to the others.
        if (!Quality.Shadows || ReferenceEquals(light, plainLight)) light.ForgetMovingShadows();
        else if (seen.Count > 0) CastShadows(lens, light);

        var keeps = intoWindow && !isHidden && Quality is { KeepsScenery: true, SceneryRests: true } && camera.Clear == ClearMode.Sky && camera.Area == new Rect(0, 0, 1, 1);
        if (keeps) resting.Watch(seen.Where(MayRest));
        var isKept = keeps && scenery.CopyTo(target, lens, light, resting.Version, aside => DrawScenery(camera, aside, light, ray), full =>
        {
            Open(camera, textures.Find(full)!.Framebuffer, picture);
            surfaces.Begin(lens, light, Views, Time, ray, Quality);
            foreach (var view in seen)
                if (resting.Contains(view)) surfaces.Draw(view);
        });
        // What is not in the kept picture.
        var moving = isKept ? seen.FindAll(view => !IsScenery(view) && !resting.Contains(view)) : seen;
        if (!isKept)
        {
            Open(camera, framebuffer, picture);
            DrawScenery(camera, lens, light, ray);
        }
        Open(camera, framebuffer, picture);
        surfaces.Begin(lens, light, Views, Time, ray, Quality);
        DrawModels(moving, picture);
        var isFirst = isKept && !screen.IsUsed;
        var place = camera.Clear == ClearMode.Sky && Views.Places.Count > 0 ? Views.Places[^1] : null;
        sprites.Draw(camera, lens, moving, place, Time, isFirst ? screen.Marks : null);
        Rlgl.DisableDepthTest();
        var hasCanvases = ui.DrawInScene(camera, lens.ToPlace * lens.ToPicture);
        // Some cameras see nothing most of the time.
        var isEmpty = seen.Count == 0 && !hasCanvases && camera.Clear is ClearMode.DepthOnly or ClearMode.Nothing;
        if (intoWindow && !isEmpty) Mark(isFirst && !hasCanvases, moving, lens.ToPlace * lens.ToPicture);
        Rlgl.DisableFramebuffer();
    }

    /// <summary>Tells where the window's scene looks different from the frame before; soft shapes have left their own marks.</summary>
    /// <param name="isKept">What doesn't move there comes from the kept scenery.</param>
    private void Mark(bool isKept, List<SurfaceView> moving, Matrix4x4 toPicture)
    {
        if (!isKept)
        {
            MarkAll();
            return;
        }
        var always = (ulong)world.Clock.Frame;
        screen.Marks.AddEverywhere(scenery.Version);
        foreach (var view in moving)
        {
            if (view is MeshView still) resting.Mark(still, screen.Marks, toPicture, always);
            else if (view is not SkinnedMeshView skinned) continue;
            else
            {
                isCalm = false;
                if (reach.Around(skinned) is { } box) screen.Marks.Add(box, 0, toPicture, always);
                else screen.Marks.AddEverywhere(always);
            }
        }
    }

    /// <summary>The whole picture is another one than in the frame before.</summary>
    private void MarkAll()
    {
        isCalm = false;
        screen.Marks.AddEverywhere((ulong)world.Clock.Frame);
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
        // While a place still loads, the dark beneath it is kinder than a bright day.
        if (camera.Clear == ClearMode.Sky && Views.Places.Count > 0) sprites.DrawSky(lens, light, ray);
        surfaces.Begin(lens, light, Views, Time, ray, Quality);
        foreach (var view in seen)
        {
            if (!IsScenery(view)) continue;
            surfaces.Draw(view);
            if (!Quality.FineSurfaces) DrawingCalls.Begin();
        }
    }

    private bool HasNewShader(SurfaceView view) => view.SharedMaterial is { } material && !programs.Knows(material, plain: !Quality.FineSurfaces);

    private void Collect(ViewCamera camera, Lens lens, bool all)
    {
        seen.Clear();
        foreach (var view in Views.Surfaces)
            if (view.IsShown && camera.Sees(view.Owner) && (all || view is not (MeshView or SkinnedMeshView) || lens.Sees(view.WorldBounds))) seen.Add(view);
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

    private void DrawModels(List<SurfaceView> views, Vector2 picture)
    {
        foreach (var view in views)
            if (IsSolid(view) && !IsScenery(view)) surfaces.Draw(view);
        if (Quality.Outlines)
            foreach (var view in views)
                if (view is SkinnedMeshView skinned && IsSolid(view)) surfaces.DrawOutline(skinned, OutlineWidth(picture));
        foreach (var view in views)
            if (!IsSolid(view) && !IsScenery(view)) surfaces.Draw(view);
    }

    /// <summary>Houses and what stands before them; never what is seen through, since that is drawn last.</summary>
    private bool MayRest(SurfaceView view) => view is MeshView && !IsScenery(view) && IsSolid(view) && view.SharedMaterial?.Shader?.Name == "Stonewake/Scenes/Scenes";

    private static float OutlineWidth(Vector2 picture) => Math.Clamp(picture.Y / 480, 0.8f, 2.4f);

    private static bool IsSolid(SurfaceView view) =>
        view.SharedMaterial is { } material && !material.IsKeywordOn("EYES") && material.Shader is { Blend: Graphics.BlendMode.Solid } && material.Vector("_Color").W >= 0.999f;

    /// <summary>Leaves the library as others expect it.</summary>
    private void Restore()
    {
        Rlgl.DisableShader();
        Rlgl.DisableVertexArray();
        Rlgl.DisableDepthTest();
        Rlgl.SetBlendMode(Raylib_cs.BlendMode.Alpha);
        for (var slot = 12; slot >= 0; slot--)
        {
            Rlgl.ActiveTextureSlot(slot);
            Rlgl.DisableTexture();
        }
        Rlgl.Viewport(0, 0, Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
    }
}
