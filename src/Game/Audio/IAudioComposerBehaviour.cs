namespace Stonewake.Game.Audio;

/// <summary>Decides what a composer plays. Stands beside it on the music object.</summary>
public abstract class IAudioComposerBehaviour : Component
{
    public GameAudioComposer mAudioComposerRef { get; internal set; } = null!;

    public virtual void Init() { }
    public virtual void Update() { }
    public virtual void Destroy() { }
    public virtual void onEvent(string evt, IReadOnlyList<string> p) { }
}

/// <summary>Plays the songs in random order, with a pause between two of them, and none twice in a row.</summary>
public sealed class MenuAudioBehaviour : IAudioComposerBehaviour
{
    private const float OFFSET = 1;

    private readonly int[] mMusicQueueIndex = new int[2];
    private double mNextSongAt = -1;

    public override void Init()
    {
        __randomSongAt(0);
        var songs = mAudioComposerRef.MusicGroups;
        // On the very first visit nobody waits in silence for a song while another one is there, or nearly.
        if (songs.FindIndex(static song => song.IsPrepared) is >= 0 and var soon && !songs[mMusicQueueIndex[0]].IsPrepared) mMusicQueueIndex[0] = soon;
        __randomSongAt(1);
        __playSong();
    }

    public override void Update()
    {
        // A popup may hold the game's own time.
        var now = World.Current.Clock.RealTime;
        if (mNextSongAt < 0 && mAudioComposerRef.musicOn && !mAudioComposerRef.isAnyMusicPlaying) mNextSongAt = now + OFFSET;
        if (mNextSongAt > 0 && now > mNextSongAt) __playSong();
    }

    private void __randomSongAt(int position)
    {
        var songs = mAudioComposerRef.MusicGroups.Count;
        if (songs < 1) return;
        var song = World.Current.Random.Range(0, songs - position);
        if (position > 0 && song >= mMusicQueueIndex[0]) song++;
        mMusicQueueIndex[position] = Math.Min(songs - 1, song);
    }

    private void __playSong()
    {
        mNextSongAt = -1;
        if (mAudioComposerRef.MusicGroups.Count == 0) return;
        mAudioComposerRef.StartGroup(mMusicQueueIndex[0], 0);
        mMusicQueueIndex[0] = mMusicQueueIndex[1];
        __randomSongAt(1);
    }
}

/// <summary>Follows a battle: another layer for every wave, and the songs of its end.</summary>
public sealed class BattleAudioBehaviour : IAudioComposerBehaviour
{
    private const string EVENT_CHANGE_WAVE = "changeWave", EVENT_VICTORY = "victory";
    private const float FadeOut = 0.3f;

    private bool _mustPlayVictoryIdle;

    public override void Init() => mAudioComposerRef.StartHorizontalTransition(0);

    public override void onEvent(string evt, IReadOnlyList<string> p)
    {
        switch (evt)
        {
            case EVENT_VICTORY:
                mAudioComposerRef.StartGroup("Victory", FadeOut);
                _mustPlayVictoryIdle = true;
                break;
            case EVENT_CHANGE_WAVE when p.Count > 0 && int.TryParse(p[0], System.Globalization.CultureInfo.InvariantCulture, out var wave):
                // After a victory the next fight may be in the same place.
                if (mAudioComposerRef.getCurrentMusicGroup is null or { ID: "Victory" or "VictoryIdle" })
                {
                    mAudioComposerRef.StartGroup(0, FadeOut);
                    Init();
                }
                _mustPlayVictoryIdle = false;
                mAudioComposerRef.StartVerticalTransition(wave);
                break;
        }
    }

    public override void Update()
    {
        if (!_mustPlayVictoryIdle || mAudioComposerRef.isAnyMusicPlaying) return;
        mAudioComposerRef.StartGroup("VictoryIdle", 0);
        _mustPlayVictoryIdle = false;
    }
}
