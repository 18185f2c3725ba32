using Stonewake.Engine.Audio;

namespace Stonewake.Game.Audio;

/// <summary>
/// Plays the music of a screen or a battle. Below its object stand the songs, each with its layers, and the drones: ambient loops that come and go by name.
/// </summary>
public class GameAudioComposer : Component
{
    public const string Tag = "AudioObject";
    public const string PAUSE_MUSIC = "pauseMusic", RESUME_MUSIC = "resumeMusic", PAUSE_DRONES = "pauseDrones", RESUME_DRONES = "resumeDrones";
    public const string EVENT_CHANGE_MUSIC_VOLUME = "changeMusicVolume";

    private const float DefaultTransitionTime = 1;

    private MusicGroup? mCurrentMusicGroup;
    private IAudioComposerBehaviour? behaviour;
    private float destroyIn = -1;
    private AssetRequest<SoundClip>[]? next;
    private readonly Queue<SoundClip> unprepared = [];
    private SoundClip? preparing;

    [TemplateField] public bool mStartOnAwake { get; set; }

    /// <summary>The music of the places to which the player will go from here. It is made while he is still here.</summary>
    [TemplateField] public string mNextMusic { get; set; } = "";

    /// <summary>The bars at which each song may change or hand over, as JSON.</summary>
    [TemplateField] public string mBarsToTransitions { get; set; } = "";

    public List<MusicGroup> MusicGroups { get; private set; } = [];
    public List<MusicPart> AudioDrones { get; private set; } = [];
    public bool musicOn { get; private set; }
    public bool dronesOn { get; private set; }
    public bool PerformanceStatusDirty { get; set; } = true;
    public bool isAnyMusicPlaying => MusicGroups.Exists(static group => group.isPlaying);
    /// <summary>Fades away and goes.</summary>
    public bool isEnding => destroyIn >= 0;
    public MusicGroup? getCurrentMusicGroup => mCurrentMusicGroup;

    /// <summary>An event for whatever music there is.</summary>
    public static void TellAll(string evt, params IReadOnlyList<string> p)
    {
        foreach (var music in ObjectSearch.FindTagged(Tag))
            if (music.Get<GameAudioComposer>().Exists(out var composer)) composer.onEvent(evt, p);
    }

    protected override void OnCreated()
    {
        MusicGroups = Owner.GetAllBelow<MusicGroup>();
        AudioDrones = [.. Owner.GetAllBelow<SoundSource>()
            .Where(static source => source.Owner.GetAbove<MusicGroup>() == null)
            .Select(static source => new MusicPart(source))];
        foreach (var group in MusicGroups) group.Gather();
        Transition.Read(mBarsToTransitions, MusicGroups, onTransitionToNextGroup);
        var audio = GameAudioManager.SharedInstance;
        (musicOn, dronesOn) = (audio.globalMusicVolume != 0, audio.globalDronesVolume != 0);
        foreach (var drone in AudioDrones) drone.audioSource.Volume = 0;
        if (mStartOnAwake) StartGroup(0, 0);
        behaviour = Get<IAudioComposerBehaviour>();
        if (behaviour.Exists())
        {
            behaviour.mAudioComposerRef = this;
            behaviour.Init();
        }
        if (World.Current.Service<SoundMixer>().IsHeard)
            next = Array.ConvertAll(mNextMusic.Split(' ', StringSplitOptions.RemoveEmptyEntries), path => World.Current.Assets.LoadAsync<SoundClip>(path));
    }

    protected override void OnFrame()
    {
        if (destroyIn >= 0 && (destroyIn -= World.Current.Clock.RealDelta) < 0) Owner.Destroy();
        foreach (var group in MusicGroups) group.Update();
        foreach (var drone in AudioDrones) drone.Update();
        UpdateFromGlobalVolume();
        if (behaviour.Exists()) behaviour.Update();
        if (next is not null && Array.TrueForAll(next, static piece => piece.IsDone)) Plan();
        // One at a time: whoever goes elsewhere waits for one piece at the most before his own is made.
        if ((preparing == null || preparing.IsReady) && unprepared.TryDequeue(out preparing)) preparing.Prepare();
    }

    protected override void OnDestroyed()
    {
        if (behaviour.Exists()) behaviour.Destroy();
    }

    protected override void OnPaused(bool paused) => (musicOn, dronesOn, PerformanceStatusDirty) = (!paused, !paused, true);

    /// <summary>Begins a song from its start, also the one that plays.</summary>
    public void StartGroup(int group, float fadeOut)
    {
        if (group < MusicGroups.Count) Begin(MusicGroups[group], fadeOut);
    }

    /// <summary>The song that plays already goes on.</summary>
    public void StartGroup(string groupID, float fadeOut)
    {
        foreach (var group in MusicGroups)
            if (group.ID == groupID && group != mCurrentMusicGroup) Begin(group, fadeOut);
    }

    public void StartHorizontalTransition(int toPart)
    {
        if (HasGroup()) mCurrentMusicGroup!.StartHorizontalTransition(toPart);
    }

    public void StartHorizontalTransition(string? toPart)
    {
        if (HasGroup()) mCurrentMusicGroup!.StartHorizontalTransition(Math.Max(0, mCurrentMusicGroup.IndexOf(toPart)));
    }

    /// <param name="toPart">-1 for the next one.</param>
    public void StartVerticalTransition(int toPart)
    {
        if (HasGroup()) mCurrentMusicGroup!.StartVerticalTransition(toPart < 0 ? mCurrentMusicGroup.getCurrentVerticalPart + 1 : toPart, DefaultTransitionTime);
    }

    /// <param name="toPart">Null for the next one. A name that no layer has ends in silence.</param>
    public void StartVerticalTransition(string? toPart)
    {
        if (toPart is null) StartVerticalTransition(-1);
        else if (HasGroup()) mCurrentMusicGroup!.StartVerticalTransition(mCurrentMusicGroup.IndexOf(toPart), DefaultTransitionTime);
    }

    public void onEvent(string evt, params IReadOnlyList<string> p)
    {
        switch (evt)
        {
            case PAUSE_MUSIC or RESUME_MUSIC:
                (musicOn, PerformanceStatusDirty) = (evt == RESUME_MUSIC, true);
                break;
            case PAUSE_DRONES or RESUME_DRONES:
                (dronesOn, PerformanceStatusDirty) = (evt == RESUME_DRONES, true);
                break;
            case EVENT_CHANGE_MUSIC_VOLUME when mCurrentMusicGroup.Exists(out var group):
                group.FadeTo(Number(p, 0), Number(p, 1));
                break;
        }
        if (behaviour.Exists()) behaviour.onEvent(evt, p);
    }

    public void fadePlayAudioDrones(float ttl, params IReadOnlyCollection<string> dronesToPlay)
    {
        foreach (var drone in AudioDrones) drone.FadeTo(ttl, dronesToPlay.Contains(drone.name) ? 1 : 0);
    }

    /// <summary>Ends all music, and the music object with it.</summary>
    public virtual void stopAndDestroy(float fade)
    {
        destroyIn = Math.Max(fade, 0);
        Stop(destroyIn);
        fadePlayAudioDrones(destroyIn);
    }

    public virtual void Stop(float fade)
    {
        foreach (var group in MusicGroups) group.Stop(fade);
    }

    public void onTransitionToNextGroup(MusicGroup currGroup)
    {
        currGroup.Stop(0);
        mCurrentMusicGroup = currGroup.horizontalSequencePart;
    }

    protected virtual void UpdateFromGlobalVolume()
    {
        if (!PerformanceStatusDirty) return;
        PerformanceStatusDirty = false;
        foreach (var group in MusicGroups)
            foreach (var part in group.verticalParts) part.Sound(musicOn);
        foreach (var drone in AudioDrones) drone.Sound(dronesOn && drone.audioSource.Volume > 0);
    }

    /// <summary>What plays already is rendered first, then what the player hears elsewhere, then what may follow here.</summary>
    private void Plan()
    {
        var own = Owner.GetAllBelow<SoundSource>().ToLookup(static source => source.IsPlaying, static source => source.Clip);
        foreach (var clip in own[true].Concat(next!.Select(static piece => piece.Asset)).Concat(own[false]))
            if (clip.Exists()) unprepared.Enqueue(clip);
        next = null;
    }

    private void Begin(MusicGroup group, float fadeOut)
    {
        if (mCurrentMusicGroup.Exists(out var current)) current.Stop(fadeOut);
        mCurrentMusicGroup = group;
        group.Start(0);
    }

    private bool HasGroup()
    {
        if (mCurrentMusicGroup == null) StartGroup(0, 0);
        return mCurrentMusicGroup.Exists();
    }

    private static float Number(IReadOnlyList<string> p, int index) =>
        index < p.Count && float.TryParse(p[index], System.Globalization.CultureInfo.InvariantCulture, out var value) ? value : 0;
}

public sealed class BattleGameAudioComposer : GameAudioComposer;
