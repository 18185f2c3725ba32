using static Stonewake.Game.Flow.ManagerGameFlow;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;
using static Stonewake.Game.Flow.Outcome;
using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Ar;

internal static class ArTransitions
{
    [From(E_CREATURE_VIEWER_AR)]
    private static Outcome Viewer(TTransition to) => to.mTo switch
    {
        E_CREATURE_VIEWER => ToScreen(to, "CharacterCollectionDetail", to.mParam1),
        E_PHOTO_MODE_PREVIEW => ToPopup(to, "PhotoPreview", "E_FROM_MENAGERIE_AR;" + to.mParam1),
        _ => Reject,
    };

    [From(E_PHOTO_MODE_PREVIEW)]
    private static Outcome Photo(TTransition to) => to.mTo is E_PLAYING or E_CREATURE_VIEWER_AR ? Back(to) : Reject;
}
