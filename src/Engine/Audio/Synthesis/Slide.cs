using System.Globalization;

namespace Stonewake.Engine.Audio.Synthesis;

/// <summary>
/// A value that may move: "800", "800>200" or "300>2000>500:120", where the points are passed in 120 ms.
/// Without a time the points are spread over the whole layer. Points may be notes ("C5"),
/// numbers, or multiples of the played note ("x2").
/// </summary>
public readonly struct Slide
{
    private readonly float[] points;
    private readonly bool curved;

    public float Milliseconds { get; }
    public bool Relative { get; }
    public bool Missing => points is null;
    public bool Moves => points is { Length: > 1 };

    public Slide(string text)
    {
        var time = text.Split(':');
        Milliseconds = time.Length > 1 ? Number(time[1]) : 0;
        Relative = time[0].StartsWith('x');
        points = [.. time[0].Split('>').Select(p => p.StartsWith('x') ? Number(p[1..]) : Note(p))];
        curved = points.All(p => p > 0);
    }

    /// <summary>The value at a time, when the whole layer lasts that long.</summary>
    public float At(float milliseconds, float whole)
    {
        if (points is null) return 0;
        if (points.Length == 1) return points[0];
        var place = Math.Clamp(milliseconds / (Milliseconds > 0 ? Milliseconds : whole), 0, 0.9999f) * (points.Length - 1);
        var i = (int)place;
        var (from, to) = (points[i], points[i + 1]);
        return curved ? from * MathF.Pow(to / from, place - i) : from + (to - from) * (place - i);
    }

    public static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    private static float Note(string text)
    {
        var letter = "C D EF G A B".IndexOf(text[0]);
        if (letter < 0 || text.Length < 2) return Number(text);
        var sharp = text[1] == '#' ? 1 : 0;
        return Wave.Hertz(12 * (Number(text[(1 + sharp)..]) + 1) + letter + sharp);
    }
}
