namespace Stonewake.Engine.Audio.Synthesis;

/// <summary>A wave running round a loop that dulls it a little every time: a string.</summary>
public sealed class PluckedString
{
    private readonly float[] loop = new float[4096];
    private int length, place;
    private float fraction, damping, keep, lastIn, lastOut, lastLow;

    /// <summary>Brightness 0 is a felt-soft thumb, 1 a fingernail.</summary>
    public void Pluck(float hertz, float milliseconds, float brightness, ref Dice dice)
    {
        damping = 0.5f - 0.42f * brightness;
        var period = Wave.Rate / hertz;
        var delay = Math.Clamp(period - damping, 4, loop.Length - 2);
        length = (int)(delay - 0.3f);
        var rest = delay - length;
        fraction = (1 - rest) / (1 + rest);
        keep = MathF.Exp(-6.9f * period * 1000 / Wave.Rate / milliseconds);
        lastIn = lastOut = lastLow = 0;
        place = 0;

        // A string pulled aside at a fifth of its length moves like this when it is let go; the finger adds a little noise.
        var fifth = length / 5 + 1;
        var soft = 0f;
        for (var turn = 0; turn < 2; turn++)
            for (var i = 0; i < length; i++)
            {
                var pull = i < fifth ? 1 : -fifth / (float)(length - fifth);
                soft += (pull + 0.5f * brightness * dice.Signed() - soft) * (0.12f + 0.8f * brightness);
                loop[i] = soft;
            }

        // The mean is taken out: it would never fade.
        float mean = 0, power = 1e-6f;
        for (var i = 0; i < length; i++) mean += loop[i] / length;
        for (var i = 0; i < length; i++) power += (loop[i] - mean) * (loop[i] - mean) / length;
        var level = 0.35f / MathF.Sqrt(power);
        for (var i = 0; i < length; i++) loop[i] = (loop[i] - mean) * level;
    }

    public void Run(Span<float> samples)
    {
        for (var i = 0; i < samples.Length; i++)
        {
            var x = loop[place];
            var tuned = fraction * (x - lastOut) + lastIn;
            lastIn = x;
            lastOut = tuned;
            var low = tuned + damping * (lastLow - tuned);
            lastLow = tuned;
            loop[place] = low * keep;
            if (++place == length) place = 0;
            samples[i] = tuned;
        }
    }
}
