namespace Stonewake.Game.Ui;

/// <summary>What the system tells the player whatever he is doing.</summary>
public sealed class PopupDialogSystemMessage : Component
{
    public enum eType
    {
        E_OOS, E_SHOP_NOT_AVAILABLE, E_MERGE_CONFIRM, E_MERGE_LOCAL_CONFIRM, E_MERGE_DIFFERENT_ACCOUNT_WITHOUT_PROGRESS, E_ACCOUNT_CONFLICT_AND_EXIT,
        E_ANDROID_PERMISSION, E_ANDROID_PERMISSION_EXIT, E_PERFORM_AN_ACTION, E_MAINTENANCE_MODE, E_GAMECENTER_SETTINGS, E_NEW_VERSION_NEEDED,
        E_GAMECENTER_AUTH_FAILED, E_PVP_DISABLED, E_SPECIAL_DUNGEON_EXPIRED, E_SESSION_EXPIRED, E_GGP_LOGOUT, E_PROFANITY_ERROR, E_NAME_TOO_SHORT,
        E_NAME_TAKEN, E_USER_BANNED, E_EXCEPTION, E_CONTENT_RELOAD, E_CAMERA_PERMISSION_REQUEST, E_CAMERA_PERMISSION_SETTINGS,
        E_CAMERA_PERMISSION_SETTINGS_NO_BUTTON, E_GUILDS_NOT_AVAILABLE, E_GUILDS_NOT_INITIALIZED, E_DISK_FULL,
    }

    private eType mType;
    private DateTime mTimeBanned;

    /// <summary>Opens the message, or shows another one in the open popup. Null without a template.</summary>
    public static SceneObject? OpenDialogSystemMessage(eType type, UIManager.eUILayer layer)
    {
        var popup = PopupManager.Instance.enqueue("DialogSystemMessage", "DialogSystemMessage", "", layer);
        if (popup.Exists()) popup.GetOrAdd<PopupDialogSystemMessage>().setTab(type);
        return popup;
    }

    public void setTab(eType type) => mType = type;

    /// <summary>For a ban: it ends that long from now.</summary>
    public void setMillis(long milliseconds)
    {
        if (mType == eType.E_USER_BANNED) mTimeBanned = World.Current.Clock.UtcNow.AddSeconds(milliseconds / 1000);
    }
}
