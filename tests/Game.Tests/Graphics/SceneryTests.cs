/*
 * Tests what surrounds a battle or the town: resting cameras, merged lights, weather, mirrors,
 * shadows under fighters, materials and picture effects. A test builds its objects by hand or
 * opens a scene by name, lets the host run, and reads what the components left in nodes, lights
 * and materials. Much of that work is done only as frames run, so the time between a change and
 * its check is part of the test. Some settings, such as those in GlobalConfiguration, are static
 * and have to be set before the call that reads them.
 */
using Stonewake.Engine.Ui;
using Stonewake.Game.City.Buildings;

namespace Stonewake.Game.Tests.Graphics;

/// <summary>Light, weather and effects around a battle.</summary>
public sealed class SceneryTests
{
    private readonly TestGame game = new();

    [Fact]
    public void A_resting_camera_needs_the_arena_only_once()
    {
        _ = new Scene();
        var camera = new SceneObject("camera") { Tag = ViewCamera.MainTag }.Add<ViewCamera>();
        var optimiser = SceneOptimiser.SharedInstance;
        // Frames add up from one call to the next: after a move four are too few, and the fifth
        // turns the optimisation on.
        bool After(int frames)
        {
            for (var i = 0; i < frames; i++) game.Host.RunFrame();
            return optimiser.m_bIsCameraOptimizationEnabled;
        }

        camera.Node.Position = Vector3.One;
        Assert.False(After(4));
        Assert.True(After(1));
        camera.Node.Position = Vector3.Zero;
        Assert.False(After(1));
        // The frame that noticed the move counts too, so 1 + 4 makes the five again.
        Assert.True(After(4));
        // A ray ends the rest within one frame although the camera has not moved. Forcing brings
        // it back just as quickly, without the wait of five frames.
        optimiser.m_bSceneMakingRay = true;
        Assert.False(After(1));
        optimiser.SetIsForced(true);
        Assert.True(After(1));
    }

    [Fact]
    public void One_light_stands_for_all_small_ones()
    {
        LightSource Lamp(float x, Colour colour)
        {
            var light = new SceneObject("lamp").Add<LightSource>();
            (light.Light, light.Range, light.Intensity, light.Colour, light.Node.Position) = (LightKind.Point, 4, 2, colour, new Vector3(x, 6, 0));
            light.Owner.Add<StonewakeLightMerger>();
            return light;
        }

        // Two equal lamps at x = -3 and x = 3 are replaced by one light halfway, with the mean of
        // their colours. Seen from there the far edge of each lamp lies 3 + 4 = 7 away, which the
        // shared range of 7.5 covers.
        var (red, blue) = (Lamp(-3, new Colour(1, 0, 0)), Lamp(3, new Colour(0, 0, 1)));
        game.Host.RunSeconds(0.5);
        var shared = ObjectSearch.Find("light_secondary")!.Get<LightSource>()!;
        // A merged lamp no longer shines itself, or the place would be lit twice.
        Assert.False(red.ComponentEnabled);
        Assert.Equal((new Vector3(0, 6, 0), 2f, 7.5f), (shared.Node.Position, shared.Intensity, shared.Range));
        Assert.Equal(new Colour(0.5f, 0, 0.5f, 0), shared.Colour);

        red.Owner.Destroy();
        blue.Owner.Destroy();
        game.Host.RunSeconds(0.2);
        // With both lamps gone the shared light fades instead of stopping: after 0.2 seconds some
        // of its 2 is left, and after 0.6 it lights no layer and counts no lamps.
        Assert.InRange(shared.Intensity, 0.5f, 1.5f);
        game.Host.RunSeconds(0.4);
        Assert.Equal((0, 0), (shared.LayerMask, SecondaryLightManager.SharedInstance.CountEffectiveLights()));
        Assert.False(SecondaryLightManager.IsLit);
    }

    [Fact]
    public void Rain_never_runs_out_and_lightning_lights_the_place()
    {
        game.World.Scenes.Open("SoggyBottoms_03");
        game.Host.RunFrame();
        var layers = ObjectSearch.Find("MeteoGridSlices")!.Node.Children;
        Assert.Equal((8, 40), (layers.Count, ObjectSearch.Find("MeteoGridSlices")!.GetAllBelow<MeshView>().Count));
        // A flash comes and goes, so the highest value of the whole run is kept; a single frame
        // could easily miss it.
        var brightest = 0f;
        for (var frame = 0; frame < 600; frame++)
        {
            game.Host.RunFrame();
            brightest = Math.Max(brightest, game.World.Service<ShaderGlobals>().Float("_RayLightValue"));
            // Checked in every frame for every layer, because one that was not brought round again
            // would sooner or later leave this range.
            Assert.All(layers, layer => Assert.InRange(layer.LocalPosition.Y, -20, 20.5f));
        }
        Assert.InRange(brightest, 0.5f, 1);
    }

    [Fact]
    public void A_shining_floor_mirrors_what_the_window_shows_until_it_goes()
    {
        game.World.Scenes.Open("Main");
        game.Host.RunFrame();
        var quality = QualitySettingsManager.SharedInstance;
        (GlobalConfiguration.SCREEN_FXS_ENABLED, PersistenceManager.Instance.PerformanceTestResult) = (true, 3);
        quality.SetEnabledSubCameras(true);
        // Found while "Main" is open and kept in a variable, since the same camera goes on serving
        // as the battle places change.
        var mirror = ObjectSearch.Find("Scene Camera Reflect")!.Get<ViewCamera>()!;
        game.World.Scenes.Open("HoneyglassMine_01");
        game.Host.RunFrame();
        // Kept to see what becomes of it. A new window size needs a new target, and the old one
        // must be destroyed or each change of size would leave one behind.
        var before = mirror.Target!;
        ((Engine.Platform.NoWindow)game.World.Window).Size = new Vector2(1600, 1200);
        game.Host.RunFrame();
        Assert.Equal((1600, 1200), (mirror.Target!.Width, mirror.Target.Height));
        Assert.False(before.Exists());
        // The floor has to be handed the new target too, or its material would still point at the
        // destroyed one.
        Assert.Same(mirror.Target, ObjectSearch.Find("ShinyFloor")!.Get<MeshView>()!.Material!.Texture("_ReflectionTex"));

        // The battle's cameras rest before its place goes.
        quality.SetEnabledSubCameras(false);
        game.World.Scenes.Open("PuddingMoor_01");
        game.Host.RunFrame();
        quality.SetEnabledSubCameras(true);
        // Switching the cameras on again is not enough to wake the mirror once the floor it worked
        // for has gone.
        Assert.False(mirror.ComponentEnabled);
    }

    [Fact]
    public void The_picture_trembles_more_and_then_less()
    {
        var effect = new SceneObject("camera").Add<StonewakeFXTremble>();
        effect.ExecuteFX();
        // Lets time pass, then has one picture drawn by hand and reads the offset used for it.
        float Seen(float after)
        {
            game.Host.RunSeconds(after);
            effect.OnPicture(game.World.Service<GraphicsDevice>(), new PictureTarget(4, 4), null);
            return effect.OffsetTemp;
        }

        // Counted from ExecuteFX the readings come after 0.1, 0.21, 0.31 and 0.51 seconds. The
        // first and the third lie on either side of the peak and share one range; at the last the
        // effect is over and has switched itself off.
        Assert.InRange(Seen(0.1f), 0.002f, 0.006f);
        Seen(0.11f);
        Assert.InRange(Seen(0.1f), 0.002f, 0.006f);
        Assert.Equal(0, Seen(0.2f));
        Assert.False(effect.ComponentEnabled);
    }

    [Fact]
    public void The_spot_under_a_fighter_follows_the_ground()
    {
        // Over a width of 4 a slope of 10 degrees rises by 4 * tan 10°, about 0.7. Corners that
        // follow it must therefore differ by more than the 0.5 asked for below.
        var ground = new SceneObject("hill") { Layer = Layers.Number("Ground") }.Add<BoxShape>();
        (ground.Size, ground.Node.Position, ground.Node.LocalAngles) = (new Vector3(50, 1, 50), new Vector3(0, 0.5f, 0), new Vector3(0, 0, 10));
        var fighter = new SceneObject("fighter");
        fighter.Add<AEEventsController>();
        var spot = game.World.Assets.Load<ObjectTemplate>("Scene/Decorations/GroundShadows/GroundShadows")!.Create(new SceneObject("Model", fighter.Node).Node);
        spot.Get<GroundShadowModifier>()!.SetDefaultOffsetAndScale(default, new Vector3(4, 1, 4));
        game.Host.RunSeconds(0.5);
        var corners = spot.GetBelow<MeshView>()!.Mesh!.Positions;
        // The spot has to bend a mesh of its own. The loaded one is shared, so bending it would
        // change every other spot as well.
        var shared = game.World.Assets.Load<Mesh>("Shapes/Ground")!;
        Assert.True(corners.Max(corner => corner.Y) - corners.Min(corner => corner.Y) > 0.5f);
        Assert.All(shared.Positions, corner => Assert.Equal(0, corner.Y));
    }

    /// <summary>The town is not drawn in every frame, so a house that is half painted would be seen for a while.</summary>
    [Fact]
    public void A_house_loses_its_colours_in_one_go()
    {
        var house = new SceneObject("house").Add<MeshView>();
        house.SharedMaterial = game.World.Assets.Load<ObjectTemplate>("Scene/Creatures/Quadruped/EmberBadger1")!.Create().GetBelow<SkinnedMeshView>()!.Material;
        house.Owner.Add<StonewakeShadersUpdater>();
        game.Host.RunFrame();
        // No frame runs between this call and the checks, so the call itself has to write both the
        // matrix and the tint.
        IScreenCityBuilding.ShowClosed(house.Owner);
        // Pure red that comes out with as much green as red has lost its hue.
        var red = Vector4.Transform(new Vector4(1, 0, 0, 1), house.Material!.Matrix("_ColorSpaceMtx"));
        Assert.Equal((0.44f, red.X), (house.Material.Colour("_Color").R, red.Y));
    }

    [Fact]
    public void Materials_learn_what_changes()
    {
        var model = game.World.Assets.Load<ObjectTemplate>("Scene/Creatures/Quadruped/EmberBadger1")!.Create();
        var updater = model.FindChild("Model")!.Add<StonewakeShadersUpdater>();
        var material = model.GetBelow<SkinnedMeshView>()!.Material!;
        Assert.Equal(Matrix4x4.Identity, material.Matrix("_ColorSpaceMtx"));
        game.Host.RunSeconds(0.1);
        material.Set("_SaturationVal", 0);
        updater.SetHitColor(Colour.White);
        game.Host.RunFrame();
        Assert.Equal(Colour.White, material.Colour("_HitColor"));
        // Without saturation every channel gets the same grey, so pure green shows up in the red
        // channel with the weight that green has in it.
        Assert.Equal(0.6094f, Vector4.Transform(new Vector4(0, 1, 0, 1), material.Matrix("_ColorSpaceMtx")).X, 4);

        // A third of the way round, red is green.
        material.Set("_SaturationVal", 1);
        material.Set("_HueVal", 1 / 3f);
        // The hue was written straight into the material, so the updater is told to work out the
        // matrix again in the next frame.
        updater.SetNeedToUpdateSweet();
        game.Host.RunFrame();
        Assert.Equal(1, Vector4.Transform(new Vector4(1, 0, 0, 1), material.Matrix("_ColorSpaceMtx")).Y, 4);

        // A flash must not stay on a model that is written anew.
        updater.SetNeedToUpdateForced(false);
        game.Host.RunFrame();
        Assert.Equal(0, material.Colour("_HitColor").A);
        updater.TurnFXsOff();
        game.Host.RunSeconds(2.1);
        Assert.Equal(0, material.Float("_EmissiveVal"));
    }

    [Fact]
    public void A_box_grows_with_what_is_put_into_it()
    {
        var box = new AABB();
        // The first argument is the point the box is measured from. The bounds lie around that
        // same point, so the result is centred on zero and reaches half the size, (1, 2, 3), each
        // way.
        box.AddBounds(new Vector3(1, 2, 3), new Bounds(new Vector3(1, 2, 3), new Vector3(2, 4, 6)), Quaternion.Identity);
        Assert.Equal((new Vector3(-1, -2, -3), new Vector3(1, 2, 3)), (box.GetBounds().Min, box.GetBounds().Max));
        // Empty leaves the old bounds readable. Only the next point replaces them, and the box
        // starts there with size zero instead of stretching from the old one.
        box.Empty();
        Assert.Equal(new Vector3(2, 4, 6), box.GetBounds().Size);
        box.AddPoint(Vector3.One);
        Assert.Equal(new Bounds(Vector3.One, Vector3.Zero), box.GetBounds());
    }

    [Fact]
    public void Steps_over_a_picture_keep_their_size_until_the_picture_has_another()
    {
        var device = game.World.Service<GraphicsDevice>();
        IPostProcess half = new Downsample();
        // Halves are rounded down: 1023 x 767 gives 511 x 383, and so does 1022 x 766, which is
        // why the same target serves both. Doubling 511 gives 1022, so the odd point does not come
        // back.
        var small = half.Blit(device, new PictureTarget(1023, 767));
        Assert.Equal((511, 383), (small.Width, small.Height));
        Assert.Same(small, half.Blit(device, new PictureTarget(1022, 766)));
        Assert.Equal(1022, new Upsample().Blit(device, small).Width);
        Assert.NotSame(small, half.Blit(device, new PictureTarget(640, 480)));
        // A step owns its target and destroys it when another size is needed, so a caller must not
        // hold on to the result.
        Assert.False(small.Exists());

        var chain = new SceneObject("camera").Add<PostProcessList>();
        Assert.False(chain.IsNeeded);
        chain.m_PostProcessesEnum = [PostProcessList.EPostProcess.Blur, (PostProcessList.EPostProcess)3];
        // The list of kinds is turned into steps here, so this has to follow a change of it before
        // IsNeeded is asked.
        chain.RefreshList();
        Assert.True(chain.IsNeeded);
    }

    [Fact]
    public void A_running_texture_never_runs_out()
    {
        game.World.Scenes.Open("HoneyglassMine_01");
        game.Host.RunFrame();
        var fall = ObjectSearch.Find("Honeyfall")!;
        var offsets = new List<float>();
        for (var i = 0; i < 5; i++)
        {
            game.Host.RunSeconds(1);
            offsets.Add(fall.Get<MeshView>()!.Material!.TexturePlace("_MainTex").Z);
        }
        Assert.All(offsets, offset => Assert.InRange(offset, 0, 1));
        // The readings are a second apart. The offset is higher after three seconds than after
        // one, and lower again after five, so it has wrapped round in between and has not stood
        // still.
        Assert.True(offsets[2] > offsets[0] && offsets[4] < offsets[2]);
    }

    [Fact]
    public void Only_one_camera_looks_at_single_texts()
    {
        TextView? last = null;
        for (var i = 0; i < 2; i++)
        {
            last = new SceneObject("text", null, rect: true).Add<TextView>();
            var strokes = last.Owner.Add<TextMeshModifier>();
            (strokes._stroke, strokes._strokeAmount) = (true, 3);
            strokes.ForceUpdate();
        }
        Assert.Equal(3, last!.Look.Outline);
        // The second text takes over from the first, so two modifiers still leave a single
        // renderer.
        Assert.Same(last, Assert.Single(ObjectSearch.FindAll<CameraStrokeRenderer>())._text);
    }

    /// <summary>
    /// Only some counts have a form of the shader: 16 sets a keyword, while 10 leaves the material
    /// with none.
    /// </summary>
    [Theory]
    [InlineData(16, "GRADIENTS_4")]
    [InlineData(10, null)]
    public void A_menu_picture_takes_one_of_several_gradients(float count, string? form)
    {
        var image = new SceneObject("image", null, rect: true).Add<ImageView>();
        image.Material = new SurfaceMaterial(ShaderProgram.Find("Stonewake/UI/Menus/Gradients"));
        image.Material.Set("_GradientTex", new PictureTarget(4, 64));
        var holder = image.Owner.Add<GradientHolder>();
        holder.SetGradientCount(count);
        holder.SetGradientIdx(3);
        game.Host.RunFrame();
        // Indexes start at 0, so the count itself is just out of range; it is ignored and the 3
        // stays.
        holder.SetGradientIdx(count);
        Assert.Equal(3, image.Material.Float("_GradientIdx"));
        Assert.Equal(form is null ? [] : [form], image.Material.Keywords);
    }

    [Fact]
    public void A_camera_in_the_light_sees_everybody_who_casts_a_shadow()
    {
        game.World.Scenes.Open("PuddingMoor_01");
        var team = new SceneObject("team");
        // The bodies stand at x = -4, -1, 2 and 5, each a step further along Z, so the light's
        // camera has to take in a whole group.
        for (var i = 0; i < 4; i++)
        {
            var body = new SceneObject("body", team.Node).Add<BoxShape>();
            (body.Centre, body.Size, body.Node.Position) = (Vector3.UnitY, new Vector3(1, 2, 1), new Vector3(i * 3 - 4, 0, i));
        }
        // Show reads this flag, so it is set first. The same call with the flag off puts the
        // shadow object to sleep.
        GlobalConfiguration.QUALITY_HIGH_SHADOWS = true;
        GroundShadowModifierHighQuality.Show(team);
        var shadows = ObjectSearch.Find("Arena")!.GetBelow<GroundShadowModifierHighQuality>()!;
        var light = shadows.Owner.GetBelow<ViewCamera>()!;
        Assert.True(light.Node.Forward.Y < -0.2f);
        Assert.All(team.GetAllBelow<BoxShape>(), body =>
        {
            // The box is 2 high and its centre lies 1 above the node, so this is the top of the
            // head, the part most easily cut off.
            var seen = light.WorldToViewport(body.Node.Position + Vector3.UnitY * 2);
            Assert.InRange(seen.X, 0, 1);
            Assert.InRange(seen.Y, 0, 1);
            Assert.InRange(seen.Z, light.Near, light.Far);
        });
        GlobalConfiguration.QUALITY_HIGH_SHADOWS = false;
        GroundShadowModifierHighQuality.Show(team);
        Assert.False(shadows.Owner.ActiveSelf);
    }
}
