using System.Numerics;
using Raylib_cs;
using Stonewake.Engine.Desktop.Ui;
using Stonewake.Engine.Effects;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Places;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>Draws what one camera sees of the scene: its shadows, its scenery, and what moves in it.</summary>
internal sealed class SceneDrawing(World world, TextureStore textures, ProgramStore programs, PictureTools tools,
    SurfaceDrawing surfaces, SpriteDrawing sprites, ScreenPicture screen, UiPass ui) : IDisposable
{
    /// <summary>One picture that a camera takes.</summary>
    private readonly record struct Shot(ViewCamera Camera, PictureTarget Target, Lens Lens, PlaceLight Light, bool IsWindow)
    {
        public Vector2 Size => new(Target.Width, Target.Height);
    }

    private readonly PlaceLight plainLight = new(null, textures, tools, coarseness: 8);
    private readonly PlaceLights lights = new(textures, tools);
    private readonly KeptScenery scenery = new(textures, programs, tools);
    private readonly HiddenScene hidden = new();
    private readonly RestingThings resting = new();
    private readonly BoneReach reach = new();
    private readonly List<SurfaceView> seen = [];

    /// <summary>Nothing that hurries has been seen in the window since this was set.</summary>
    public bool IsCalm { get; set; }

    public bool IsSceneReady => hidden.IsReady;

    private SceneViews Views => world.Service<SceneViews>();
    private RenderQuality Quality => world.Service<RenderQuality>();
    private float Time => (float)(world.Clock.GameTime % 1000);
    private float RayLight => world.Service<ShaderGlobals>().Float("_RayLightValue");

    public void BeginFrame()
    {
        surfaces.BeginFrame();
        reach.BeginFrame();
        if (ui.HidesScene) hidden.Begin();
        else hidden.Reveal();
    }

    /// <summary>True once all that lies hidden has been drawn: then the whole picture gets its last touches.</summary>
    public bool FinishesHidden() => ui.HidesScene && hidden.Finishes();

    public void EndFrame() => lights.Sweep(Views.Places);

    public void Dispose()
    {
        lights.Dispose();
        plainLight.Dispose();
        scenery.Dispose();
    }

    /// <param name="inSteps">Of all that has a new shader only the first is drawn.</param>
    /// <returns>False if something was left out for that.</returns>
    public bool Draw(ViewCamera camera, PictureTarget target, bool isWindow, bool inSteps)
    {
        // Making a target unbinds whatever is bound, so it is made first.
        textures.Find(target);
        if (Look(camera, target, isWindow) is not { } shot) return true;
        var isWhole = !inSteps || LeaveNewShaders();
        if (camera.Replacement is { Shader: { } shader } only) DrawAs(shot, only, shader);
        else Draw(shot);
        return isWhole;
    }

    /// <summary>How strongly bright things shine in the place that is seen.</summary>
    public float Bloom => LightOf(out _, inSteps: false).Air.Bloom;

    /// <summary>Finds out what the camera sees, and in which light. Null if it has to wait for another frame.</summary>
    private Shot? Look(ViewCamera camera, PictureTarget target, bool isWindow)
    {
        var isHidden = isWindow && ui.HidesScene;
        if (isHidden && ui.IsLate)
        {
            hidden.Wait();
            return null;
        }
        // Pictures for the interface have a light of their own, wherever the battle is.
        var placeToWorld = Matrix4x4.Identity;
        var light = !isWindow && !camera.IsMirrored && camera.Clear != ClearMode.Sky
            ? Prepared(plainLight, inSteps: false)
            : LightOf(out placeToWorld, inSteps: isHidden);
        var lens = Lens.Of(camera, placeToWorld, new Vector2(target.Width, target.Height),
            isWindow ? ViewShake.Offset(Views, camera, world.Clock.GameTime) : Vector2.Zero);
        Collect(camera, lens, all: isHidden);
        return isHidden && !ChooseHidden(light) ? null : new Shot(camera, target, lens, light, isWindow);
    }

    private void Collect(ViewCamera camera, Lens lens, bool all)
    {
        seen.Clear();
        foreach (var view in Views.Surfaces)
            if (view.IsShown && camera.Sees(view.Owner) && (all || view is not (MeshView or SkinnedMeshView) || lens.Sees(view.WorldBounds))) seen.Add(view);
    }

    /// <summary>What lies behind a screen is only made ready, a little in each frame. False if there is nothing to do in this one.</summary>
    private bool ChooseHidden(PlaceLight light)
    {
        if (!light.IsReady || ui.TakesPortraits)
        {
            hidden.Wait();
            return false;
        }
        hidden.Choose(seen, HasNewShader);
        return seen.Count > 0;
    }

    private bool LeaveNewShaders()
    {
        var first = seen.Find(HasNewShader);
        return seen.RemoveAll(view => view != first && HasNewShader(view)) == 0;
    }

    private bool HasNewShader(SurfaceView view) => view.SharedMaterial is { } material && !programs.Knows(material, plain: !Quality.FineSurfaces);

    /// <summary>Everything wears the same material.</summary>
    private void DrawAs(Shot shot, SurfaceMaterial material, ShaderProgram shader)
    {
        if (shot.IsWindow) MarkAll();
        Open(shot);
        Clear(shot.Camera);
        if (shader.Blend == Graphics.BlendMode.Added) Rlgl.SetBlendMode(Raylib_cs.BlendMode.Additive);
        Begin(shot);
        foreach (var view in seen)
            if (view is SkinnedMeshView == shader.HasBones) surfaces.Draw(view, material);
        Rlgl.DisableFramebuffer();
    }

    private void Draw(Shot shot)
    {
        // A camera that only sees the interface leaves the shadows to the others.
        if (!Quality.Shadows || ReferenceEquals(shot.Light, plainLight)) shot.Light.ForgetMovingShadows();
        else if (seen.Count > 0) CastShadows(shot);

        var isKept = CopyScenery(shot);
        if (!isKept) DrawScenery(shot);
        DrawMoving(shot, isKept ? seen.FindAll(view => !IsScenery(view) && !resting.Contains(view)) : seen, isKept);
        Rlgl.DisableFramebuffer();
    }

    private void CastShadows(Shot shot)
    {
        if (programs.Find("Shaders/Shadows/Still") is not { } still || programs.Find("Shaders/Shadows/Moved") is not { } moved) return;
        foreach (var program in new[] { still, moved })
        {
            program.Use();
            program.Set("toPicture", shot.Light.ToSun);
        }
        Begin(shot);
        if (!shot.Light.HasStillShadows)
            shot.Light.CastShadows(true, () =>
            {
                foreach (var view in Views.Surfaces)
                    if (IsScenery(view)) surfaces.DrawShadow(view, still, moved);
            });
        shot.Light.CastShadows(false, () =>
        {
            foreach (var view in seen)
                if (view is SkinnedMeshView { CastsShadows: true } or MeshView { CastsShadows: true } && !IsScenery(view)) surfaces.DrawShadow(view, still, moved);
        });
    }

    /// <summary>Takes sky, land and all that rests from the picture that was kept of them. False where there is none.</summary>
    private bool CopyScenery(Shot shot)
    {
        var mayKeep = shot.IsWindow && !ui.HidesScene && Quality is { KeepsScenery: true, SceneryRests: true }
            && shot.Camera.Clear == ClearMode.Sky && shot.Camera.Area == new Rect(0, 0, 1, 1);
        if (!mayKeep) return false;
        resting.Watch(seen.Where(MayRest));
        return scenery.CopyTo(shot.Target, shot.Lens, shot.Light, resting.Version, aside => PaintScenery(shot with { Lens = aside }), full =>
        {
            Open(shot with { Target = full });
            Begin(shot);
            foreach (var view in seen)
                if (resting.Contains(view)) surfaces.Draw(view);
        });
    }

    private void DrawScenery(Shot shot)
    {
        Open(shot);
        PaintScenery(shot);
    }

    /// <summary>Sky, land, plants and buildings, into whatever is open.</summary>
    private void PaintScenery(Shot shot)
    {
        Clear(shot.Camera);
        Blend();
        // While a place still loads, the dark beneath it is kinder than a bright day.
        if (shot.Camera.Clear == ClearMode.Sky && Views.Places.Count > 0) sprites.DrawSky(shot.Lens, shot.Light, RayLight);
        Begin(shot);
        foreach (var view in seen)
        {
            if (!IsScenery(view)) continue;
            surfaces.Draw(view);
            if (!Quality.FineSurfaces) DrawingCalls.Begin();
        }
    }

    /// <summary>Models, then soft shapes, then what the interface hangs into the scene.</summary>
    /// <param name="isKept">The rest has come from a picture of the frames before.</param>
    private void DrawMoving(Shot shot, List<SurfaceView> views, bool isKept)
    {
        var (camera, lens) = (shot.Camera, shot.Lens);
        Open(shot);
        Begin(shot);
        DrawModels(views, shot.Size);
        var isFirst = isKept && !screen.IsUsed;
        var place = camera.Clear == ClearMode.Sky && Views.Places.Count > 0 ? Views.Places[^1] : null;
        sprites.Draw(camera, lens, views, place, Time, isFirst ? screen.Marks : null);
        Rlgl.DisableDepthTest();
        var hasCanvases = ui.DrawInScene(camera, lens.ToPlace * lens.ToPicture);
        // Some cameras see nothing most of the time.
        var isEmpty = seen.Count == 0 && !hasCanvases && camera.Clear is ClearMode.DepthOnly or ClearMode.Nothing;
        if (!shot.IsWindow || isEmpty) return;
        if (isFirst && !hasCanvases) Mark(views, lens.ToPlace * lens.ToPicture);
        else MarkAll();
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

    /// <summary>Tells where the window's scene looks different from the frame before; soft shapes have left their own marks.</summary>
    private void Mark(List<SurfaceView> moving, Matrix4x4 toPicture)
    {
        var always = (ulong)world.Clock.Frame;
        screen.Marks.AddEverywhere(scenery.Version);
        foreach (var view in moving)
        {
            if (view is MeshView still) resting.Mark(still, screen.Marks, toPicture, always);
            else if (view is not SkinnedMeshView skinned) continue;
            else
            {
                IsCalm = false;
                if (reach.Around(skinned) is { } box) screen.Marks.Add(box, 0, toPicture, always);
                else screen.Marks.AddEverywhere(always);
            }
        }
    }

    /// <summary>The whole picture is another one than in the frame before.</summary>
    public void MarkAll()
    {
        IsCalm = false;
        screen.Marks.AddEverywhere((ulong)world.Clock.Frame);
    }

    /// <param name="inSteps">It may be unready for some frames.</param>
    private PlaceLight LightOf(out Matrix4x4 placeToWorld, bool inSteps)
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

    private void Begin(Shot shot) => surfaces.Begin(shot.Lens, shot.Light, Views, Time, RayLight, Quality);

    private void Open(Shot shot)
    {
        Rlgl.EnableFramebuffer(textures.Find(shot.Target)!.Framebuffer);
        var (area, size) = (shot.Camera.Area, shot.Size);
        Rlgl.Viewport((int)(area.X * size.X), (int)(area.Y * size.Y), (int)(area.Width * size.X), (int)(area.Height * size.Y));
        Rlgl.EnableDepthMask();
        Blend();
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

    /// <summary>Land, plants and buildings of a place never move.</summary>
    private bool IsScenery(SurfaceView view)
    {
        if (view is not MeshView || Views.Places.Count == 0) return false;
        var place = Views.Places[^1].Node;
        return view.Node.Parent is { } parent && parent == place;
    }

    /// <summary>Houses and what stands before them; never what is seen through, since that is drawn last.</summary>
    private bool MayRest(SurfaceView view) => view is MeshView && !IsScenery(view) && IsSolid(view) && view.SharedMaterial?.Shader?.Name == "Stonewake/Scenes/Scenes";

    private static float OutlineWidth(Vector2 picture) => Math.Clamp(picture.Y / 480, 0.8f, 2.4f);

    private static bool IsSolid(SurfaceView view) =>
        view.SharedMaterial is { } material && !material.IsKeywordOn("EYES") && material.Shader is { Blend: Graphics.BlendMode.Solid } && material.Vector("_Color").W >= 0.999f;
}
