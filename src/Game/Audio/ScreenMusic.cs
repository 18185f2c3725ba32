namespace Stonewake.Game.Audio;

/// <summary>One composer plays for all screens. A screen that names another one gets it after a short silence, if it is still open then.</summary>
public sealed class ScreenMusic
{
    private const float FadeSeconds = 0.5f, DroneSeconds = 2, SilenceMilliseconds = 750;

    private string playing = "", next = "";
    private IScreen? waiting;
    private DeltaTimer? silence;

    public static ScreenMusic Instance => SingletonManager.Get<ScreenMusic>();

    /// <summary>The composer that a new screen has, as far as it is there yet.</summary>
    public GameAudioComposer? Open(IScreen screen)
    {
        var now = ObjectSearch.FindAny<GameAudioComposer>();
        var name = screen.mAudioObjectName;
        if (name.Length == 0) return now;
        var path = name is "Silence" or "SplashAudio" or "Audio" ? "Audio/Music/Menus/" + name : $"Audio/Scenes/{name}/Audio";
        // Whoever was waited for may have closed meanwhile.
        if (now == null) return silence is null || !waiting.Exists() ? Begin(path, screen) : null;
        if (path == playing)
        {
            now.fadePlayAudioDrones(DroneSeconds, screen.mMustPlayDroneMusic);
            return now;
        }
        now.stopAndDestroy(FadeSeconds);
        (next, waiting, silence) = (path, screen, new DeltaTimer(usesTicks: false));
        silence.Start(SilenceMilliseconds, loop: false);
        return null;
    }

    /// <summary>Once a frame of a screen: the composer that it has waited for, or null.</summary>
    public GameAudioComposer? Step(IScreen screen)
    {
        if (silence is null || screen != waiting || !silence.IsFinished()) return null;
        if (ObjectSearch.FindAny<GameAudioComposer>().Exists(out var late)) late.stopAndDestroy(FadeSeconds);
        return Begin(next, screen);
    }

    private GameAudioComposer? Begin(string path, IScreen screen)
    {
        (silence, waiting) = (null, null);
        var template = World.Current.Assets.Load<ObjectTemplate>(path);
        if (template == null) return null;
        var music = template.Create();
        World.Current.Scenes.Keep(music);
        playing = path;
        var composer = music.Get<GameAudioComposer>();
        if (composer.Exists()) composer.fadePlayAudioDrones(DroneSeconds, screen.mMustPlayDroneMusic);
        return composer;
    }
}
