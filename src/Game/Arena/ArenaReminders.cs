namespace Stonewake.Game.Arena;

internal static class ArenaReminders
{
    private static readonly string[] HighLeagues = ["pvp_league_0007", "pvp_league_0008", "pvp_league_0009"];

    /// <summary>The last day of a season, for those who have been far up: by then the next one runs.</summary>
    [Reminders]
    private static IEnumerable<Reminder> NewSeason()
    {
        if (PVPManager.Instance.seasonExpirationTimeSeconds() is >= 0 and var left && left < Reminder.Day
            && HighLeagues.Intersect(PVPManager.Instance.PlayedLeagues).Any()) yield return new("notif_0038", 3 * Reminder.Day);
    }
}
