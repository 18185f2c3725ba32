namespace Stonewake.Game.Guilds;

/// <summary>A server may close guilds in which hardly anybody plays. Its settings say when, and how many days before the members are warned.</summary>
public sealed partial class ManagerGuilds
{
    private int[] LowActivityWarnings => [.. (Settings.Items("lowActivityWarning") ?? []).Select(static days => days.AsInt())];

    /// <summary>Days until the player's guild closes, as things stand; 0 without a guild, and where none is closed.</summary>
    public int getDaysToDismantle()
    {
        var period = Settings.Int("userAbandonIfNotConnectedInDays");
        if (period < 1 || Guild is not { m_kMembers: { } members }) return 0;
        var away = members.Values.Where(member => member.m_iLastLogin > period * TimeUtils.DAY_TO_SECONDS)
            .Select(static member => (int)(member.m_iLastLogin / TimeUtils.DAY_TO_SECONDS))
            .ToArray();
        return Settings.Number("lowActivityRatio") * members.Count < members.Count - away.Length
            ? period
            : Math.Max(1, period + LowActivityWarnings.FirstOrDefault() - away.DefaultIfEmpty().Min());
    }

    /// <summary>The player has not yet been told that it is so near.</summary>
    public bool shouldShowInactivityPopup(int days) => days > 0 && ThresholdOf(days) is var threshold && threshold >= days
        && (PersistenceManager.Instance.guildInactivityKey != UserGuildId || threshold < PersistenceManager.Instance.guildInactivityValue);

    public void showInactivityPopup(int days)
    {
        (PersistenceManager.Instance.guildInactivityKey, PersistenceManager.Instance.guildInactivityValue) = (UserGuildId, ThresholdOf(days));
        UIUtils.showGuildConfirmationPopup("TID_GUILDS_DIALOG_ERROR_TITLE", WarningOf(days), "UI/Assets/Icons/warning-big", null, null);
    }

    /// <summary>How few days are left.</summary>
    public static string WarningOf(int days) =>
        TranslationsManager.Instance.get("TID_GUILDS_ACTIVITY_WARNING", days.ToString(System.Globalization.CultureInfo.InvariantCulture));

    private int ThresholdOf(int days) => Array.FindLast(LowActivityWarnings, warning => warning >= days);
}
