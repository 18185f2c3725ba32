using System.Globalization;
using Stonewake.Rules.Summoning;

namespace Stonewake.Game.Summoning;

/// <summary>Stones whose creature changes with the week or the month.</summary>
public sealed class ExclusiveStonesManager
{
    private readonly Stock mObtained = new(), mObtainedParts = new();
    private readonly Dictionary<string, string> mNextRewards = [];
    private (int Week, int Month)? mPeriod;
    private int mWeekInYear = -1, mMonthInYear = -1;

    public static ExclusiveStonesManager Instance => SingletonManager.Get<ExclusiveStonesManager>();

    private static Table<TExclusiveStone> Stones => DefinitionsManager.SharedInstance.Table<TExclusiveStone>();

    /// <summary>With a new week or month the stones hold other creatures.</summary>
    public void update()
    {
        var now = TimeUtils.NowServer;
        var period = (ISOWeek.GetWeekOfYear(now), now.Month);
        if (period == mPeriod) return;
        var isFirst = mPeriod is null;
        mPeriod = period;
        // The login has asked for the first ones.
        if (!isFirst) reloadNextRewards();
    }

    /// <summary>Of those that are on offer.</summary>
    public IEnumerable<string> Skus => Stones.Where(static stone => stone.Enabled).Select(static stone => stone.Sku);

    private static Table<IDrop> Drops => DefinitionsManager.SharedInstance.Table<IDrop>();

    /// <summary>The server says which week and which month it is.</summary>
    public void setWeekInYear(int week) => mWeekInYear = week;
    public void setMonthInYear(int month) => mMonthInYear = month;

    /// <summary>Who sleeps in it now, or so many weeks or months later; none while the server has not said.</summary>
    public IDrop? getDrop(string sku, int add)
    {
        var drop = IDrop.Of(Drops, sku, Later(mWeekInYear, ISOWeek.GetWeeksInYear(ISOWeek.GetYear(TimeUtils.NowServer))), Later(mMonthInYear, 12));
        // Whoever has the most stars is named first.
        return drop is null ? null : drop with
        {
            Content = [.. drop.Content.Where(CreatureManager.Instance.existsInBase)
                .OrderByDescending(static creature => CreatureManager.Instance.get(creature)!.RankBase)],
        };

        int Later(int number, int ofYear) => number > 0 ? (number - 1 + add) % ofYear + 1 : number;
    }

    /// <summary>Of the first stone, if it changes with the week.</summary>
    public IDrop? WeeklyDrop => Skus.FirstOrDefault() is { } first && getDrop(first, 0) is { Week: > 0, Content.Count: > 0 } drop ? drop : null;

    public CreatureData? GuestOfTheMonth =>
        Skus.Select(sku => getDrop(sku, 0)).FirstOrDefault(static drop => drop is { Month: > 0, Content.Count: > 0 }) is { } drop
            ? CreatureManager.Instance.get(drop.Content[0])
            : null;

    /// <summary>The last day of this month on which the guest was to be announced.</summary>
    public int GetLastCOTMAnnouncementDay(int day) => DefinitionsManager.SharedInstance.Table<GuestAnnouncementDays>().FirstOrDefault()
        ?.Days.LastOrDefault(reset => reset <= day) is > 0 and var last
        ? last
        : 1;

    public IDrop.eDropType getDropTypeForStone(string sku) => Drops.FirstOrDefault(drop => drop.Stone == sku)?.DropType ?? IDrop.eDropType.E_UNKNOWN;

    public TExclusiveStone? get(string sku) => Stones[sku];
    public string getSku(string currency) => Stones.FirstOrDefault(stone => stone.Currency == currency)?.Sku ?? "";

    public string getTID(string currency, bool plural) => Stones.FirstOrDefault(stone => stone.Currency == currency) is { } stone
        ? plural ? stone.TidPluralStone : stone.TidSingularStone
        : "";

    public string getTIDPart(string currencyPart, bool plural) => Stones.FirstOrDefault(stone => stone.CurrencyPart == currencyPart) is { } stone
        ? plural ? stone.TidPluralFragment : stone.TidSingularFragment
        : "";

    /// <summary>Empty for an unknown stone.</summary>
    public string getExclusiveTextureForSku(string sku) => get(sku) is { } stone ? $"Scene/Objects/{stone.Prefab}/UI/thumb" : "";
    public string getExclusivePartTextureForSku(string sku) => get(sku) is { } stone ? $"Scene/Objects/{stone.PrefabParts}/UI/thumb" : "";

    public int getObtainedExclusive(string sku) => mObtained.Count(sku);
    public int getObtainedExclusivePart(string sku) => mObtainedParts.Count(sku);
    public void addObtainedExclusive(string sku, int amount) => mObtained.Add(sku, amount);
    public void addObtainedExclusivePart(string sku, int amount) => mObtainedParts.Add(sku, amount);
    public void removeObtainedExclusive(string sku, int amount) => mObtained.Remove(sku, amount);
    public void removeObtainedExclusivePart(string sku, int amount) => mObtainedParts.Remove(sku, amount);

    /// <summary>The creature that the next opening gives; empty while the server has not said.</summary>
    public string getNextCreatureSkuAsReward(string sku) => mNextRewards.GetValueOrDefault(sku, "");
    public void setNextCreatureSkuAsReward(string sku, string creature) => mNextRewards[sku] = creature;
    public void cleanReward(string sku) => mNextRewards.Remove(sku);

    /// <summary>Asks for the next creature of every stone that is on offer.</summary>
    public void reloadNextRewards()
    {
        var last = Skus.LastOrDefault();
        foreach (var sku in Skus)
        {
            cleanReward(sku);
            ManagerGameFlow.getThis().addActionGatchaExclussiveNext(sku == last ? __reloadNextRewardsDone : null, sku);
        }
    }

    /// <summary>Who looks at the old guests sees the new ones.</summary>
    private static void __reloadNextRewardsDone()
    {
        if (ScreenManager.Instance.get<ScreenGatcha>(ScreenGatcha.NAME).Exists(out var ring)) ring.reloadRewards();
    }

    public void loadPersistence(JsonNode? profile)
    {
        if (profile.Members("exclusiveStones") is { } stones) mObtained.Load(stones);
        if (profile.Members("exclusiveStoneParts") is { } parts) mObtainedParts.Load(parts);
    }
}
