/*
 * Works in place on a whole stereo sound: a chorus, a crossing echo, and the removal of slow
 * drift. Each run begins with empty memory, so nothing carries over from the sound before.
 */
namespace Stonewake.Engine.Audio.Synthesis;

/// <summary>Two slowly swaying copies make one player sound like three.</summary>
public sealed class Chorus
{
    private readonly float[] line = new float[2048];

    public void Run(Span<float> left, Span<float> right, float amount)
    {
        Array.Clear(line);
        for (var i = 0; i < left.Length; i++)
        {
            // The line is a ring of 2048 samples. The copies lie between 510 and 1020 samples
            // back, so what they read is not yet overwritten; before the sound's begin they find
            // zeros.
            line[i & 2047] = (left[i] + right[i]) * 0.5f;
            var sway = Wave.Sine(i * (0.7f / Wave.Rate));
            left[i] += Read(i, 700 + 190 * sway) * amount;
            right[i] += Read(i, 830 - 190 * sway) * amount;
        }
    }

    private float Read(int now, float delay)
    {
        var whole = (int)delay;
        var a = line[(now - whole) & 2047];
        var b = line[(now - whole - 1) & 2047];
        return a + (b - a) * (delay - whole);
    }
}

/// <summary>Repeats that grow duller and change sides.</summary>
public static class Echo
{
    public static void Run(Span<float> left, Span<float> right, float milliseconds, float again)
    {
        var delay = Wave.Samples(milliseconds);
        float dullLeft = 0, dullRight = 0;
        for (var i = delay; i < left.Length; i++)
        {
            // Reads samples that already hold earlier repeats, so each repeat is repeated in turn,
            // on the other side and duller. A delay longer than the sound changes nothing.
            dullLeft += (right[i - delay] - dullLeft) * 0.45f;
            dullRight += (left[i - delay] - dullRight) * 0.45f;
            left[i] += dullLeft * again;
            right[i] += dullRight * again;
        }
    }
}

public static class Offset
{
    /// <summary>Takes away what moves slower than 20 Hz: it cannot be heard, but it would make speakers click.</summary>
    public static void Remove(Span<float> left, Span<float> right)
    {
        const float Pace = 2 * MathF.PI * 20 / Wave.Rate;
        float slowLeft = 0, slowRight = 0;
        for (var i = 0; i < left.Length; i++)
        {
            slowLeft += (left[i] - slowLeft) * Pace;
            slowRight += (right[i] - slowRight) * Pace;
            left[i] -= slowLeft;
            right[i] -= slowRight;
        }
    }
}
