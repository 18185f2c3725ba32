using static Stonewake.Game.Rewards.TSingleReward.eRewardType;

namespace Stonewake.Game.Rewards;

public sealed partial class TRewardPack
{
    private static readonly TSingleReward.eRewardType[] StoneParts =
    [
        bigGatchaStonePart, mediumGatchaStonePart, smallGatchaStonePart, fireGatchaStonePart, waterGatchaStonePart, earthGatchaStonePart, airGatchaStonePart,
        darkLightGatchaStonePart, minorDarkLightGatchaStonePart,
    ];

    /// <summary>The order in which rewards are shown. `none` stands for those parts of stones that come day by day.</summary>
    private static readonly List<TSingleReward.eRewardType> Order =
    [
        amber, exclusiveTicket, crimsonStone, creaturePartGeneric, creaturePart1, creaturePart2, creaturePart3, creaturePart4, creaturePartX, creature,
        rune, multiRune, spellPoint, evolutionItem, book, lightBook, darkBook,
        bigGatchaStone, mediumGatchaStone, smallGatchaStone, fireGatchaStone, waterGatchaStone, earthGatchaStone, airGatchaStone, darkLightGatchaStone,
        minorDarkLightGatchaStone, exclusiveStone, heroOfTheMonthStone, allStarStone, .. StoneParts, exclusiveStonePart, heroOfTheMonthStonePart, allStarStonePart,
        none,
        .. Range(firstJokerGatcha, tenthJokerGatcha), .. Range(firstJokerGatchaPart, tenthJokerGatchaPart),
        darkKey, bigKey, mediumKey, smallKey, darkGatchaChest, bigGatchaChest, mediumGatchaChest, smallGatchaChest,
        heroicACC, heroicATK, heroicCRIT_CHANCE, heroicCRIT_DMG, heroicDEF, heroicHP, heroicRES, heroicSPD, bigPotion, mediumPotion, smallPotion, guildPotion,
        reputationPoint, guildCoin, passPoint, hc, sc, essence, energy, pvpEnergy, instantTicket, xpAvatar, xp, xpGuild, expeditionXP, battleCommand, skinCell,
        redEnvelope, battleToken, battlePass,
    ];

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
        if (reward.IsDaily && Array.IndexOf(StoneParts, reward.Type) is >= 0 and var part) return (Order.IndexOf(none), part);
        if (reward.IsDaily && reward.Type is >= firstJokerGatchaPart and <= tenthJokerGatchaPart or exclusiveStonePart or heroOfTheMonthStonePart or allStarStonePart) return last;
        var group = reward.Type == none ? -1 : Order.IndexOf(reward.Type);
        if (group < 0) return last;
        switch (reward)
        {
            case TSingleReward_Rune found:
                var rarity = Enumerable.Range(0, RuneManager.Instance.CountRarities).Where(i => RuneManager.Instance.getRarityAt(i)!.Sku == RuneManager.Instance.getRune(found.Sku)?.RaritySku).Append(-1).First();
                return rarity < 0 ? last : (group, -rarity);
            case TSingleReward_EvolutionItem item: return (group, -(int)EvolveItemsManager.Instance.getSizeBySku(item.Sku));
            case TSingleReward_PotionGuild potion: return GuildPotionsManager.Instance.CountPotions == 0 ? last : (group, GuildPotionsManager.Instance.getIndex(potion.Sku));
            default: return (group, 0);
        }
    }

    private static IEnumerable<TSingleReward.eRewardType> Range(TSingleReward.eRewardType first, TSingleReward.eRewardType last) => Enumerable.Range((int)first, last - first + 1).Select(static type => (TSingleReward.eRewardType)type);
}
