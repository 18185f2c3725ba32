using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Expeditions;

/// <summary>Expeditions, and what the land gives while nobody plays.</summary>
internal static class ExpeditionTransitions
{
    private const string Expeditions = "LandExpeditions", Choice = "LandExpeditionsManualSelect";

    [From(E_LAND_EXPEDITIONS)]
    private static Outcome Main(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => ToScreen(to, "CityBuilding", "", Expeditions),
        E_LAND_EXPEDITIONS_QUICK_START => ToPopup(to, "LandExpeditionsQuickStart"),
        E_LAND_EXPEDITIONS_MANUAL_START => ToScreen(to, Choice, to.mParam1, Expeditions),
        E_LAND_EXPEDITIONS_COLLECT => ToPopup(to, "SellCreaturesReward", "landExpediitonsRewards"),
        _ => Reject,
    };

    [From(E_LAND_EXPEDITIONS_COLLECT, E_LAND_EXPEDITIONS_QUICK_START)]
    private static Outcome Popups(TTransition to) => to.mTo is E_LAND_EXPEDITIONS ? Back(to) : Reject;

    [From(E_LAND_EXPEDITIONS_MANUAL_START)]
    private static Outcome Team(TTransition to) => to.mTo switch
    {
        E_LAND_EXPEDITIONS => ToScreen(to, Expeditions, "", Choice),
        E_CITY_BUILDING => ToScreen(to, "CityBuilding", "", Choice),
        E_CHARACTER_MANAGEMENT => ToScreen(to, "CharacterManagement", $"{Choice};{to.mParam1}", Choice),
        E_CHARACTER_DETAIL => ToCharacterDetail(to),
        _ => Reject,
    };

    [From(E_COLLECT_REWARD)]
    private static Outcome IdleRewards(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => Back(to),
        E_COLLECT_INFO => ToPopup(to, "RudovuDuzuvoInfo", to.mParam1),
        _ => Reject,
    };

    [From(E_COLLECT_INFO)]
    private static Outcome IdleRewardsInfo(TTransition to) => to.mTo is E_COLLECT_REWARD ? ToPopup(to, "RudovuDuzuvoRewards", to.mParam1) : Reject;

    [From(E_AFK_NO_SIM_ALLOWED)]
    private static Outcome IdleRewardsFullShelves(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => Back(to),
        E_CHARACTER_MANAGEMENT_RUNES_MASS_SELL => ToRuneSale(to, "E_AFK_REWARDS"),
        _ => Reject,
    };
}
