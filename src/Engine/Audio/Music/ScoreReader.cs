/*
 * Reads score text into a Score in two passes. Read first gathers each head line with the indented
 * bars below it, then carries the blocks out in the order in which they stand. That order matters:
 * chords are worked out with the key and beats set so far, and a track is turned into notes at
 * once, with the chords and dynamics read before it. Motifs stay in the reader from one Read to
 * the next, so a shared text can be read first and the scores that use it afterwards.
 */
using Stonewake.Engine.Audio.Synthesis;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Audio.Music;

/// <summary>
/// Reads score files. "key D major" and the like come first, then "motif", "chords", "dynamics" and "track" blocks.
/// Indented lines hold bars between | signs. The steps of a bar share it evenly: _ holds, . rests, "x8" at its end plays it eight times.
/// </summary>
public sealed class ScoreReader
{
    private readonly Dictionary<string, string[]> motifs = [];

    /// <summary>Motifs of this text may be used in every score that is read later.</summary>
    public Score Read(string text, string file)
    {
        var score = new Score(Path.GetFileNameWithoutExtension(file));
        var blocks = new List<(IndentedLine Head, string Bars)>();
        foreach (var line in IndentedLine.ReadAll(text, file))
        {
            // Bars may run over several lines; the added | keeps the last bar of one line apart
            // from the first of the next. Indented lines before any head are dropped.
            if (!line.IsIndented) blocks.Add((line, ""));
            else if (blocks.Count > 0) blocks[^1] = (blocks[^1].Head, blocks[^1].Bars + line.Text.Trim('|') + "|");
        }

        float[] dynamics = [];
        foreach (var (head, bars) in blocks)
            head.Read(words =>
            {
                switch (words[0])
                {
                    case "key": score.Key = new Key(words[1], words[2]); break;
                    case "tempo": score.Tempo = Slide.Number(words[1]); break;
                    case "beats": score.Beats = int.Parse(words[1]); break;
                    case "bars": score.Bars = int.Parse(words[1]); break;
                    case "swing": score.Swing = Slide.Number(words[1]); break;
                    case "level": score.Level = Slide.Number(words[1]); break;
                    case "room": score.RoomSeconds = Slide.Number(words[1]); break;
                    case "mix" or "once": score.Mixes.Add(new(words[1], words[2..], words[0] == "once")); break;
                    // The text goes through Bars here too, so a motif can be built from motifs
                    // read before it.
                    case "motif": motifs[words[1]] = Bars(bars); break;
                    case "chords": ReadChords(score, Bars(bars)); break;
                    case "dynamics": dynamics = [.. Bars(bars).Select(Slide.Number)]; break;
                    case "track": score.Tracks.Add(ReadTrack(score, words, Bars(bars), dynamics)); break;
                    default: throw new FormatException($"unknown word '{words[0]}'");
                }
            });
        return score;
    }

    /// <summary>Splits into bars, writes repeats out and puts motifs in ("lullaby", or "lullaby+2" two steps higher).</summary>
    private string[] Bars(string text)
    {
        var all = new List<string>();
        foreach (var part in text.Split('|', StringSplitOptions.RemoveEmptyEntries))
        {
            var bar = part.Trim();
            var times = 1;
            // "1 3 5 3 x8" is cut into the bar "1 3 5 3" and the count 8.
            if (bar.LastIndexOf(" x") is > 0 and var mark && int.TryParse(bar[(mark + 2)..], out var n)) (bar, times) = (bar[..mark].Trim(), n);
            var name = bar.Split('+', '-')[0];
            for (; times > 0; times--)
            {
                // A motif needs a name of two signs or more, so a lone step such as "1" or "b"
                // stays a step. "lullaby+2" puts " ^+2" behind each bar of the motif, which
                // TrackWriter takes as the shift.
                if (name.Length > 1 && motifs.TryGetValue(name, out var motif))
                    all.AddRange(bar == name ? motif : motif.Select(b => b + " ^" + bar[name.Length..]));
                else all.Add(bar);
            }
        }
        return [.. all];
    }

    private static void ReadChords(Score score, string[] bars)
    {
        // Replaces the number from an earlier "bars" line, so the piece is as long as its chords.
        score.Bars = bars.Length;
        foreach (var bar in bars)
        {
            var names = bar.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            var chords = names.Select(n => new Chord(n, score.Key)).ToArray();
            // Whole division shares the bar out: three chords in four beats get 3, 3 and 2 of the
            // 8 half beats.
            for (var half = 0; half < score.Beats * 2; half++) score.Chords.Add(chords[half * chords.Length / (score.Beats * 2)]);
        }
    }

    private static Track ReadTrack(Score score, string[] words, string[] bars, float[] dynamics)
    {
        var track = new Track(Enum.Parse<TrackKind>(words[1], true), words[2]);
        IndentedLine.Pairs(words.AsSpan(3), (word, value) =>
        {
            if (word == "layer") track.Layer = value;
            else if (word == "low") track.Low = Key.Note(value);
            else if (word == "high") track.High = Key.Note(value);
            else Set(track, word, Slide.Number(value));
        });
        // Must come after the settings, since TrackWriter hands voices, low and high to its
        // Voicing as soon as it is made.
        new TrackWriter(score, track, dynamics).Write(bars);
        return track;
    }

    private static void Set(Track track, string word, float value)
    {
        switch (word)
        {
            case "gain": track.Gain = value; break;
            case "pan": track.Pan = value; break;
            case "room": track.Room = value; break;
            case "loose": track.Loose = value; break;
            case "late": track.Late = value; break;
            case "roll": track.Roll = value; break;
            case "touch": track.Touch = value; break;
            case "octave": track.Octave = (int)value; break;
            case "voices": track.Voices = (int)value; break;
            default: throw new FormatException($"unknown word '{word}'");
        }
    }
}
