namespace Stonewake.Game.Platform;

/// <summary>Reminders that the system shows while the player does something else beside the game: one, until he looks at the game again.
/// Nobody wakes up to tell anything after the game has ended.</summary>
public sealed class NotificationsManager
{
    private readonly Dictionary<string, (double Moment, string Body)> waiting = [];
    private bool hasReminded;

    public static NotificationsManager SharedInstance => SingletonManager.Get<NotificationsManager>();

    private static double Now => TimeUtils.NowUTCDouble;

    /// <summary>A later call for the same thing takes the place of the first. What is so already the player has seen.</summary>
    public void ScheduleNotification(string sku, string body, double secondsLeft)
    {
        if (secondsLeft > 0) waiting[sku] = (Now + secondsLeft, body);
        else waiting.Remove(sku);
    }

    public void CancelNotification(string sku) => waiting.Remove(sku);
    public void CancelAllNotifications() => waiting.Clear();

    public void update()
    {
        var isHere = World.Current.Window.IsFocused;
        if (isHere) hasReminded = false;
        foreach (var (sku, reminder) in waiting)
        {
            if (reminder.Moment > Now) continue;
            waiting.Remove(sku);
            if (isHere || hasReminded || !PersistenceManager.Instance.Notifications) continue;
            hasReminded = true;
            World.Current.Device.Notify?.Invoke(reminder.Body);
        }
    }
}
