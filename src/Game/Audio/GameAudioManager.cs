using Stonewake.Engine.Audio;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Audio;

/// <summary>Plays all sounds of the game on eight channels and holds the volumes of music, sounds and ambience.</summary>
public sealed partial class GameAudioManager
{
    public enum eSFXOutputChannel { MAIN, COMMON_CREATURES, COMMON_EFFECTS, UI }

    public const int c_iAudioChannels = 8;
    public const float MIN_VOLUME_GAIN = MixerGroup.Least;
    private const float c_iMaxInstancesOfSameSoundByTimeInterval = 0.25f;
    private const float SameFrame = 0.005f, LongestFrame = 0.033f;
    private const string SpellSounds = "Audio/Sounds/spells/";
    /// <summary>How far music steps back for a fanfare (dB), and the seconds in which it goes and returns.</summary>
    private const float StepBack = -4, StepBackTime = 0.08f, ReturnTime = 0.6f;

    private static readonly string[] Fanfares =
        ["level_up", "achievement_complete", "new_creature", "jackpot_done", "creature_evolve", "rank_up_big", "quest_done", "reward"];

    private static readonly string[] Outputs =
    [
        "Master/SFXMaster/SFX/Main", "Master/SFXMaster/SFX/CommonCreatures", "Master/SFXMaster/SFX/CommonEffects", "Master/SFXMaster/SFX/UI",
    ];

    private readonly Dictionary<string, SoundClip> m_kAudioClips = [];
    private readonly HashSet<string> mCommonCreaturesSFXKeys;
    private readonly SoundMixer mixer = World.Current.Service<SoundMixer>();

    private readonly record struct FadeChannelInfo(float Step);

    private readonly MixerGroup music;
    private readonly SoundSource[] m_kAudioSources = new SoundSource[c_iAudioChannels];
    private readonly FadeChannelInfo?[] fades = new FadeChannelInfo?[c_iAudioChannels];
    private readonly long[] startedIn = new long[c_iAudioChannels];
    /// <summary>What each channel was asked for; it may play another take of it.</summary>
    private readonly SoundClip?[] asked = new SoundClip?[c_iAudioChannels];
    private readonly Dictionary<SoundClip, SoundClip> lastTakes = [];
    private readonly HashSet<SoundClip> fanfares = [];
    private bool isPrepared;
    private float mMusicScale, mSfxScale, mDroneScale;

    public GameAudioManager()
    {
        music = mixer.Group("Master/Music");
        mCommonCreaturesSFXKeys = [.. UISoundList.Instance.SOUNDS.Where(static line => line.StartsWith(SpellSounds, StringComparison.Ordinal))];
        var settings = PersistenceManager.Instance;
        settings.OnSpeedChanged += OnGameSpeedChanged;
        settings.OnVolumeChanged += ApplySettings;
        World.Current.Service<PointerRouter>().Pressed += Click;
        ApplySettings();
        OnGameSpeedChanged(settings.SpeedSelected);
    }

    public static GameAudioManager SharedInstance => SingletonManager.Get<GameAudioManager>();

    /// <summary>A sound was asked for and got this channel, or -1.</summary>
    public event Action<string, int>? Asked;

    public float globalMusicVolume
    {
        get => mMusicScale;
        set
        {
            var was = mMusicScale;
            mMusicScale = value;
            TellComposers(was, value, GameAudioComposer.PAUSE_MUSIC, GameAudioComposer.RESUME_MUSIC);
            SetGlobalMusicVolume(Gain(value));
            FitDrones();
        }
    }

    public float globalSfxVolume
    {
        get => mSfxScale;
        set
        {
            mSfxScale = value;
            SetGlobalSfxVolume(Gain(value));
            FitDrones();
        }
    }

    public float globalDronesVolume => mDroneScale;

    // In decibels.
    public void SetGlobalMusicVolume(float fVolume) => mixer.SetFader("MusicVolume", fVolume);
    public void SetGlobalSfxVolume(float fVolume) => mixer.SetFader("SFXVolume", fVolume);
    public void SetGlobalDroneVolume(float fVolume) => mixer.SetFader("DroneVolume", fVolume);

    /// <summary>Fast battles leave out what would only be noise.</summary>
    public void OnGameSpeedChanged(int newSpeed) => mixer.SetFader("SFXBattleMainVolume", newSpeed < 2 ? -9 : MIN_VOLUME_GAIN);

    /// <returns>The channel, or -1 if nothing is played.</returns>
    /// <param name="delay">Seconds.</param>
    public int PlayUISound(string strSoundID, bool bIsLooping = false, float pitchVariation = 0, float delay = 0, bool common = true) =>
        PlaySound(strSoundID, bIsLooping, pitchVariation, delay, eSFXOutputChannel.UI);

    /// <inheritdoc cref="PlayUISound"/>
    public int PlayGameSound(string strSoundID, bool bIsLooping, float pitchVariation, float delay, bool common) =>
        PlaySound(strSoundID, bIsLooping, pitchVariation, delay, mCommonCreaturesSFXKeys.Contains(strSoundID) ? eSFXOutputChannel.COMMON_EFFECTS
            : common ? eSFXOutputChannel.COMMON_CREATURES : eSFXOutputChannel.MAIN);

    /// <inheritdoc cref="PlayUISound"/>
    public int PlaySound(string strSoundID, bool bIsLooping, float pitchVariation, float delay, eSFXOutputChannel outputChannel)
    {
        var channel = Play(strSoundID, bIsLooping, pitchVariation, delay, outputChannel);
        Asked?.Invoke(strSoundID, channel);
        return channel;
    }

    private int Play(string strSoundID, bool bIsLooping, float pitchVariation, float delay, eSFXOutputChannel outputChannel)
    {
        if (mSfxScale == 0 || string.IsNullOrEmpty(strSoundID) || !HasChannels() || !GetAudioClip(strSoundID).Exists(out var clip)) return -1;
        // What nobody hears would keep a channel from what somebody does. A loop may still be heard later.
        if (!bIsLooping && mixer.Group(Outputs[(int)outputChannel]).Fader <= MixerGroup.Least) return -1;
        var take = TakeOf(clip);
        var channel = -1;
        for (var i = c_iAudioChannels - 1; i >= 0; i--)
        {
            var source = m_kAudioSources[i];
            if (!source.IsPlaying) channel = i;
            else if (asked[i] == clip)
            {
                if (delay <= LongestFrame && (source.Time < SameFrame || startedIn[i] == World.Current.Clock.Frame)) return -1;
                if (outputChannel != eSFXOutputChannel.UI && source.Time < c_iMaxInstancesOfSameSoundByTimeInterval) return -1;
            }
        }
        if (channel < 0) return -1;
        // Whoever was heard there before must not end this one when it goes.
        m_kGameAudioPlayers.ForEach(player => player.UnRegistrySoundChannel(channel));
        var free = m_kAudioSources[channel];
        (free.Clip, free.IsLooping, free.Group) = (take, bIsLooping, Outputs[(int)outputChannel]);
        (asked[channel], lastTakes[clip]) = (clip, take);
        (free.Volume, free.Pitch) = (1, 1 + World.Current.Random.Range(-pitchVariation, pitchVariation));
        free.Play(Math.Max(0, delay));
        (fades[channel], startedIn[channel]) = (null, World.Current.Clock.Frame);
        return channel;
    }

    public void StopSound(int iChannel)
    {
        if (!Playing(iChannel).Exists(out var source)) return;
        source.Stop();
        (source.Volume, source.Pitch) = (1, 1);
    }

    /// <summary>A channel that fades already goes on doing so.</summary>
    public void FadeOutSound(int iChannel, float time)
    {
        if (iChannel is < 0 or >= c_iAudioChannels || !HasChannels()) return;
        if (fades[iChannel] is not null) Debug.TaggedLogError(LogManager.AUDIO_MANAGER_TAG, $"Sound channel {iChannel} fades already.");
        else fades[iChannel] = new(time > 0 ? -m_kAudioSources[iChannel].Volume / (time * 60) : -1);
    }

    public void SetSoundSettings(int iChannel, float fVolume, float fPitch)
    {
        if (Playing(iChannel).Exists(out var source)) (source.Volume, source.Pitch) = (fVolume, fPitch);
    }

    public bool IsPlaying(int iChannel) => Playing(iChannel).Exists();

    public SoundClip? GetAudioClip(string strAudioClipID)
    {
        AddAudioClip(strAudioClipID);
        return m_kAudioClips.GetValueOrDefault(strAudioClipID);
    }

    public void AddAudioClip(string strAudioID)
    {
        if (m_kAudioClips.GetValueOrDefault(strAudioID).Exists()) return;
        var clip = AddressablesManager.Instance.LoadAsset<SoundClip>(strAudioID);
        if (clip == null) return;
        m_kAudioClips[strAudioID] = clip;
        if (Array.Exists(Fanfares, name => strAudioID == GlobalConstants.MENUS_SFX_FOLDER + name)) fanfares.Add(clip);
    }

    public void RemoveAudioClip(string strAudioClipID) => m_kAudioClips.Remove(strAudioClipID);

    /// <summary>Has a sound rendered before it is first played.</summary>
    public static void loadSound(string soundID)
    {
        var world = World.Current;
        if (soundID is "" or "null" || !world.Service<SoundMixer>().IsHeard) return;
        var clip = world.Assets.Load<SoundClip>(soundID);
        if (clip.Exists()) clip.Prepare();
    }

    /// <summary>Sounds are small and stay until memory is tidied.</summary>
    public static void unloadSound(string soundID) { }

    /// <summary>Never the same twice in a row. The first use renders all, so that none is waited for.</summary>
    private SoundClip TakeOf(SoundClip clip)
    {
        if (clip.OtherTakes.Length == 0) return clip;
        if (mixer.IsHeard && !Array.TrueForAll(clip.OtherTakes, static take => take.IsReady))
        {
            clip.Prepare();
            foreach (var take in clip.OtherTakes) take.Prepare();
        }
        var before = lastTakes.GetValueOrDefault(clip);
        var ready = clip.OtherTakes.Append(clip).Where(take => take != before && take.IsReady).ToArray();
        return ready.Length == 0 ? clip : ready[World.Current.Random.Range(0, ready.Length)];
    }

    /// <summary>Music makes room for a fanfare.</summary>
    private void MakeRoom()
    {
        var celebrates = false;
        for (var i = 0; i < c_iAudioChannels && !celebrates; i++)
            celebrates = Playing(i).Exists() && asked[i].Exists(out var sound) && fanfares.Contains(sound);
        var step = -StepBack * World.Current.Clock.RealDelta / (celebrates ? StepBackTime : ReturnTime);
        var now = celebrates ? Math.Max(StepBack, music.Duck - step) : Math.Min(0, music.Duck + step);
        if (now != music.Duck) music.Duck = now;
    }

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        MakeRoom();
        if (mixer.IsHeard && !isPrepared) PrepareInterface();
        UpdatePlayers();
        for (var i = 0; i < c_iAudioChannels; i++)
        {
            if (fades[i] is not { } fade) continue;
            if (Playing(i).Exists(out var source))
            {
                source.Volume = Math.Max(0, source.Volume + fade.Step);
                if (source.Volume > 0) continue;
                StopSound(i);
            }
            fades[i] = null;
        }
    }

    /// <summary>The first click must not wait for its sound: all of them are rendered behind the splash screen.</summary>
    private void PrepareInterface()
    {
        isPrepared = true;
        foreach (var sound in UISoundList.Instance.SOUNDS)
            if (!sound.StartsWith("Audio/", StringComparison.Ordinal) && GetAudioClip(GlobalConstants.MENUS_SFX_FOLDER + sound).Exists(out var clip))
                clip.Prepare();
    }

    /// <summary>Buttons without a sound of their own click, as long as they can be used.</summary>
    private void Click(SceneObject pressed)
    {
        if (!(pressed.Get<ButtonSound>().Exists(out var own) && own.SFXIdIn.Length > 0)
            && pressed.Get<Selectable>() is { Interactable: true } and (PushButton or CheckToggle or ValueSlider or TextField))
            PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + "click_in");
    }

    private SoundSource? Playing(int channel) =>
        channel is >= 0 and < c_iAudioChannels && m_kAudioSources[channel].Exists(out var source) && source.IsPlaying ? source : null;

    /// <summary>They live on the object that stays for the whole run.</summary>
    private bool HasChannels()
    {
        if (m_kAudioSources[0].Exists()) return true;
        if (!ObjectSearch.Find("GameLoop").Exists(out var loop)) return false;
        for (var i = 0; i < c_iAudioChannels; i++) m_kAudioSources[i] = loop.Add<SoundSource>();
        return true;
    }

    private void ApplySettings()
    {
        var settings = PersistenceManager.Instance;
        if (mMusicScale != settings.MusicVolume) globalMusicVolume = settings.MusicVolume;
        if (mSfxScale != settings.FXVolume) globalSfxVolume = settings.FXVolume;
    }

    /// <summary>Ambience steps back behind music.</summary>
    private void FitDrones()
    {
        var was = mDroneScale;
        mDroneScale = (1 - mMusicScale / 2) * mSfxScale;
        TellComposers(was, mDroneScale, GameAudioComposer.PAUSE_DRONES, GameAudioComposer.RESUME_DRONES);
        SetGlobalDroneVolume(Gain(mDroneScale));
    }

    /// <summary>The ear hears ratios: half the scale is a quarter as loud.</summary>
    private static float Gain(float scale) => 80 * MathF.Pow(scale, 0.25f) - 80;

    private static void TellComposers(float was, float now, string pause, string resume)
    {
        if (was == 0 != (now == 0)) GameAudioComposer.TellAll(now == 0 ? pause : resume);
    }
}
