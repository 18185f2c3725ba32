/*
 * Tells the player in a confirmation popup why a guild quest request failed, but adds no second
 * popup for an unreachable service.
 */
namespace Stonewake.Game.Guilds.Quests;

internal static class QuestFailure
{
    public const string General = "TID_GUILDS_DIALOG_CONFIRMATION_GENERAL_ERROR_DESC";

    /// <summary>That the service can't be reached may just have been said.</summary>
    public static void Tell(ManagerGuilds.eError error, string body, Action? closed = null, string title = "TID_GUILDS_GUILD_CREATION_DIALOG_FAIL_ERROR_TITLE")
    {
        // Here closed does not run, so callers can't count on it.
        if (error is ManagerGuilds.eError.E_SERVICE_UNAVAILABLE && PopupManager.Instance.exists("DialogGuildConfirmation")) return;
        UIUtils.showGuildConfirmationPopup(title, body, "UI/Assets/Icons/cross-red", closed, null);
    }
}
