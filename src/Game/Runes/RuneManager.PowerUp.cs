using Stonewake.Rules.Runes;

namespace Stonewake.Game.Runes;

public sealed partial class RuneManager
{
    /// <summary>What one power-up has done. Without a new stat its name is empty.</summary>
    public readonly record struct PowerUp(bool Success, string StatName, float StatValue);

    private static Table<TRuneUpgrade> Steps => DefinitionsManager.SharedInstance.Table<TRuneUpgrade>();
    private static Table<TRuneLevelUpSuccess> Chances => DefinitionsManager.SharedInstance.Table<TRuneLevelUpSuccess>();

    /// <summary>What it takes to raise a rune from this level; none at the highest one.</summary>
    public TRuneUpgrade? getRuneUpgradeAtLevelAndRarity(int level, string rarity) => RuneTry.StepFrom(Steps, Chances, level, rarity);

    /// <summary>The level that no power-up leads beyond.</summary>
    public int maxLevel(string rarity) => Steps.Where(step => step.Rarity == rarity && Chances[step.LevelUpSuccess] is not null)
        .Select(static step => step.Level).DefaultIfEmpty(1).Max();

    /// <summary>That the next try works, in percent.</summary>
    public int getRuneLevelUpSuccessAtLevel(TRune rune) =>
        Chances[getRuneUpgradeAtLevelAndRarity(rune.Level, rune.RaritySku)?.LevelUpSuccess ?? ""]?.Probability ?? 0;

    /// <summary>One try, decided by the rune's own seed, which moves on. Charges nothing.</summary>
    public PowerUp upgradeRune(string id)
    {
        if (!mObtained.TryGetValue(id, out var owned) || getRuneUpgradeAtLevelAndRarity(owned.Level, owned.RaritySku) is null) return new(false, "", 0);
        var rune = owned.clone();
        var chance = getRuneLevelUpSuccessAtLevel(owned);
        var result = RuneTry.Make(rune.seed, rune.Level, rune.RaritySku, chance,
            rune.SecondaryStats.Select(static roll => roll.Stat), SecondaryStats, RandomMD5.Instance.DebugRolls.Add);
        rune.seed = result.Seed;
        if (result.Success) rune.Level++;
        if (result.Stat.Length > 0) rune.SecondaryStats.Add((result.Stat, result.Value));
        replaceRune(id, rune);
        return new(result.Success, result.Stat, result.Value);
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
}

/// <summary>One of several tries to power a rune up.</summary>
/// <param name="Attempts">Tries so far, this one included.</param>
/// <param name="Price">Of this try.</param>
public sealed record RunePowerupData(TRune Rune, TRune PreviousRune, int Attempts, string Price, RuneManager.PowerUp Result);
