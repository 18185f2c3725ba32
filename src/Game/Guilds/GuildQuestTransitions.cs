using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Guilds;

/// <summary>The guild's quests: a small pile of popups over its hall.</summary>
internal static class GuildQuestTransitions
{
    private const string Detailed = "GuildQuestDetail";

    [From(E_QUESTS_SHOP)]
    private static Outcome Shop(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => Back(to),
        E_GUILDS_MAIN when IsSet(to.mParam1) => Back(to).Then(RefreshHall),
        E_GUILDS_MAIN => Back(to),
        E_QUESTS_DETAIL => ToPopup(to, Detailed, $"{to.mParam1},{Here},{to.mParam2}"),
        _ => Reject,
    };

    [From(E_QUESTS_DETAIL)]
    private static Outcome Detail(TTransition to) => to.mTo switch
    {
        E_QUESTS_SHOP when IsSet(to.mParam1) => Back(to).Then<PopupGuildQuestShop>("GuildQuestShop", static shop => shop.questsChange([])),
        E_QUESTS_SHOP => Back(to),
        E_MISSION_DETAIL => ToPopup(to, "MissionDetail", $"{to.mParam1},{Here}"),
        E_GUILDS_MAIN when IsSet(to.mParam2) => Back(to).Then(ClosePopups).Then(RefreshHall),
        E_GUILDS_MAIN when IsSet(to.mParam1) => Back(to).Then(RefreshHall),
        E_GUILDS_MAIN => Back(to),
        E_QUESTS_CONTRIBUTE => ToPopup(to, "GuildQuestContribution", to.mParam1),
        E_QUESTS_REWARD => ToPopup(to, "GuildQuestLoot", Here),
        E_QUESTS_ALL_REWARDS => ToPopup(to, "GuildQuestLeaderboardInfoRewards", to.mParam1),
        _ => Reject,
    };

    [From(E_QUESTS_REWARD)]
    private static Outcome Loot(TTransition to) => to.mTo switch
    {
        E_QUESTS_DETAIL => Back(to).Then<PopupGuildQuestDetail>(Detailed, static popup => popup.collected()),
        E_GUILDS_MAIN => Back(to),
        _ => Reject,
    };

    [From(E_QUESTS_CONTRIBUTE, E_QUESTS_ALL_REWARDS)]
    private static Outcome OverDetail(TTransition to) => to.mTo switch
    {
        E_QUESTS_DETAIL when IsSet(to.mParam1) => Back(to).Then<PopupGuildQuestDetail>(Detailed, static popup => popup.contributed()),
        E_QUESTS_DETAIL => Back(to),
        // It was called off meanwhile, perhaps while the player was asked whether he pays.
        E_QUESTS_SHOP => Back(to, "GuildQuestContribution", "GuildQuestLeaderboardInfoRewards", "DialogConfirmSpendCurrency")
            .Then<PopupGuildQuestShop>("GuildQuestShop", static shop => shop.questsChange([])),
        E_GUILDS_MAIN => Back(to).Then(ClosePopups),
        _ => Reject,
    };

    private static void RefreshHall()
    {
        if (ScreenManager.Instance.get<ScreenGuildsMain>("Guilds").Exists(out var hall)) hall.refreshQuests();
    }
}
