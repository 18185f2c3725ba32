using Stonewake.Engine.Audio.Synthesis;

namespace Stonewake.Engine.Audio.Music;

/// <summary>Rendered layers that are always heard together. All stems of a piece have the same length.</summary>
public sealed class Stem(string[] layers, int length)
{
    public string[] Layers { get; } = layers;
    public float[] Left { get; } = new float[length];
    public float[] Right { get; } = new float[length];
}

/// <summary>Plays scores as people would: slightly loose, slightly uneven, and the same way every time.</summary>
public sealed class ScorePlayer(Synthesiser synthesiser, Dictionary<string, Recipe> instruments, int longest)
{
    private const int Tail = 12 * Wave.Rate;
    private const int Lead = Wave.Rate / 20;

    private const float OutOfTune = 0.04f;

    private readonly Room room = new();
    private readonly Chorus chorus = new();
    private readonly Bus bus = new(longest + Tail);
    private readonly Dictionary<string, float> balance = instruments.ToDictionary(i => i.Key, i => Balance(synthesiser, i.Value));

    /// <summary>The gain that makes an instrument as loud as all others, so that scores mix players and not recipes.</summary>
    private static float Balance(Synthesiser synthesiser, Recipe instrument)
    {
        var dice = new Dice(1);
        var alone = synthesiser.Begin();
        synthesiser.Play(instrument, new Strike(0, 440, 600, 0.8f, 1, 0, 0), ref dice, alone);
        return -20 - Loudness.OfSound(alone.Left.AsSpan(0, alone.End), alone.Right.AsSpan(0, alone.End));
    }

    /// <summary>Samples of a mix: exactly the bars of a loop; what ends keeps its last echo.</summary>
    public static int Length(Score score, bool ends) => (int)Math.Round(score.Seconds * Wave.Rate) + (ends ? 2 * Wave.Rate : 0);

    /// <summary>All mixes, one after the other, left and right in turn.</summary>
    public short[] RenderMixes(Score score)
    {
        var samples = new short[score.Mixes.Sum(mix => 2 * Length(score, mix.Ends))];
        foreach (var ends in score.Mixes.Select(static mix => mix.Ends).Distinct())
        {
            var stems = Together(score).Select(layers => new Stem(layers, Length(score, ends))).ToArray();
            Render(score, stems, ends);
            var place = 0;
            foreach (var mix in score.Mixes)
            {
                var to = samples.AsSpan(place, 2 * Length(score, mix.Ends));
                if (mix.Ends == ends) Mix(Array.FindAll(stems, stem => mix.Layers.Contains(stem.Layers[0])), to);
                place += to.Length;
            }
        }
        return samples;
    }

    /// <summary>A minute of one stem takes 23 MB, so layers that no mix tells apart share one.</summary>
    private static IEnumerable<string[]> Together(Score score) => score.Layers
        .GroupBy(layer => string.Concat(score.Mixes.Select(mix => mix.Layers.Contains(layer) ? '1' : '0')))
        .Select(static layers => layers.ToArray());

    private static void Mix(Stem[] stems, Span<short> to)
    {
        for (var i = 0; i < to.Length / 2; i++)
        {
            float left = 0, right = 0;
            foreach (var stem in stems) (left, right) = (left + stem.Left[i], right + stem.Right[i]);
            (to[2 * i], to[2 * i + 1]) = (Studio.Short(left), Studio.Short(right));
        }
    }

    public void Render(Score score, ReadOnlySpan<Stem> stems, bool ends)
    {
        foreach (var stem in stems)
            foreach (var layer in stem.Layers)
                Render(score, layer, stem, ends);
        Level(score, stems, ends);
    }

    private void Render(Score score, string layer, Stem stem, bool ends)
    {
        var length = stem.Left.Length;
        bus.Clear();
        // Instruments with a chorus are mixed first, so that it sways all of them together.
        var tracks = score.Tracks.FindAll(track => track.Layer == layer);
        var swaying = tracks.FindAll(track => instruments[track.Instrument].Chorus > 0);
        foreach (var track in swaying) Play(score, track, length, ends);
        if (swaying.Count > 0) chorus.Run(bus.Left.AsSpan(0, bus.End), bus.Right.AsSpan(0, bus.End), instruments[swaying[0].Instrument].Chorus);
        foreach (var track in tracks.Except(swaying)) Play(score, track, length, ends);
        bus.Reach(Math.Max(length, bus.End) + (int)(score.RoomSeconds * Wave.Rate));
        Span<float> left = bus.Left.AsSpan(0, bus.End), right = bus.Right.AsSpan(0, bus.End);
        room.Run(bus.RoomLeft.AsSpan(0, bus.End), bus.RoomRight.AsSpan(0, bus.End), left, right, score.RoomSeconds);
        Offset.Remove(left, right);

        // What still sounds after the last bar sounds under the first one, so a loop has no seam.
        for (var i = 0; i < (ends ? length : left.Length); i++)
        {
            stem.Left[i % length] += left[i];
            stem.Right[i % length] += right[i];
        }
    }

    private void Play(Score score, Track track, int length, bool ends)
    {
        var instrument = instruments[track.Instrument];
        var dice = new Dice(Dice.Seed(track.Instrument) + (uint)track.Notes.Count);
        var beat = 60.0 * Wave.Rate / score.Tempo;
        // Who needs time to swell begins early, so that the note is heard on the beat.
        var late = track.Late - 0.4f * instrument.Layers[0].Attack;
        foreach (var note in track.Notes)
        {
            var off = note.Beat - Math.Floor(note.Beat);
            var swing = Math.Abs(off - 0.5) < 0.01 ? score.Swing : 0;
            var place = (int)((note.Beat + swing) * beat)
                + Wave.Samples(late + track.Roll * note.Voice + track.Loose * dice.Bell());
            if (ends) place = Math.Max(0, place + Lead);
            else if (place < 0) place += length;
            var held = (float)(note.Length * beat * track.Touch * 1000 / Wave.Rate);
            var velocity = Math.Clamp(note.Velocity * (1 + 0.07f * dice.Bell()), 0.1f, 1);
            var gain = Wave.Gain(track.Gain + balance[track.Instrument]) * MathF.Sqrt(velocity);
            synthesiser.Play(instrument,
                new Strike(place, Wave.Hertz(note.Pitch) * Wave.Semitones(OutOfTune * dice.Bell()), held, velocity, gain, track.Pan, track.Room),
                ref dice, bus);
        }
    }

    /// <summary>Brings the sum of all layers to the level of the piece, with one gain for all, so that the mix stays as written.</summary>
    private void Level(Score score, ReadOnlySpan<Stem> stems, bool ends)
    {
        var length = stems[0].Left.Length;
        bus.Clear();
        bus.Reach(length);
        Span<float> left = bus.Left.AsSpan(0, length), right = bus.Right.AsSpan(0, length);
        var peak = 1e-6f;
        foreach (var stem in stems)
            for (var i = 0; i < length; i++)
            {
                left[i] += stem.Left[i];
                right[i] += stem.Right[i];
            }
        for (var i = 0; i < length; i++) peak = MathF.Max(peak, MathF.Max(MathF.Abs(left[i]), MathF.Abs(right[i])));
        var gain = MathF.Min(Wave.Gain(score.Level - Loudness.OfMusic(left, right)), 0.89f / peak);
        foreach (var stem in stems)
            for (var i = 0; i < length; i++)
            {
                var fade = !ends ? gain : gain * MathF.Min(1, (length - i) / (float)Wave.Rate);
                stem.Left[i] *= fade;
                stem.Right[i] *= fade;
            }
    }
}
