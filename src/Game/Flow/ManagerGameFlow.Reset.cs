using static Stonewake.Game.Ui.PopupDialogSystemMessage.eType;

namespace Stonewake.Game.Flow;

/// <summary>The game begins again, or its content does.</summary>
public sealed partial class ManagerGameFlow
{
    public bool ReloadingContent { get; private set; }

    /// <summary>When the content was last asked for again.</summary>
    public DateTime TimeToReloadContent { get; private set; }

    /// <summary>The screen may go dark. Not in a battle, which can be watched for long.</summary>
    public static bool CanDim { get => World.Current.Device.CanSleep; set => World.Current.Device.CanSleep = value; }

    /// <summary>The player was logged out. He is told so, unless he knows.</summary>
    public void openOOS(bool sessionExpired)
    {
        var told = PersistenceManager.Instance.ShowOOS
            && PopupDialogSystemMessage.OpenDialogSystemMessage(sessionExpired ? E_SESSION_EXPIRED : E_OOS, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI).Exists();
        PersistenceManager.Instance.ShowOOS = told || !GameSessionManager.SharedInstance.IsLogged();
        if (told) return;
        // An expired session must end here too, or the next login would end it and begin all this again.
        if (GameSessionManager.SharedInstance.IsLogged()) GameSessionManager.SharedInstance.LogOutFromServer(false, false);
        else reset();
    }

    /// <summary>From anywhere back to the splash screen and the login. Whoever waits for an answer or for another state is forgotten.</summary>
    public void reset()
    {
        TellPlace(CurrentState, mPrevState);
        CustomizerManager.SharedInstance.ResetContentToOriginalValues();
        TutorialManager.Instance.ResetCurrentState();
        // Whoever asked the server something now would ask with a session that ends at once, and be told that it has expired.
        mLoginStatus = eLoginStatus.E_NOT_LOGGED;
        ManagerChat.getThis().Disconnect();
        ScreenManager.Instance.closeAll();
        PopupManager.Instance.closeAll();
        HLPXManager.SharedInstance.DiscardView();
        mAwaitingActions.Clear();
        // The login that follows is the next try.
        mRetryConnectionHiddenTimer = null;
        ManagerGuilds.getThis().reset();
        // The next player's letters have the same numbers.
        InboxManager.Instance.loadPersistence(null);
        CurrentState = mPrevState = eGameState.E_INIT;
        // The next frame goes there: this one may still be in the middle of something.
        (mInternalState, mTransition) = (eInternalState.E_CHANGING, new TTransition(eGameState.E_SPLASH));
        FadeBlocker.Instance.FadeOut();
        World.Current.Clock.TimeScale = 1;
        CanDim = true;
        MissionsManager.Instance.CanShowNotifications = false;
        ExceptionManager.SharedInstance.CleanMemoryTrace();
        ManagerLogin.getThis().init();
    }

    /// <summary>Newer content or other customisations came while the player plays.</summary>
    public void reloadContent()
    {
        if (ReloadingContent) return;
        // What is told already has still to be read.
        if (!PopupManager.Instance.exists("DialogSystemMessage"))
            PopupDialogSystemMessage.OpenDialogSystemMessage(E_CONTENT_RELOAD, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
        TimeToReloadContent = World.Current.Clock.UtcNow;
        CustomizerManager.SharedInstance.ResetContentToOriginalValues();
        // What was done under the old rules is told before the new ones hold.
        GameSessionManager.SharedInstance.FlushAllGamePlayActions();
        CustomizerManager.SharedInstance.GetCustomizationsFromServer();
        ReloadingContent = true;
    }
}
