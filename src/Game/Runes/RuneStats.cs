using Stonewake.Rules.Runes;

namespace Stonewake.Game.Runes;

/// <summary>The stats of one rune.</summary>
public static class RuneStats
{
    private const string DarkRarity = "rune_rarity_0006";

    extension(TRune rune)
    {
        public bool IsDark => rune.RaritySku == DarkRarity;

        /// <summary>0 if the main stat is another one.</summary>
        public float getMainStatValue(string statName) =>
            rune.MainStatName == statName ? RuneManager.Instance.getMainStatValue(statName, rune.RaritySku, rune.Level) : 0;

        /// <summary>How often each secondary stat was rolled, in the order of their first rolls.</summary>
        public IReadOnlyList<KeyValuePair<string, int>> getSecondaryStats() => [.. rune.SecondaryStats.CountBy(static roll => roll.Stat)];

        /// <summary>All rolls of the stat together.</summary>
        public float getSecStatValue(string statName)
        {
            var sum = 0f;
            foreach (var (stat, value) in rune.SecondaryStats)
                if (stat == statName) sum += value;
            return sum;
        }
    }

    extension(TRuneType set)
    {
        /// <summary>"Bonus to Life".</summary>
        public string BonusAsText => StatsManager.Instance.getRuneStatByName(set.ComboBonus) is { } stat
            ? $"{TranslationsManager.Instance.get("TID_BONUS_TO")} {TranslationsManager.Instance.get(stat.TID)}"
            : "";
    }
}
