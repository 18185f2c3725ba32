/*
 * Opens what the player holds first and then what he can buy. Wake calls WakeOne until it finds
 * nothing more, and each call opens one thing and lets the game settle, so that the next call
 * counts afresh. After that come the free small stone, small stones for Clinks, and the trunks.
 */
using Stonewake.Tests;
using static Stonewake.Game.Summoning.GatchaManager.eRewardSize;

namespace Stonewake.Weeks;

/// <summary>Opens every napstone and trunk, and buys Boulders for Starmarbles and Pebbles for spare Clinks.</summary>
internal sealed class Waking(PlayedGame game, Diary diary)
{
    /// <summary>
    /// Both limit only the small stones bought for Clinks: none is bought at 3000 Clinks or fewer,
    /// or with 60 creatures or more.
    /// </summary>
    private const int Spare = 3000, EnoughCreatures = 60;

    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();
    private static GatchaManager Ring => GatchaManager.Instance;

    public void Wake()
    {
        while (WakeOne()) game.Settle();
        if (FreebiesManager.Instance.isFree(FreebiesManager.eType.E_GATCHA_STONE)) Open(E_SMALL, eOpenType.E_FREE);
        while (Purse.Clinks > Spare && CreatureManager.Instance.CountObtained < EnoughCreatures && Purse.Buy($"sc:{Price("gatcha_stone_small", "priceSC")}"))
            Open(E_SMALL, eOpenType.E_PAID);
        // A trunk that is already held goes before one opened with keys. The reward is asked for
        // first, so a size without one is passed over and the loop can't hang on it.
        foreach (var size in new[] { E_SMALL, E_MEDIUM, E_BIG, E_DARK })
            while (NextRewardManager.Instance.existsRewardForChest(size) && (Trunks(size) > 0 || Ring.hasEnoughKeys(size)))
            {
                Flow.addActionGatchaChest(Ring.getChestSku(size), Trunks(size) > 0 ? eOpenType.E_NONE : eOpenType.E_PAID, null);
                game.Settle();
            }
    }

    private static int Trunks(GatchaManager.eRewardSize size) => Ring.countObtainedChest(Ring.getChestSku(size));

    private static int Price(string stone, string column) => DefinitionsManager.SharedInstance.GetDefinition(stone)!.GetAsInt(column);

    private static bool WakeOne()
    {
        foreach (var sku in Ring.StonesSkus)
        {
            var kind = Ring.getStone(sku)!.StoneType;
            var chips = Ring.getStonePartSku(kind);
            var hasStone = Ring.countObtainedStone(sku, false) > 0;
            // A price of 0 or less means that chips don't make this stone. At a price of 10, 9
            // chips are passed over and 10 are enough.
            if (!hasStone && (Ring.getStonePartPrice(kind) is not (> 0 and var price) || Ring.countObtainedStonePart(chips) < price)) continue;
            Flow.addActionGatchaStone(hasStone ? sku : chips, eOpenType.E_NONE, !hasStone, false, null);
            return true;
        }
        foreach (var card in Ring.JokerGatchaSkus)
        {
            var hasCard = Ring.getNumObtainedJoker(card) > 0;
            if (!hasCard && Ring.getNumObtainedJokerPart(card) < Ring.getJokerPart(card)!.Amount) continue;
            Flow.addActionGatchaJoker(card, eOpenType.E_NONE, !hasCard, null);
            return true;
        }
        foreach (var velvet in ExclusiveStonesManager.Instance.Skus)
        {
            // A whole stone goes before its parts. Either way a creature must be left to win, or
            // the stone stays closed.
            var hasStone = ExclusiveStonesManager.Instance.getObtainedExclusive(velvet) > 0;
            if (!hasStone && ExclusiveStonesManager.Instance.getObtainedExclusivePart(velvet) < ExclusiveStonesManager.Instance.get(velvet)!.PricePart
                || ExclusiveStonesManager.Instance.getNextCreatureSkuAsReward(velvet).Length == 0) continue;
            Flow.addActionGatchaExclussiveOpen(null, velvet, !hasStone);
            return true;
        }
        // Reached only when nothing held can be opened. Starmarbles are kept while books are
        // wanted; otherwise returning true brings Wake back here until Purse.Buy refuses.
        if (Shelves.WantsBooks || !Purse.Buy($"hc:{Price("gatcha_stone_medium", "priceHC")}")) return false;
        Flow.addActionGatchaStone(Ring.getStoneSku(E_MEDIUM), eOpenType.E_PAID, false, false, null);
        return true;
    }

    private void Open(GatchaManager.eRewardSize size, eOpenType how)
    {
        Flow.addActionGatchaStone(Ring.getStoneSku(size), how, false, false, null);
        game.Settle();
        diary.Look();
    }
}
