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
    /// <summary>Whoever comes back for less than that hears the next song.</summary>
    private const float LeastRest = 12, ReturnTime = 1.5f;

    private readonly int[] mMusicQueueIndex = new int[2];
    private double mNextSongAt = -1;

    public override void Init()
    {
        __randomSongAt(0);
        var songs = mAudioComposerRef.MusicGroups;
        var from = 0.0;
        if (ScreenMusic.Instance.TakeUnfinished() is { } left && songs.FindIndex(song => song.ID == left.Song) is >= 0 and var place)
        {
            mMusicQueueIndex[0] = place;
            from = left.Seconds;
        }
        // On the very first visit nobody waits in silence for a song while another one is there, or nearly.
        else if (songs.FindIndex(static song => song.IsPrepared) is >= 0 and var soon && !songs[mMusicQueueIndex[0]].IsPrepared) mMusicQueueIndex[0] = soon;
        __randomSongAt(1);
        if (from > 0 && from > songs[mMusicQueueIndex[0]].Length - LeastRest) (mMusicQueueIndex[0], from) = (mMusicQueueIndex[1], 0);
        __playSong(from);
    }

    public override void Update()
    {
        var now = World.Current.Clock.GameTime;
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

    private void __playSong(double from = 0)
    {
        mNextSongAt = -1;
        if (mAudioComposerRef.MusicGroups.Count == 0) return;
        mAudioComposerRef.StartGroup(mMusicQueueIndex[0], 0, from);
        if (from > 0) mAudioComposerRef.getCurrentMusicGroup!.FadeIn(ReturnTime);
        mMusicQueueIndex[0] = mMusicQueueIndex[1];
        __randomSongAt(1);
    }
}

/// <summary>Follows a battle: another layer for every wave, and the songs of its end.</summary>
public sealed class BattleAudioBehaviour : IAudioComposerBehaviour
{
    private const string EVENT_CHANGE_WAVE = "changeWave", EVENT_VICTORY = "victory", EVENT_DEFEAT = "defeat";
    private const float FadeOut = 0.3f;
    private const int Phrase = 8;

    private string _idle = "";

    public override void Init() => Fight();

    public override void onEvent(string evt, IReadOnlyList<string> p)
    {
        switch (evt)
        {
            case EVENT_VICTORY:
                mAudioComposerRef.StartGroup("Victory", FadeOut);
                _idle = "VictoryIdle";
                break;
            case EVENT_DEFEAT:
                mAudioComposerRef.StartGroup("Defeat", FadeOut);
                _idle = "DefeatIdle";
                break;
            case EVENT_CHANGE_WAVE when p.Count > 0 && int.TryParse(p[0], System.Globalization.CultureInfo.InvariantCulture, out var wave):
                // Another try, or the next fight in the same place.
                if (mAudioComposerRef.getCurrentMusicGroup != mAudioComposerRef.MusicGroups[0]) Fight();
                _idle = "";
                mAudioComposerRef.StartVerticalTransition(wave);
                break;
        }
    }

    public override void Update()
    {
        if (_idle.Length == 0 || mAudioComposerRef.isAnyMusicPlaying) return;
        mAudioComposerRef.StartGroup(_idle, 0);
        _idle = "";
    }

    /// <summary>Most fights are over before the song is, so each begins with another part of it.</summary>
    private void Fight()
    {
        if (mAudioComposerRef.MusicGroups is not [var song, ..]) return;
        mAudioComposerRef.StartGroup(0, FadeOut, World.Current.Random.Range(0, Math.Max(1, song.barsPerSong / Phrase)) * Phrase * song.Bar);
        mAudioComposerRef.StartHorizontalTransition(0);
    }
}
