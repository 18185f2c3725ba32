using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Audio;

/// <summary>Plays one sound at a time.</summary>
public sealed class SoundSource : Component
{
    private SoundMixer? mixer;
    private MixerGroup? group;
    private string groupPath = "Master";

    // Guarded by the mixer's gate, like all that happens while it plays.
    private bool isStarted, isPaused, isWaiting, hasHandedOver;
    private double position;
    private long startAt;
    private float gain;
    private SoundSource? follower;
    private double followerAt;

    [TemplateField] public SoundClip? Clip { get; set; }
    [TemplateField] public bool IsLooping { get; set; }
    [TemplateField] public float Volume { get; set; } = 1;
    [TemplateField] public float Pitch { get; set; } = 1;

    /// <summary>The path of its mixer group.</summary>
    [TemplateField]
    public string Group
    {
        get => groupPath;
        set => (groupPath, group) = (value, null);
    }

    /// <summary>From the call on, also while a delay lasts; not while it is paused.</summary>
    public bool IsPlaying => isStarted && !isPaused;

    /// <summary>Seconds from the begin of the sound.</summary>
    public double Time => position / SoundMixer.Rate;

    /// <summary>The same in samples.</summary>
    public double Position => position;

    internal bool IsHeldByMixer => isStarted;

    private SoundMixer Mixer => mixer ??= World.Current.Service<SoundMixer>();

    public void Play(double delay = 0) => Start(0, delay);

    /// <summary>Begins in the middle.</summary>
    public void PlayFrom(double seconds) => Start(seconds * SoundMixer.Rate, 0);

    /// <summary>Plays on from where another one is, to the sample.</summary>
    public void PlayInStepWith(SoundSource other)
    {
        lock (Mixer.Gate)
        {
            Start(other.position, 0);
            startAt = other.startAt;
        }
    }

    /// <summary>Begins exactly when another one has come to a time of its sound, and takes over from it.</summary>
    public void PlayAfter(SoundSource other, double seconds)
    {
        lock (Mixer.Gate)
        {
            other.DropFollower();
            Start(0, 0);
            isWaiting = true;
            (other.follower, other.followerAt) = (this, Math.Round(seconds * SoundMixer.Rate));
        }
    }

    /// <summary>The sound that was to follow this one is given up.</summary>
    public void DropFollower()
    {
        lock (Mixer.Gate)
        {
            if (follower is { isWaiting: true }) follower.Stop();
            (follower, hasHandedOver) = (null, false);
        }
    }

    public void Stop()
    {
        lock (Mixer.Gate)
        {
            if (!isStarted) return;
            if (!isPaused) Mixer.FadeAway(this);
            (isStarted, isPaused, isWaiting, position) = (false, false, false, 0);
            DropFollower();
        }
    }

    public void Pause()
    {
        lock (Mixer.Gate)
        {
            if (!IsPlaying) return;
            Mixer.FadeAway(this);
            (isPaused, gain) = (true, 0);
        }
    }

    public void Resume()
    {
        lock (Mixer.Gate) isPaused = false;
    }

    protected internal override void OnDisabled() => Stop();

    private void Start(double from, double delay)
    {
        lock (Mixer.Gate)
        {
            Stop();
            if (Clip == null) return;
            if (Mixer.IsHeard) Clip.Prepare();
            group ??= Mixer.Group(groupPath);
            (isStarted, position, startAt) = (true, from, Mixer.Now + (long)(delay * SoundMixer.Rate));
            // A sound that starts in its middle fades in, or it would click.
            gain = from == 0 ? -1 : 0;
            Mixer.Start(this);
        }
    }

    /// <summary>Plays on for so many samples. Called by the mixer; without output nobody listens.</summary>
    internal void Run(int samples, Span<float> output)
    {
        if (!isStarted || isPaused || isWaiting || output.Length > 0 && !Clip!.IsReady) return;
        var late = (int)Math.Clamp(startAt - Mixer.Now, 0, samples);
        samples -= late;
        if (samples == 0) return;

        var length = Clip!.Length;
        var until = samples;
        if (follower is not null && !hasHandedOver && Ahead(length) is var ahead && ahead <= samples)
        {
            until = (int)ahead;
            (follower.isWaiting, follower.startAt) = (false, Mixer.Now + late + until);
            hasHandedOver = true;
            AddSamples(output.Length > 0 ? output.Slice(2 * late, 2 * until) : [], 0);
        }
        else if (output.Length > 0) AddSamples(output[(2 * late)..], hasHandedOver ? 0 : Volume * group!.Gain);

        position += samples * (double)Pitch;
        if (position < length) return;
        if (IsLooping && length > 0) position %= length;
        else
        {
            (isStarted, position) = (false, 0);
            (follower, hasHandedOver) = (null, false);
        }
    }

    /// <summary>Samples until the follower's turn.</summary>
    private double Ahead(int length)
    {
        var way = followerAt - position;
        return Math.Ceiling((way < 0 ? way + length : way) / Pitch);
    }

    /// <summary>Adds what comes next, while the loudness moves evenly to a new one.</summary>
    internal void AddSamples(Span<float> output, float loudness)
    {
        var from = gain < 0 ? loudness : gain;
        gain = loudness;
        if (output.Length == 0 || from == 0 && loudness == 0 || !Clip!.IsReady) return;
        var samples = Clip.Samples;
        var (length, at, step) = (samples.Length / 2, position, (double)Pitch);
        var level = from / short.MaxValue;
        var rise = (loudness - from) / short.MaxValue / (output.Length / 2);
        for (var i = 0; i < output.Length; i += 2, at += step, level += rise)
        {
            if (at >= length)
            {
                if (!IsLooping || length == 0) return;
                at -= length;
            }
            var now = (int)at;
            var part = (float)(at - now);
            var next = now + 1 < length ? now + 1 : IsLooping ? 0 : now;
            output[i] += (samples[2 * now] + (samples[2 * next] - samples[2 * now]) * part) * level;
            output[i + 1] += (samples[2 * now + 1] + (samples[2 * next + 1] - samples[2 * now + 1]) * part) * level;
        }
    }
}
