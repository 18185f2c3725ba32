using Stonewake.Rules.Economy;
using static Stonewake.Game.Rewards.TSingleReward.eRewardType;

namespace Stonewake.Game.Economy;

/// <summary>What the player can have in his bag, in the order in which it lies there.</summary>
public static class InventoryLists
{
    private static readonly TSingleReward.eRewardType[] Resources =
    [
        sc, hc, energy, pvpEnergy, exclusiveTicket, instantTicket, reputationPoint, guildCoin,
        essence, creaturePart1, creaturePart2, creaturePart3, creaturePart4, creaturePartX,
        smallKey, mediumKey, bigKey, darkKey, smallGatchaChest, mediumGatchaChest, bigGatchaChest, darkGatchaChest,
    ];

    private static readonly TSingleReward.eRewardType[] Stones =
    [
        smallGatchaStone, smallGatchaStonePart, mediumGatchaStone, mediumGatchaStonePart, bigGatchaStone, bigGatchaStonePart,
        minorDarkLightGatchaStone, minorDarkLightGatchaStonePart, darkLightGatchaStone, darkLightGatchaStonePart,
        fireGatchaStone, fireGatchaStonePart, waterGatchaStone, waterGatchaStonePart,
        earthGatchaStone, earthGatchaStonePart, airGatchaStone, airGatchaStonePart,
        exclusiveStone, exclusiveStonePart, heroOfTheMonthStone, heroOfTheMonthStonePart, allStarStone, allStarStonePart,
        .. Enumerable.Range(0, 10).SelectMany(static rank => new[] { firstJokerGatcha + rank, firstJokerGatchaPart + rank }),
    ];

    private static readonly TSingleReward.eRewardType[] Materials =
    [
        smallPotion, mediumPotion, bigPotion, smallGuildXpPotion, mediumGuildXpPotion,
        bigGuildXpPotion, epicGuildXpPotion, legendaryGuildXpPotion, book, lightBook, darkBook,
        smallFireEvolutionItem, smallWaterEvolutionItem, smallAirEvolutionItem, smallEarthEvolutionItem,
        smallLightEvolutionItem, smallDarkEvolutionItem, smallAnimaEvolutionItem,
        smallMateriaEvolutionItem, smallChimeraEvolutionItem,
        bigFireEvolutionItem, bigWaterEvolutionItem, bigAirEvolutionItem, bigEarthEvolutionItem,
        bigLightEvolutionItem, bigDarkEvolutionItem, bigAnimaEvolutionItem,
        bigMateriaEvolutionItem, bigChimeraEvolutionItem,
        crimsonStone, heroicHP, heroicATK, heroicDEF, heroicSPD, heroicACC, heroicRES, heroicCRIT_CHANCE, heroicCRIT_DMG, skinCell, redEnvelope, amber,
    ];

    /// <summary>Goods that are shown in a place of their own.</summary>
    private static readonly TSingleReward.eRewardType[] Elsewhere = [passPoint, spellPoint, rankingPoint, expeditionXP, battleToken, battlePass];

    /// <summary>A good that has no place yet lies behind the materials, so that nobody wins what he never sees.</summary>
    private static readonly TSingleReward.eRewardType[] Others =
    [
        .. GoodNames.Rows.Where(static row => row.Currency != "" && row.IsWord).Select(static row => Enum.Parse<TSingleReward.eRewardType>(row.Name))
            .Except([.. Resources, .. Stones, .. Materials, .. Elsewhere]),
    ];

    extension(UIScrollListFilterClass)
    {
        public static UIScrollListFilterClass idAllResources() => new(new GoodsList(Resources));
        public static UIScrollListFilterClass idAllStones() => new(new GoodsList(Stones));
        public static UIScrollListFilterClass idAllMaterials() => new(new GoodsList([.. Materials, .. Others]));
    }

    /// <summary>How much there is of what comes by itself.</summary>
    public static int ComesBack =>
        ((TSingleReward.eRewardType[])[energy, pvpEnergy, exclusiveTicket, smallGatchaStone, smallGatchaChest]).Sum(static type => Held(TSingleReward.createReward(type, 1)!));

    /// <summary>One that is free today counts as held.</summary>
    private static int Held(TSingleReward good) => good.CurrentAmount + (good.Type switch
    {
        smallGatchaStone => FreebiesManager.Instance.isFree(FreebiesManager.eType.E_GATCHA_STONE),
        smallGatchaChest => FreebiesManager.Instance.isFree(FreebiesManager.eType.E_GATCHA_CHEST),
        _ => false,
    } ? 1 : 0);

    private sealed class GoodsList(TSingleReward.eRewardType[] types) : IUIScrollListFilterType
    {
        /// <summary>All at once: the popup shows the first one as soon as it opens.</summary>
        protected override IEnumerable<Wait?> Fill(ScrollBox box)
        {
            foreach (var type in types)
            {
                if (TSingleReward.createReward(type, 1) is not { } good || Held(good) is not (> 0 and var held)) continue;
                good.Amount = held;
                var item = box.Content.Make<ItemInventory>("UI/Popups/PopupInventory Items/ItemInventoryPrefab");
                item.configure(good, held);
                box.add(item.Owner);
            }
            yield break;
        }
    }
}
