/*
 * Answers a transition from E_CUSTOMIZER to E_CITY_BUILDING with Back, and rejects one to any
 * other state.
 */
using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Content.Customiser;

internal static class CustomizerTransitions
{
    [From(E_CUSTOMIZER)]
    private static Outcome Popup(TTransition to) => to.mTo is E_CITY_BUILDING ? Back(to) : Reject;
}
