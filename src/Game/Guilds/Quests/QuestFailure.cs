namespace Stonewake.Game.Guilds.Quests;

internal static class QuestFailure
{
    public const string General = "TID_GUILDS_DIALOG_CONFIRMATION_GENERAL_ERROR_DESC";

    public static void Tell(string body, Action? closed = null, string title = "TID_GUILDS_GUILD_CREATION_DIALOG_FAIL_ERROR_TITLE") =>
        UIUtils.showGuildConfirmationPopup(title, body, "UI/Assets/Icons/cross-red", closed, null);
}
