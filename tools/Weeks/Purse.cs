using Stonewake.Rules.Missions;

namespace Stonewake.Weeks;

/// <summary>What things cost.</summary>
internal static class Purse
{
    public static double Clinks => PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);
    public static double Starmarbles => PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD);

    public static bool Pay(string price) =>
        price.Length == 0 || RewardsParser.getRewards(price, new RewardsParser.Option_All()).spend(TrackingStatesManager.eWhere.Level_Up, "");

    /// <summary>Errands count some of what is spent in shops.</summary>
    public static bool Buy(string price)
    {
        if (!Pay(price)) return false;
        foreach (var part in RewardsParser.getRewards(price).Rewards)
            if (MissionCounters.CountsSpending(part.Type.ToString()))
                MissionsManager.Instance.incSpendCurrency(part.Type.ToString(), part.Amount);
        return true;
    }
}
