namespace Stonewake.Engine.Audio.Synthesis;

/// <summary>Numbers that every part of the synthesiser shares.</summary>
public static class Wave
{
    public const int Rate = 48000;

    /// <summary>Envelopes and slides are worked out once per block and drawn as straight lines in between.</summary>
    public const int Block = 64;

    private const int Steps = 4096;
    private static readonly float[] Table = [.. Enumerable.Range(0, Steps + 2).Select(i => (float)Math.Sin(2 * Math.PI * i / Steps))];

    /// <summary>Sine of a phase in turns: 0.25 is the top of the wave.</summary>
    public static float Sine(float turns)
    {
        var x = (turns - MathF.Floor(turns)) * Steps;
        var i = (int)x;
        return Table[i] + (Table[i + 1] - Table[i]) * (x - i);
    }

    public static float Gain(float decibels) => MathF.Pow(10, decibels / 20);
    public static float Decibels(float gain) => 20 * MathF.Log10(MathF.Max(gain, 1e-9f));
    public static float Hertz(float midiNote) => 440 * MathF.Pow(2, (midiNote - 69) / 12);
    public static float Semitones(float steps) => MathF.Pow(2, steps / 12);
    public static int Samples(float milliseconds) => (int)(milliseconds * Rate / 1000);

    /// <summary>Bends loud parts over like a warm amplifier; quiet parts pass unchanged.</summary>
    public static float Saturate(float x)
    {
        x = Math.Clamp(x, -3, 3);
        return x * (27 + x * x) / (27 + 9 * x * x);
    }

    /// <summary>Leaves everything below half of full scale alone and lets nothing above -1 dB pass.</summary>
    public static float Limit(float x)
    {
        var size = MathF.Abs(x);
        return size < 0.5f ? x : MathF.CopySign(0.5f + 0.39f * MathF.Tanh((size - 0.5f) / 0.39f), x);
    }
}
