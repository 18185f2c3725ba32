/*
 * Receives the events of the server session and passes them to the outer ManagerGameFlow, whose
 * private members it can reach because it is nested. Replies go to the list of waiting actions,
 * connection trouble goes to onConnectionLost, and login, version and account problems set
 * SystemPopupToOpen. A logout and an expired session both run through End.
 */
using Stonewake.Game.Ui;
using static Stonewake.Game.Ui.PopupDialogSystemMessage.eType;

namespace Stonewake.Game.Flow;

public sealed partial class ManagerGameFlow
{
    /// <summary>Turns what happens to the session into what the player sees.</summary>
    private sealed class GameSessionDelegate(ManagerGameFlow flow) : GameSessionManager.GameSessionListener
    {
        public override void onLogInToServer()
        {
            ContentDeltaManager.SharedInstance.RequestAssetsLUT(LaunchSettings.Current.ContentArchivePassword);
            if (ServerManager.SharedInstance.GetServerAuthBConfig().Flag("new")) PersistenceManager.Instance.resetSettings();
        }

        public override void onLogInFailed() => flow.onConnectionLost();
        public override void onShowLostConnection() => flow.onConnectionLost();

        public override void onShowLostConnectionRecovery()
        {
            // Both conditions must hold, so a recovery during a real battle queues no popup here.
            if (flow.mNeedToShowConnectionRecoveryPopup && !IsInRealBattle())
                PopupManager.Instance.enqueue("ServerFeedback", "ServerFeedback", "", UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
        }

        public override void onLogOutFromServer() => End(expired: false);
        public override void onSessionExpired() => End(expired: true);

        public override void onGamePlayActionProcessed(string action, JsonObject? response) => flow.onGameActionSuccess(action, response);
        /// <summary>
        /// Whatever the action or the status, onGameActionFailure logs the session out.
        /// </summary>
        public override void onGamePlayActionFailed(string action, int errorStatus) => flow.onGameActionFailure(action, errorStatus);

        public override void onShowSessionLoginError() => flow.SystemPopupToOpen = E_MAINTENANCE_MODE;
        public override void onShowMaintenanceMode() => flow.SystemPopupToOpen = E_MAINTENANCE_MODE;
        public override void onNewAppVersionNeeded() => flow.SystemPopupToOpen = E_NEW_VERSION_NEEDED;
        public override void onShowAccountsConflict() => flow.SystemPopupToOpen = E_ACCOUNT_CONFLICT_AND_EXIT;
        public override void onGameCenterAuthenticatedFailed() => flow.SystemPopupToOpen = E_GAMECENTER_AUTH_FAILED;

        public override void onUserBanned(long milliseconds)
        {
            var popup = PopupDialogSystemMessage.OpenDialogSystemMessage(E_USER_BANNED, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
            // The dialog is opened first and gets the length of the ban afterwards, in
            // milliseconds, provided that it exists.
            if (popup.Exists()) popup.GetOrAdd<PopupDialogSystemMessage>().setMillis(milliseconds);
        }

        private void End(bool expired)
        {
            // Set before openOOS, so that code run from there already sees IsLogged as false. From
            // then on __postAction returns before it adds a game action to the waiting list.
            flow.mLoginStatus = eLoginStatus.E_NOT_LOGGED;
            flow.openOOS(expired);
        }
    }
}
