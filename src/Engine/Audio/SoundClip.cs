using Stonewake.Engine.Assets;

namespace Stonewake.Engine.Audio;

/// <summary>A sound: 48000 samples a second for each of two ears. It is rendered in the background when somebody wants to hear it.</summary>
public sealed class SoundClip : Asset
{
    private readonly int planned;
    private readonly Func<Task<ReadOnlyMemory<short>>> render;
    private volatile Task<ReadOnlyMemory<short>>? rendering;

    /// <param name="length">In samples, as far as that is known before.</param>
    public SoundClip(int length, Func<Task<ReadOnlyMemory<short>>> render) => (planned, this.render) = (length, render);

    /// <param name="samples">Left and right in turn.</param>
    public SoundClip(short[] samples) : this(samples.Length / 2, () => Task.FromResult<ReadOnlyMemory<short>>(samples)) => Prepare();

    /// <summary>The same sound again, played a little differently each time.</summary>
    public SoundClip[] OtherTakes { get; init; } = [];

    public int Length => IsReady ? Samples.Length / 2 : planned;
    public float Seconds => Length / (float)SoundMixer.Rate;
    public bool IsReady => rendering is { IsCompleted: true };
    /// <summary>It is ready, or will soon be.</summary>
    public bool IsPrepared => rendering is not null;

    /// <summary>Begins to render it, if nobody has yet.</summary>
    public Task Prepare() => Begin();

    /// <summary>Left and right in turn. Waits until they are rendered.</summary>
    public ReadOnlySpan<short> Samples => Begin().Result.Span;

    private Task<ReadOnlyMemory<short>> Begin()
    {
        lock (render) return rendering ??= render();
    }
}
