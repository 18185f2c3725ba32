namespace Stonewake.Engine.Audio;

/// <summary>Sounds that are faded together. A group lies within the groups that its path names.</summary>
public sealed class MixerGroup(string path, MixerGroup? above)
{
    /// <summary>Silence.</summary>
    public const float Least = -80;

    private float fader, trim, gain = 1;

    public string Path => path;

    /// <summary>What the game moves, in decibels.</summary>
    public float Fader { get => fader; set => gain = Amount((fader = value) + trim); }

    /// <summary>Stays as it is, in decibels.</summary>
    public float Trim { get => trim; set => gain = Amount(fader + (trim = value)); }

    internal float Gain => above is null ? gain : gain * above.Gain;

    private float Amount(float decibels) => fader <= Least ? 0 : MathF.Pow(10, decibels / 20);
}
