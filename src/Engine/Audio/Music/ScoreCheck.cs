namespace Stonewake.Engine.Audio.Music;

/// <summary>Looks for what would sound like a mistake: notes that rub on a strong beat, tunes that nobody could sing.</summary>
public static class ScoreCheck
{
    private static readonly string[] Names = ["C", "C#", "D", "Eb", "E", "F", "F#", "G", "Ab", "A", "Bb", "B"];

    /// <summary>
    /// Semitones, also across octaves, between notes that sound together on a strong beat, and long ones on the other beats.
    /// A major seventh is welcome where the chord has one.
    /// </summary>
    public static IEnumerable<string> Clashes(Score score)
    {
        var players = score.Tracks.Where(t => t.Kind != TrackKind.Drum).SelectMany(t => t.Notes, (track, note) => (track, note)).ToArray();
        for (var beat = 0; beat < score.Bars * score.Beats && players.Length > 0; beat++)
        {
            var strong = beat % score.Beats == 0 || 2 * (beat % score.Beats) == score.Beats;
            var chord = score.ChordAt(beat);
            var now = players.Where(p => p.note.Beat < beat + 0.01 && p.note.Beat + p.note.Length > beat + (strong ? 0.01 : 0.7))
                .DistinctBy(p => (p.track, p.note.Pitch)).OrderBy(p => p.note.Pitch).ToArray();
            for (var i = 0; i < now.Length; i++)
                for (var j = i + 1; j < now.Length; j++)
                {
                    var (low, high) = (now[i].note.Pitch, now[j].note.Pitch);
                    var meant = !strong || chord.Tones.Contains(low % 12) && chord.Tones.Contains(high % 12);
                    if ((high - low) % 12 == 1 || (high - low) % 12 == 11 && !meant)
                        yield return $"bar {beat / score.Beats + 1} beat {beat % score.Beats + 1} ({chord.Name}): "
                            + $"{Name(low)} in {now[i].track.Instrument} rubs against {Name(high)} in {now[j].track.Instrument}";
                }
        }
    }

    /// <summary>One line of figures: singable steps, leaps, range of the tune, how far chord voices move, parallel octaves and fifths with the bass.</summary>
    public static string Figures(Score score)
    {
        var summary = $"{score.Seconds:0.0} s, {score.Tracks.Sum(t => t.Notes.Count)} notes";
        if (score.Tracks.FirstOrDefault(t => t.Kind == TrackKind.Melody)?.Notes is not { } tune) return summary;
        var moves = tune.Zip(tune.Skip(1), (a, b) => Math.Abs(a.Pitch - b.Pitch)).ToArray();
        var chords = score.Tracks.Where(t => t.Kind == TrackKind.Chords).MaxBy(t => t.Voices)!;
        var voicing = new Voicing(chords.Voices, chords.Low, chords.High);
        var voiced = score.Chords.Where((c, i) => i == 0 || c.Name != score.Chords[i - 1].Name).Select(voicing.Next).ToArray();
        var led = voiced.Zip(voiced.Skip(1), (a, b) => a.Zip(b, (x, y) => Math.Abs(x - y)).Average()).DefaultIfEmpty(0).Average();

        var parallels = 0;
        (int Top, int Bass) last = default;
        for (var beat = 0; beat < score.Bars * score.Beats; beat += score.Beats)
        {
            if (tune.LastOrDefault(n => n.Beat <= beat + 0.01 && n.Beat + n.Length > beat + 0.01) is not { Length: > 0 } top) continue;
            var now = (top.Pitch, score.ChordAt(beat).Bass);
            if (last.Top > 0 && now.Pitch != last.Top && now.Bass != last.Bass
                && Chord.Class(now.Pitch - now.Bass) is 0 or 7 && Chord.Class(now.Pitch - now.Bass) == Chord.Class(last.Top - last.Bass)) parallels++;
            last = now;
        }
        return summary + $", tune {Name(tune.Min(n => n.Pitch))} to {Name(tune.Max(n => n.Pitch))}, "
            + $"{100 * moves.Count(m => m <= 4) / moves.Length} % steps and thirds, widest leap {moves.Max()}, voices move {led:0.0} semitones, {parallels} parallels";
    }

    private static string Name(int pitch) => Names[pitch % 12] + (pitch / 12 - 1);
}
