namespace Stonewake.Engine.Audio.Voices;

/// <summary>What a mouth does for one letter: three resonances, how much voice and how much air, and for how long.</summary>
public readonly record struct Letter(float First, float Second, float Third, float Voice, float Air, float AirHertz, float Milliseconds, bool Stop = false)
{
    private static readonly Letter Pause = new(500, 1200, 2500, 0, 0, 2000, 55);

    public static Letter Of(char c) => c switch
    {
        'a' => new(820, 1250, 2600, 1, 0, 2000, 95),
        'e' => new(520, 1850, 2550, 1, 0, 2000, 85),
        'i' => new(300, 2350, 3100, 0.9f, 0, 2000, 80),
        'o' => new(480, 860, 2500, 1, 0, 2000, 95),
        'u' => new(330, 700, 2300, 0.95f, 0, 2000, 95),
        'y' => new(290, 1800, 2300, 0.9f, 0, 2000, 60),
        'm' => new(240, 950, 2100, 0.55f, 0, 2000, 70),
        'n' => new(260, 1500, 2400, 0.55f, 0, 2000, 60),
        'w' => new(300, 650, 2200, 0.7f, 0, 2000, 50),
        'l' => new(350, 1300, 2700, 0.75f, 0, 2000, 50),
        'r' => new(420, 1150, 1700, 0.75f, 0.05f, 2000, 60),
        'b' => new(300, 800, 2200, 0.15f, 0.5f, 500, 45, true),
        'd' => new(320, 1700, 2600, 0.15f, 0.5f, 3000, 42, true),
        'g' => new(300, 1400, 2100, 0.15f, 0.5f, 1600, 45, true),
        'p' => new(400, 900, 2300, 0, 0.8f, 900, 50, true),
        't' => new(400, 1800, 2700, 0, 0.8f, 4500, 46, true),
        'k' => new(400, 1500, 2300, 0, 0.8f, 2000, 50, true),
        's' => new(400, 1700, 2700, 0, 0.5f, 6500, 75),
        'f' => new(400, 1100, 2300, 0, 0.35f, 3800, 65),
        'h' => new(600, 1300, 2500, 0.1f, 0.4f, 1500, 50),
        'z' => new(320, 1700, 2600, 0.5f, 0.35f, 5500, 70),
        '-' => Pause,
        _ => throw new FormatException($"no creature can say '{c}'"),
    };
}
