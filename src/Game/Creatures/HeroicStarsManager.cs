using System.Globalization;
using Stonewake.Rules.Altar;

namespace Stonewake.Game.Creatures;

/// <summary>Heroic stars: what they cost and what they add. The first star fixes the stat for all others.</summary>
public sealed class HeroicStarsManager
{
    private const int Choices = 3;

    /// <summary>The item that raises a stat ("attack%").</summary>
    public sealed record TStatItemRelationship(string Stat, TSingleReward.eRewardType RewardType);

    /// <param name="HeroicStar">For each star three stats to choose from: "attack%:5;defense%:5;hp%:5".</param>
    [Table("creaturesAuraStatsDefinitions")]
    private sealed record TStatIncrement(string Sku, [Numbered(1, RankManager.INFINITE_RANK_MIN - 1)] IReadOnlyList<string> HeroicStar);

    public sealed record TPrice(int HeroicStar, int Item, int RankUpSC);

    private ContentData<List<TStatItemRelationship>> mStatItems = null!;
    private ContentData<List<TPrice>> mPrices = null!;
    private ContentData<Dictionary<string, OrderedDictionary<string, double>[]>> mStatIncrement = null!;

    public static HeroicStarsManager Instance => SingletonManager.Get<HeroicStarsManager>();

    public void addContentCategories()
    {
        mStatItems = GameContentManager.Instance.addContent<List<TStatItemRelationship>>(FillItems, "Content/heroicItemsDefinitions");
        mPrices = GameContentManager.Instance.addContent<List<TPrice>>(FillPrices, "Content/heroicConstantsDefinitions");
        mStatIncrement = GameContentManager.Instance.addContent<Dictionary<string, OrderedDictionary<string, double>[]>>(FillIncrements,
            "Content/creaturesAuraStatsDefinitions");
    }

    public TSingleReward.eRewardType getRewardByStat(string stat) =>
        mStatItems.Data.Find(entry => entry.Stat == stat)?.RewardType ?? TSingleReward.eRewardType.none;

    public string getStatByReward(TSingleReward.eRewardType type) => mStatItems.Data.Find(entry => entry.RewardType == type)?.Stat ?? "";
    public string getStatTID(string stat) => StatsManager.Instance.getCreatureStatByName(stat)?.TID ?? "";

    /// <summary>The price of the creature's next star; none after the last one.</summary>
    public TPrice? getItemAmountAndSC(CreatureData creature) => mPrices.Data.Find(price => price.HeroicStar == creature.HeroicRank + 1);

    /// <summary>The stats that the next star offers, with what it adds.</summary>
    public IReadOnlyDictionary<string, double>? getStatIncrements(CreatureData creature) => IncrementsOf(creature).ElementAtOrDefault(creature.HeroicRank);

    /// <summary>The items with which the next star can be paid.</summary>
    public List<TSingleReward.eRewardType> getAvailableItemsToUse(CreatureData creature) =>
        [.. (getStatIncrements(creature)?.Keys ?? [])
            .Where(stat => creature.HeroicRank == 0 || stat == creature.HeroicStat)
            .Select(getRewardByStat).Where(static item => item != TSingleReward.eRewardType.none)];

    /// <summary>All that the creature's stars have added to its heroic stat.</summary>
    public double getAccumulatedStatForLevelAndStat(CreatureData creature) =>
        getAccumulatedStatForLevelAndStat(creature, creature.HeroicRank, creature.HeroicStat);

    public double getAccumulatedStatForLevelAndStat(CreatureData creature, int level, string stat)
    {
        var increments = IncrementsOf(creature);
        if (level > increments.Length) return 0;
        var sum = 0.0;
        for (var star = 0; star < level; star++)
            foreach (var (name, value) in increments[star])
            {
                if (!WithoutPercent(name).SequenceEqual(WithoutPercent(stat))) continue;
                sum += value;
                break;
            }
        return sum;
    }

    private OrderedDictionary<string, double>[] IncrementsOf(CreatureData creature) => mStatIncrement.Data.GetValueOrDefault(creature.HeroicStatSku, []);

    private static ReadOnlySpan<char> WithoutPercent(string stat) => stat.AsSpan().TrimEnd('%');

    private static bool IsStat(string stat) => CreatureData.strToStatType(WithoutPercent(stat).ToString()) != CreatureData.eStatType.unknown;

    private static void FillItems(string category, ref List<TStatItemRelationship> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.Records<HeroicItem>(category))
            if (IsStat(row.Stat) && TSingleReward.strToEnum(row.Item) is var item and not TSingleReward.eRewardType.none)
                content.Add(new TStatItemRelationship(row.Stat, item));
    }

    private static void FillPrices(string category, ref List<TPrice> content) =>
        content = [.. DefinitionsManager.SharedInstance.Records<HeroicStar>(category).Select(static row => new TPrice(row.Star, row.Item, row.RankUpSC))];

    private static void FillIncrements(string category, ref Dictionary<string, OrderedDictionary<string, double>[]> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.Records<TStatIncrement>(category))
        {
            var stars = row.HeroicStar.Select(ReadStar).ToArray();
            if (Array.TrueForAll(stars, static star => star.Count == Choices)) content.Add(row.Sku, stars);
        }
    }

    private static OrderedDictionary<string, double> ReadStar(string text)
    {
        var stats = new OrderedDictionary<string, double>();
        foreach (var entry in text.Split(';'))
            if (entry.Split(':') is [var stat, var value] && IsStat(stat)) stats.Add(stat, double.Parse(value, CultureInfo.InvariantCulture));
        return stats;
    }
}
