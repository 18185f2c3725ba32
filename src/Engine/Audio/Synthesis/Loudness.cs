using System.Runtime.Intrinsics;

namespace Stonewake.Engine.Audio.Synthesis;

/// <summary>How loud a sound seems: the ear weighs high tones more, low ones less, and takes about a tenth of a second to decide.</summary>
public static class Loudness
{
    private const int Hop = Wave.Rate / 100;
    private const int Hops = 10;

    /// <summary>The loudest tenth of a second, in dB. A full sine of 1 kHz on both sides is about 0.</summary>
    public static float OfSound(ReadOnlySpan<float> left, ReadOnlySpan<float> right) => Measure(left, right, false);

    /// <summary>The mean over a whole piece without its silences, in the same unit.</summary>
    public static float OfMusic(ReadOnlySpan<float> left, ReadOnlySpan<float> right) => Measure(left, right, true);

    private static float Measure(ReadOnlySpan<float> left, ReadOnlySpan<float> right, bool mean)
    {
        Span<double> hops = stackalloc double[Hops];
        var weight = new Weight();
        double window = 0, loudest = 0, all = 0;
        var (count, heard) = (0, 0);
        for (var start = 0; start < left.Length; start += Hop, count++)
        {
            double energy = 0;
            for (var i = start; i < Math.Min(start + Hop, left.Length); i++)
            {
                var both = weight.Next(Vector128.Create((double)left[i], right[i]));
                energy += Vector128.Dot(both, both);
            }
            window += energy - hops[count % Hops];
            hops[count % Hops] = energy;
            loudest = Math.Max(loudest, window);
            if (window < 1e-6 * Hop * Hops) continue;
            all += energy;
            heard++;
        }
        var power = (mean ? all / Math.Max(1, heard) : loudest / Hops) / Hop;
        return (float)(10 * Math.Log10(power + 1e-12));
    }

    /// <summary>The weighting of the broadcasting standard for loudness (a high shelf, then a low cut), at 48 kHz.</summary>
    private struct Weight
    {
        private Vector128<double> a1, a2, b1, b2;

        public Vector128<double> Next(Vector128<double> x)
        {
            var s = x + 1.69065929318241 * a1 - 0.73248077421585 * a2;
            var y = 1.53512485958697 * s - 2.69169618940638 * a1 + 1.19839281085285 * a2;
            (a2, a1) = (a1, s);
            var t = y + 1.99004745483398 * b1 - 0.99007225036621 * b2;
            var z = t - 2 * b1 + b2;
            (b2, b1) = (b1, t);
            return z;
        }
    }
}
