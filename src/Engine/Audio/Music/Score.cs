namespace Stonewake.Engine.Audio.Music;

/// <summary>One written note. Beat and length in beats from the start of the piece.</summary>
public readonly record struct Note(double Beat, double Length, int Pitch, float Velocity, int Voice);

public enum TrackKind { Melody, Chords, Drum }

/// <summary>One player: an instrument, its place in the room, and its notes.</summary>
public sealed class Track(TrackKind kind, string instrument)
{
    public TrackKind Kind { get; } = kind;
    public string Instrument { get; } = instrument;
    public string Layer { get; set; } = "all";
    public float Gain { get; set; }
    public float Pan { get; set; }
    public float Room { get; set; } = 0.2f;

    /// <summary>How far notes stray from the beat, and how much later than the others the player is, in ms.</summary>
    public float Loose { get; set; } = 7;
    public float Late { get; set; }

    /// <summary>Milliseconds between the notes of a chord, from low to high.</summary>
    public float Roll { get; set; } = 9;

    /// <summary>Share of the written length for which a note is held.</summary>
    public float Touch { get; set; } = 0.95f;
    public int Octave { get; set; } = 5;
    public int Voices { get; set; } = 4;
    public int Low { get; set; } = 48;
    public int High { get; set; } = 76;
    public List<Note> Notes { get; } = [];
}

/// <summary>Layers that are heard together. The game fades between the mixes of a piece while it plays; one that ends is for playing it once.</summary>
public sealed record Mix(string Name, string[] Layers, bool Ends);

/// <summary>A piece of music: everything that is written in one score file.</summary>
public sealed class Score(string name)
{
    public string Name { get; } = name;
    public Key Key { get; set; } = new("C", "major");
    public double Tempo { get; set; } = 100;
    public int Beats { get; set; } = 4;
    public int Bars { get; set; }
    public float Swing { get; set; }
    public float Level { get; set; } = -20;
    public float RoomSeconds { get; set; } = 1.8f;

    /// <summary>The chord of every half beat.</summary>
    public List<Chord> Chords { get; } = [];
    public List<Track> Tracks { get; } = [];

    public List<Mix> Mixes { get; } = [];

    public IEnumerable<string> Layers => Tracks.Select(t => t.Layer).Distinct();
    public double Seconds => Bars * Beats * 60 / Tempo;
    public Chord ChordAt(double beat) => Chords[Math.Clamp((int)(beat * 2 + 0.01), 0, Chords.Count - 1)];
}
