/*
 * Writes the notes of one track from its step text, bar by bar. Write cuts a bar into steps of
 * equal length, Step gives them beat, length and velocity, and Pitches picks the notes by the kind
 * of track. Steps must be handled in playing order: open remembers the notes that a following _
 * lengthens, also across a bar line, and chord, voices and bass carry the harmony from one step to
 * the next.
 */
namespace Stonewake.Engine.Audio.Music;

/// <summary>Turns the bars of a track into notes. A track that is shorter than the piece starts again.</summary>
public sealed class TrackWriter(Score score, Track track, float[] dynamics)
{
    private readonly Voicing voicing = new(track.Voices, track.Low, track.High);
    private readonly List<int> open = [];
    private Chord? chord;
    private int[] voices = [];
    private int bass;

    public void Write(string[] bars)
    {
        for (var bar = 0; bar < score.Bars; bar++)
        {
            var steps = bars[bar % bars.Length].Split(' ', StringSplitOptions.RemoveEmptyEntries).ToList();
            var shift = 0;
            // A shift such as ^+2 is taken off before the steps are counted, or it would use up a
            // share of the bar.
            if (steps[^1][0] == '^')
            {
                shift = int.Parse(steps[^1][1..]);
                steps.RemoveAt(steps.Count - 1);
            }
            var length = (double)score.Beats / steps.Count;
            for (var i = 0; i < steps.Count; i++)
            {
                // "5/6" splits one step: with four steps in four beats, each half lasts 0.5.
                var parts = steps[i].Split('/');
                for (var p = 0; p < parts.Length; p++)
                    Step(parts[p], bar * score.Beats + (i + (double)p / parts.Length) * length, length / parts.Length, shift, bar);
            }
        }
    }

    private void Step(string text, double beat, double length, int shift, int bar)
    {
        if (text == "_")
        {
            foreach (var note in open) track.Notes[note] = track.Notes[note] with { Length = track.Notes[note].Length + length };
            return;
        }
        // Cleared before the rest is handled, so that a _ after a rest lengthens nothing.
        open.Clear();
        if (text == ".") return;

        // The first beat weighs most, other beats less, notes between them least.
        var inBar = beat - bar * score.Beats;
        var velocity = inBar < 0.01 ? 0.86f : Math.Abs(inBar - Math.Round(inBar)) > 0.01 ? 0.68f : 2 * inBar == score.Beats ? 0.8f : 0.74f;
        if (text.EndsWith('!')) velocity += 0.16f;
        if (text.EndsWith('?')) velocity -= 0.26f;
        // One figure for each bar, and the last one holds on. A figure of -6 gives 10 to the power
        // of -0.2, about 0.63 of the velocity.
        if (dynamics.Length > 0) velocity *= MathF.Pow(10, dynamics[Math.Min(bar, dynamics.Length - 1)] / 30);
        velocity = Math.Clamp(velocity, 0.1f, 1);

        var voice = 0;
        foreach (var one in text.TrimEnd('!', '?').Split('+'))
            foreach (var pitch in Pitches(one, beat, shift))
            {
                open.Add(track.Notes.Count);
                track.Notes.Add(new Note(beat, length, pitch, velocity, voice++));
            }
    }

    private int[] Pitches(string text, double beat, int shift)
    {
        if (track.Kind == TrackKind.Drum) return [69];
        if (track.Kind == TrackKind.Melody) return [Step(text, shift)];

        var now = score.ChordAt(beat);
        if (now != chord)
        {
            // A chord written again under the same name keeps its voices, which a new search could
            // move. The search also runs for a track that plays only "b", so its voices must fit
            // between low and high.
            if (chord?.Name != now.Name) voices = voicing.Next(now);
            chord = now;
            bass = track.Low + Chord.Class(now.Bass - track.Low);
        }
        return text switch
        {
            "*" => voices,
            "b" => [bass],
            "o" => [bass + 12],
            "f" => [bass + Fifth(now)],
            "n" => [Approach(beat)],
            _ => [voices[Math.Min(text[0] - '1', voices.Length - 1)] + 12 * (text.Count(c => c == '\'') - text.Count(c => c == ','))],
        };
    }

    /// <summary>The chord tone nearest to a fifth above the bass.</summary>
    private int Fifth(Chord now) => new[] { 7, 8, 9, 6, 5 }.First(up => now.Tones.Contains(Chord.Class(bass + up)));

    /// <summary>A note of the scale beside the bass note of the next chord, on the side we come from.</summary>
    private int Approach(double beat)
    {
        var next = score.ChordAt((beat + 1) % (score.Bars * score.Beats));
        for (var later = beat + 0.5; next.Name == chord!.Name && later < beat + score.Beats; later += 0.5)
            next = score.ChordAt(later % (score.Bars * score.Beats));
        var goal = track.Low + Chord.Class(next.Bass - track.Low);
        var scale = Enumerable.Range(0, 7).Select(s => Chord.Class(score.Key.Root + score.Key.Semitones(s))).ToHashSet();
        // In C major with low at 48, going from C to F (53) gives E (52). Going to G (55), F# is
        // not in the scale, so it gives F (53).
        var side = goal > bass ? -1 : 1;
        return scale.Contains(Chord.Class(goal + side)) ? goal + side : goal + 2 * side;
    }

    /// <summary>"5", "#4", "b7", "1'" an octave up, "6," an octave down.</summary>
    private int Step(string text, int shift)
    {
        var sharp = text.Count(c => c == '#') - text.Count(c => c == 'b');
        var octave = text.Count(c => c == '\'') - text.Count(c => c == ',');
        var step = text.First(char.IsDigit) - '1';
        // The shift is added before the scale is looked up, so a moved motif stays in the key:
        // with octave 5 in C major, "3" shifted by 2 gives 72 + 7 = 79.
        return 12 * (track.Octave + 1 + octave) + score.Key.Root + score.Key.Semitones(step + shift) + sharp;
    }
}
