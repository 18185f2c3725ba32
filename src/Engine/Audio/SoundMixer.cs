using Stonewake.Engine.Audio.Synthesis;
using Stonewake.Engine.Recipes;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Audio;

/// <summary>
/// Adds up what all sources play. A device asks for the samples on a thread of its own; without one the sources run on by the clock, unheard.
/// The text Audio/Mixer names the groups, one a line: "path", then "trim" with decibels and "fader" with the name by which the game moves it.
/// </summary>
public sealed class SoundMixer
{
    public const int Rate = Wave.Rate;

    /// <summary>Volumes change evenly over so many samples.</summary>
    internal const int Block = 256;

    private readonly Dictionary<string, MixerGroup> groups = [], faders = [];
    private readonly List<SoundSource> playing = [];
    private readonly float[] ending = new float[2 * Block];
    private readonly Limiter limiter = new();
    private double owed;

    public SoundMixer()
    {
        foreach (var line in IndentedLine.ReadAll(World.Current.Assets.LoadText("Audio/Mixer") ?? "", "Audio/Mixer"))
            line.Read(words =>
            {
                var group = Group(words[0]);
                IndentedLine.Pairs(words.AsSpan(1), (word, value) =>
                {
                    if (word == "trim") group.Trim = Slide.Number(value);
                    else if (word == "fader") faders[value] = group;
                    else throw new FormatException($"unknown word '{word}'");
                });
            });
    }

    /// <summary>Held while sources are read or changed: the device may be mixing.</summary>
    internal Lock Gate { get; } = new();

    /// <summary>A device plays what is mixed.</summary>
    public bool IsHeard { get; set; }

    /// <summary>Samples since the start.</summary>
    public long Now { get; private set; }

    /// <summary>The group of this path, made when it is first named, together with those around it.</summary>
    public MixerGroup Group(string path)
    {
        if (groups.TryGetValue(path, out var group)) return group;
        return groups[path] = new MixerGroup(path, path.LastIndexOf('/') is > 0 and var end ? Group(path[..end]) : null);
    }

    /// <summary>Moves a fader, in decibels. False if no group has one of this name.</summary>
    public bool SetFader(string name, float decibels)
    {
        if (!faders.TryGetValue(name, out var group)) return false;
        group.Fader = decibels;
        return true;
    }

    /// <summary>What was last set.</summary>
    public float GetFader(string name) => faders.TryGetValue(name, out var group) ? group.Fader : 0;

    /// <summary>The next samples, left and right in turn.</summary>
    public void Mix(Span<float> output)
    {
        output.Clear();
        while (output.Length > 0)
        {
            var block = output[..Math.Min(output.Length, 2 * Block)];
            lock (Gate) Run(block.Length / 2, block);
            output = output[block.Length..];
            limiter.Run(block);
        }
    }

    /// <summary>Time goes on. It does so without sound if nobody listens.</summary>
    internal void Advance(float seconds)
    {
        if (IsHeard) return;
        owed += seconds * Rate;
        var samples = (int)owed;
        owed -= samples;
        lock (Gate) Run(samples, []);
    }

    private void Run(int samples, Span<float> output)
    {
        for (var i = 0; i < output.Length; i++) output[i] += ending[i];
        ending.AsSpan(output.Length).CopyTo(ending);
        ending.AsSpan(ending.Length - output.Length).Clear();
        // A source may start the one that follows it, which then stands behind it in the list.
        for (var i = 0; i < playing.Count; i++) playing[i].Run(samples, output);
        playing.RemoveAll(static source => !source.IsHeldByMixer);
        Now += samples;
    }

    internal void Start(SoundSource source)
    {
        playing.Remove(source);
        playing.Add(source);
    }

    /// <summary>What stops in the middle of a sound fades away within a block, or it would click.</summary>
    internal void FadeAway(SoundSource source)
    {
        if (IsHeard) source.AddSamples(ending, 0);
    }
}
