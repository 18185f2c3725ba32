/*
 * Binds the rows of the debug menu to settings of the running game. SetUpSwitches and SetUpSliders
 * describe each row once, and Switch and Slide find it by name, give it the present value and
 * attach the handler, in that order. A handler changes the setting first and then shows the
 * message or label. The buttons do the rest: they step the interface of GDCManager, change the
 * resolution, or time the loading of a player whose answer arrives later through a callback.
 */
using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Core.GlobalConfiguration;

namespace Stonewake.Game.Tools;

/// <summary>The debug menu: switches and sliders of the running game. A page of its own changes the player.</summary>
public sealed class PopupDebug : PopupInGameEditor
{
    /// <summary>
    /// Priorities double from step to step, so the slider holds a step and not the priority;
    /// Priority turns one into the other.
    /// </summary>
    private const int LeastPriority = 128, MostPrioritySteps = 6;

    /// <summary>
    /// The position in this list is the number stored in ANTIALIAS, so entries can't be reordered
    /// without changing what a stored number means.
    /// </summary>
    private static readonly string[] Edges = ["Disabled", "FXAA P1", "FXAA P2", "FXAA 2", "FXAA 3", "NFAA", "SSAA", "DLAA"];
    private static readonly string[] Levels = ["Low", "Medium", "High", "Very High"];
    /// <summary>
    /// One label for each value of SHADOW_TYPE, 0 to 8. The repeated label is needed because the
    /// length of the list sets the slider's end: values 5 to 8 share it.
    /// </summary>
    private static readonly string[] ShadowKinds =
    [
        "Simple Circle", "RealTime NO PCF", "RealTime PCF2x2", "RealTime PCF3x3", "RealTime PCF4x4",
        "RealTime PCF5x5", "RealTime PCF5x5", "RealTime PCF5x5", "RealTime PCF5x5"
    ];

    [Part("MainScreen")] private PushButton mainScreen = null!;
    [Part("SetResolution")] private PushButton resolution = null!;
    [Part("HideUI")] private PushButton hideUI = null!;
    [Part("NETvsHDSpeed")] private PushButton bothTimes = null!;
    [Part("HDSpeed")] private PushButton diskTime = null!;
    [Part("TestSpeedUserId")] private TextField mTextTestSpeedUserId = null!;
    [Part("TestSpeedNetTime")] private TextView mTextTestSpeedNetTime = null!;
    [Part("TestSpeedHDTime")] private TextView mTextTestSpeedHDTime = null!;
    [Part("UserIdValue")] private TextView userId = null!;
    [Part("EnvironmentValue")] private TextView server = null!;

    /// <summary>
    /// Position in the round of four that NextResolution goes through.
    /// </summary>
    private int mSetResolutionNext;

    public override void configure(string parameters)
    {
        base.configure(parameters);
        SetUpSwitches();
        SetUpSliders();
        mainScreen.Clicked += toMainScreen;
        resolution.Clicked += NextResolution;
        // The ! rests on update, which makes the button usable only while a GDCManager exists.
        hideUI.Clicked += static () => GDCManager.SharedInstance!.ui();
        bothTimes.Clicked += () => Measure(withNetwork: true);
        diskTime.Clicked += () => Measure(withNetwork: false);
        UIUtils.setText(userId, GameSessionManager.SharedInstance.IsLogged() ? GameSessionManager.SharedInstance.GetUID() ?? "" : "");
        UIUtils.setText(server, ServerManager.SharedInstance.GetServerConfig()?.GetServerURLComplete(false) ?? "");
        UIUtils.setText(mTextTestSpeedNetTime, "");
        UIUtils.setText(mTextTestSpeedHDTime, "");
    }

    public override void update()
    {
        base.update();
        // Asked each frame, as the manager can come or go while the menu is open.
        hideUI.Interactable = GDCManager.SharedInstance.Exists();
    }

    private void SetUpSwitches()
    {
        var quality = QualitySettingsManager.SharedInstance;
        Switch("DebugConsole", DEBUG_ENABLED, "Debug console enabled", "Debug console disabled", static on =>
        {
            DEBUG_ENABLED = on;
            if (on) ScreenManager.Instance.open<ScreenDebug>(layer: UIManager.eUILayer.E_DEBUG_UI);
            else ScreenManager.Instance.close("Debug");
        });
        // The starting value is read from whether the screen of statistics exists, not from a
        // flag. The last argument refuses the change while no ScreenUI is open, and so covers the
        // ! in the handler.
        Switch("ShowFPS", ScreenManager.Instance.exists("InGameStats"), "FPS counter enabled", "FPS counter disabled",
            static on => ScreenUI.Open!.GameScene.FPSVisible = on, static () => ScreenUI.Open.Exists());
        Switch("FixFPSs", FIXED_TO_30_FPS, "Fixed to 30 FPSs", "Not fixed to 30 FPSs", on =>
        {
            // ConfigureFrameRate takes no argument, so the new choice has to be in the flag before
            // the call. The same order holds for the screen effects, the antialiasing and the
            // quality level below.
            FIXED_TO_30_FPS = on;
            quality.ConfigureFrameRate();
        });
        Switch("OptimiserEnabled", SCENE_OPTIMISER_ENABLED, "Scene using optimiser", "Scene NOT using optimiser",
            static on => SceneOptimiser.SharedInstance.m_IsEnabled = SCENE_OPTIMISER_ENABLED = on);
        Switch("ScreenFXsEnabled", SCREEN_FXS_ENABLED, "Screen FXs are ON", "Screen FXs are OFF", on =>
        {
            SCREEN_FXS_ENABLED = on;
            quality.ConfigureScreenFXs();
        });
        // From here on the switches only write a flag and call nothing to apply it; the change
        // shows when other code next reads the flag.
        Switch("ResourceLoaderEnabled", USE_ASYNC_RESOURCE_LOADER, "ResourceLoader ON", "ResourceLoader OFF", static on => USE_ASYNC_RESOURCE_LOADER = on);
        Switch("DisableGameUI", GAME_UI_ENABLED, "Game UI ON", "Game UI OFF", static on => GAME_UI_ENABLED = on);
        Switch("DisableGameParticles", GAME_PARTICLES_ENABLED, "Game Particles ON", "Game Particles OFF", static on => GAME_PARTICLES_ENABLED = on);
        Switch("PreloaderEnabled", PRE_LOADING_ENABLED, "Preloader is enabled", "Preloader is disabled", static on => PRE_LOADING_ENABLED = on);
    }

    private void SetUpSliders()
    {
        var (quality, audio) = (QualitySettingsManager.SharedInstance, GameAudioManager.SharedInstance);
        // A largest value of 1 gives a slider with fractions, which suits a volume; the lists
        // below have larger ends and move in whole steps.
        Slide("MusicLevel", 1, audio.globalMusicVolume, Percent, x => audio.globalMusicVolume = x);
        Slide("SFXLevel", 1, audio.globalSfxVolume, Percent, x => audio.globalSfxVolume = x);
        // ElementAtOrDefault gives null for a stored number outside the list, and Slide then
        // leaves the label alone instead of failing.
        Slide("Antialias", Edges.Length - 1, ANTIALIAS, static x => Edges.ElementAtOrDefault((int)x), x =>
        {
            ANTIALIAS = (int)x;
            quality.ConfigureAntiAlias();
        });
        Slide("QualitySettingsLevel", Levels.Length - 1, QUALITY_SETTINGS_LEVEL, static x => Levels.ElementAtOrDefault((int)x), x =>
        {
            QUALITY_SETTINGS_LEVEL = (int)x;
            quality.ConfigureQualitySettingsLevel();
        });
        Slide("ShadowType", ShadowKinds.Length - 1, SHADOW_TYPE, static x => ShadowKinds.ElementAtOrDefault((int)x), static x => SHADOW_TYPE = (int)x);
        // Finds the step for the present priority, the reverse of Priority: 1024 / 128 is 8, its
        // logarithm is 3, so the step is 4, and Priority(4) is 128 << 3, again 1024. Math.Max
        // keeps the logarithm from being taken of 0.
        Slide("AsyncPrioMax", MostPrioritySteps, 1 + (int)Math.Log2(Math.Max(1, ZephraUtils.MaxPriorityForAsyncTasks / LeastPriority)),
            static x => Text(Priority(x)), static x => ZephraUtils.SetMaxPriorityForAsyncTasks(Priority(x)));
    }

    /// <param name="canChange">Asked before each change; otherwise nothing happens.</param>
    private void Switch(string name, bool value, string whenOn, string whenOff, Action<bool> change, Func<bool>? canChange = null)
    {
        // A row or toggle missing from the layout is passed over without a message, so a misspelt
        // name shows only as a switch that does nothing.
        if (!Owner.FindBelow(name).Exists(out var row) || !row.Get<CheckToggle>().Exists(out var toggle)) return;
        // Silent and before the handler is attached: opening the menu must show the settings, not
        // apply them again.
        toggle.SetSilently(value);
        toggle.Changed += on =>
        {
            if (canChange?.Invoke() == false)
            {
                // The toggle has already moved when this runs, so it is turned back, silently, as
                // the handler would otherwise be called for its own correction.
                toggle.SetSilently(!on);
                return;
            }
            change(on);
            setAction(on ? whenOn : whenOff);
        };
    }

    /// <param name="describe">None leaves the label as it is.</param>
    private void Slide(string name, float largest, float value, Func<float, string?> describe, Action<float> change)
    {
        if (!Owner.FindBelow(name).Exists(out var row) || !row.GetBelow<ValueSlider>().Exists(out var slider)) return;
        (slider.Largest, slider.WholeNumbers) = (largest, largest > 1);
        slider.SetSilently(value);
        slider.Changed += x =>
        {
            change(x);
            Show(x);
        };
        // The silent start above doesn't reach the handler, so the first label is written here.
        Show(value);

        void Show(float x)
        {
            if (describe(x) is { } text) UIUtils.setText(row.FindBelow("Label"), text);
        }
    }

    /// <summary>On a desk the window decides; other devices can be asked for fewer pixels.</summary>
    private void NextResolution()
    {
        var screen = ScreenResolutionManager.SharedInstance;
        // The counter starts at 0 and is tested before it moves on, so the second press of a round
        // asks for the expected size and the fourth for the native one.
        if (mSetResolutionNext == 1) screen.ChangeResolutionToInchExpected();
        else if (mSetResolutionNext == 3) screen.SetNativeResolution((int)screen.GetRealScreenSize().X, (int)screen.GetRealScreenSize().Y, false);
        mSetResolutionNext = (mSetResolutionNext + 1) % 4;
    }

    private void Measure(bool withNetwork)
    {
        // Spaces around a pasted id are dropped. With nothing left, the labels ask for an id and
        // no measurement starts.
        var id = mTextTestSpeedUserId.Text.Trim();
        var text = id.Length == 0 ? "Enter UserID" : "...";
        UIUtils.setText(mTextTestSpeedNetTime, withNetwork ? text : "N/A");
        UIUtils.setText(mTextTestSpeedHDTime, text);
        // The same measurement runs for both buttons; withNetwork only decides whether the network
        // time is shown or stays "N/A".
        if (id.Length > 0) ManagerGameFlow.getThis().addActionTestUniverseNetHD(id, (network, disk) =>
        {
            // The answer may come after the menu has been closed, when its labels must no longer
            // be touched.
            if (!this.Exists()) return;
            if (withNetwork) UIUtils.setText(mTextTestSpeedNetTime, Seconds(network));
            UIUtils.setText(mTextTestSpeedHDTime, Seconds(disk));
        });
    }

    /// <summary>
    /// Steps 0 and 1 both give 128, as the shift can't go below 0; step 6 gives 128 &lt;&lt; 5,
    /// which is 4096.
    /// </summary>
    private static int Priority(float step) => LeastPriority << Math.Max(0, (int)step - 1);
    /// <summary>
    /// The cast cuts off and doesn't round: 0.999 shows as 99.
    /// </summary>
    private static string Percent(float scale) => Text((int)(scale * 100));
    /// <summary>
    /// A negative time is the sign that the player was not found; 1.5 becomes "1.500 s".
    /// </summary>
    private static string Seconds(double time) => time < 0 ? "No such player" : time.ToString("0.000 s", CultureInfo.InvariantCulture);
}
