namespace Stonewake.Game.Economy;

/// <summary>When the player may use something again without paying. All moments are seconds of the server's clock.</summary>
public sealed class FreebiesManager
{
    public enum eType { E_LOTTERY, E_GATCHA_STONE, E_GATCHA_CHEST }

    /// <summary>Seconds. Nobody waits longer, also if the clock was set back.</summary>
    private static readonly double[] Longest = [86400, 86400, 8 * 3600];

    private readonly double[] moments = [-1, -1, -1];

    /// <summary>For each limited item of the shop when its purchases stop to limit it, the newest first.</summary>
    private readonly Dictionary<string, List<double>> mShopFreeTimeStamp = [];

    public static FreebiesManager Instance => SingletonManager.Get<FreebiesManager>();

    public void setRemainingTime(eType type, double seconds)
    {
        if (Enum.IsDefined(type)) moments[(int)type] = TimeUtils.NowServerDouble + seconds;
    }

    public bool isFree(eType type) => Enum.IsDefined(type) && Left(type) < 0;

    public long getRemainingTime(eType type) => Enum.IsDefined(type) ? (long)Math.Max(0, Left(type)) : 0;

    public void setRemainingTimeShop(string sku, double seconds)
    {
        if (!mShopFreeTimeStamp.TryGetValue(sku, out var stamps)) mShopFreeTimeStamp[sku] = stamps = [];
        stamps.Insert(0, TimeUtils.NowServerDouble + seconds);
    }

    public bool isFreeShop(string sku) => !mShopFreeTimeStamp.TryGetValue(sku, out var stamps) || stamps[0] < TimeUtils.NowServerDouble;
    public long getRemainingTimeShop(string sku) => mShopFreeTimeStamp.TryGetValue(sku, out var stamps) ? (long)(stamps[0] - TimeUtils.NowServerDouble) : 0;

    /// <summary>How many purchases still limit the item.</summary>
    public int getAmountPurchasedShop(string sku) => mShopFreeTimeStamp.GetValueOrDefault(sku)?.Count(static until => until >= TimeUtils.NowServerDouble) ?? 0;

    /// <summary>A second login brings the limits anew.</summary>
    public void forgetShop() => mShopFreeTimeStamp.Clear();

    private double Left(eType type)
    {
        var (now, longest) = (TimeUtils.NowServerDouble, Longest[(int)type]);
        if (moments[(int)type] > now + longest) moments[(int)type] = now + longest;
        return moments[(int)type] - now;
    }

    public void loadPersistence(JsonNode? freebies)
    {
        foreach (var (key, type) in new[] { ("lottery", eType.E_LOTTERY), ("gatchaCreature", eType.E_GATCHA_STONE), ("gatchaItem", eType.E_GATCHA_CHEST) })
            if (freebies.Has(key)) setRemainingTime(type, freebies.Number(key) * 0.001);
    }
}
