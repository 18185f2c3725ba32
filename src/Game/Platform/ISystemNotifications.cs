namespace Stonewake.Game.Platform;

/// <summary>What a system has for notifications. Push registrations come as events of the type "EventTypeNotification".</summary>
public interface ISystemNotifications
{
    void Notifications_Initialise(string defaultChannel);
    void Notifications_Deinitialise();
    void Notifications_SetNotificationChannel(NotificationsManager.NotificationChannelConfig channel);
    void Notifications_ScheduleNotification(string sku, string body, string action, int secondsLeft, string channel);
    void Notifications_CancelNotification(string sku);
    void Notifications_CancelAllNotifications();
    void Notifications_SetNotificationsEnabled(bool enabled);
    bool Notifications_GetNotificationsEnabled();

    /// <summary>The system lets the game show something.</summary>
    bool Notifications_GetSystemNotificationsEnabled();

    /// <summary>For systems that leave it to the game to watch the time.</summary>
    void Update() { }
}

/// <summary>Reminders on a desktop, while the player does something else beside the game: one, until he looks at the game again.
/// Nobody wakes up to tell anything after the game has ended.</summary>
internal sealed class DesktopNotifications : ISystemNotifications
{
    private readonly Dictionary<string, (double Moment, string Body)> waiting = [];
    private bool isEnabled = true, hasReminded;

    private static double Now => TimeUtils.NowUTCDouble;

    public void Notifications_Initialise(string defaultChannel) { }
    public void Notifications_Deinitialise() => waiting.Clear();
    public void Notifications_SetNotificationChannel(NotificationsManager.NotificationChannelConfig channel) { }

    /// <summary>A later call for the same thing takes the place of the first. What is so already the player has seen.</summary>
    public void Notifications_ScheduleNotification(string sku, string body, string action, int secondsLeft, string channel)
    {
        if (secondsLeft > 0) waiting[sku] = (Now + secondsLeft, body);
        else waiting.Remove(sku);
    }

    public void Notifications_CancelNotification(string sku) => waiting.Remove(sku);
    public void Notifications_CancelAllNotifications() => waiting.Clear();
    public void Notifications_SetNotificationsEnabled(bool enabled) => isEnabled = enabled;
    public bool Notifications_GetNotificationsEnabled() => isEnabled;
    public bool Notifications_GetSystemNotificationsEnabled() => World.Current.Device.Notify is not null;

    public void Update()
    {
        var isHere = World.Current.Window.IsFocused;
        if (isHere) hasReminded = false;
        foreach (var (sku, reminder) in waiting)
        {
            if (reminder.Moment > Now) continue;
            waiting.Remove(sku);
            if (isHere || hasReminded || !isEnabled) continue;
            hasReminded = true;
            World.Current.Device.Notify?.Invoke(reminder.Body);
        }
    }
}
