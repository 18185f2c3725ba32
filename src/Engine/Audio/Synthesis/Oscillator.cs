using System.Runtime.Intrinsics;

namespace Stonewake.Engine.Audio.Synthesis;

/// <summary>Draws the simple waves, eight samples at a time.</summary>
public struct Oscillator(float phase)
{
    private static readonly Vector256<float> half = Vector256.Create(0.5f), quarter = Vector256.Create(0.25f), one = Vector256<float>.One;
    private float phase = phase, modulator;

    /// <summary>Fills a whole block. "Ratio" and "index" are the pitch and the strength of the second wave of FM.</summary>
    public void Run(Span<float> samples, Source source, float hertz, float ratio, float index)
    {
        var step = MathF.Min(hertz / Wave.Rate, 0.45f);
        var steps = Vector256<float>.Indices * step;
        var second = Vector256<float>.Indices * (step * ratio);
        index /= 2 * MathF.PI;
        for (var i = 0; i < samples.Length; i += 8)
        {
            var at = Vector256.Create(phase) + steps;
            var wave = source switch
            {
                Source.Sine => Sine(at),
                Source.Triangle => Triangle(at),
                Source.Saw => Saw(Turn(at), 1 / step),
                Source.Square => Saw(Turn(at), 1 / step) - Saw(Turn(at + half), 1 / step),
                _ => Sine(at + Sine(Vector256.Create(modulator) + second) * index),
            };
            wave.CopyTo(samples[i..]);
            phase += 8 * step;
            phase -= MathF.Floor(phase);
            modulator += 8 * step * ratio;
            modulator -= MathF.Floor(modulator);
        }
    }

    private static Vector256<float> Turn(Vector256<float> at) => at - Vector256.Floor(at);

    /// <summary>1 at a quarter turn, -1 at three quarters, straight in between.</summary>
    private static Vector256<float> Triangle(Vector256<float> at) => (quarter - Vector256.Abs(Turn(at + quarter) - half)) * 4;

    /// <summary>A triangle bent into a sine by the first terms of its series.</summary>
    private static Vector256<float> Sine(Vector256<float> at)
    {
        var x = Triangle(at) * (MathF.PI / 2);
        var y = x * x;
        return x * (one + y * (Vector256.Create(-1 / 6f) + y * (Vector256.Create(1 / 120f) + y * (Vector256.Create(-1 / 5040f) + y * (1 / 362880f)))));
    }

    /// <summary>The jump is rounded over two samples: it would otherwise whistle at high pitches.</summary>
    private static Vector256<float> Saw(Vector256<float> at, float perStep)
    {
        var after = Vector256.Max(Vector256<float>.Zero, one - at * perStep);
        var before = Vector256.Max(Vector256<float>.Zero, one - (one - at) * perStep);
        return (at + at - one + after * after - before * before) * 0.6f;
    }
}
