/*
 * Chains every job onto the one before it, so that they run in turn on the thread pool and can
 * share one synthesiser. Render gives its task back at once; Pack turns two float channels into
 * the interleaved 16-bit samples that a clip holds.
 */
using Stonewake.Engine.Audio.Synthesis;
using Stonewake.Engine.Platform;

namespace Stonewake.Engine.Audio;

/// <summary>Renders one sound after the other behind the game. What fails stays silent.</summary>
internal sealed class Studio
{
    private readonly Lock gate = new();
    private readonly Lazy<Synthesiser> synthesiser = new();
    private Task last = Task.CompletedTask;

    public Task<ReadOnlyMemory<short>> Render(Func<Synthesiser, ReadOnlyMemory<short>> work, string path, EngineLog log)
    {
        lock (gate)
        {
            var next = last.ContinueWith(_ =>
            {
                // Caught here, the error never reaches whoever waits on the task: they get empty
                // samples, and the next job still runs.
                try
                {
                    return work(synthesiser.Value);
                }
                catch (Exception error)
                {
                    log.Error($"{path}: {error}");
                    return default;
                }
            }, TaskScheduler.Default);
            last = next;
            return next;
        }
    }

    public static short[] Pack(ReadOnlySpan<float> left, ReadOnlySpan<float> right)
    {
        var samples = new short[left.Length * 2];
        for (var i = 0; i < left.Length; i++)
        {
            samples[2 * i] = Short(left[i]);
            samples[2 * i + 1] = Short(right[i]);
        }
        return samples;
    }

    /// <summary>
    /// 1.5 is held at 1 and gives 32767; without the clamp it would not fit a short.
    /// </summary>
    internal static short Short(float x) => (short)MathF.Round(Math.Clamp(x, -1, 1) * short.MaxValue);
}
