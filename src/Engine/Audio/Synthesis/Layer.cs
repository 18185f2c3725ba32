/*
 * Turns the words of one recipe line into settings, and answers how loud and how long a note of it
 * is. The constructor picks the source, then an optional pitch, and hands the remaining pairs to
 * Set; after that nothing here changes the layer. LayerPlayer asks Sounding for the length of a
 * note and Envelope for its loudness at the edges of blocks.
 */
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Audio.Synthesis;

public enum Source { Sine, Triangle, Saw, Square, Fm, Noise, Pluck, Struck }

/// <summary>One line of a recipe: a source of sound, its envelope, its filters, and how often it is repeated. Times are in ms, gains in dB.</summary>
public sealed class Layer
{
    public Source Source { get; private set; }
    /// <summary>
    /// LayerPlayer looks at it only when the source is Struck.
    /// </summary>
    public Material Material { get; private set; } = Material.All["wood"];
    public Slide Pitch { get; private set; } = new("x1");

    public float At { get; private set; }
    public float Attack { get; private set; }
    public float Hold { get; private set; }
    public float Decay { get; private set; } = 200;
    public float Sustain { get; private set; }
    public float Release { get; private set; }
    public float Gain { get; private set; }
    public float Pan { get; private set; }

    public Slide Low { get; private set; }
    public Slide High { get; private set; }
    public Slide Band { get; private set; }
    public float Q { get; private set; } = 0.7f;
    public float Drive { get; private set; }

    public Slide Index { get; private set; } = new("2>0.3");
    public float Ratio { get; private set; } = 1;
    public float Hard { get; private set; } = 0.7f;
    public float Detune { get; private set; }
    /// <summary>
    /// The depth is in semitones. At a depth of 0 LayerPlayer leaves the vibrato out, and likewise
    /// the tremolo.
    /// </summary>
    public (float Rate, float Depth) Vibrato { get; private set; }
    public (float Rate, float Depth) Tremolo { get; private set; }

    public float[] Notes { get; private set; } = [0];
    public int Repeat { get; private set; }
    public float Step { get; private set; } = 80;
    public float Fade { get; private set; }
    public float Loose { get; private set; }
    public float Scatter { get; private set; }

    /// <summary>
    /// A repeat above 0 decides the count, however many notes are listed.
    /// </summary>
    public int Strikes => Repeat > 0 ? Repeat : Notes.Length;
    /// <summary>
    /// Leaves out the release, which Sounding takes into account: with attack 5, decay 200, release
    /// 100 and no sustain, a note held for 50 ms sounds for min(205, 150) = 150 ms.
    /// </summary>
    public float Length => Attack + Hold + Decay;

    /// <summary>Reads "source pitch word value word value ..."; the pitch may be left out.</summary>
    public Layer(string[] words)
    {
        // Names of materials go first; any other word must be a Source in whatever case, or Parse
        // throws.
        if (Material.All.TryGetValue(words[0], out var material)) (Source, Material) = (Source.Struck, material);
        else Source = Enum.Parse<Source>(words[0], true);
        var next = 1;
        // A pitch starts with 'x' or with something other than a small letter, such as "x2" or
        // "440". No word in Set begins with 'x', and a new one that did would be taken for a
        // pitch.
        if (words.Length > 1 && (!char.IsLower(words[1][0]) || words[1][0] == 'x')) Pitch = new Slide(words[next++]);
        IndentedLine.Pairs(words.AsSpan(next), Set);
    }

    private void Set(string word, string value)
    {
        switch (word)
        {
            case "at": At = Slide.Number(value); break;
            case "attack": Attack = Slide.Number(value); break;
            case "hold": Hold = Slide.Number(value); break;
            case "decay": Decay = Slide.Number(value); break;
            case "sustain": Sustain = Slide.Number(value); break;
            case "release": Release = Slide.Number(value); break;
            case "gain": Gain = Slide.Number(value); break;
            case "pan": Pan = Slide.Number(value); break;
            case "low": Low = new Slide(value); break;
            case "high": High = new Slide(value); break;
            case "band": Band = new Slide(value); break;
            case "q": Q = Slide.Number(value); break;
            case "drive": Drive = Slide.Number(value); break;
            case "index": Index = new Slide(value); break;
            case "ratio": Ratio = Slide.Number(value); break;
            case "hard": Hard = Slide.Number(value); break;
            case "detune": Detune = Slide.Number(value); break;
            case "vibrato": Vibrato = Pair(value); break;
            case "tremolo": Tremolo = Pair(value); break;
            case "notes": Notes = [.. value.Split(',').Select(Slide.Number)]; break;
            case "repeat": Repeat = (int)Slide.Number(value); break;
            case "step": Step = Slide.Number(value); break;
            case "fade": Fade = Slide.Number(value); break;
            case "loose": Loose = Slide.Number(value); break;
            case "scatter": Scatter = Slide.Number(value); break;
            default: throw new FormatException($"unknown word '{word}'");
        }
    }

    /// <summary>
    /// "5,0.3" gives (5, 0.3). Without a comma it throws.
    /// </summary>
    public static (float, float) Pair(string text) => (Slide.Number(text.Split(',')[0]), Slide.Number(text.Split(',')[1]));

    /// <summary>Loudness 0 to 1 at a time, for a note that is let go after a while (a struck sound is never let go).</summary>
    public float Envelope(float ms, float held)
    {
        // Without a release the time held does not matter, and the note runs through its whole
        // envelope.
        if (ms <= held || Release <= 0) return Held(ms);
        // Falls as a cube from the level reached when let go: held 200 ms with release 100, at 250
        // ms left is 0.5 and 0.125 of that level remains.
        var left = 1 - (ms - held) / Release;
        return left <= 0 ? 0 : Held(held) * left * left * left;
    }

    private float Held(float ms)
    {
        // With an attack of 0 this is not entered, so nothing is divided by zero.
        if (ms < Attack) return ms / Attack;
        ms -= Attack + Hold;
        if (ms <= 0) return 1;
        var share = MathF.Min(1, ms / Decay);
        // Bars, skins and strings fade by themselves and are only led to a true end; everything else falls by 40 dB and then ends.
        if (Source is Source.Struck or Source.Pluck) return 1 - share * share * share * share;
        // The 0.01 is about exp(-4.6), so the curve starts at 1 and lands on Sustain. Halfway, it
        // is at about 0.09 without sustain and 0.55 with a sustain of 0.5.
        return Sustain + (1 - Sustain) * (MathF.Exp(-4.6f * share) - 0.01f) / 0.99f;
    }

    /// <summary>How long a note sounds that is held for a while.</summary>
    public float Sounding(float held) => Sustain > 0 ? held + Release : Release > 0 ? MathF.Min(Length, held + Release) : Length;
}
