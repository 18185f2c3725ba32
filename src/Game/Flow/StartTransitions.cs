using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Flow;

/// <summary>From the start of the program, or of a new session, into the town.</summary>
internal static class StartTransitions
{
    [From(E_INIT)]
    private static Outcome Start(TTransition to) => to.mTo switch
    {
        E_SPLASH => ToScreen(to, "Splash").Then(ManagerLogin.getThis().init),
        E_PREPARING_RESOURCES => Back(to),
        _ => Reject,
    };

    [From(E_PREPARING_RESOURCES)]
    private static Outcome Prepared(TTransition to) => to.mTo is E_SPLASH ? Back(to) : Reject;

    [From(E_SPLASH)]
    private static Outcome Splash(TTransition to) => to.mTo switch
    {
        // Behind the splash screen, and behind whatever the login shows.
        E_CITY_BUILDING => ToScreen(to, ScreenCityBuilding.NAME, "true").Then<ScreenCityBuilding>(ScreenCityBuilding.NAME, static town =>
        {
            MissionsManager.Instance.CanShowNotifications = true;
            UIManager.Instance.moveElementDownInLayer(town.Owner, UIManager.eUILayer.E_NORMAL_UI, toBottom: true);
        }),
        E_LEGAL_TERMS => ToPopup(to, "DialogConfirmLegal"),
        _ => Reject,
    };

    [From(E_LEGAL_TERMS)]
    private static Outcome Terms(TTransition to) => to.mTo switch
    {
        E_SPLASH or E_CITY_BUILDING => Back(to),
        E_LEGAL_TERMS_MORE_INFO => ToPopup(to, "DialogConfirmLegalCheck", Here),
        _ => Reject,
    };

    [From(E_LEGAL_TERMS_MORE_INFO)]
    private static Outcome Choices(TTransition to) => to.mTo is E_LEGAL_TERMS or E_CITY_BUILDING_SETTINGS ? Back(to) : Reject;
}
