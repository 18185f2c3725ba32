/*
 * Checks how a performance configuration is chosen, stored, applied and reported.
 * QualitySettingsManager takes a number, a record or measured rates; the results are read from the
 * static GlobalConfiguration and from the RenderQuality of a world. Card and Listener serve the
 * tests that measure, one with a fixed probe time, the other by following the battle test. A new
 * HeadlessHost on the same preferences plays a restart.
 */
using Stonewake.Engine;

namespace Stonewake.Game.Tests.Graphics;

/// <summary>How much work a picture may cost: chosen, stored, measured and told to the server.</summary>
public sealed class QualityTests
{
    private readonly HeadlessHost host = new();
    /// <summary>
    /// Asked for anew at each use, because a later host can bring another manager with it.
    /// </summary>
    private QualitySettingsManager Quality => QualitySettingsManager.SharedInstance;
    private RenderQuality Picture => host.World.Service<RenderQuality>();

    [Fact]
    public void A_configuration_reaches_the_engine_and_is_there_again_after_a_restart()
    {
        Quality.SetPerformanceConfiguration(4, false, false);
        host.RunFrame();
        Assert.Equal((5, 2, 2, 4),
            (GlobalConfiguration.SHADOW_TYPE, GlobalConfiguration.QUALITY_SETTINGS_LEVEL,
                GlobalConfiguration.ANTIALIAS, GlobalConfiguration.QUALITY_ANIM_BONES));
        Assert.True(Picture is { Shadows: true, SmoothEdges: true, Bloom: true, BonesPerCorner: 4 });

        var next = new HeadlessHost(preferences: host.World.Preferences);
        // The condition is evaluated first, so the manager has been asked for after the restart
        // before the static value is read. Without a manager the 0 would fail against 5.
        Assert.Equal(5, QualitySettingsManager.SharedInstance is not null ? GlobalConfiguration.SHADOW_TYPE : 0);
        Assert.True(next.World.Service<RenderQuality>() is { Shadows: true, BonesPerCorner: 4 });
    }

    /// <summary>
    /// Values in a record are kept within range: 9 for the shadows becomes 5, while 4 bones stay 4.
    /// What is missing comes from the machine, here 2 bones and no shadows.
    /// </summary>
    [Theory]
    [InlineData("""{"antialiasEnabled":true}""", 2, 0)]
    [InlineData("""{"animBoneCount":4,"shadowsType":9}""", 4, 5)]
    [InlineData("{}", 2, 0)]
    public void Records_with_gaps_take_what_suits_the_machine(string record, int bones, int shadows)
    {
        Quality.LoadData(JsonNode.Parse(record), false, false);
        Assert.Equal((bones, shadows), (GlobalConfiguration.QUALITY_ANIM_BONES, GlobalConfiguration.SHADOW_TYPE));
        Assert.Equal(GlobalConfiguration.ANTIALIAS_ENABLED ? 2 : 0, GlobalConfiguration.ANTIALIAS);
    }

    /// <summary>
    /// The place in the array is the number of the configuration. In the first row 40 is enough for
    /// configuration 1 but 30 is not enough for 2; in the third, 25 is not enough for 1. In the
    /// last row even configuration 0 reaches only 12, so it is kept and power saving goes on.
    /// </summary>
    [Theory]
    [InlineData(new float[] { 60, 40, 30, 0, 0 }, 1, false)]
    [InlineData(new float[] { 55, 50, 48, 47, 51 }, 4, false)]
    [InlineData(new float[] { 60, 25, 0, 0, 0 }, 0, false)]
    [InlineData(new float[] { 12, 20, 0, 0, 0 }, 0, true)]
    public void The_best_configuration_that_runs_well_is_chosen(float[] rates, int chosen, bool savesPower)
    {
        Quality.SelectPerformanceFromData(rates);
        Assert.Equal((chosen, savesPower), (Quality.GetSavedPerformanceConfiguration(), GlobalConfiguration.POWER_SAVING_MODE));
    }

    /// <summary>A card that needs so many milliseconds for its trial.</summary>
    private sealed class Card(double speed) : IRenderBackend
    {
        /// <summary>
        /// Everything is ready and drawing does nothing, so ProbeTime is the only thing in which
        /// two cards differ.
        /// </summary>
        public bool RunsEffects => true;
        public double ProbeTime => speed;
        public bool IsSceneReady => true;
        public bool Draw(ViewCamera camera, bool inSteps) => true;
        public void Prepare(ShaderProgram shader, IReadOnlyCollection<string> keywords) { }
        public void Pass(Texture source, PictureTarget? target, SurfaceMaterial? material) { }
        public bool CanDraw(PictureTarget target) => true;
        public Picture? Read(PictureTarget? target) => null;
    }

    /// <summary>The program starts on a machine that draws as quickly as this.</summary>
    private QualitySettingsManager StartWith(double speed)
    {
        // Every start shares the preferences of the first host and so finds what earlier ones
        // stored. The card has to be in place before the manager is asked for and the first frame
        // runs, or the choice could not rest on its speed.
        var next = new HeadlessHost(preferences: host.World.Preferences);
        next.World.Service<GraphicsDevice>().Backend = new Card(speed);
        var quality = Quality;
        next.RunFrame();
        return quality;
    }

    /// <summary>
    /// A shorter probe gives a higher configuration: 0.4 gives 3, 2 gives 1, and 5 or 14 give 0.
    /// The second 0.4 shows that a slow start in between does not hold the quality down.
    /// </summary>
    [Fact]
    public void The_quality_follows_the_machine_until_the_player_chooses()
    {
        // Busy, with its own card, with a weak one, without any.
        foreach (var (speed, chosen) in new[] { (5, 0), (0.4, 3), (2, 1), (14, 0), (0.4, 3) })
            Assert.Equal(chosen, StartWith(speed).GetSavedPerformanceConfiguration());
        Assert.Equal((1, true), (GlobalConfiguration.SHADOW_TYPE, GlobalConfiguration.SCREEN_FXS_ENABLED));

        // Stands for the player's own choice. From now on a start with the slow card, which gave 0
        // before, must leave the 5 alone.
        GlobalConfiguration.SHADOW_TYPE = 5;
        Quality.ConfigureShadows();
        // The latest start made its own world and kept no host for it, so the frame is run through
        // World.Current and not through `host`.
        World.Current.Loop.RunFrame();
        var later = StartWith(14);
        Assert.Equal(5, GlobalConfiguration.SHADOW_TYPE);
        // Gives up the player's choice, so the slow card decides again and both values fall to 0.
        later.ResetPerformanceSettings();
        Assert.Equal((0, 0), (GlobalConfiguration.SHADOW_TYPE, later.GetSavedPerformanceConfiguration()));
    }

    [Fact]
    public void A_world_without_a_window_does_not_choose_the_pictures_of_one_that_has_it()
    {
        // The flag marks the assets of the first world. Beside makes a second world on the same
        // assets, and setting a configuration from there must not clear it.
        host.World.Assets.HasSmallPictures = true;
        HeadlessHost.Beside(host.World.Assets);
        Quality.SetPerformanceConfiguration(4, false, false);
        Assert.True(host.World.Assets.HasSmallPictures);
    }

    /// <summary>
    /// Keeps the latest progress and the end signal, so that the test can read them between two
    /// stretches of time.
    /// </summary>
    private sealed class Listener : PerformanceTestManager.PerformanceTestListenerBase
    {
        public float Progress { get; private set; }
        public bool IsFinished { get; private set; }
        public override void onUpdateProgress(float progress) => Progress = progress;
        public override void onPerformanceTestFinished() => IsFinished = true;
    }

    [Fact]
    public void The_frames_of_a_battle_rate_the_machine()
    {
        var listener = new Listener();
        host.World.Scenes.Open("PuddingMoor_01");
        PerformanceTestManager.SetListener(listener);
        host.RunSeconds(10.3);
        Assert.True(PerformanceTestManager.IsPeformanceTestBeingExecuted());
        // Progress does not run evenly from the start: it is below a third after 10.3 seconds, yet
        // 8 more are enough to finish.
        Assert.InRange(listener.Progress, 0.2, 0.3);

        // Thirty frames a second are enough for the second configuration, not for the third.
        host.RunSeconds(8);
        Assert.True(listener.IsFinished);
        // The time scale has to be back at 1 as well, or the game would go on at the pace of the
        // test.
        Assert.Equal((1, 1f), (Quality.GetSavedPerformanceConfiguration(), host.World.Clock.TimeScale));
    }

    [Fact]
    public void Battery_saving_gives_the_choices_back()
    {
        Quality.SetPerformanceConfiguration(3, false, false);
        // Has to come before LoadData, which overwrites the settings. Restoring then brings back
        // what configuration 3 had set: shadow type 1 and screen effects.
        Quality.SaveBatterySaveSettings();
        Quality.LoadData(JsonNode.Parse("""{"powerSavingMode":true}"""), true, true);
        Assert.True(GlobalConfiguration.POWER_SAVING_MODE);
        Quality.RestoreFromBatterySaveSettings(false, false);
        Assert.False(GlobalConfiguration.POWER_SAVING_MODE);
        Assert.Equal((1, true), (GlobalConfiguration.SHADOW_TYPE, GlobalConfiguration.SCREEN_FXS_ENABLED));
    }

    [Fact]
    public void The_server_is_told_in_its_own_words()
    {
        Quality.SetPerformanceConfiguration(4, false, false);
        // Compared as plain text, because names and values are joined by an equals sign and
        // JsonNode could not parse it. The way back, below, reads ordinary JSON.
        Assert.Equal(
            """{"qualitySettings" = "medium","screenFX" = "true","antiAliasing" = "true","shadows" = "pcf_8x","extraGeometry" = "false","powerSaving" = "false"}""",
            Quality.GetCurrentQualitySettingsAsJSON());
        // A record need not be complete: "no_pcf" alone gives 1, antiAliasing beside it raises
        // that to 2, and an empty record gives 0.
        foreach (var (record, index) in new[]
        {
            ("""{"shadows":"pcf_4x"}""", 4), ("""{"screenFX":"true"}""", 3),
            ("""{"antiAliasing":"true","shadows":"no_pcf"}""", 2), ("""{"shadows":"no_pcf"}""", 1), ("{}", 0)
        })
            Assert.Equal(index, Quality.CalculateQualitySettingsIndexFromJSON(JsonNode.Parse(record)));
    }

    /// <summary>
    /// The drawn size keeps the shape of the screen: 1440 * 1920 / 2960 gives 934. The interface is
    /// 1080 high in the same shape, so 1080 * 2960 / 1440 = 2220 wide, but at least 1920: for 1280
    /// x 800 the sum would give only 1728.
    /// </summary>
    [Theory]
    [InlineData(2960, 1440, 6.2f, 1920, 934, 2220)]
    [InlineData(1280, 800, 10, 1280, 800, 1920)]
    [InlineData(2048, 1536, 9.7f, 1920, 1440, 1920)]
    [InlineData(1920, 1080, 5, 1334, 750, 1920)]
    public void Dense_screens_draw_fewer_points(int width, int height, float inches, int drawnWidth, int drawnHeight, int interfaceWidth)
    {
        // The density is the diagonal in points divided by the diagonal in inches; 1920 x 1080 on
        // 5 inches gives 2203 / 5, about 441.
        var window = (NoWindow)host.World.Window;
        (window.Size, window.PixelsPerInch) = (new Vector2(width, height), new Vector2(width, height).Length() / inches);
        var config = new ScreenResolutionManager.ScreenResolutionConfig();
        ScreenResolutionManager.SharedInstance.Initialise(config);
        ScreenResolutionManager.SharedInstance.ChangeResolutionToInchExpected();
        Assert.Equal(new Vector2(drawnWidth, drawnHeight), ScreenResolutionManager.SharedInstance.GetNativeScreenResolution());
        Assert.Equal(interfaceWidth, config.m_kScreenReferenceGameResolution.X, 1f);
    }
}
