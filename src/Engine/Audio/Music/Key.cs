namespace Stonewake.Engine.Audio.Music;

/// <summary>A scale: notes are written as its steps 1 to 7, so a tune moves to another key or mode without being written again.</summary>
public sealed class Key(string root, string mode)
{
    private static readonly Dictionary<string, int[]> Modes = new()
    {
        ["major"] = [0, 2, 4, 5, 7, 9, 11],
        ["minor"] = [0, 2, 3, 5, 7, 8, 10],
        ["dorian"] = [0, 2, 3, 5, 7, 9, 10],
        ["lydian"] = [0, 2, 4, 6, 7, 9, 11],
        ["mixolydian"] = [0, 2, 4, 5, 7, 9, 10],
    };

    private readonly int[] steps = Modes[mode];

    /// <summary>Root as a pitch class, 0 (C) to 11 (B).</summary>
    public int Root { get; } = Class(root);

    /// <summary>Semitones above the root for a step counted from 0; steps below 0 and above 6 lie in other octaves.</summary>
    public int Semitones(int step)
    {
        var octave = (int)Math.Floor(step / 7.0);
        return steps[step - 7 * octave] + 12 * octave;
    }

    /// <summary>The MIDI number of a note such as "D3" or "F#4".</summary>
    public static int Note(string name) => 12 * (name[^1] - '0' + 1) + Class(name[..^1]);

    private static int Class(string name) => "C D EF G A B".IndexOf(name[0]) + (name.EndsWith('#') ? 1 : name.EndsWith('b') ? -1 : 0);
}
