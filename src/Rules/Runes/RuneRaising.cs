using Stonewake.Rules.Chance;
using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Runes;

/// <summary>How often a step in power works.</summary>
/// <param name="Probability">In a hundred.</param>
[Table("runeLevelUpSuccessDefinitions")]
public sealed record TRuneLevelUpSuccess(string Sku, int Probability);

/// <summary>A try to raise a rune by one level. The rune's own seed decides, so client and server come to the same result.</summary>
/// <param name="Stat">The secondary stat that the rune has got or that has grown; empty for none.</param>
/// <param name="Seed">Decides the next try.</param>
public readonly record struct RuneTry(bool Success, string Stat, float Value, long Seed)
{
    private const int LevelsOfRank = 3, MostStats = 5, MostRollsOfOne = 7;

    /// <summary>The rank grows with every third level.</summary>
    public static int RankOf(int level) => (level - 1) / LevelsOfRank + 1;

    /// <summary>The step of this level, or none if no try leads beyond it. The highest step that has a chance is the end.</summary>
    public static TRuneUpgrade? StepFrom(IReadOnlyList<TRuneUpgrade> steps, Table<TRuneLevelUpSuccess> chances, int level, string rarity) =>
        steps.Any(step => step.Rarity == rarity && step.Level > level && chances[step.LevelUpSuccess] is not null) ? steps.FirstOrDefault(step => step.Level == level && step.Rarity == rarity) : null;

    /// <param name="rolls">The secondary stats that it has, one entry for each roll.</param>
    /// <param name="drawn">Hears of every draw.</param>
    public static RuneTry Make(long seed, int level, string rarity, int probability,
        IEnumerable<string> rolls, IReadOnlyList<TRuneSecondaryStat> stats, Action<int>? drawn = null)
    {
        var dice = new Md5Sequence(seed);
        if (Draw(100) > probability) return new(false, "", 0, dice.Seed);
        if (level % LevelsOfRank != 0 || NewStat() is not { } stat) return new(true, "", 0, dice.Seed);
        var value = stat.getValueAtRankAndRarity(RankOf(level), rarity, Draw);
        return new(true, stat.StatName, value, dice.Seed);

        TRuneSecondaryStat? NewStat()
        {
            var counts = rolls.CountBy(static name => name).ToDictionary();
            TRuneSecondaryStat[] candidates =
            [
                .. stats.Where(stat => counts.GetValueOrDefault(stat.StatName) < MostRollsOfOne
                    && (counts.Count < MostStats || counts.ContainsKey(stat.StatName)))
                    .DistinctBy(static stat => stat.StatName).OrderBy(static stat => stat.StatName, StringComparer.Ordinal),
            ];
            return candidates.Length == 0 ? null : candidates[Math.Abs(Draw(candidates.Length))];
        }

        int Draw(int bound)
        {
            var number = dice.Next(bound);
            if (bound >= 1) drawn?.Invoke(number);
            return number;
        }
    }
}
