using System.Globalization;
using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Runes;

/// <summary>A secondary stat of runes, and the range of its values for each rank and rarity.</summary>
[Table("runeSecondaryStatDefinitions")]
public sealed record TRuneSecondaryStat(string Sku, string StatName, string StatValueRank1, string StatValueRank2, string StatValueRank3,
    string StatValueRank4, string StatValueRank5, string StatValueRank6)
{
    private readonly Dictionary<string, (float Min, float Max)>[] ranges =
        Array.ConvertAll([StatValueRank1, StatValueRank2, StatValueRank3, StatValueRank4, StatValueRank5, StatValueRank6], Read);

    /// <summary>The stats of a new rune: one for each star.</summary>
    /// <param name="draw">0 to below its bound.</param>
    public static List<(string Stat, float Value)> RollAll(IReadOnlyList<TRuneSecondaryStat> stats, int stars, string rarity, Func<int, int> draw)
    {
        var rolled = new List<(string, float)>();
        for (var star = 0; star < stars && stats.Count > 0; star++)
        {
            var stat = stats[Math.Abs(draw(stats.Count))];
            rolled.Add((stat.StatName, stat.getValueAtRankAndRarity(stars, rarity, draw)));
        }
        return rolled;
    }

    public float getValueAtRankAndRarity(int rank, string rarity, Func<int, int> draw) =>
        ranges.ElementAtOrDefault(rank - 1) is { } ofRank && ofRank.TryGetValue(rarity, out var range) ? Roll(range.Min, range.Max, draw) : 0;

    /// <summary>A whole number of steps above the least value; the greatest is never reached. Small ranges are cut into finer steps.</summary>
    private static float Roll(float min, float max, Func<int, int> draw)
    {
        var (scale, least, most) = (1, min, max);
        // Step by step: a hundred times 0.01 would round to 1, and leave hardly a value to draw.
        while ((least < 1 || most < 1) && scale < 1_000_000) (scale, least, most) = (scale * 10, least * 10, most * 10);
        var (low, high) = ((int)(scale * min), (int)(scale * max));
        return (low + draw(high - low)) / (float)scale;
    }

    /// <summary>"RARITY:MIN,MAX;..."; entries of another form are left out.</summary>
    private static Dictionary<string, (float, float)> Read(string text)
    {
        var ranges = new Dictionary<string, (float, float)>();
        foreach (var entry in text.Split(';').Select(static part => part.Split(':')).Where(static parts => parts.Length == 2))
            if (entry[1].Split(',') is [var min, var max] && float.TryParse(min, CultureInfo.InvariantCulture, out var low)
                && float.TryParse(max, CultureInfo.InvariantCulture, out var high))
                ranges[entry[0]] = (low, high);
        return ranges;
    }
}
