using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Economy;

/// <summary>Parcels, gifts, the wheel and the bag: popups that lie over the place from which they were opened.</summary>
internal static class EconomyTransitions
{
    [From(E_INBOX)]
    private static Outcome Inbox(TTransition to) => to.mTo is E_CITY_BUILDING or E_VICTORY or E_FAILURE_NAV
        ? Back(to).Then(GameNotificationsManager.Instance.forceExecute)
        : Reject;

    [From(E_DAILY_REWARDS)]
    private static Outcome DailyRewards(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => Back(to),
        E_DAILY_REWARDS_LOOT => ToPopup(to, "DailyRewardLoot", $"{to.mParam1};{to.mParam2}"),
        _ => Reject,
    };

    [From(E_DAILY_REWARDS_LOOT)]
    private static Outcome DailyRewardsLoot(TTransition to) => to.mTo is E_DAILY_REWARDS ? Back(to) : Reject;

    [From(E_LOTTERY)]
    private static Outcome Lottery(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => Back(to),
        E_LOTTERY_LOOT => ToPopup(to, "LotteryLoot", $"{to.mParam1},{to.mParam2},{to.mParam3}"),
        _ => Reject,
    };

    [From(E_LOTTERY_LOOT)]
    private static Outcome LotteryLoot(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => Back(to),
        E_LOTTERY => Back(to).Then<PopupLottery>("Lottery", static popup => popup.lootClosed()),
        _ => Reject,
    };

    [From(E_INVENTORY)]
    private static Outcome Inventory(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING or E_GOD_ALTAR or E_CHARACTER_MANAGEMENT or E_CHARACTER_MANAGEMENT_RUNES => Back(to),
        E_INVENTORY_FIND_MORE => ToPopup(to, "FindMore", to.mParam1),
        _ => Reject,
    };

    [From(E_INVENTORY_FIND_MORE)]
    private static Outcome FindMore(TTransition to) => to.mTo is E_INVENTORY ? Back(to) : Reject;

    [Shortcut("lottery", "TID_SHORTCUT_LOTTERY")]
    private static Destination? ToLottery(string parameter) =>
        FreebiesManager.Instance.isFree(FreebiesManager.eType.E_LOTTERY) ? new(E_LOTTERY, "CityBuilding", "toLottery") : null;
}
