/*
 * Collects notes in four channels of fixed length that are used again for one sound after another.
 * Add lays a block over what is already there and moves End forward through Reach. Clear relies on
 * End, so it must cover all that was written. Sound only carries views of two channels and owns no
 * samples.
 */
using System.Numerics;

namespace Stonewake.Engine.Audio.Synthesis;

/// <summary>Where players meet: two channels, and two more for what goes into the room.</summary>
public sealed class Bus(int length)
{
    public float[] Left { get; } = new float[length];
    public float[] Right { get; } = new float[length];
    public float[] RoomLeft { get; } = new float[length];
    public float[] RoomRight { get; } = new float[length];
    public int Length => Left.Length;

    /// <summary>Nothing was written from here on.</summary>
    public int End { get; private set; }

    /// <summary>
    /// Wipes only as far as End. Whoever writes into the arrays directly must call Reach, or the
    /// rest stays for the next sound.
    /// </summary>
    public void Clear()
    {
        foreach (var channel in (ReadOnlySpan<float[]>)[Left, Right, RoomLeft, RoomRight]) Array.Clear(channel, 0, End);
        End = 0;
    }

    public void Reach(int end) => End = Math.Min(Length, Math.Max(End, end));

    /// <summary>Adds a block whose loudness changes evenly.</summary>
    public void Add(int place, ReadOnlySpan<float> samples, float from, float to, float toLeft, float toRight, float toRoom)
    {
        // From 0 to 1 over 256 samples the steps are 1/256, and the last sample gets 255/256. The
        // value of "to" falls on the first sample of the next block, so blocks join without a
        // jump.
        var rise = (to - from) / samples.Length;
        var ramp = new Vector<float>(from) + Vector<float>.Indices * rise;
        var next = new Vector<float>(rise * Vector<float>.Count);
        var i = 0;
        for (; i <= samples.Length - Vector<float>.Count; i += Vector<float>.Count, ramp += next)
        {
            var x = new Vector<float>(samples[i..]) * ramp;
            Add(Left, place + i, x * toLeft);
            Add(Right, place + i, x * toRight);
            if (toRoom <= 0) continue;
            Add(RoomLeft, place + i, x * (toLeft * toRoom));
            Add(RoomRight, place + i, x * (toRight * toRoom));
        }
        // The samples that do not fill a whole vector, with the same ramp worked out from the
        // index.
        for (; i < samples.Length; i++)
        {
            var x = samples[i] * (from + rise * i);
            Left[place + i] += x * toLeft;
            Right[place + i] += x * toRight;
            RoomLeft[place + i] += x * toLeft * toRoom;
            RoomRight[place + i] += x * toRight * toRoom;
        }
        Reach(place + samples.Length);
    }

    private static void Add(float[] channel, int place, Vector<float> x) => (new Vector<float>(channel, place) + x).CopyTo(channel, place);
}

/// <summary>A finished sound. It is valid until its synthesiser renders the next one.</summary>
public readonly ref struct Sound(ReadOnlySpan<float> left, ReadOnlySpan<float> right)
{
    public ReadOnlySpan<float> Left { get; } = left;
    public ReadOnlySpan<float> Right { get; } = right;
}
