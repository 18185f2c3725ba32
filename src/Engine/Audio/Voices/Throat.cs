using Stonewake.Engine.Audio.Synthesis;

namespace Stonewake.Engine.Audio.Voices;

/// <summary>Where a voice begins: a buzz and some air.</summary>
public struct Throat(float rasp, float breath)
{
    private float phase;
    private bool weak;

    /// <summary>"Noise" is the air that flows just now.</summary>
    public float Next(float step, float noise)
    {
        phase += step;
        if (phase >= 1)
        {
            phase -= 1;
            weak = !weak;
        }
        // It opens slowly and shuts quickly; in a raspy voice every second time is weaker.
        var open = phase < 0.62f ? Wave.Sine(phase / 2.48f) : MathF.Max(0, 1 - (phase - 0.62f) * 9);
        return (open - 0.45f) * (weak ? 1 - rasp : 1) + noise * breath * (0.25f + 0.5f * open);
    }
}
