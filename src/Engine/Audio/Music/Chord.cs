/*
 * Turns chord names into pitch classes and lays them out over a few voices. A Chord is worked out
 * once, in its constructor, from its numeral, its ending and the Key. Voicing.Next then goes
 * through the rising sets of chord tones in its range with Try, rates them with Price and keeps
 * the cheapest. Price compares with the voicing chosen before, so a Voicing must get the chords of
 * one player in playing order.
 */
namespace Stonewake.Engine.Audio.Music;

/// <summary>
/// A chord by its place in the key: "I", "vi7", "IVmaj7", "bVII", "Vsus4", "I/3" (third in the bass).
/// Capitals have a major third, small letters a minor one.
/// </summary>
public sealed class Chord
{
    /// <summary>
    /// The first numeral that the text starts with wins, so longer ones stand before their own
    /// beginnings, as VI before V. Degrees runs in the same order; change both together.
    /// </summary>
    private static readonly string[] Numerals = ["VII", "VI", "IV", "V", "III", "II", "I"];
    private static readonly int[] Degrees = [6, 5, 3, 4, 2, 1, 0];

    /// <summary>Pitch classes, the root first.</summary>
    public int[] Tones { get; }
    public int Bass { get; }
    public string Name { get; }

    public Chord(string name, Key key)
    {
        Name = name;
        var (text, bass) = name.Split('/') is var parts && parts.Length > 1 ? (parts[0], parts[1]) : (name, "");
        var shift = text[0] == 'b' ? -1 : text[0] == '#' ? 1 : 0;
        if (shift != 0) text = text[1..];
        var n = Array.FindIndex(Numerals, r => text.StartsWith(r, StringComparison.OrdinalIgnoreCase));
        if (n < 0) throw new FormatException($"unknown chord '{name}'");
        var minor = char.IsLower(text[0]);
        var root = key.Root + key.Semitones(Degrees[n]) + shift;
        // Order counts here: Tones[0] must be the root, and Price asks least for a missing tone at
        // index 2.
        int[] above = text[Numerals[n].Length..] switch
        {
            "" => [0, minor ? 3 : 4, 7],
            "7" => [0, minor ? 3 : 4, 7, 10],
            "maj7" => [0, minor ? 3 : 4, 7, 11],
            "6" => [0, minor ? 3 : 4, 7, 9],
            "add9" => [0, minor ? 3 : 4, 7, 2],
            "9" => [0, minor ? 3 : 4, 10, 2],
            "maj9" => [0, 4, 11, 2],
            "sus4" => [0, 5, 7],
            "7sus4" => [0, 5, 7, 10],
            "sus2" => [0, 2, 7],
            "o" => [0, 3, 6],
            "o7" => [0, 3, 6, 9],
            "m7b5" => [0, 3, 6, 10],
            "5" => [0, 7],
            var other => throw new FormatException($"unknown chord ending '{other}'"),
        };
        Tones = [.. above.Select(t => Class(root + t))];
        // The figure after the slash counts steps of the key, not of the chord: V/7 in C major has
        // B in the bass, the third of G.
        Bass = bass.Length > 0 ? Class(key.Root + key.Semitones(bass[^1] - '1') + (bass[0] == '#' ? 1 : 0)) : Tones[0];
    }

    /// <summary>
    /// In C# -1 % 12 stays -1; adding 12 makes it 11.
    /// </summary>
    public static int Class(int note) => (note % 12 + 12) % 12;
}

/// <summary>Spreads chords over a few voices so that each voice moves as little as possible.</summary>
public sealed class Voicing(int voices, int lowest, int highest)
{
    private int[] last = [];
    private int[] best = [];
    private double cost;

    public int[] Next(Chord chord)
    {
        (cost, best) = (double.MaxValue, []);
        Try(chord, new int[voices], 0, lowest);
        if (best.Length == 0) throw new FormatException($"no room for {chord.Name} between {lowest} and {highest}");
        // The caller gets the very array that the next search compares with, so it must only be
        // read.
        return last = [.. best];
    }

    private void Try(Chord chord, int[] notes, int voice, int from)
    {
        if (voice == voices)
        {
            var price = Price(chord, notes);
            // At equal prices the first one found stays. The search goes on writing into notes,
            // hence the copy.
            if (price < cost) (cost, best) = (price, [.. notes]);
            return;
        }
        for (var note = from; note <= highest; note++)
        {
            if (!chord.Tones.Contains(note % 12)) continue;
            notes[voice] = note;
            Try(chord, notes, voice + 1, note + 2);
        }
    }

    private double Price(Chord chord, int[] notes)
    {
        var price = 0.0;
        // The third and the seventh say what the chord is; the fifth may be missing.
        for (var i = 0; i < chord.Tones.Length; i++)
            if (!notes.Any(n => n % 12 == chord.Tones[i])) price += i == 2 ? 4 : i == 0 ? 7 : 14;
        for (var i = 1; i < notes.Length; i++)
        {
            price += Math.Max(0, notes[i] - notes[i - 1] - 7) * 1.5;
            for (var j = 0; j < i; j++)
                if ((notes[i] - notes[j]) % 12 == 1) price += 30;
        }
        if (last.Length == 0) return price + Math.Abs(notes.Average() - (lowest + highest) / 2.0);
        for (var i = 0; i < notes.Length; i++)
        {
            price += Math.Abs(notes[i] - last[i]) * (i == notes.Length - 1 ? 1.3 : 1);
            // Two voices that move by the same amount while octaves or a fifth apart cost 3 more,
            // such as 48 and 55 going to 50 and 57.
            for (var j = 0; j < i; j++)
                if (notes[i] != last[i] && notes[i] - notes[j] == last[i] - last[j] && (notes[i] - notes[j]) % 12 is 0 or 7) price += 3;
        }
        return price + Math.Abs(notes.Average() - (lowest + highest) / 2.0) * 0.4;
    }
}
