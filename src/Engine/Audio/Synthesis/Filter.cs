/*
 * Filters samples one by one with two state values, s1 and s2. Tune works out the coefficients and
 * leaves the state alone, so it may be called between blocks of a running sound. It must come
 * before the first Run, as an untuned filter gives only zeros.
 */
namespace Stonewake.Engine.Audio.Synthesis;

public enum FilterKind { Low, High, Band }

/// <summary>A two-pole filter that stays calm while its frequency moves. Written as a matrix, which is the quickest form.</summary>
public struct Filter
{
    private float a11, a12, b1, a21, a22, b2, out1, out2, through, s1, s2;

    public void Tune(FilterKind kind, float hertz, float q)
    {
        // The tangent runs away towards half the rate, so the frequency is held between 20 and
        // 21600 Hz.
        var g = MathF.Tan(MathF.PI * Math.Clamp(hertz, 20, Wave.Rate * 0.45f) / Wave.Rate);
        var k = 1 / q;
        var x = 1 / (1 + g * (g + k));
        var y = g * x;
        var z = g * y;
        (a11, a12, b1) = (2 * x - 1, -2 * y, 2 * y);
        (a21, a22, b2) = (2 * y, 1 - 2 * z, 2 * z);
        (out1, out2, through) = kind switch
        {
            FilterKind.Low => (y, 1 - z, z),
            FilterKind.Band => (k * x, -k * y, k * y),
            _ => (-k * x - y, k * y - 1 + z, 1 - k * y - z),
        };
    }

    public float Next(float input)
    {
        var output = out1 * s1 + (out2 * s2 + through * input);
        // Kept aside because s2 still needs the old s1.
        var next = MathF.FusedMultiplyAdd(a11, s1, MathF.FusedMultiplyAdd(a12, s2, b1 * input));
        s2 = MathF.FusedMultiplyAdd(a21, s1, MathF.FusedMultiplyAdd(a22, s2, b2 * input));
        s1 = next;
        return output;
    }

    public void Run(Span<float> samples)
    {
        var filter = this;
        for (var i = 0; i < samples.Length; i++) samples[i] = filter.Next(samples[i]);
        this = filter;
    }
}
