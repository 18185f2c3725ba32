namespace Stonewake.Game.Missions;

internal static class MissionReminders
{
    /// <summary>What can be claimed, and what is still to be done.</summary>
    [Reminders]
    private static IEnumerable<Reminder> Tasks()
    {
        if (MissionsManager.Instance.areBubbleNotifications())
        {
            yield return new("notif_0034", Reminder.Day);
            yield return new("notif_0035", 4 * Reminder.Day);
        }
        if (!MissionsManager.Instance.areBubbleTasksNotifications()) yield break;
        yield return new("notif_0036", Reminder.Day);
        yield return new("notif_0037", 4 * Reminder.Day);
    }
}
