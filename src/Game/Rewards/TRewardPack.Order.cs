using Stonewake.Rules.Economy;
using static Stonewake.Game.Rewards.TSingleReward.eRewardType;

namespace Stonewake.Game.Rewards;

public sealed partial class TRewardPack
{
    private static readonly TSingleReward.eRewardType[] StoneParts =
    [
        bigGatchaStonePart, mediumGatchaStonePart, smallGatchaStonePart, fireGatchaStonePart, waterGatchaStonePart, earthGatchaStonePart, airGatchaStonePart,
        darkLightGatchaStonePart, minorDarkLightGatchaStonePart,
    ];

    /// <summary>The order in which rewards are shown.</summary>
    private static readonly List<TSingleReward.eRewardType> Order = [.. GoodNames.Rows.Select(
        static row => Enum.TryParse<TSingleReward.eRewardType>(row.Name, out var type)
            ? type
            : none)];

    /// <summary>Puts like goods together, the rarest first. What has no place stays behind the others.</summary>
    public void sortRewards()
    {
        var sorted = mRewards.OrderBy(Place).ToArray();
        mRewards.Clear();
        mRewards.AddRange(sorted);
    }

    private static (int Group, int Within) Place(TSingleReward reward)
    {
        var last = (Order.Count, 0);
        // Those that come day by day stand behind the others.
        if (reward.IsDaily && Array.IndexOf(StoneParts, reward.Type) is >= 0 and var part) return (Order.IndexOf(allStarStonePart), 1 + part);
        if (reward.IsDaily
            && reward.Type is >= firstJokerGatchaPart and <= tenthJokerGatchaPart or exclusiveStonePart or heroOfTheMonthStonePart or allStarStonePart)
            return last;
        var group = reward.Type == none ? -1 : Order.IndexOf(reward.Type);
        if (group < 0) return last;
        switch (reward)
        {
            case TSingleReward_Rune found:
                var rarity = Enumerable.Range(0, RuneManager.Instance.CountRarities)
                    .Where(i => RuneManager.Instance.getRarityAt(i)!.Sku == RuneManager.Instance.getRune(found.Sku)?.RaritySku).Append(-1).First();
                return rarity < 0 ? last : (group, -rarity);
            case TSingleReward_EvolutionItem item: return (group, -(int)EvolveItemsManager.Instance.getSizeBySku(item.Sku));
            case TSingleReward_PotionGuild potion:
                return GuildPotionsManager.Instance.CountPotions == 0 ? last : (group, GuildPotionsManager.Instance.getIndex(potion.Sku));
            default: return (group, 0);
        }
    }
}
