/*
 * Each frame, Draw() goes through the cameras by depth: those with a target draw into it, the
 * others share the picture held by ScreenPicture, which goes into the window at the end. The
 * private Draw handles one camera, first what it sees and then its effects. Through
 * IRenderBackend, which the constructor hands to the GraphicsDevice, a camera can also be drawn
 * outside the frame, and pictures copied or read. Both ways of drawing cameras end in Restore,
 * because the GL state is shared with raylib's own drawing.
 */
using Raylib_cs;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Desktop.Ui;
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
    private readonly ScreenPicture screen;
    private readonly SceneDrawing scene;
    private bool hasMemory;
    /// <summary>
    /// Real time, in seconds, at which the window's scene was last drawn anew instead of resting.
    /// </summary>
    private double drawnAt;

    /// <summary>
    /// Helpers take those made before them, so the order matters. The device learns of this backend
    /// only when all of them exist.
    /// </summary>
    public WorldPass(World world, TextureStore textures, UiPass ui)
    {
        (this.world, this.textures, this.ui) = (world, textures, ui);
        programs = new ProgramStore(world.Assets);
        tools = new PictureTools(programs, quads);
        PictureTools.PrepareMipmaps();
        surfaces = new SurfaceDrawing(programs, meshes, textures, tools);
        sprites = new SpriteDrawing(programs, textures, quads);
        passes = new PicturePasses(world, textures, programs, surfaces, tools);
        screen = new ScreenPicture(textures, programs, tools);
        scene = new SceneDrawing(world, textures, programs, tools, surfaces, sprites, screen, ui);
        world.Service<GraphicsDevice>().Backend = this;
        // Surfaces are prepared as soon as a template or a place has loaded, with the quality of
        // that moment. Places without parts are passed over.
        world.Assets.Loaded += asset =>
        {
            if (asset is ObjectTemplate template) surfaces.Prepare(template.Root, Quality);
            else if (asset is Place { Parts: { } parts }) surfaces.Prepare(parts, Quality);
        };
    }

    public bool RunsEffects => true;
    public double ProbeTime => passes.ProbeTime;
    public bool IsSceneReady => scene.IsSceneReady;

    private SceneViews Views => world.Service<SceneViews>();
    private RenderQuality Quality => world.Service<RenderQuality>();

    public void Draw()
    {
        // What raylib has gathered so far goes out first, before the GL state changes beneath it.
        Rlgl.DrawRenderBatchActive();
        // A calm scene drawn 0.010 s ago keeps its picture, one drawn 0.030 s ago gets a new one.
        // A screen picture that no longer fits ends the rest at once. Cameras with a target are
        // drawn even while the window's scene rests.
        var rests = scene.IsCalm && !ui.HidesScene && world.Clock.RealTime - drawnAt < Leisure && screen.Fits(world.Window.Size, Quality);
        if (!rests)
        {
            screen.Begin(world.Window.Size, Quality);
            (scene.IsCalm, drawnAt) = (Quality.IsLeisurely && !ui.HidesScene, world.Clock.RealTime);
        }
        if (!hasMemory && !Quality.FineSurfaces && ui.HidesScene)
        {
            DrawingMemory.Keep();
            hasMemory = true;
        }
        if (world.Clock.Frame > FirstFrames) passes.Probe();
        scene.BeginFrame();
        // The order is settled before the first camera draws, and cameras of equal depth keep the
        // order they have in the list.
        foreach (var camera in Views.Cameras.OrderBy(camera => camera.Depth).ToArray())
            if (!rests || camera.Target.Exists()) Draw(camera, inSteps: false);
        // This operator doesn't short-circuit, so FinishesHidden is called in each frame, even if
        // the screen is in use already.
        screen.IsUsed |= scene.FinishesHidden();
        // The interface may show what cameras have just drawn.
        ui.Keep();
        if (screen.IsUsed) screen.Finish(world.Window.Size, Quality.Bloom ? scene.Bloom : 0, Quality.SmoothEdges, ui);
        else if (!ui.HidesScene) Raylib.ClearBackground(Color.Black);
        meshes.Sweep();
        scene.EndFrame();
        Restore();
    }

    /// <summary>Draws a camera's picture outside the frame's own drawing.</summary>
    bool IRenderBackend.Draw(ViewCamera camera, bool inSteps)
    {
        // Cameras without a target are left to the frame's own drawing. True tells the caller that
        // nothing remains to be done.
        if (!camera.Target.Exists()) return true;
        surfaces.BeginFrame();
        var isWhole = Draw(camera, inSteps);
        Restore();
        return isWhole;
    }

    public void Prepare(ShaderProgram shader, IReadOnlyCollection<string> keywords) => programs.Prepare(shader, keywords, !Quality.FineSurfaces);

    public void Pass(Texture source, PictureTarget? target, SurfaceMaterial? material)
    {
        // Without a target the picture goes into the window, so what the window is remembered to
        // show no longer holds.
        if (!target.Exists()) ui.Window.Forget();
        passes.Pass(source, target, material);
    }

    public bool CanDraw(PictureTarget target) => textures.Find(target) is { } found && Rlgl.FramebufferComplete(found.Framebuffer);

    public Picture? Read(PictureTarget? target)
    {
        // A frame that waits for its pictures has drawn nothing.
        if (!target.Exists() && ui.IsHeld)
        {
            // The scene comes before the interface, as in a usual frame, so that there is
            // something to read.
            Draw();
            ui.Draw();
        }
        return passes.Read(target);
    }

    /// <summary>What the camera sees, and then what its effects make of it.</summary>
    private bool Draw(ViewCamera camera, bool inSteps)
    {
        var isWindow = !camera.Target.Exists();
        var target = isWindow ? screen.Target : camera.Target!;
        var isWhole = true;
        // Some cameras only lend their place in the order to an effect.
        if (camera.LayerMask != 0)
        {
            isWhole = scene.Draw(camera, target, isWindow, inSteps);
            // With several such cameras, the one drawn last is kept.
            if (camera.Clear == ClearMode.Sky) passes.Scene = (camera, target);
        }
        // While the interface hides the scene, a window camera's effects are skipped, and it
        // doesn't mark the screen as used.
        if (isWindow && ui.HidesScene) return isWhole;
        screen.IsUsed |= isWindow;
        var device = world.Service<GraphicsDevice>();
        foreach (var component in camera.Owner.Components)
        {
            if (component is not CameraEffect { IsRunning: true, IsNeeded: true } effect) continue;
            if (isWindow) scene.MarkAll();
            // An effect would otherwise read the picture it is writing, so it gets a copy of the
            // same size. The next effect copies what this one has made, so the order of the
            // components counts.
            var source = device.TakeTarget(target.Width, target.Height);
            Pass(target, source, null);
            effect.OnPicture(device, source, target);
            device.GiveBack(source);
        }
        return isWhole;
    }

    public void Dispose()
    {
        // Those that draw go before the buffers, meshes and programs they were given. The textures
        // and the interface came from outside and are not disposed here.
        scene.Dispose();
        screen.Dispose();
        tools.Dispose();
        quads.Dispose();
        meshes.Dispose();
        programs.Dispose();
    }

    /// <summary>Leaves the library as others expect it.</summary>
    private void Restore()
    {
        Rlgl.DisableShader();
        Rlgl.DisableVertexArray();
        Rlgl.DisableDepthTest();
        Rlgl.SetBlendMode(Raylib_cs.BlendMode.Alpha);
        // Counts down so that slot 0 is the active one at the end.
        for (var slot = 12; slot >= 0; slot--)
        {
            Rlgl.ActiveTextureSlot(slot);
            Rlgl.DisableTexture();
        }
        Rlgl.Viewport(0, 0, Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
    }
}
