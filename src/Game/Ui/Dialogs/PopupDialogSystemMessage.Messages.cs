using static Stonewake.Game.Ui.PopupDialogSystemMessage.eType;

namespace Stonewake.Game.Ui;

/// <summary>The words of each message and what its answers do.</summary>
public sealed partial class PopupDialogSystemMessage
{
    private sealed record Message(string Title, string Body, string YesText, Action<PopupDialogSystemMessage>? Yes)
    {
        public string NoText { get; init; } = "";
        /// <summary>
        /// What the second button and the cross do. Unless it is said, a second button only closes; without one, the cross does what the first button does.
        /// </summary>
        public Action<PopupDialogSystemMessage>? No { get => field ?? (NoText.Length > 0 ? Close : Yes); init; }
        public bool BackSaysYes { get; init; }
        public bool ShowsSign { get; init; }
        public bool CanBeClosed => No is not null;
    }

    private const string ConnectedService = "GooglePlay", Store = GlobalConstants.WEB_SITE + "store?app=";

    private static readonly Action<PopupDialogSystemMessage> Close = static dialog => dialog.close();
    private static readonly Action<PopupDialogSystemMessage> Restart = static _ => ManagerGameFlow.getThis().reset();
    private static readonly Action<PopupDialogSystemMessage> Quit = static _ =>
    {
        TrackingStatesManager.Instance.TrackEndSessionEvent();
        ManagerGameFlow.ExitApp();
    };

    private static readonly Action<PopupDialogSystemMessage> LogOut = static _ =>
    {
        // The player knows why, so the next log-out needs no message.
        PersistenceManager.Instance.ShowOOS = false;
        GameSessionManager.SharedInstance.LogOutFromServer(false, false);
    };

    private static readonly Action<PopupDialogSystemMessage> GetNewVersion = static _ =>
        DeviceUtilsManager.SharedInstance.OpenExternalURL(Store + ZephraSettings.Current?.GetBundleID());

    private static readonly Action<PopupDialogSystemMessage> ForgetAccount = static dialog =>
    {
        dialog.close();
        GameSessionManager.SharedInstance.ResetAnonymousPlatformUserID();
        LogOut(dialog);
    };

    private static readonly Dictionary<eType, Message> Messages = new()
    {
        [E_OOS] = new("TID_OOS_TITLE", "TID_OOS_BODY", "TID_OK", Restart) { BackSaysYes = true },
        [E_SHOP_NOT_AVAILABLE] = new("TID_SHOP_NOT_AVAILABLE_TITLE", "TID_SHOP_NOT_AVAILABLE_BODY", "TID_OK", Close),
        [E_MERGE_CONFIRM] = new("TID_POPUP_MERGE_TITLE", "TID_POPUP_MERGE_CONFIRM_TEXT", "TID_POPUP_MERGE_CONFIRM_BUTTON_OK", TakeOnlineGame)
        {
            NoText = "TID_POPUP_MERGE_CONFIRM_BUTTON_CANCEL", No = ChooseAccount
        },
        [E_MERGE_LOCAL_CONFIRM] = new("TID_POPUP_MERGE_LOCAL_TITLE", "TID_POPUP_MERGE_LOCAL_CONFIRM_TEXT", "TID_POPUP_MERGE_CONFIRM_BUTTON_OK", KeepLocalGame)
        {
            NoText = "TID_POPUP_MERGE_CONFIRM_BUTTON_CANCEL", No = ChooseAccount
        },
        [E_MERGE_DIFFERENT_ACCOUNT_WITHOUT_PROGRESS] = new("TID_POPUP_MERGE_TITLE",
            "TID_POPUP_MERGE_DIFFERENT_ACCOUNT_WITHOUT_PROGRESS_TEXT", "TID_OK", ForgetAccount),
        [E_ACCOUNT_CONFLICT_AND_EXIT] = new("TID_POPUP_SAME_ACCOUNT_CONFLICT_TITLE", "TID_POPUP_SAME_ACCOUNT_CONFLICT_TEXT", "TID_OK", Quit),
        // The platform supplies the words and the answers.
        [E_ANDROID_PERMISSION] = new("TID_POPUP_ANDROID_PERMISSION_TITLE", "", "", null),
        [E_ANDROID_PERMISSION_EXIT] = new("TID_POPUP_ANDROID_PERMISSION_TITLE", "", "", null),
        [E_PERFORM_AN_ACTION] = new("TID_POPUP_PERFORM_AN_ACTION", "TID_POPUP_PERFORM_AN_ACTION_DESC", "TID_OK", Close),
        [E_MAINTENANCE_MODE] = new("TID_POPUP_MAINTENANCE_MODE", "TID_POPUP_MAINTENANCE_MODE_DESC", "TID_OK", LogOut),
        [E_GAMECENTER_SETTINGS] = new("TID_NATIVE_POPUP_GAMECENTER_SETTINGS", "TID_NATIVE_POPUP_GAMECENTER_SETTINGS_DESC", "TID_OK", Close),
        [E_NEW_VERSION_NEEDED] = new("TID_POPUP_NEW_VERSION_NEEDED", "TID_POPUP_NEW_VERSION_NEEDED_DESC", "TID_OK", GetNewVersion),
        [E_GAMECENTER_AUTH_FAILED] = new("TID_NATIVE_POPUP_GAMECENTER_AUTH_FAILED", "TID_NATIVE_POPUP_GAMECENTER_AUTH_FAILED_DESC", "TID_OK", Close),
        [E_PVP_DISABLED] = new("TID_POPUP_PVP_DISABLED", "TID_POPUP_PVP_DISABLED_DESC", "TID_OK", static dialog =>
        {
            dialog.close();
            PVPManager.goToCityBuilding();
        }),
        [E_CONTEST_GIVEN_UP] = new("TID_PVP_GIVEN_UP_TITLE", "TID_PVP_GIVEN_UP", "TID_OK", Close),
        [E_SPECIAL_DUNGEON_EXPIRED] = new("TID_SPECIAL_DUNGEON_CLOSED_TITLE", "TID_SPECIAL_DUNGEON_CLOSED", "TID_OK", ShowOpenDungeons),
        [E_SPECIAL_DUNGEON_RENEWED] = new("TID_SPECIAL_DUNGEON_RENEWED_TITLE", "TID_SPECIAL_DUNGEON_RENEWED", "TID_OK", ShowOpenDungeons),
        [E_PLACE_MISSING] = new("TID_PLACE_MISSING_TITLE", "TID_PLACE_MISSING", "TID_OK", Close),
        [E_SESSION_EXPIRED] = new("TID_EXPIRED_SESSION_TITLE", "TID_EXPIRED_SESSION_BODY", "TID_OK", LogOut) { BackSaysYes = true, ShowsSign = true },
        [E_GGP_LOGOUT] = new("TID_POPUP_LOGOUT_GGP_TITLE", "TID_POPUP_LOGOUT_GGP_DESC", "TID_YES", static dialog =>
        {
            dialog.close();
            GameSessionManager.SharedInstance.LogOutFromSocialPlatform();
        })
        { NoText = "TID_NO" },
        [E_PROFANITY_ERROR] = new("TID_PROFANITY_ERROR_TITLE", "TID_PROFANITY_ERROR_BODY", "TID_OK", Close) { ShowsSign = true },
        [E_NAME_TOO_SHORT] = new("TID_PROFANITY_ERROR_TITLE", "TID_UNIQUE_NAME_TOO_SHORT", "TID_OK", Close) { ShowsSign = true },
        [E_NAME_TAKEN] = new("TID_UNIQUE_NAME_TAKEN_TITLE", "TID_UNIQUE_NAME_TAKEN_BODY", "TID_OK", Close) { ShowsSign = true },
        [E_USER_BANNED] = new("TID_POPUP_USER_BANNED_TITLE", "TID_POPUP_USER_BANNED_DESC", "TID_OK", Quit),
        [E_EXCEPTION] = new("TID_POPUP_FORCE_CLOSE_TITLE", "TID_POPUP_FORCE_CLOSE_DESC", "TID_OK", Quit),
        [E_CONTENT_RELOAD] = new("TID_POPUP_RELOAD_CONTENT_TITLE", "TID_POPUP_RELOAD_CONTENT_DESC", "", null),
        [E_CAMERA_PERMISSION_REQUEST] = new("TID_POPUP_AR_CAMERA_PERMISSION_TITLE", "TID_POPUP_AR_CAMERA_PERMISSION_REQUEST_DESC", "TID_OK", static dialog =>
        {
            dialog.close();
            ARGameManager.SharedInstance.RequestNativeCameraPermission();
        })
        { NoText = "TID_CANCEL" },
        [E_CAMERA_PERMISSION_SETTINGS] = new("TID_POPUP_AR_CAMERA_PERMISSION_TITLE",
            "TID_POPUP_AR_CAMERA_PERMISSION_SETTINGS_DESC", "TID_POPUP_PERMISSION_SETTINGS", static dialog =>
        {
            dialog.close();
            PermissionsManager.SharedInstance.OpenPermissionSettings();
        })
        { NoText = "TID_CANCEL" },
        [E_CAMERA_PERMISSION_SETTINGS_NO_BUTTON] = new("TID_POPUP_AR_CAMERA_PERMISSION_TITLE",
            "TID_POPUP_AR_CAMERA_PERMISSION_SETTINGS_NO_BUTTON_DESC", "TID_OK", Close)
        { BackSaysYes = true },
        [E_GUILDS_NOT_AVAILABLE] = new("TID_POPUP_GUILD_MAINTENANCE_MODE", "TID_POPUP_GUILD_MAINTENANCE_MODE_DESC", "TID_CANCEL", Close),
        [E_GUILDS_NOT_INITIALIZED] = new("TID_POPUP_GUILD_MAINTENANCE_MODE", "TID_GUILDS_DIALOG_CONFIRMATION_GENERAL_ERROR_DESC", "TID_CANCEL", Close),
        [E_SERVER_DISK_FULL] = new("TID_DISK_FULL_TITLE", "TID_SERVER_FEEDBACK_DISK_FULL", "TID_OK", LogOut),
        [E_DISK_FULL] = new("TID_DISK_FULL_TITLE", "TID_DISK_FULL_DESC", "TID_CANCEL", Close),
        [E_GAME_CLOSED] = new("TID_GAME_CLOSED_TITLE", "", "TID_EXIT_GAME", static _ => ManagerGameFlow.ExitApp()),
    };

    private static void ShowOpenDungeons(PopupDialogSystemMessage dialog)
    {
        dialog.close();
        SpecialDungeonManager.Instance.goToMap();
    }

    private static void ChooseAccount(PopupDialogSystemMessage dialog)
    {
        dialog.close();
        var merge = PopupManager.Instance.open<PopupMerge>(layer: UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
        merge.setTab(PopupMerge.eTab.E_MERGE_2_ACCOUNTS);
        merge.setAccounts(GameSessionManager.SharedInstance.GetMergeLocalAccount(), GameSessionManager.SharedInstance.GetMergeOnlineAccount());
    }

    private static void TakeOnlineGame(PopupDialogSystemMessage dialog)
    {
        dialog.close();
        GameSessionManager.SharedInstance.MergeConfirmAfterPopup(online: true);
        TeamsManager.Instance.Clear();
        LogOut(dialog);
    }

    private static void KeepLocalGame(PopupDialogSystemMessage dialog)
    {
        dialog.close();
        PopupManager.Instance.close("Merge");
        GameSessionManager.SharedInstance.MergeConfirmAfterPopup(online: false);
        ManagerGameFlow.getThis().reloadContent();
        ManagerLiveEvents.getThis().askEvents();
    }
}
