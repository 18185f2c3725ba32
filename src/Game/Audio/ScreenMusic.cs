namespace Stonewake.Game.Audio;

/// <summary>One composer plays for all screens. A screen that names another one gets it after a short silence.</summary>
public sealed class ScreenMusic
{
    private const float FadeSeconds = 0.5f, DroneSeconds = 2, SilenceMilliseconds = 750;
    private const int Floors = 10;

    private string playing = "";
    private IScreen? waiting;
    private DeltaTimer? silence;

    public static ScreenMusic Instance => SingletonManager.Get<ScreenMusic>();

    /// <summary>Where many fights stand in one place, every other ten have its second music.</summary>
    /// <param name="before">How many of the place's fights come before this one.</param>
    public static string Of(string place, int before)
    {
        var higher = place + "Higher";
        return before / Floors % 2 == 1 && World.Current.Assets.Folder.FileOf($"Audio/Scenes/{higher}/Audio", ".xml") is not null ? higher : place;
    }

    /// <summary>The composer that a new screen has, as far as it is there yet.</summary>
    public GameAudioComposer? Open(IScreen screen)
    {
        var now = ObjectSearch.FindAny<GameAudioComposer>();
        if (screen.mAudioObjectName.Length == 0) return now;
        if (now == null && silence is null) return Begin(screen);
        if (now.Exists() && !now.isEnding && screen.mAudioObjectName == playing)
        {
            now.fadePlayAudioDrones(DroneSeconds, screen.mMustPlayDroneMusic);
            return now;
        }
        // During a change the last screen that names its music gets it.
        waiting = screen;
        if (silence is not null && (now == null || now.isEnding)) return null;
        now!.stopAndDestroy(FadeSeconds);
        silence = new DeltaTimer(usesTicks: false);
        silence.Start(SilenceMilliseconds, loop: false);
        return null;
    }

    /// <summary>Once a frame of a screen: the composer that it has waited for, or null.</summary>
    public GameAudioComposer? Step(IScreen screen)
    {
        if (silence is null || !silence.IsFinished()) return null;
        // If the one that waited has closed, the player is on another that would stay silent.
        if (screen != waiting && (waiting.Exists() || screen.mAudioObjectName.Length == 0 && !ScreenManager.Instance.isOnTop(screen.Owner))) return null;
        if (ObjectSearch.FindAny<GameAudioComposer>().Exists(out var late)) late.stopAndDestroy(FadeSeconds);
        return Begin(screen);
    }

    /// <summary>A battle is not heard where it is over: a screen without music of its own gets that of the place around it.</summary>
    public void LeaveBattle(IScreen screen, string place)
    {
        if (screen.mAudioObjectName.Length > 0) return;
        screen.mAudioObjectName = place;
        screen.loadMusic();
    }

    private static string Path(string name) => name is "Silence" or "SplashAudio" or "Audio" ? "Audio/Music/Menus/" + name : $"Audio/Scenes/{name}/Audio";

    private GameAudioComposer? Begin(IScreen screen)
    {
        // One without music of its own takes what was to come.
        var name = (screen.mAudioObjectName.Length > 0 ? screen : waiting!).mAudioObjectName;
        (silence, waiting) = (null, null);
        var template = World.Current.Assets.Load<ObjectTemplate>(Path(name));
        if (template == null) return null;
        playing = name;
        var music = template.Create();
        World.Current.Scenes.Keep(music);
        var composer = music.Get<GameAudioComposer>();
        if (composer.Exists()) composer.fadePlayAudioDrones(DroneSeconds, screen.mMustPlayDroneMusic);
        return composer;
    }
}
