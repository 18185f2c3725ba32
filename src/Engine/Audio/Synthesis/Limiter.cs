namespace Stonewake.Engine.Audio.Synthesis;

/// <summary>
/// Turns loud moments down 4 ms before they arrive, so that no wave is bent.
/// Nothing passes -2.5 dB: that keeps what a loudspeaker draws between two samples below -1.
/// </summary>
public sealed class Limiter
{
    /// <summary>Samples by which everything is heard later.</summary>
    public const int Delay = Ahead - 1;

    private const int Ahead = 192;
    private const float Ceiling = 0.75f;

    /// <summary>The share by which the gain comes back with every sample: 0.15 s.</summary>
    private const float Back = 1 / (0.15f * Wave.Rate);

    private readonly float[] line = new float[2 * Ahead], gains = new float[Ahead];
    private readonly float[] least = new float[Ahead];
    private readonly long[] leastAt = new long[Ahead];
    private int first, count, place;
    private long now;
    private float gain = 1;
    private double sum = Ahead;

    public Limiter() => Array.Fill(gains, 1f);

    /// <summary>Left and right in turn.</summary>
    public void Run(Span<float> samples)
    {
        for (var i = 0; i < samples.Length; i += 2, now++)
        {
            var (left, right) = (samples[i], samples[i + 1]);
            var wanted = MathF.Min(1, Ceiling / MathF.Max(MathF.Max(MathF.Abs(left), MathF.Abs(right)), 1e-6f));

            // The least gain that anything in the line needs.
            while (count > 0 && least[(first + count - 1) % Ahead] >= wanted) count--;
            if (count > 0 && leastAt[first] <= now - Ahead) (first, count) = ((first + 1) % Ahead, count - 1);
            (least[(first + count) % Ahead], leastAt[(first + count) % Ahead]) = (wanted, now);
            count++;

            gain = MathF.Min(least[first], gain + (1 - gain) * Back);
            sum += gain - gains[place];
            gains[place] = gain;
            var level = (float)(sum / Ahead);
            // The oldest sample leaves the line as the newest one enters it.
            var old = (place + 1) % Ahead;
            (line[2 * place], line[2 * place + 1]) = (left, right);
            (samples[i], samples[i + 1]) = (line[2 * old] * level, line[2 * old + 1] * level);
            place = old;
        }
    }
}
