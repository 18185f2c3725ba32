namespace Stonewake.Game.Missions;

internal static class MissionReminders
{
    /// <summary>What can be claimed.</summary>
    [Reminders]
    private static IEnumerable<Reminder> bubblesTasksA() =>
        MissionsManager.Instance.areBubbleNotifications() ? [new("notif_0034", Reminder.Day), new("notif_0035", 4 * Reminder.Day)] : [];

    /// <summary>What is still to be done.</summary>
    [Reminders]
    private static IEnumerable<Reminder> bubblesTasksB() =>
        MissionsManager.Instance.areBubbleTasksNotifications() ? [new("notif_0036", Reminder.Day), new("notif_0037", 4 * Reminder.Day)] : [];
}
