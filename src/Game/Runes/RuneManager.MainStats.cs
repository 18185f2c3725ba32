using System.Globalization;
using Stonewake.Rules.Runes;

namespace Stonewake.Game.Runes;

/// <summary>What runes add to the stats of their creature.</summary>
public sealed partial class RuneManager
{
    private const int LevelsOfRank = 3, MaxRank = 6;

    /// <summary>The value of a main stat at level 1 and what each level adds, by rarity.</summary>
    public sealed record TRuneMainStat(string StatName, Dictionary<string, float> InitialValueBySku, Dictionary<string, float> ProgressionValue);

    private readonly Dictionary<string, string> mEquippedRunesToCreature = [];
    private ContentData<Dictionary<string, TRuneMainStat>> mMainStats = null!;
    private ContentData<Dictionary<string, float>> mMainStatProgression = null!;
    private readonly Dictionary<string, float> mMaxStats = [];
    private (object?, object?) mMaxStatsOf;

    private void addStatCategories()
    {
        mMainStats = GameContentManager.Instance.addContent<Dictionary<string, TRuneMainStat>>(FillMainStats, "Content/runeMainStatDefinitions");
        mMainStatProgression = GameContentManager.Instance.addContent<Dictionary<string, float>>(
            static (string category, ref Dictionary<string, float> content) => content =
                DefinitionsManager.SharedInstance.Records<TRuneMainStatProgression>(category).ToDictionary(static row => row.StatName, static row => row.Value),
            "Content/mainRuneStatProgressionDefinitions");
    }

    public void onRuneEngraved(string runeId, string creatureId)
    {
        if (runeId != "" && creatureId != "") mEquippedRunesToCreature[runeId] = creatureId;
    }

    public void onRuneUnengraved(string runeId) => mEquippedRunesToCreature.Remove(runeId);

    /// <summary>The main stat of a rune grows evenly with its level, and by a factor with each new rank.</summary>
    public float getMainStatValue(string statName, string rarity, int level)
    {
        if (mMainStats.Data.GetValueOrDefault(statName) is not { } stat) return 0;
        var value = stat.InitialValueBySku.GetValueOrDefault(rarity);
        for (var reached = 1; reached < level; reached++)
        {
            if (reached % LevelsOfRank == 0 && mMainStatProgression!.Data.TryGetValue(statName, out var factor)) value *= factor;
            else value += stat.ProgressionValue.GetValueOrDefault(rarity);
        }
        return value;
    }

    /// <summary>The most that the runes of one creature can add to a stat: two sets, the main stat and a secondary one.</summary>
    public float getMaxStatByName(string stat)
    {
        if (mMaxStatsOf != (mRunes!.Data, mTypes.Data)) mMaxStats.Clear();
        mMaxStatsOf = (mRunes.Data, mTypes.Data);
        return mMaxStats.TryGetValue(stat, out var most) ? most : mMaxStats[stat] = MaxStat(stat);
    }

    private float MaxStat(string stat)
    {
        float set = 0, main = 0, secondary = 0;
        var kind = SecondaryStats.FirstOrDefault(kind => kind.StatName == stat);
        foreach (var rune in mRunes!.Data.Values)
        {
            if (getType(rune.TypeSku) is { } type && type.ComboBonus == stat) set = Math.Max(set, type.ComboBonusValue);
            if (rune.MainStatName == stat) main = Math.Max(main, getMainStatValue(stat, rune.RaritySku, maxLevel(rune.RaritySku)));
            if (kind is not null && rune.InitialSecondaryStats.Contains(stat))
                secondary = Math.Max(secondary, kind.getValueAtRankAndRarity(MaxRank, rune.RaritySku, Middle));
        }
        return 2 * set + main + secondary;
    }

    private static int Middle(int bound) => bound / 2;

    private static void FillMainStats(string category, ref Dictionary<string, TRuneMainStat> content) => content =
        DefinitionsManager.SharedInstance.Records<RuneMainStat>(category).ToDictionary(static row => row.StatName,
            static row => new TRuneMainStat(row.StatName, ByRarity(row.InitialValue), ByRarity(row.ProgressionValue)));

    private static Dictionary<string, float> ByRarity(string text) =>
        text.Split(';')
            .Select(static entry => entry.Split(':'))
            .Where(static entry => entry.Length == 2)
            .ToDictionary(static entry => entry[0], static entry => float.Parse(entry[1], CultureInfo.InvariantCulture));
}
