using Stonewake.Engine.Audio;

namespace Stonewake.Game.Audio;

/// <summary>An older and simpler composer, for music templates that still carry it: layers that replace each other, and drones.</summary>
public class GameAudioComposerOld : Component
{
    public const float DEFAULT_FADE_DURATION = 1;

    /// <summary>A source on its way to a volume.</summary>
    public record struct MusicPart(SoundSource? audioSource, float targetVolume, float fadeDuration);

    private MusicPart[] layers = [], drones = [];
    private bool mMusicOn, mDronesOn;
    private float destroyIn = -1;

    [TemplateField] public List<SoundSource> mMusicParts { get; set; } = [];
    [TemplateField] public List<SoundSource> mAudioDrones { get; set; } = [];

    public MusicPart mCurrentMusicPart { get; set; }
    public MusicPart mNextMusicPart { get; set; }

    /// <summary>Position of the current layer, in seconds, at which the next one takes over; none for at once.</summary>
    public float? mPlayNextPartAt { get; set; }
    public bool PerformanceStatusDirty { get; set; } = true;
    public bool isAnyMusicPlaying => Array.Exists(layers, static part => part.audioSource!.IsPlaying);

    public static MusicPart GetMusicPart(SoundSource source) => new(source, 1, DEFAULT_FADE_DURATION);

    protected override void OnCreated()
    {
        var audio = GameAudioManager.SharedInstance;
        (mMusicOn, mDronesOn) = (audio.globalMusicVolume != 0, audio.globalDronesVolume != 0);
        layers = [.. mMusicParts.Select(GetMusicPart)];
        drones = [.. mAudioDrones.Select(static source => new MusicPart(source, source.Volume, DEFAULT_FADE_DURATION))];
        if (layers.Length > 0) mCurrentMusicPart = layers[0];
        updateMutes();
        foreach (var part in layers) part.audioSource!.Volume = part.targetVolume;
        // They come in slowly, each to the volume that its template names.
        foreach (var drone in drones) drone.audioSource!.Volume = 0;
        foreach (var part in layers.Concat(drones)) part.audioSource!.Play();
    }

    protected override void OnFrame()
    {
        if (layers.Length > 0 && mNextMusicPart.audioSource.Exists()) TakeNext();
        if (destroyIn >= 0 && (destroyIn -= World.Current.Clock.RealDelta) < 0) Owner.Destroy();
        foreach (var part in layers) AdjustVolume(part);
        foreach (var drone in drones) AdjustVolume(drone);
        UpdateFromGlobalVolume();
        UpdateExtended();
    }

    protected override void OnPaused(bool paused) => (mMusicOn, mDronesOn, PerformanceStatusDirty) = (!paused, !paused, true);

    protected virtual void UpdateExtended() { }

    /// <summary>Only the current layer is heard.</summary>
    public void updateMutes()
    {
        for (var i = 0; i < layers.Length; i++)
            layers[i] = layers[i] with { targetVolume = layers[i].audioSource == mCurrentMusicPart.audioSource ? 1 : 0, fadeDuration = DEFAULT_FADE_DURATION };
    }

    public void AdjustVolume(MusicPart part)
    {
        var source = part.audioSource!;
        var step = part.fadeDuration == 0 ? 1 : World.Current.Clock.RealDelta / part.fadeDuration;
        source.Volume += Math.Clamp(part.targetVolume - source.Volume, -step, step);
        PerformanceStatusDirty = true;
    }

    public void fadeAudioDronesTo(bool play, float ttl)
    {
        for (var i = 0; i < drones.Length; i++) drones[i] = drones[i] with { targetVolume = play ? 1 : 0, fadeDuration = ttl };
    }

    public void fadePlayAudioDrones(float ttl, params IReadOnlyCollection<string> dronesToPlay)
    {
        for (var i = 0; i < drones.Length; i++)
            drones[i] = drones[i] with { targetVolume = dronesToPlay.Contains(drones[i].audioSource!.Owner.Name) ? 1 : 0, fadeDuration = ttl };
    }

    public virtual void stopAndDestroy(float fade)
    {
        destroyIn = Math.Max(fade, 0);
        for (var i = 0; i < layers.Length; i++) layers[i] = layers[i] with { targetVolume = 0, fadeDuration = destroyIn };
    }

    public virtual void onEvent(string evt, params IReadOnlyList<string> p)
    {
        if (evt is GameAudioComposer.PAUSE_MUSIC or GameAudioComposer.RESUME_MUSIC) mMusicOn = evt == GameAudioComposer.RESUME_MUSIC;
        else if (evt is GameAudioComposer.PAUSE_DRONES or GameAudioComposer.RESUME_DRONES) mDronesOn = evt == GameAudioComposer.RESUME_DRONES;
        else return;
        PerformanceStatusDirty = true;
    }

    protected virtual void UpdateFromGlobalVolume()
    {
        if (!PerformanceStatusDirty) return;
        PerformanceStatusDirty = false;
        Refresh(layers);
        Refresh(drones);
    }

    private void Refresh(MusicPart[] parts)
    {
        foreach (var part in parts)
        {
            var source = part.audioSource!;
            if (source.Group.Contains("music", StringComparison.OrdinalIgnoreCase)) Sound(source, mMusicOn);
            else if (source.Group.Contains("drones", StringComparison.OrdinalIgnoreCase)) Sound(source, mDronesOn && source.Volume > 0);
        }
    }

    private void TakeNext()
    {
        if (mPlayNextPartAt is { } at)
        {
            if (mCurrentMusicPart.audioSource!.Time < at) return;
            mNextMusicPart.audioSource!.PlayFrom(at);
        }
        (mCurrentMusicPart, mNextMusicPart, mPlayNextPartAt) = (mNextMusicPart, default, null);
        updateMutes();
    }

    private static void Sound(SoundSource source, bool on)
    {
        if (on) source.Resume();
        else source.Pause();
    }
}
