namespace Stonewake.Game.Flow;

public sealed partial class ManagerGameFlow
{
    public enum eLoginStatus { E_NOT_LOGGED, E_LOGGING, E_WAITING_MKT_ID, E_LOGGED }

    /// <summary>Actions that were sent and not yet answered, oldest first.</summary>
    private readonly List<IManagerGameFlowAction> mAwaitingActions = [];
    private eLoginStatus mLoginStatus;

    public eLoginStatus LoginStatus => mLoginStatus;
    public bool IsLogged => mLoginStatus == eLoginStatus.E_LOGGED;
    public bool IsWaitingForMktId => mLoginStatus == eLoginStatus.E_WAITING_MKT_ID;

    public bool finishedPendingActions() => mAwaitingActions.Count == 0;

    public void addActionLogin()
    {
        mLoginStatus = eLoginStatus.E_LOGGING;
        __postAction(new ManagerGameFlowActionLogin());
    }

    /// <summary>Keeps an action until its reply has been processed.</summary>
    private void __postAction(IManagerGameFlowAction action)
    {
        if (action is ManagerGameFlowActionGameAction { } gameAction)
        {
            if (!IsLogged) return;
            if (!gameAction.Sent)
            {
                GameSessionManager.SharedInstance.LogOutFromServer(false, false);
                return;
            }
        }
        mAwaitingActions.Add(action);
    }

    /// <summary>One result answers the oldest waiting action of its name.</summary>
    public void onGameActionSuccess(string actionName, JsonObject? response)
    {
        var index = mAwaitingActions.FindIndex(waiting => waiting is ManagerGameFlowActionGameAction action && action.ActionName == actionName);
        if (index < 0) return;
        var action = (ManagerGameFlowActionGameAction)mAwaitingActions[index];
        action.process(response);
        if (mAwaitingActions.Count == 0) return;
        action.onFinish();
        mAwaitingActions.Remove(action);
    }

    public void onGameActionFailure(string actionName, int errorStatus) => GameSessionManager.SharedInstance.LogOutFromServer(false, false);

    private void __updateActions()
    {
        for (var i = 0; i < mAwaitingActions.Count; i++)
        {
            var action = mAwaitingActions[i];
            action.update();
            if (!action.Finished) continue;
            action.onFinish();
            mAwaitingActions.RemoveAt(i--);
        }
    }
}
