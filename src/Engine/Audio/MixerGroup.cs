using Stonewake.Engine.Audio.Synthesis;

namespace Stonewake.Engine.Audio;

/// <summary>Sounds that are faded together. A group lies within the groups that its path names.</summary>
public sealed class MixerGroup(string path, MixerGroup? above)
{
    /// <summary>Silence.</summary>
    public const float Least = -80;

    private float fader, trim, duck, gain = 1;

    public string Path => path;

    /// <summary>What the game moves, in decibels.</summary>
    public float Fader { get => fader; set => Set(ref fader, value); }

    /// <summary>Stays as it is, in decibels.</summary>
    public float Trim { get => trim; set => Set(ref trim, value); }

    /// <summary>Makes room for something else, in decibels; the player's fader stays where it is.</summary>
    public float Duck { get => duck; set => Set(ref duck, value); }

    internal float Gain => above is null ? gain : gain * above.Gain;

    private void Set(ref float part, float decibels)
    {
        part = decibels;
        gain = fader <= Least ? 0 : Wave.Gain(fader + trim + duck);
    }
}
