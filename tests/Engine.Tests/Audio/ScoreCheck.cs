using Stonewake.Engine.Audio.Music;

namespace Stonewake.Engine.Tests.Audio;

/// <summary>Looks for what would sound like a mistake: notes that rub on a strong beat.</summary>
internal static class ScoreCheck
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

    private static string Name(int pitch) => Names[pitch % 12] + (pitch / 12 - 1);
}
