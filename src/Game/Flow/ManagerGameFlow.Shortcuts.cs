using static Stonewake.Game.Flow.Steps;

namespace Stonewake.Game.Flow;

/// <summary>From anywhere to a place that content names.</summary>
public sealed partial class ManagerGameFlow
{
    /// <summary>There is a way now.</summary>
    /// <param name="tid">Gets the text of a button that leads there.</param>
    public bool validateShortcut(string shortcut, ref string tid) => Shortcuts.Find(shortcut, ref tid) is not null;

    /// <summary>Nothing happens without a way.</summary>
    public void executeShortcut(string shortcut)
    {
        var label = "";
        if (CurrentState == eGameState.E_EXITING_BATTLE || Shortcuts.Find(shortcut, ref label) is not { } place) return;
        // The way may be closed by the time that everything is covered.
        __changeState(new TTransition(place.State)
        {
            mNeedsVisualTransition = FadeBlocker.FADE_BASIC, Way = () => Shortcuts.Find(shortcut, ref label) is { } found ? Jump(found) : Outcome.Reject
        });
    }

    private Outcome Jump(Destination place)
    {
        var to = new TTransition(place.State);
        if (place.State != eGameState.E_SHOP) return ToScreenAlone(to, place.Screen, place.Parameters);
        // The shop lies over what is there, and leads back.
        if (CurrentState != eGameState.E_SHOP) mPrevState = CurrentState;
        return ToScreen(to, place.Screen).Then<ScreenShop>(place.Screen, shop => ShowShelf(shop.Owner, place.Parameters));
    }
}
