using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.City;

/// <summary>The errands on which the town sends a team.</summary>
internal static class CityQuestTransitions
{
    [From(E_QUESTS)]
    private static Outcome Quests(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => Back(to),
        E_QUESTS_MISSION_END => ToPopup(to, "TeamBack").Then(static () => Close("Quests")),
        E_CHARACTER_DETAIL => ToCharacterDetail(to),
        _ => Reject,
    };

    [From(E_QUESTS_MISSION_END, E_QUESTS_MISSION_END_RARE_REWARD)]
    private static Outcome TeamBack(TTransition to) => to.mTo switch
    {
        E_QUESTS_MISSION_END_RARE_REWARD => ToPopup(to, "RareReward"),
        E_CITY_BUILDING => Back(to),
        E_QUESTS => ToScreen(to, "Quests", ManagerQuests.getThis().CreatureSkus),
        _ => Reject,
    };
}
