using Stonewake.Rules.Runes;

namespace Stonewake.Game.Runes;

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
        if (getRuneUpgradeAtLevelAndRarity(rune.Level, rune.RaritySku) is not { } step || !mSuccess.Data.TryGetValue(step.Success, out var chance)) return new(false, "", 0);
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

    /// <summary>Tries until it works, as often as the player could pay for all of them. Charges nothing.</summary>
    public IReadOnlyList<RunePowerupData> upgradeRune(string id, int tries)
    {
        var (steps, prices) = (new List<RunePowerupData>(), new TRewardPack());
        while (steps.Count < tries && (steps.Count == 0 || !steps[^1].Result.Success))
        {
            if (!mObtained.TryGetValue(id, out var before) || getRuneUpgradeAtLevelAndRarity(before.Level, before.RaritySku) is not { } step) break;
            prices.join(RewardsParser.getRewards(step.Price));
            if (!prices.hasEnough()) break;
            var result = upgradeRune(id);
            steps.Add(new(mObtained[id], before, steps.Count + 1, step.Price, result));
        }
        return steps;
    }

    private TRuneSecondaryStat? NewStat(TRune rune)
    {
        var rolls = rune.SecondaryStats.CountBy(stat => stat.Stat).ToDictionary();
        var candidates = SecondaryStats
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

/// <summary>One of several tries to power a rune up.</summary>
/// <param name="Attempts">Tries so far, this one included.</param>
/// <param name="Price">Of this try.</param>
public sealed record RunePowerupData(TRune Rune, TRune PreviousRune, int Attempts, string Price, RuneManager.PowerUp Result);
