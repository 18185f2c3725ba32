using Stonewake.Rules.Runes;

namespace Stonewake.Game.Creatures.Runes;

public sealed partial class RuneManager
{
    private const int MostStats = 5;
    private const int MostRollsOfOne = 7;

    /// <summary>What one power-up has done. Without a new stat its name is empty.</summary>
    public readonly record struct PowerUp(bool Success, string StatName, float StatValue);

    /// <summary>One try, decided by the rune's own seed, which moves on. Charges nothing.</summary>
    public PowerUp upgradeRune(string id)
    {
        if (!mObtained.TryGetValue(id, out var owned)) return new(false, "", 0);
        var rune = owned.clone();
        if (getRuneUpgradeAtLevelAndRarity(rune.Level, rune.RaritySku) is not { } step || mSuccess?.Data.TryGetValue(step.Success, out var chance) != true) return new(false, "", 0);
        var result = new PowerUp(Draw(rune, 100) <= chance, "", 0);
        if (result.Success)
        {
            if (rune.Level >= 2 && rune.Level % 3 == 0 && NewStat(rune) is { } stat)
            {
                var value = stat.getValueAtRankAndRarity(rune.Rank, rune.RaritySku, bound => Draw(rune, bound));
                rune.SecondaryStats.Add((stat.StatName, value));
                result = new(true, stat.StatName, value);
            }
            rune.Level++;
        }
        replaceRune(id, rune);
        return result;
    }

    private TRuneSecondaryStat? NewStat(TRune rune)
    {
        var rolls = rune.SecondaryStats.CountBy(stat => stat.Stat).ToDictionary();
        var candidates = (mSecondaryStats?.Data ?? [])
            .Where(stat => rolls.GetValueOrDefault(stat.StatName) < MostRollsOfOne && (rolls.Count < MostStats || rolls.ContainsKey(stat.StatName)))
            .DistinctBy(stat => stat.StatName).OrderBy(stat => stat.StatName, StringComparer.Ordinal).ToList();
        return candidates.Count == 0 ? null : candidates[Math.Abs(Draw(rune, candidates.Count))];
    }

    private static int Draw(TRune rune, int bound)
    {
        if (bound < 1) return 0;
        var dice = new RandomMD5(rune.seed);
        var drawn = dice.nextInt(bound);
        rune.seed = dice.getSeed();
        return drawn;
    }
}
