namespace Stonewake.Game.Arena;

internal static class ArenaReminders
{
    private static readonly string[] HighLeagues = ["pvp_league_0007", "pvp_league_0008", "pvp_league_0009"];

    /// <summary>For those who have been far up: on the last day of their season, and while they take part in none.</summary>
    [Reminders]
    private static IEnumerable<Reminder> setPVPNotification()
    {
        if (PVPManager.Instance.seasonExpirationTimeSeconds() < Reminder.Day
            && HighLeagues.Intersect(PVPManager.Instance.PlayedLeagues).Any()) yield return new("notif_0038", 3 * Reminder.Day);
    }
}
