using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Platform;

/// <summary>The settings over the town, and what they lead to.</summary>
internal static class SettingsTransitions
{
    private const string Settings = PopupCityBuildingSettings.NAME;

    [From(E_CITY_BUILDING_SETTINGS)]
    private static Outcome Main(TTransition to) => to.mTo switch
    {
        E_CITY_BUILDING => Back(to),
        E_CITY_BUILDING_SETTINGS_LANGUAGE => ToPopup(to, "LanguageSelection"),
        E_LEGAL_TERMS_MORE_INFO => ToPopup(to, "DialogConfirmLegalCheck", Here),
        E_LINKING_DEVICE => ToPopup(to, "LinkingDevice"),
        E_CITY_BUILDING_SETTINGS_HLPX => Back(to, Settings, ScreenCityBuilding.NAME).Then(ManagerGameFlow.getThis().openCustomerSupport),
        _ => Reject,
    };

    [From(E_CITY_BUILDING_SETTINGS_LANGUAGE)]
    private static Outcome Language(TTransition to) => to.mTo is E_CITY_BUILDING_SETTINGS ? ToPopup(to, Settings) : Reject;

    [From(E_LINKING_DEVICE)]
    private static Outcome Return(TTransition to) => to.mTo is E_CITY_BUILDING_SETTINGS ? Back(to) : Reject;

    [From(E_CITY_BUILDING_SETTINGS_HLPX)]
    private static Outcome Support(TTransition to) => to.mTo is E_CITY_BUILDING_SETTINGS
        ? ToPopupOver(to, ScreenCityBuilding.NAME, Settings).Then<PopupCityBuildingSettings>(Settings, static popup => popup.setTab(1))
        : Reject;

    [From(E_FRIENDS_MANAGEMENT)]
    private static Outcome Friends(TTransition to) => to.mTo is E_CITY_BUILDING ? Back(to) : Reject;
}
