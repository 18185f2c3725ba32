/*
 * Collects the rewards that cost nothing and those already earned, by queuing game actions and
 * calling managers, then letting the game settle so that later checks see the results. Take covers
 * the daily reward, scratch card, free shop items, gift letters and building income, and ends with
 * one purchase for Clinks. TakeErrands claims finished missions, event goals and tasks in rounds
 * until a round pays nothing. The two share no state of their own and can be called separately.
 */
using Stonewake.Rules.Economy;
using Stonewake.Tests;

namespace Stonewake.Weeks;

/// <summary>Takes what is free and what was earned.</summary>
internal sealed class Gifts(PlayedGame game, Diary diary)
{
    /// <summary>
    /// The fixed seed makes the picks on scratch cards repeat from run to run.
    /// </summary>
    private readonly Random random = new(7);

    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();
    private static MissionsManager Missions => MissionsManager.Instance;

    public void Take()
    {
        if (DailyRewardsManager.Instance.CanPurchase) DailyRewardsManager.Instance.purchase(null);
        game.Settle();
        ScratchCard();
        // An item that is missing or not marked as a gift is skipped, so nothing here is paid for.
        foreach (var sku in new[] { "shop_free_daily", "freeDuality" })
            if (ShopManager.Instance.get(sku) is { IsGift: true }) Flow.addActionShopPurchase(sku);
        game.Settle();
        while (InboxManager.Instance.getTray(InboxManager.eInboxCategory.E_GIFT) is { Count: > 0 and var letters } gifts)
        {
            Flow.addActionInboxCollect(gifts.getAt(0), null);
            game.Settle();
            // A letter that stays in the tray would be tried forever, so the loop ends once a
            // collection leaves the count unchanged.
            if (gifts.Count == letters) break;
        }
        if (Has(CityBuildingManager.eBuildingType.soft) || Has(CityBuildingManager.eBuildingType.hard)) Flow.addActionAfkRewardsCollect(null);
        if (ManagerQuests.getThis().AssignedMissionEnded) ManagerQuests.getThis().collect();
        game.Settle();
        if (Has(CityBuildingManager.eBuildingType.magicalShop)) BuyAtPennyfeathers();
    }

    public void TakeErrands()
    {
        for (var paid = true; paid;)
        {
            paid = false;
            // Achievements come in whatever their status, hence the filter, and an errand found in
            // both sources is collected once. The array is complete before collecting changes any
            // status.
            foreach (var errand in Missions.Achievements.All.Concat(Missions.getMissions(MissionStatus.eStatus.E_CAN_BE_GRANTED, "", false))
                .Where(static errand => Missions.getStatus(errand.Sku) == MissionStatus.eStatus.E_CAN_BE_GRANTED)
                .DistinctBy(static errand => errand.Sku)
                .ToArray())
            {
                ManagerEventsHelper.collect(errand, static () => { });
                paid = true;
            }
            game.Settle();
            var events = ManagerLiveEvents.getThis();
            foreach (var goal in events.EventIds.SelectMany(code => events.getMissions(MissionStatus.eStatus.E_CAN_BE_GRANTED, code)).ToArray())
            {
                ManagerEventsHelper.collect(goal, static () => { });
                paid = true;
            }
            game.Settle();
            // Unlike ||, this operator runs TakeTasks even when something was already paid in this
            // round.
            paid |= TakeTasks();
        }
        if (BattlePassManager.Instance.IsEnabled && BattlePassManager.Instance.CountUncollectedRewardsAvailable() > 0)
            BattlePassManager.Instance.ClaimRewards(null);
        game.Settle();
    }

    private static bool Has(CityBuildingManager.eBuildingType building) => AvatarManager.Instance.isBuildingObtained(building);

    private void ScratchCard()
    {
        if (!FreebiesManager.Instance.isFree(FreebiesManager.eType.E_LOTTERY)) return;
        // The end of the lottery is queued only from this callback, so a second settle follows the
        // one that starts it.
        Flow.addActionLotteryStart(true, sku =>
        {
            var cells = DefinitionsManager.SharedInstance.Table<TLotteryReward>()[sku]!.Cells;
            var (good, amount) = cells[random.Next(cells.Count)];
            Flow.addActionLotteryEnd(TSingleReward.strToEnum(good), amount, null);
        });
        game.Settle();
        game.Settle();
    }

    /// <summary>"First weeks".</summary>
    private bool TakeTasks()
    {
        var paid = false;
        // The current task is read anew on each pass, since a claim can bring up the next one.
        while (Missions.getCurrentBubbleTaskSku() is { Length: > 0 } task
            && Missions.getBubbleTaskStatus(Missions.getCurrentBubbleChapterSku(), task) == MissionsManager.eBubbleStatus.E_COMPLETED)
        {
            Flow.addActionBubblesTaskClaim(Missions.getCurrentBubbleChapterSku(), task, null, null);
            game.Settle();
            diary.Note("a task of First weeks");
            paid = true;
        }
        foreach (var gauge in Missions.getBubbleChapters().SelectMany(static chapter => Missions.getBubbleGaugesByChapterSku(chapter.Sku) ?? [])
            .Where(static gauge => Missions.getBubbleGaugeStatus(gauge.ChapterSku, gauge.Sku) == MissionsManager.eBubbleStatus.E_COMPLETED).ToArray())
        {
            Flow.addActionBubblesGaugeClaim(gauge.ChapterSku, gauge.Sku, null);
            game.Settle();
            paid = true;
        }
        return paid;
    }

    /// <summary>The cheapest thing for Clinks, if there are plenty.</summary>
    private void BuyAtPennyfeathers()
    {
        Flow.addActionMagicalShopGet(null, false);
        game.Settle();
        var stall = MagicalShopManager.Instance;
        // Numbering comes before filtering, so index stays the position in Slots: if only slots 0
        // and 2 qualify, at 500 and 300, index is 2. With no match, cheapest is null.
        var (index, cheapest) = stall.Slots.Take(stall.CurrentSlots)
            .Index()
            .Where(static slot => slot.Item.Available && slot.Item.CurrencyType == Currency.eType.E_SOFT)
            .OrderBy(static slot => slot.Item.Price)
            .FirstOrDefault();
        // Purse.Buy comes last, so it is reached only for a price within 30% of his Clinks: with
        // 1000, 300 passes and 301 does not.
        if (cheapest is null || cheapest.Price > 0.3 * Purse.Clinks || !Purse.Buy(FormattableString.Invariant($"sc:{cheapest.Price}"))) return;
        Flow.addactionMagicalShopPurchaseItem(index, cheapest.Rewards, null);
        game.Settle();
    }
}
