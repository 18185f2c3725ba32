using static Stonewake.Game.Ui.PopupDialogSystemMessage.eType;

namespace Stonewake.Game.Flow;

public sealed partial class ManagerGameFlow
{
    /// <summary>Turns what happens to the session into what the player sees.</summary>
    private sealed class GameSessionDelegate(ManagerGameFlow flow) : GameSessionManager.GameSessionListener
    {
        public override void onLogInToServer()
        {
            Record.TrackCustomPlayerContentDownload(TrackingStatesManager.eDownloadStatus.Started, 0);
            flow.__forgetActions();
            QualitySettingsManager.SharedInstance.UploadQualitySettingsToServer();
            ContentDeltaManager.SharedInstance.RequestAssetsLUT(LaunchSettings.Current.ContentArchivePassword);
            var isNew = ServerManager.SharedInstance.GetServerAuthBConfig().Flag("new");
            if (isNew) PersistenceManager.Instance.resetSettings();
            PersistenceManager.Instance.setPlayer(GameSessionManager.SharedInstance.GetUID(), isNew);
            // The first start on a device has done it before the splash screen.
            if (!ShadersPreloaderManager.SharedInstance.CheckIfInitialised()) ShadersPreloaderManager.SharedInstance.Initialise();
            // The login alone may have failed, on a sound line.
            TellThatItIsBack();
        }

        public override void onLogInFailed() => flow.onConnectionLost();
        public override void onShowLostConnection() => flow.onConnectionLost();

        public override void onShowLostConnectionRecovery()
        {
            ManagerChat.getThis().ReconnectAllRooms();
            // Whoever was told of the loss hears of its end, also if the first answer has led him into a battle.
            TellThatItIsBack();
        }

        private static void TellThatItIsBack()
        {
            if (PopupManager.Instance.get<PopupServerFeedback>("ServerFeedback").Exists(out var feedback)) feedback.setTab(PopupServerFeedback.eTab.E_SUCCESS);
        }

        public override void onLogOutFromServer() => End(expired: false);
        public override void onSessionExpired() => End(expired: true);

        public override void onMergeOrphaned(string oldUserId) => Record.TrackOrphan(oldUserId);
        public override void onReceivediOSMemoryWarning() => Record.TrackMemoryWarning();

        public override void onGamePlayActionProcessed(string action, JsonObject? response) => flow.onGameActionSuccess(action, response);
        public override void onGamePlayActionFailed(string action, int errorStatus) => flow.onGameActionFailure(action, errorStatus);

        public override void onShowSessionLoginError() => flow.SystemPopupToOpen = E_MAINTENANCE_MODE;
        /// <summary>A server that can't store anything says the same. Then waiting doesn't help.</summary>
        public override void onShowMaintenanceMode() => flow.SystemPopupToOpen = KeptGameManager.IsDiskFull ? E_SERVER_DISK_FULL : E_MAINTENANCE_MODE;

        public override void onNewAppVersionNeeded()
        {
            LoadingFunnelManager.Instance.undo();
            flow.SystemPopupToOpen = E_NEW_VERSION_NEEDED;
        }

        public override void onShowAccountsConflict() => flow.SystemPopupToOpen = E_ACCOUNT_CONFLICT_AND_EXIT;
        public override void onGameCenterAuthenticationFinished() => GameManager.Remember(isSignedIn: true);
        public override void onGameCenterUnauthenticated() => GameManager.Remember(isSignedIn: false);
        public override void onGameCenterAuthenticatedFailed() => flow.SystemPopupToOpen = E_GAMECENTER_AUTH_FAILED;

        /// <summary>Some countries want a consent before anything is sent.</summary>
        public override void onChinaPopupNeeded()
        {
            var popup = PopupManager.Instance.enqueue("ChineseServer", "DialogConfirm",
                "TID_CHINESE_SERVER_DESC,TID_CHINESE_SERVER_TITLE", UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
            if (!popup.Exists() || !popup.Get<PopupDialogConfirm>().Exists(out var question)) return;
            question.setCallbacks(GameSessionManager.SharedInstance.ChinaPopupAccepted, ExitApp);
        }

        public override void onUserBanned(long milliseconds)
        {
            var popup = PopupDialogSystemMessage.OpenDialogSystemMessage(E_USER_BANNED, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
            if (popup.Exists()) popup.GetOrAdd<PopupDialogSystemMessage>().setMillis(milliseconds);
        }

        public override void onMergeShowPopupNeeded(ZephraConstants.PopupMergeType type, JsonNode? localAccount, JsonNode? cloudAccount)
        {
            if (type == ZephraConstants.PopupMergeType.POPUP_MERGE_DIFFERENT_GAMECENTER_ACOUNT_WITHOUT_PROGRESS)
            {
                flow.SystemPopupToOpen = E_MERGE_DIFFERENT_ACCOUNT_WITHOUT_PROGRESS;
                return;
            }
            var merge = PopupManager.Instance.open<PopupMerge>(layer: UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
            merge.setTab(type == ZephraConstants.PopupMergeType.POPUP_MERGE_LOCAL_OR_ONLINE_ACCOUNTS
                ? PopupMerge.eTab.E_MERGE_2_ACCOUNTS
                : PopupMerge.eTab.E_MERGE_1_ACCOUNT);
            merge.setAccounts(localAccount, cloudAccount);
        }

        public override void onMergeFailed(bool needToUnAuthenticateFromSocialPlatform)
        {
            if (needToUnAuthenticateFromSocialPlatform && SocialPlatformManager.IsGameService(ServerManager.SharedInstance.GetSocialPlatform()))
                GameSessionManager.SharedInstance.LogOutFromSocialPlatform();
        }

        public override void onMergeXPlatformPass(string parole, long secondsToExpire) => Linking(popup => popup.linkTokenAsked(parole, secondsToExpire));
        public override void onMergeXPlatformPassFailed() => Linking(static popup => popup.linkTokenAsked("", -1));

        public override void onMergeXPlatformSucceeded(string platform, string platformUserId) =>
            Linking(popup => popup.deviceLinked(PopupLinkingDevice.eLinkStatus.E_205_SUCCESS, platformUserId));

        public override void onMergeXPlatformFailed(GameSessionManager.EMergeXPlatformErrorResult error) => Linking(popup => popup.deviceLinked(error switch
        {
            GameSessionManager.EMergeXPlatformErrorResult.E_MERGE_ERROR_EXPIRED => PopupLinkingDevice.eLinkStatus.E_404_EXPIRED,
            GameSessionManager.EMergeXPlatformErrorResult.E_MERGE_ERROR_NOT_VALID => PopupLinkingDevice.eLinkStatus.E_401_NOT_VALID,
            _ => PopupLinkingDevice.eLinkStatus.E_400_UNKNOWN,
        }, ""));

        /// <summary>Nobody waits for a code when the popup is closed.</summary>
        private static void Linking(Action<PopupLinkingDevice> tell)
        {
            if (PopupManager.Instance.get<PopupLinkingDevice>("LinkingDevice").Exists(out var popup)) tell(popup);
        }

        private static TrackingStatesManager Record => TrackingStatesManager.Instance;

        private void End(bool expired)
        {
            Record.TrackEndSessionEvent();
            flow.mLoginStatus = eLoginStatus.E_NOT_LOGGED;
            flow.openOOS(expired);
        }
    }
}
