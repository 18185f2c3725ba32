using static Stonewake.Game.Flow.ManagerGameFlow.eInternalState;

namespace Stonewake.Game.Flow;

/// <summary>One change of the state at a time. Without a fade it is done before the request returns.</summary>
public sealed partial class ManagerGameFlow
{
    public enum eInternalState { E_READY_TO_CHANGE, E_VISUAL_TRANSITION_IN, E_TRANSITION_LOADING, E_VISUAL_TRANSITION_OUT, E_CHANGING, E_WAITING }

    /// <summary>Seconds after which a covered screen is shown as it is.</summary>
    private const double LongestLoading = 5;

    private eInternalState mInternalState;
    private TTransition? mTransition;
    private double coveredSince;

    public bool CanChangeState => mInternalState == E_READY_TO_CHANGE;

    /// <param name="callbackWhenOK">Called when the game is there.</param>
    /// <returns>False if the request leads nowhere: there is no way, the game is there already, or it is on its way to somewhere else.</returns>
    public bool changeState(eGameState state, Action? callbackWhenOK = null, params ReadOnlySpan<string> parameters) =>
        changeState(state, FadeBlocker.FADE_NONE, callbackWhenOK, parameters);

    /// <param name="fade">One of the modes of the fade blocker, which covers the change until the new screen is complete.</param>
    public bool changeState(eGameState state, int fade, Action? callbackWhenOK = null, params ReadOnlySpan<string> parameters) =>
        state != CurrentState && CurrentState != eGameState.E_EXITING_BATTLE
        && __changeState(new TTransition(state, parameters) { mCallbackWhenDone = callbackWhenOK, mNeedsVisualTransition = fade });

    /// <summary>The same for what opens by itself.</summary>
    public bool surprise(eGameState state, params string[] parameters)
    {
        var isThere = false;
        PopupManager.Instance.surprise(() => isThere = changeState(state, null, parameters));
        return isThere;
    }

    /// <summary>The only way on from a battle that is being given up.</summary>
    public bool changeStateFromExiting(TTransition request) => CurrentState == eGameState.E_EXITING_BATTLE && __changeState(request);

    private static bool Fades(TTransition request) => request.mNeedsVisualTransition != FadeBlocker.FADE_NONE && GlobalConfiguration.SHOW_MENU_TRANSITIONS;

    private bool __changeState(TTransition request)
    {
        if (!CanChangeState) return false;
        mTransition = request;
        if (!Fades(request)) return __updateChanging(request);
        mInternalState = E_VISUAL_TRANSITION_IN;
        FadeBlocker.Instance.FadeIn(() =>
        {
            var goesOn = false;
            // A reset may have taken the place of this request meanwhile.
            try { goesOn = mTransition == request && __updateChanging(request); }
            finally
            {
                if (!goesOn) FadeBlocker.Instance.FadeOut();
            }
        }, request.mNeedsVisualTransition, isForTown: request.mTo == eGameState.E_CITY_BUILDING);
        return true;
    }

    private bool __updateChanging(TTransition request)
    {
        mInternalState = E_CHANGING;
        var outcome = Outcome.Reject;
        try { outcome = request.Way is { } way ? way() : Transitions.Handle(CurrentState, request); }
        finally
        {
            // Also when a screen throws while it opens: the player must get on.
            if (outcome.Kind == Outcome.eKind.E_REJECT && mTransition == request) Release();
        }
        if (outcome.Kind == Outcome.eKind.E_REJECT || mTransition != request) return false;
        if (outcome.Kind == Outcome.eKind.E_FINISH)
        {
            Release();
            return true;
        }
        if (outcome.Kind == Outcome.eKind.E_COMMIT) TellPlace(outcome.State == eGameState.E_EXITING_BATTLE ? outcome.State : request.mTo, CurrentState);
        CurrentState = outcome.State;
        // If the next step fails he is there all the same, and the next frame ends the change.
        (mInternalState, coveredSince) = (E_TRANSITION_LOADING, World.Current.Clock.RealTime);
        outcome.Arrived?.Invoke();
        if (!Fades(request)) Arrive(request);
        return true;
    }

    private void __pollTransitionLoaded(TTransition request)
    {
        var isLoaded = UIManager.Instance.getTopScreenGOPerLayer(UIManager.eUILayer.E_NORMAL_UI).Exists(out var top) && top.Get<IScreen>()!.IsFullyLoaded;
        if (!isLoaded && World.Current.Clock.RealTime - coveredSince < LongestLoading) return;
        FadeBlocker.Instance.FadeOut();
        Arrive(request);
    }

    /// <summary>The one who asked may ask for the next state at once.</summary>
    private void Arrive(TTransition request)
    {
        Release();
        request.mCallbackWhenDone?.Invoke();
    }

    private void Release() => (mInternalState, mTransition) = (E_READY_TO_CHANGE, null);

    /// <summary>For the reports of crashes.</summary>
    private static void TellPlace(eGameState now, eGameState before)
    {
        ExceptionManager.SharedInstance.SetCustomKey("GameFlowCurrentState", now.ToString());
        ExceptionManager.SharedInstance.SetCustomKey("GameFlowTransitionFrom", before.ToString());
    }
}
