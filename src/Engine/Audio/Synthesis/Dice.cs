namespace Stonewake.Engine.Audio.Synthesis;

/// <summary>Random numbers that are the same for the same seed on every machine.</summary>
public struct Dice(uint seed)
{
    private uint state = seed * 2654435761u | 1;

    public static uint Seed(string name)
    {
        var hash = 2166136261u;
        foreach (var letter in name) hash = (hash ^ letter) * 16777619u;
        return hash;
    }

    /// <summary>-1 to 1, even.</summary>
    public float Signed()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return (int)state * (1f / int.MaxValue);
    }

    /// <summary>Around 0, mostly within -1 to 1: how people miss the beat.</summary>
    public float Bell() => (Signed() + Signed() + Signed()) * 0.6f;
}
