using System.Numerics;
using Stonewake.Engine.Animation;
using Stonewake.Engine.Effects;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Tests;

public sealed class GraphicsTests
{
    private readonly HeadlessHost host = new();

    private static ViewCamera Camera(Vector3 at, Vector3 angles, bool orthographic = false)
    {
        var camera = new SceneObject("camera").Add<ViewCamera>();
        (camera.Node.Position, camera.Node.WorldAngles, camera.IsOrthographic) = (at, angles, orthographic);
        return camera;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_camera_finds_the_way_from_the_world_to_the_screen_and_back(bool orthographic)
    {
        var camera = Camera(new Vector3(0, 2.12f, -3.4f), new Vector3(25, 0, 0), orthographic);
        var right = camera.WorldToScreen(new Vector3(1, 0, 0));
        Assert.InRange(right.X, 961, 1920);
        Assert.True(Vector3.Distance(new Vector3(1, 0, 0), camera.ScreenToWorld(right)) < 1e-4f);
        var clip = Vector4.Transform(new Vector4(1, 0, 0, 1), camera.View * camera.Projection);
        Assert.Equal(right.X, (clip.X / clip.W * 0.5f + 0.5f) * 1920, 0.1f);
        Assert.InRange(clip.Z / clip.W, -1, 1);
    }

    [Fact]
    public void A_ray_through_the_pointer_meets_the_nearest_shape_of_its_layers()
    {
        var camera = Camera(new Vector3(0, 1, -10), Vector3.Zero);
        BoxShape Box(string name, float z, string layer)
        {
            var box = new SceneObject(name) { Layer = Layers.Number(layer) }.Add<BoxShape>();
            (box.Node.Position, box.Centre, box.Size) = (new Vector3(0, 0, z), new Vector3(0, 1, 0), new Vector3(1, 2, 1));
            box.Node.LocalAngles = new Vector3(0, 45, 0);
            return box;
        }
        Box("near", -5, "Scene");
        var wanted = Box("wanted", 0, "Models");
        Box("far", 5, "Models");
        var ray = camera.ScreenRay(new Vector2(960, 540));
        Assert.Equal("wanted", RayQuery.First(ray, 100, Layers.Mask("Models"))?.Thing.Name);
        Assert.Equal(3, RayQuery.All(ray).Count);
        Assert.Equal(10 - camera.Near - MathF.Sqrt(0.5f), RayQuery.First(ray, 100, 1 << 14)!.Value.Distance, 1e-3f);
        wanted.Owner.SetActive(false);
        Assert.Equal("far", RayQuery.First(ray, 100, 1 << 14)?.Thing.Name);
        Assert.Null(RayQuery.First(ray, 5, 1 << 14));
    }

    [Fact]
    public void A_ground_mesh_is_hit_from_above_at_its_height()
    {
        var ground = new SceneObject("ground").Add<MeshShape>();
        ground.Mesh = new Mesh { Positions = [new(-5, 0, -5), new(5, 0, -5), new(5, 2, 5), new(-5, 2, 5)], Triangles = [0, 1, 2, 0, 2, 3] };
        var hit = RayQuery.First(new Ray(new Vector3(1, 10, 0), -Vector3.UnitY));
        Assert.Equal(1, hit!.Value.Point.Y, 1e-4f);
        Assert.True(hit.Value.Normal.Y > 0.9f);
    }

    private const string Plan = """
        bone Root - at 0 0 0
        bone head Root at 0 1 0
        bone arm_l Root at .5 .5 0
        """;

    private const string Clips = """
        clip idle 2 loop
        head turn.x keys 0 10 1 10
        clip bow 1
        head turn.x keys 0 0 1 40
        head move.y keys 0 0 1 -1
        arm_l move.x keys 0 .5 1 .5
        """;

    [Fact]
    public void Clips_pose_named_bones_by_time_and_weight()
    {
        var skeleton = Skeleton.Read(Plan, "test.bones", []);
        var reader = new BoneClipReader(skeleton);
        reader.Read(Clips, "test.clips");
        var model = new SceneObject("model");
        foreach (var bone in skeleton.Bones) new SceneObject(bone.Name, model.Node);
        var player = model.Add<ClipPlayer>();
        player.Clips = reader.Finish();

        var (idle, bow) = (player["idle"]!, player["bow"]!);
        (idle.Enabled, idle.Weight, bow.Enabled, bow.Weight, bow.Time) = (true, .5f, true, .5f, bow.Length);
        player.Sample();
        (idle.Enabled, idle.Weight, bow.Enabled, bow.Weight) = (false, 0, false, 0);
        var head = model.FindBelow("head")!.Node;
        Assert.Equal(25, head.LocalAngles.X, 1e-2f);
        Assert.Equal(0.5f, head.LocalPosition.Y, 1e-4f);
        // A creature that looks along z has its left hand at negative x.
        Assert.Equal(-0.75f, model.FindBelow("arm_l")!.Node.LocalPosition.X, 1e-4f);
        Assert.Equal(0.75f, model.FindBelow("arm_r")!.Node.LocalPosition.X, 1e-4f);

        host.RunSeconds(1);
        Assert.Equal(25, head.LocalAngles.X, 1e-2f);
        player.Play("bow");
        host.RunSeconds(0.5);
        Assert.True(player.IsPlaying);
        host.RunSeconds(0.7);
        Assert.False(player.IsPlaying);
        Assert.Equal(40, head.LocalAngles.X, 1e-2f);
        Assert.Null(player["unknown"]);
    }

    [Fact]
    public void A_clip_moves_fields_of_components_below_its_player()
    {
        var root = new SceneObject("root");
        var light = new SceneObject("lamp", root.Node).Add<LightSource>();
        var clip = new FieldClip { Name = "glow" };
        clip.Add("lamp:LightSource.Intensity", new Curve(new Vector2(0, 0), new Vector2(1, 4)));
        clip.Add("lamp:LightSource.Colour.g", new Curve(new Vector2(0, .5f)));
        clip.Add("lamp:Node.LocalPosition.y", new Curve(new Vector2(0, 3)));
        clip.Add("missing:Node.LocalPosition.y", new Curve(new Vector2(0, 3)));
        var player = root.Add<ClipPlayer>();
        player.Clips = [clip];
        player.Play("glow");
        host.RunSeconds(1.1);
        Assert.Equal((4, new Colour(1, .5f, 1), 3), (light.Intensity, light.Colour, light.Node.LocalPosition.Y));
    }

    [Fact]
    public void An_effect_removes_itself_after_its_last_particle()
    {
        var effect = new SceneObject("effect");
        var burst = new SceneObject("burst", effect.Node).Add<Emitter>();
        burst.Look = new ParticleKind { Burst = 5, Life = new Vector2(0.5f) };
        burst.Delay = 0.3f;
        var stream = new SceneObject("stream", effect.Node).Add<Emitter>();
        stream.Look = new ParticleKind { Rate = 30, Life = new Vector2(0.2f) };
        effect.Add<AutoRemove>();
        host.RunSeconds(2);
        Assert.True(stream.IsPlaying);
        Assert.False(burst.IsAlive);
        stream.Stop();
        Assert.True(effect.Exists());
        host.RunSeconds(0.3);
        Assert.False(effect.Exists());
    }

    [Fact]
    public void Changing_a_views_own_material_leaves_the_shared_one_alone()
    {
        var shared = new SurfaceMaterial();
        shared.Set("_Color", Colour.White);
        var view = new SceneObject("view").Add<MeshView>();
        view.SharedMaterials = [shared];
        view.Material!.Set("_Color", Colour.Black);
        var copy = view.Owner.Copy().Get<MeshView>()!;
        copy.Material!.Set("_Color", Colour.Clear);
        Assert.Equal((Colour.White, Colour.Black, Colour.Clear), (shared.Colour("_Color"), view.Material.Colour("_Color"), copy.Material.Colour("_Color")));
    }

    [Fact]
    public void Pictures_for_sizes_that_the_window_no_longer_has_are_freed()
    {
        var device = host.World.Service<GraphicsDevice>();
        var taken = new List<PictureTarget>();
        for (var frame = 0; frame < 200; frame++)
        {
            taken.Add(device.TakeTarget(Math.Min(1000 + frame, 1100), 800));
            device.GiveBack(taken[^1]);
            host.RunFrame();
        }
        Assert.Equal(101, taken.Distinct().Count());
        Assert.Single(taken.Distinct(), static target => target.Exists());
    }

    [Fact]
    public void Smaller_copies_of_a_picture_mix_its_points()
    {
        // Red grows from left to right, green from the top down.
        var pixels = new byte[4 * 4 * 4];
        for (var i = 0; i < 16; i++) (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 3]) = ((byte)(i % 4 * 40), (byte)(i / 4 * 40), 255);
        var picture = Picture.WithLevels(4, pixels);
        Assert.Equal((3, 4 * (16 + 4 + 1)), (picture.Levels, picture.Pixels.Length));
        Assert.Equal([20, 20, 0, 255, 100, 20, 0, 255, 20, 100, 0, 255, 100, 100, 0, 255, 60, 60, 0, 255], picture.Pixels[64..]);
    }
}
