/*
 * Checks drawing by reading pixels back from the graphics backend. One test runs seven checks in
 * turn on a single DesktopHost; each sets up its own objects or materials, draws them either
 * straight through the backend or by whole frames of the loop, and compares colours, mostly at
 * chosen points with the help of Point. The checks share one world and its settings, so what one
 * leaves behind is there for the next: most of them destroy what they made, and the check of kept
 * pictures first switches off the cameras it finds. Problems logged by any of them fail the test
 * at the end.
 */
using Stonewake.Engine.Desktop;
using Stonewake.Engine.Ui;

namespace Stonewake.Play.Tests;

/// <summary>What special materials and cameras draw, point by point.</summary>
public sealed class DrawingTests : IDisposable
{
    private readonly VirtualScreen screen = new();
    private readonly DesktopHost host;
    private readonly List<string> problems = [];

    public DrawingTests()
    {
        var log = ProblemLog.Into(problems);
        host = new DesktopHost("Stonewake", AssetFolder.Find(), new PreferenceStore(null, log), log);
        host.World.Assets.Add(new StrictShaders());
    }

    public void Dispose()
    {
        host.Dispose();
        screen.Dispose();
    }

    [Fact]
    public void Materials_and_cameras_draw_what_they_promise()
    {
        Lamps_light_the_ground_around_them();
        A_trembling_picture_is_whole_at_its_edges();
        A_portrait_far_from_the_middle_of_the_world_is_whole();
        Pictures_take_the_colours_of_their_gradient();
        What_covers_the_scene_leaves_no_gap_when_it_goes();
        What_is_kept_looks_like_what_is_drawn_anew();
        Icons_stay_when_letters_fill_their_texture();
        // Comes before the comparison, so that anything it adds to the log still counts.
        host.ReportRefusals();
        Assert.Equal([], problems);
    }

    private void A_trembling_picture_is_whole_at_its_edges()
    {
        const int size = 256;
        // Noise makes neighbouring points differ nearly everywhere, so a smear stands out. The
        // fixed seed gives the same noise in every run.
        var random = new System.Random(1);
        var pixels = new byte[size * size * 4];
        random.NextBytes(pixels);
        var (source, target) = (new Picture(size, size, pixels), new PictureTarget(size, size));
        var material = new SurfaceMaterial(ShaderProgram.Find("Stonewake/FX/Tremble"));
        var backend = host.World.Service<GraphicsDevice>().Backend!;
        material.Set("_Value2", 0.035f);
        material.Set("_Value3", 0.035f);
        foreach (var time in new[] { 0.031f, 0.093f, 1.07f })
        {
            material.Set("_TimeX", time);
            backend.Pass(source, target, material);
            var seen = backend.Read(target)!;
            // Where an edge is smeared, neighbours are alike.
            foreach (var edge in new[] { 0, size - 3 })
            {
                // Compares points two apart, columns 0 and 2 on the left and 253 and 255 on the
                // right. A smeared edge would make them equal in almost every row; fewer than 64
                // of the 256 may be. The next line does the same for the top and bottom.
                Assert.True(Enumerable.Range(0, size).Count(row => Point(seen, edge, row) == Point(seen, edge + 2, row)) < size / 4);
                Assert.True(Enumerable.Range(0, size).Count(column => Point(seen, column, edge) == Point(seen, column, edge + 2)) < size / 4);
            }
        }
        target.Release();
    }

    private void A_portrait_far_from_the_middle_of_the_world_is_whole()
    {
        var (near, far) = (Portrait(0), Portrait(-1000));
        // Model and camera move down together, so both pictures should agree. Bytes are compared,
        // not points: of the 300 * 300 * 4 = 360000, at most 3600 may differ by more than 40.
        var different = near.Pixels.Zip(far.Pixels, static (a, b) => Math.Abs(a - b)).Count(static difference => difference > 40);
        // Two empty pictures would agree as well; more than 50 different byte values show that
        // something was drawn.
        Assert.True(near.Pixels.Distinct().Count() > 50);
        Assert.InRange(different, 0, near.Pixels.Length / 100);

        Picture Portrait(float height)
        {
            var model = host.World.Assets.Load<ObjectTemplate>("Scene/People/tansy")!.Create();
            var camera = new SceneObject("camera").Add<ViewCamera>();
            (model.Node.Position, camera.Node.Position) = (new Vector3(0, height, 0), new Vector3(0, height + 1, -4));
            model.Node.LocalAngles = new Vector3(0, 180, 0);
            (camera.Clear, camera.Background, camera.FieldOfView, camera.Target) = (ClearMode.Colour, new Colour(0, 0, 0), 40, new PictureTarget(300, 300));
            var backend = host.World.Service<GraphicsDevice>().Backend!;
            backend.Draw(camera);
            var seen = backend.Read(camera.Target)!;
            // Model and camera go as soon as the picture is read, so that the first portrait
            // leaves nothing in the world for the second.
            model.DestroyNow();
            camera.Owner.DestroyNow();
            return seen;
        }
    }

    private void Lamps_light_the_ground_around_them()
    {
        var arena = new SceneObject("Arena");
        arena.Add<StonewakeGITexture>();
        var ground = new SceneObject("ground", arena.Node).Add<MeshView>();
        ground.Mesh = host.World.Assets.Load<Mesh>("Shapes/Ground");
        ground.Node.LocalScale = new Vector3(40, 1, 20);
        foreach (var (x, colour) in new[] { (-12f, new Colour(1, 0, 0)), (12f, new Colour(0, 0, 1)) })
        {
            var lamp = new SceneObject("lamp", arena.Node).Add<LightSource>();
            (lamp.Light, lamp.IsBaked, lamp.Range, lamp.Colour, lamp.Node.Position) = (LightKind.Point, true, 8, colour, new Vector3(x, 3, 4));
        }
        GILightManager.SharedInstance.ProcessSceneGI();
        var seen = host.World.Service<GraphicsDevice>().Backend!.Read(GILightManager.SharedInstance.GetRenderTextureColor())!;
        // The ground is 40 by 20, and the light map has two points for each unit. A lamp at x -12
        // and z 4 therefore lies at column (-12 + 20) * 2 = 16 and row (10 - 4) * 2 = 12, the
        // other one at column 64.
        Assert.Equal((80, 40), (seen.Width, seen.Height));
        // The first row lies farthest along z.
        Assert.True(Point(seen, 16, 12) is { R: > 0.4f, B: 0 } && Point(seen, 64, 12) is { R: 0, B: > 0.4f });
        // The middle of the ground is 13 away from either lamp, counting their height of 3, and so
        // beyond their range of 8. It has to stay exactly without red and blue.
        Assert.Equal((0f, 0f), (Point(seen, 40, 20).R, Point(seen, 40, 20).B));
        arena.DestroyNow();
    }

    private void Pictures_take_the_colours_of_their_gradient()
    {
        var canvas = new SceneObject("canvas", null, rect: true).Add<UiCanvas>();
        var image = new SceneObject("image", canvas.Node, rect: true).Add<TextureView>();
        image.RectNode.SizeDelta = new Vector2(400);
        // Dark on the left, bright on the right; the second of two gradients runs from green to red.
        image.Texture = new Picture(2, 1, [0, 0, 0, 255, 255, 255, 255, 255]);
        image.Material = new SurfaceMaterial(ShaderProgram.Find("Stonewake/UI/Menus/Gradients"));
        // The first row runs from blue to yellow. Were the index of the holder ignored, the dark
        // side would come out blue instead of green.
        image.Material.Set("_GradientTex", new Picture(2, 2, [0, 0, 255, 255, 0, 0, 255, 255, 0, 255, 0, 255, 255, 0, 0, 255]));
        var holder = image.Owner.Add<GradientHolder>();
        holder.SetGradientCount(2);
        holder.SetGradientIdx(1);
        Picture? seen = null;
        for (var frame = 0; frame < 3; frame++)
        {
            // The reading starts only with the third frame and waits for its end, so it finds a
            // finished picture in the window.
            if (frame == 2) holder.Run(Read());
            host.World.Loop.RunFrame();
        }
        // The canvas is 1080 units high on a window of 720 points, so 400 units become about 267
        // points around column 640. Columns 520 and 760 lie just inside the left and right edges.
        Assert.True(Point(seen!, 520, 360) is { R: < 0.1f, G: > 0.9f, B: < 0.1f } && Point(seen!, 760, 360) is { R: > 0.9f, G: < 0.1f, B: < 0.1f });

        IEnumerator<Engine.Time.Wait?> Read()
        {
            yield return Engine.Time.Wait.EndOfFrame;
            seen = host.World.Service<GraphicsDevice>().Backend!.Read(null);
        }
    }

    private void What_covers_the_scene_leaves_no_gap_when_it_goes()
    {
        var camera = new SceneObject("camera").Add<ViewCamera>();
        (camera.Clear, camera.Background) = (ClearMode.Colour, new Colour(1, 0, 0));
        var thing = new SceneObject("thing").Add<MeshView>();
        (thing.Mesh, thing.Node.Position) = (host.World.Assets.Load<Mesh>("Shapes/Ground"), new Vector3(0, -50, 40));
        thing.SharedMaterial = new SurfaceMaterial(ShaderProgram.Find("Stonewake/Scenes/Scenes"));
        var cover = new SceneObject("cover", new SceneObject("canvas", null, rect: true).Add<UiCanvas>().Node, rect: true).Add<TextureView>();
        cover.RectNode.SizeDelta = new Vector2(4000);
        cover.Texture = new Picture(1, 1, [0, 0, 255, 255]) { IsOpaque = true };
        var backend = host.World.Service<GraphicsDevice>().Backend!;

        var seen = Colour.Black;
        // Look reads the window each time the loop shows a frame, so seen holds the colour of the
        // latest one.
        host.World.Loop.Show += Look;
        host.World.Loop.RunFrame();
        // Under an opaque cover the first frame is blue, and the scene is not ready yet. Frames
        // then run until it is, still behind the cover.
        Assert.Equal((new Colour(0, 0, 1), false), (seen, backend.IsSceneReady));
        Assert.True(Patience.Await(() => backend.IsSceneReady, host.World.Loop.RunFrame));
        cover.Colour = new Colour(1, 1, 1, 0.5f);
        host.World.Loop.RunFrame();
        // Half of the red background has to come through in the very first frame after the cover
        // turns translucent.
        Assert.InRange(seen.R, 0.45f, 0.55f);
        cover.Colour = Colour.White;
        host.World.Loop.RunFrame();
        cover.Owner.SetActive(false);
        host.World.Loop.RunFrame();
        // The cover was opaque again for one frame before it went. The scene must be back at once,
        // with no frame of blue or black between.
        Assert.Equal(new Colour(1, 0, 0), seen);
        host.World.Loop.Show -= Look;

        void Look() => seen = Point(backend.Read(null)!, 200, 200);
    }

    private void What_is_kept_looks_like_what_is_drawn_anew()
    {
        var quality = host.World.Service<RenderQuality>();
        (quality.KeepsScenery, quality.IsLeisurely, quality.MostPixels) = (true, true, 640 * 360);
        quality.FineSurfaces = quality.Bloom = quality.SmoothEdges = quality.Shadows = false;
        // Earlier checks may leave cameras behind. The list is copied first, because switching a
        // camera off may change it during the walk.
        foreach (var other in host.World.Service<SceneViews>().Cameras.ToArray()) other.Owner.SetActive(false);
        var camera = new SceneObject("camera").Add<ViewCamera>();
        (camera.Clear, camera.Background) = (ClearMode.Sky, new Colour(0.2f, 0.4f, 0.6f));
        // Seen from both sides.
        var shape = new Mesh
        {
            Positions = [new(-1, 0, 0), new(1, 0, 0), new(0, 2, 0)], Normals = [-Vector3.UnitZ, Vector3.UnitY, Vector3.UnitX], Triangles = [0, 1, 2, 0, 2, 1]
        };
        var things = Enumerable.Range(0, 3).Select(number => Thing(new Vector3(number * 9 - 9, -5, 25))).ToArray();
        // Only its tip is moved by the wind.
        var flag = Thing(new Vector3(0, 3, 25));
        flag.Mesh = new Mesh { Positions = shape.Positions, Normals = shape.Normals, Triangles = shape.Triangles, Places = [default, default, new(0.1f, 0)] };
        var canvas = new SceneObject("canvas", null, rect: true).Add<UiCanvas>();
        var label = new SceneObject("label", canvas.Node, rect: true).Add<TextureView>();
        (label.RectNode.SizeDelta, label.Texture) = (new Vector2(150, 90), new Picture(1, 1, [255, 255, 0, 255]));
        var backend = host.World.Service<GraphicsDevice>().Backend!;
        for (var frame = 0; frame < 120; frame++)
        {
            // One never rests, one stops and goes on, one stands still; the label jumps and fades.
            things[0].Node.LocalScale = new Vector3(3 + frame * 0.02f);
            // The pattern reads as below 30, or above 90 and below 110: the second thing moves in
            // frames 0 to 29 and 91 to 109 and rests in between.
            if (frame is < 30 or > 90 and < 110) things[1].Node.Position += new Vector3(0, 0.1f, 0);
            // Jumps in frames 39, 79 and 119. The places it leaves must not keep its picture.
            if (frame % 40 == 39) label.RectNode.LocalPosition += new Vector3(170, 95, 0);
            if (frame == 100) label.Colour = new Colour(1, 1, 1, 0.5f);
            // What disappears has to leave the kept scenery too; the comparison with a fresh
            // picture below would show it otherwise.
            if (frame == 110) flag.Owner.DestroyNow();
            host.World.Loop.RunFrame();
            // The very first kept picture shows the scene as well.
            if (frame < 8) Assert.True(Point(backend.Read(null)!, 40, 40).B > 0.3f, $"frame {frame} is dark");
        }
        things[0].Node.LocalScale = new Vector3(3);
        var kept = Shot(frames: 3);
        // Nothing has changed in the last of these three frames, so the interface needs no drawing
        // call at all. With keeping switched off, the same picture takes 1 to 10.
        Assert.Equal(0, host.Ui.Calls);
        // What a new camera sees is there from its first frame on.
        var studio = new SceneObject("studio").Add<ViewCamera>();
        (studio.Clear, studio.Background, studio.Target) = (ClearMode.Colour, new Colour(1, 0, 0), new PictureTarget(60, 60));
        var portrait = new SceneObject("portrait", canvas.Node, rect: true).Add<TextureView>();
        (portrait.RectNode.SizeDelta, portrait.Texture) = (new Vector2(60), studio.Target);
        // A single frame has to be enough for the studio's red to reach the portrait in the middle
        // of the window.
        Assert.InRange(Point(Shot(frames: 1), 640, 360).R, 0.9f, 1);
        // Nor does a picture that nobody has drawn yet take with it what lies beside it.
        portrait.Texture = new PictureTarget(60, 60);
        var sign = new SceneObject("sign", canvas.Node, rect: true).Add<TextureView>();
        (sign.RectNode.SizeDelta, sign.RectNode.LocalPosition, sign.Texture) = (new Vector2(60), new Vector3(300, 0, 0), new Picture(1, 1, [255, 0, 255, 255]));
        // The sign lies 300 units to the right, which is 300 * 720 / 1080 = 200 points, and so
        // around column 840.
        Assert.InRange(Point(Shot(frames: 3), 840, 360).R, 0.9f, 1);
        sign.Owner.DestroyNow();
        portrait.Owner.DestroyNow();
        studio.Owner.DestroyNow();
        // Sign, portrait and studio are gone by now, so the scene is the same as when kept was
        // taken. Only the keeping differs between the two pictures.
        quality.KeepsScenery = quality.IsLeisurely = false;
        var whole = Shot(frames: 3);
        Assert.InRange(host.Ui.Calls, 1, 10);
        Assert.True(kept.Pixels.Distinct().Count() > 50);
        // No byte may differ by more than 4 of 255. The line before makes sure that it is not two
        // blank pictures that agree.
        Assert.InRange(kept.Pixels.Zip(whole.Pixels, static (a, b) => Math.Abs(a - b)).Max(), 0, 4);
        foreach (var thing in things) thing.Owner.DestroyNow();
        camera.Owner.DestroyNow();
        canvas.Owner.DestroyNow();

        MeshView Thing(Vector3 place)
        {
            var thing = new SceneObject("thing").Add<MeshView>();
            (thing.Mesh, thing.Node.Position, thing.Node.LocalScale) = (shape, place, new Vector3(3));
            thing.SharedMaterial = new SurfaceMaterial(ShaderProgram.Find("Stonewake/Scenes/Scenes"));
            return thing;
        }

        Picture Shot(int frames)
        {
            for (; frames > 0; frames--) host.World.Loop.RunFrame();
            return host.World.Service<GraphicsDevice>().Backend!.Read(null)!;
        }
    }

    private void Icons_stay_when_letters_fill_their_texture()
    {
        var canvas = new SceneObject("canvas", null, rect: true).Add<UiCanvas>();
        var icon = new SceneObject("icon", canvas.Node, rect: true).Add<ImageView>();
        icon.Sprite = host.World.Assets.Load<Sprite>("UI/Art/Icons/Star");
        (icon.RectNode.SizeDelta, icon.RectNode.LocalPosition) = (new Vector2(300), new Vector3(-500, 0, 0));
        var text = new SceneObject("text", canvas.Node, rect: true).Add<TextView>();
        (text.RectNode.SizeDelta, text.RectNode.LocalPosition) = (new Vector2(900, 700), new Vector3(300, 0, 0));
        // Enough to paint for more than a frame.
        for (var size = 20; size < 60; size++)
        {
            var line = new SceneObject("line", canvas.Node, rect: true).Add<TextView>();
            (line.RectNode.SizeDelta, line.Size, line.Text) = (new Vector2(1800, 80), size, "ABCDEFGHIJKLMNOPQRSTUVWXYZ abcdefghijklmnopqrstuvwxyz");
            line.RectNode.LocalPosition = new Vector3(0, -500, 0);
        }
        var backend = host.World.Service<GraphicsDevice>().Backend!;
        List<Colour> seen = [];
        host.World.Loop.Show += Look;
        for (var frame = 0; frame < 90; frame++)
        {
            text.Text = ((char)('A' + frame % 26)).ToString();
            // Letter and size change together, so no frame repeats an earlier pair: A comes back
            // in frame 26, but at size 526. Each frame asks for another huge letter, and the
            // texture fills up.
            text.Size = 500 + frame;
            host.World.Loop.RunFrame();
        }
        host.World.Loop.Show -= Look;
        // Before it, the window shows what was there.
        Assert.Single(seen.SkipWhile(static colour => colour.G < 0.5f).Distinct());
        Assert.True(seen[^1] is { R: > 0.8f, G: > 0.5f, B: < 0.6f });

        // The icon's centre is 500 units left of the middle, which is 333 points, so column 307 is
        // read.
        void Look() => seen.Add(Point(backend.Read(null)!, 640 - 500 * 720 / 1080, 360));
    }

    private static Colour Point(Picture picture, int x, int y)
    {
        // Four bytes to a point, row after row: in a picture 10 wide, x 2 and y 1 start at (10 +
        // 2) * 4 = 48. An x beyond the width would read from the next row. The fourth byte is left
        // out.
        var at = (y * picture.Width + x) * 4;
        return new Colour(picture.Pixels[at] / 255f, picture.Pixels[at + 1] / 255f, picture.Pixels[at + 2] / 255f);
    }
}
