namespace Stonewake.Game.Flow;

public sealed partial class ManagerGameFlow
{
    public enum eLoginStatus { E_NOT_LOGGED, E_LOGGING, E_WAITING_MKT_ID, E_LOGGED }

    /// <summary>Actions that were sent and not yet answered, oldest first.</summary>
    private readonly List<IManagerGameFlowAction> mAwaitingActions = [];
    private ScreenLogin? mScreenLogin;
    private eLoginStatus mLoginStatus;

    public eLoginStatus LoginStatus => mLoginStatus;
    public bool IsLogged => mLoginStatus == eLoginStatus.E_LOGGED;
    public bool IsWaitingForMktId => mLoginStatus == eLoginStatus.E_WAITING_MKT_ID;

    /// <summary>The game must not be touched until the server has answered.</summary>
    private bool IsBlocked => mAwaitingActions.Exists(static action => action is ManagerGameFlowActionGameAction { Block: true });

    public bool finishedPendingActions() => mAwaitingActions.Count == 0;

    /// <summary>The server has not answered an action of this kind yet.</summary>
    public bool isAwaiting<T>() => mAwaitingActions.Exists(static action => action is T);

    public void addActionLogin()
    {
        mLoginStatus = eLoginStatus.E_LOGGING;
        __postAction(new ManagerGameFlowActionLogin());
    }

    /// <summary>Sends a game action, and keeps it until its reply has been processed.</summary>
    internal void __postAction(IManagerGameFlowAction action)
    {
        if (action is not ManagerGameFlowActionGameAction gameAction)
        {
            mAwaitingActions.Add(action);
            __lock(false, true, IManagerGameFlowAction.eSpinnerType.E_BIG);
            return;
        }
        gameAction.__sendAction();
        if (!IsLogged) return;
        if (!gameAction.Sent)
        {
            GameSessionManager.SharedInstance.LogOutFromServer(false, false);
            return;
        }
        if (!gameAction.IsForServer) return;
        mAwaitingActions.Add(action);
        // What the game tells the server by itself unlocks nothing.
        if (gameAction.Block || !IsBlocked) __lock(gameAction.Block, gameAction.ShowSpinnerWhenBlocked, gameAction.SpinnerTypeWhenBlocked);
    }

    /// <summary>One result answers the oldest waiting action of its name.</summary>
    public void onGameActionSuccess(string actionName, JsonObject? response)
    {
        // Something was counted here that the server does not have. Whatever is paid with it would be gone at the next start.
        if (response.Flag("refused"))
        {
            if (GameSessionManager.SharedInstance.IsLogged()) onGameActionFailure(actionName, 409);
            return;
        }
        var action = mAwaitingActions.OfType<ManagerGameFlowActionGameAction>().FirstOrDefault(waiting => waiting.ActionName == actionName);
        if (action is null) return;
        action.process(response);
        if (mAwaitingActions.Remove(action)) action.onFinish();
        __unlockWhenIdle();
    }

    public void onGameActionFailure(string actionName, int errorStatus) => GameSessionManager.SharedInstance.LogOutFromServer(false, false);

    /// <summary>The results of an earlier session are part of the state that the new one asks for.</summary>
    private void __forgetActions()
    {
        mAwaitingActions.RemoveAll(static action => action.IsActionGame);
        __unlockWhenIdle();
    }

    private void __updateActions()
    {
        for (var i = 0; i < mAwaitingActions.Count; i++)
        {
            var action = mAwaitingActions[i];
            action.update();
            if (action.Finished)
            {
                action.onFinish();
                mAwaitingActions.RemoveAt(i--);
                __unlockWhenIdle();
            }
            else if (i == 0 && mScreenLogin.Exists() && action is not ManagerGameFlowActionGameAction { Block: false }) mScreenLogin.setText(action.Status);
        }
    }

    private void __unlockWhenIdle()
    {
        if (!IsBlocked) __lock(false, true, IManagerGameFlowAction.eSpinnerType.E_BIG);
    }

    private void __lock(bool locked, bool showSpinner, IManagerGameFlowAction.eSpinnerType spinner)
    {
        if (!mScreenLogin.Exists()) mScreenLogin = ScreenManager.Instance.open<ScreenLogin>(layer: UIManager.eUILayer.E_BLOCKER_UI);
        mScreenLogin.setLocked(locked, showSpinner, spinner);
    }
}
