using System.Runtime.Intrinsics;

namespace Stonewake.Engine.Audio.Synthesis;

/// <summary>What a struck thing is made of: the pitches at which it rings and how soon the high ones die.</summary>
public sealed record Material(Vector256<float> Ratios, Vector256<float> Levels, float Damping)
{
    public static readonly Dictionary<string, Material> All = new()
    {
        ["wood"] = new(Vector256.Create(1, 3.93f, 9.5f, 16.1f, 0, 0, 0, 0), Vector256.Create(1, 0.35f, 0.16f, 0.05f, 0, 0, 0, 0), 0.9f),
        ["stone"] = new(Vector256.Create(1, 2.71f, 5.15f, 8.43f, 11.9f, 0, 0, 0), Vector256.Create(1, 0.6f, 0.45f, 0.3f, 0.15f, 0, 0, 0), 0.6f),
        ["glass"] = new(Vector256.Create(1, 2.32f, 4.25f, 6.63f, 9.38f, 12.2f, 0, 0), Vector256.Create(1, 0.5f, 0.35f, 0.2f, 0.12f, 0.06f, 0, 0), 0.55f),
        ["chime"] = new(Vector256.Create(1, 2.0f, 3.01f, 5.42f, 8.9f, 0, 0, 0), Vector256.Create(1, 0.25f, 0.32f, 0.3f, 0.14f, 0, 0, 0), 0.75f),
        ["bell"] = new(Vector256.Create(0.5f, 1, 1.19f, 1.5f, 2, 2.67f, 3.01f, 4.1f), Vector256.Create(0.45f, 1, 0.4f, 0.25f, 0.6f, 0.25f, 0.2f, 0.15f), 0.5f),
        ["copper"] = new(Vector256.Create(1, 1.48f, 2.16f, 3.07f, 4.33f, 5.6f, 7.4f, 9.1f),
            Vector256.Create(1, 0.7f, 0.6f, 0.5f, 0.4f, 0.3f, 0.25f, 0.15f), 0.45f),
        ["skin"] = new(Vector256.Create(1, 1.59f, 2.14f, 2.3f, 2.65f, 2.92f, 3.5f, 0), Vector256.Create(1, 0.5f, 0.35f, 0.2f, 0.18f, 0.12f, 0.08f, 0), 0.8f),
    };
}

/// <summary>Eight tones that ring and fade together, as a struck bar, stone or skin does.</summary>
public struct Modes
{
    private Vector256<float> sine, cosine, turnSine, turnCosine;

    /// <summary>A hard stick (1) wakes the high tones, a soft one (0) hardly any.</summary>
    public void Strike(Material material, float hertz, float hardness)
    {
        sine = Vector256<float>.Zero;
        cosine = Vector256<float>.Zero;
        for (var i = 0; i < 8; i++)
        {
            var ratio = material.Ratios[i];
            if (ratio > 0 && hertz * ratio < Wave.Rate * 0.45f)
                cosine = cosine.WithElement(i, material.Levels[i] * MathF.Pow(MathF.Max(ratio, 1), hardness - 1));
        }
    }

    /// <summary>Sets the pitch, and the time in which the lowest tone falls by 60 dB.</summary>
    public void Tune(Material material, float hertz, float milliseconds)
    {
        for (var i = 0; i < 8; i++)
        {
            var ratio = material.Ratios[i];
            var fade = MathF.Exp(-6.9f * 1000 / Wave.Rate / milliseconds * MathF.Pow(MathF.Max(ratio, 1), material.Damping));
            var (sin, cos) = MathF.SinCos(2 * MathF.PI * hertz * ratio / Wave.Rate);
            turnSine = turnSine.WithElement(i, sin * fade);
            turnCosine = turnCosine.WithElement(i, cos * fade);
        }
    }

    public void Run(Span<float> samples)
    {
        var (s, c) = (sine, cosine);
        for (var i = 0; i < samples.Length; i++)
        {
            samples[i] = Vector256.Sum(s) * 0.6f;
            (s, c) = (s * turnCosine + c * turnSine, c * turnCosine - s * turnSine);
        }
        (sine, cosine) = (s, c);
    }
}
