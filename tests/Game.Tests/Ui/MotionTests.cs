using Stonewake.Engine;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Ui.Motion.IEaseFunction.eType;

namespace Stonewake.Game.Tests.Ui;

public sealed class MotionTests
{
    private readonly HeadlessHost host = new();
    private readonly VisualFXManager fxs = new();
    private readonly SceneObject thing = new("thing", rect: true);

    private void Run(double seconds)
    {
        for (var i = 0; i < Math.Round(seconds * 10); i++)
        {
            host.RunFrame(0.1);
            fxs.update();
        }
    }

    [Fact]
    public void Timers_pause_go_on_and_end()
    {
        var timer = ICrono.newFixedCrono(10);
        host.RunFrame(2);
        timer.Paused = true;
        host.RunFrame(20);
        Assert.Equal((2f, 0.2f, false), (timer.CurrentTime, timer.ProportionPerOne, timer.Finished));
        timer.Paused = false;
        host.RunFrame(13);
        Assert.Equal((1.5f, -0.5f, true), (timer.ProportionPerOne, timer.ProportionPerOneInv, timer.Finished));
        Assert.True(ICrono.newFixedCrono(0).Finished);

        host.World.Clock.TimeScale = 0;
        var paused = ICrono.newVariableCrono(1);
        host.RunFrame(5);
        Assert.Equal(0, paused.CurrentTime);

        var laps = new DeltaTimer(usesTicks: true);
        Assert.True(laps.IsFinished());
        laps.Start(1000, loop: true);
        host.RunFrame(2.5);
        Assert.Equal((500d, 0.5f, false), (Math.Round(laps.GetTime()), MathF.Round(laps.GetDelta(CustomEase.EaseType.linear_01), 3), laps.IsFinished()));
        laps.Finish();
        Assert.Equal((true, 0d), (laps.IsFinished(), laps.GetTimeLeft()));
    }

    [Fact]
    public void Whatever_fades_from_1_to_0_is_gone()
    {
        fxs.addAlpha(thing, 1, 1, E_LINEAL, false, false, 1, 0);
        Run(1.6);
        Assert.InRange(UIUtils.getAlpha(thing), 0.2f, 0.8f);
        Run(1);
        Assert.Equal(0, UIUtils.getAlpha(thing));
    }

    [Fact]
    public void A_change_waits_runs_and_meets_its_end()
    {
        thing.Node.LocalPosition = new Vector3(100, 0, 0);
        fxs.addMovement(thing, 1, 0.5f, E_BACK_OUT, false, false, new Vector3(200, 0, 0), local: true);
        thing.Node.LocalPosition = default;
        Run(0.5);
        Assert.Equal(0, thing.Node.LocalPosition.X);
        Run(1);
        Assert.InRange(thing.Node.LocalPosition.X, 200.1f, 215);
        Run(1);
        Assert.Equal((200f, false, true), (thing.Node.LocalPosition.X, fxs.Updating, fxs.hasFXs()));
        fxs.clear(thing);
        Assert.False(fxs.hasFXs());
    }

    [Fact]
    public void Repeated_offsets_drift_only_if_they_start_where_the_last_one_ended()
    {
        var still = new SceneObject("still", rect: true);
        fxs.addMovementOffset(thing, 1, 0, E_LINEAL, loop: true, setInitialValueWhenRestart: true, new Vector3(0, 10, 0));
        fxs.addMovementOffset(still, 1, 0, E_LINEAL, loop: true, setInitialValueWhenRestart: false, new Vector3(0, 10, 0));
        Run(5);
        Assert.True(thing.Node.LocalPosition.Y > 30 && still.Node.LocalPosition.Y <= 10);
        fxs.disable(IVisualFX.eVisualFXType.E_MOVEMENT_OFFSET);
        Run(0.1);
        Assert.Equal(10, still.Node.LocalPosition.Y);
        fxs.reset(IVisualFX.eVisualFXType.E_MOVEMENT_OFFSET);
        Assert.Equal(0, still.Node.LocalPosition.Y);
    }

    [Theory]
    [InlineData(350, 10, 370)]
    [InlineData(10, 350, -10)]
    [InlineData(90, -90, 270)]
    public void The_shortest_turn_never_exceeds_half_a_circle(float from, float to, float end)
    {
        fxs.addRotation(thing, 1, 0, E_LINEAL, false, false, new Vector3(0, 0, from), new Vector3(0, 0, to), shortest: true);
        Run(0.5);
        Assert.Equal((from + (end - from) / 2 + 360) % 360, thing.Node.LocalAngles.Z, 1f);
    }

    [Fact]
    public void Effects_start_by_their_exact_name_and_bring_back_what_they_changed()
    {
        var pulse = thing.Add<UIFXScaleTo>();
        (pulse.Trigger, pulse.Time, pulse.ScaleTo, pulse.Loop) = ("show", 1, new Vector3(2), true);
        pulse.execute("Show");
        Assert.False(pulse.Updating);
        pulse.execute("show");
        host.RunFrame(0.5);
        host.RunFrame(0.1);
        Assert.InRange(thing.Node.LocalScale.X, 1.4f, 2);
        pulse.stop("hide");
        Assert.True(pulse.Updating);
        pulse.stop("show");
        Assert.Equal((1f, false), (thing.Node.LocalScale.X, pulse.Updating));

        var fade = thing.Add<UIFXAlpha>();
        (fade.Time, fade.AlphaSrcValue) = (1, 0.5f);
        fade.execute("");
        host.RunFrame(0.1);
        Assert.InRange(thing.Get<AlphaGroup>()!.Alpha, 0.5f, 0.7f);
    }

    [Fact]
    public void A_path_runs_through_the_points_that_its_pieces_share()
    {
        var path = thing.Add<BezierSpline>();
        path.points = [default, new(1, 0, 0), new(2, 0, 0), new(3, 0, 0), new(3, 1, 0), new(3, 2, 0), new(3, 3, 0)];
        thing.Node.Position = new Vector3(10, 0, 0);
        Assert.Equal([new(10, 0, 0), new(13, 0, 0), new(13, 3, 0)], new[] { -1, 0.5f, 4 }.Select(path.GetPoint));
    }

    [Fact]
    public void Lights_and_surfaces_change_their_colours()
    {
        var lamp = new SceneObject("lamp").Add<LightSource>();
        var cube = new SceneObject("cube").Add<MeshView>();
        cube.Materials = [Material("skin", 0.2f), Material("eyes", 0.8f)];
        fxs.addLightColor(lamp.Owner, 1, 0, E_LINEAL, false, false, Colour.FromBytes(255, 0, 0), Colour.FromBytes(0, 0, 255));
        fxs.addLightStrength(lamp.Owner, 1, 0, E_LINEAL, false, false, -1, 0.5f);
        fxs.addMaterialProperty(cube.Owner, 1, 0, E_LINEAL, false, false, 0.4f, "_Frost");
        fxs.addMaterialProperty(cube.Owner, "eyes", 1, 0, E_LINEAL, false, false, 0, 1, "_Shine");
        fxs.addLightColor(cube.Owner, 1, 0, E_LINEAL, false, false, Colour.White);
        Run(0.5);
        Assert.Equal((0.5f, 0.5f, 0.75f), (MathF.Round(lamp.Colour.R, 2), MathF.Round(lamp.Colour.B, 2), MathF.Round(lamp.ShadowStrength, 2)));
        Assert.Equal([0.3f, 0.6f, 0, 0.5f], new[] { Of(0, "_Frost"), Of(1, "_Frost"), Of(0, "_Shine"), Of(1, "_Shine") });
        Assert.True(fxs.containMaterial("eyes") && !fxs.containMaterial("skin"));

        float Of(int material, string name) => MathF.Round(cube.Materials[material].Float(name), 2);
        static SurfaceMaterial Material(string name, float frost)
        {
            var made = new SurfaceMaterial { Name = name };
            made.Set("_Frost", frost);
            return made;
        }
    }

    private sealed class Frames : UIImageVideoStream.ChangeResourceImageListener
    {
        public readonly List<string> Seen = [];
        public void onChangeResourceImage(Sprite picture) => Seen.Add(picture.Name);
        public void onPlaybackFinished() => Seen.Add("end");
    }

    private sealed class Pictures : IAssetLoader
    {
        public Type AssetType => typeof(Sprite);

        public Asset? Load(AssetStore store, string path) =>
            path.StartsWith("Rays", StringComparison.Ordinal) ? new Sprite(new Picture(1, 1, new byte[4]), new Rect(0, 0, 1, 1)) { Name = path } : null;
    }

    [Fact]
    public void A_stream_shows_its_pictures_in_order_and_again()
    {
        host.World.Assets.Add(new Pictures());
        var (stream, frames) = (thing.Add<UIImageVideoStream>(), new Frames());
        stream.Configure("Rays", 8, 11, 20);
        stream.SetListener(frames);
        for (var run = 0; run < 2; run++)
        {
            stream.Play();
            Assert.False(stream.GetPlaybackFinished());
            // Other threads load the pictures.
            Patience.Await(() => frames.Seen.Contains("end"), () => host.RunFrame(0.025));
            Assert.Equal(["Rays08", "Rays09", "Rays10", "Rays11", "end"], frames.Seen);
            Assert.True(stream.GetPlaybackFinished());
            frames.Seen.Clear();
        }
        GC.Collect();
        Assert.DoesNotContain(Enumerable.Range(8, 4), number => host.World.Assets.IsLoaded<Sprite>($"Rays{number:00}"));
    }
}
