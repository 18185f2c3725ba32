namespace Stonewake.Game.City;

internal static class CityReminders
{
    [Reminders]
    private static IEnumerable<Reminder> FullMill()
    {
        var mill = RudovuDuzuvoManager.Instance;
        if (mill.LastResetTime > 0 && !mill.IsFull) yield return new("notif_0006", RudovuDuzuvoManager.MaxTimeRewards - mill.TimeToExpire);
    }
}
