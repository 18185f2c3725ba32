namespace Stonewake.Game.Dungeons;

internal static class DungeonReminders
{
    private const int DaysBefore = 7;

    /// <summary>The towers begin anew in a week.</summary>
    [Reminders]
    private static IEnumerable<Reminder> setToTNotification()
    {
        var towers = SpecialDungeonManager.Instance.getGroupRegions("GroupTwinTowers").ToArray();
        if (Array.Exists(towers, static tower => tower.Levels.Any(static level => level.Played))
            && Array.Exists(towers, static tower => (int)(tower.Time / Reminder.Day) == DaysBefore)) yield return new("notif_0039", Reminder.Day);
    }
}
