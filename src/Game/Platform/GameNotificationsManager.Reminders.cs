namespace Stonewake.Game.Platform;

/// <summary>Tells players who look at something else what has become of their things.</summary>
public sealed partial class GameNotificationsManager
{
    private static readonly Lazy<Func<IEnumerable<Reminder>>[]> Features =
        new(static () => [.. Marked.Methods<RemindersAttribute, Func<IEnumerable<Reminder>>>().Select(static feature => feature.Call)]);

    private const uint SignColour = 0xFF39ACE4;

    private bool mWasHere = true;

    public GameNotificationsManager()
    {
        NotificationsManager.SharedInstance.Initialise(new()
        {
            m_strResSmallIconName = "push_notifications", m_iIconColorARGB = SignColour, m_iLightColorARGB = SignColour,
            m_bEnableLights = true, m_bEnableVibration = true,
        });
        NotificationsManager.SharedInstance.SetNotificationsEnabled(PersistenceManager.Instance.Notifications);
    }

    /// <summary>Plans all reminders anew, as things stand now.</summary>
    public void translate()
    {
        NotificationsManager.SharedInstance.CancelAllNotifications();
        var action = TranslationsManager.Instance.get("TID_NOTIFICATION_ACTION");
        foreach (var reminder in Features.Value.SelectMany(static feature => feature()))
            if (GameNotificationsContentManager.Instance.getNotificationBySku(reminder.Sku) is { TID.Length: > 0 } known)
                NotificationsManager.SharedInstance.ScheduleNotification(known.ScheduleSku,
                    TranslationsManager.Instance.get(known.TID), action, (int)reminder.Seconds);
            else World.Current.Log.Error($"There is no reminder {reminder.Sku}");
    }

    /// <summary>Nothing changes while the player looks at another window, so his leaving is the moment to plan.</summary>
    private void FollowPlayer()
    {
        var isHere = World.Current.Window.IsFocused;
        if (mWasHere && !isHere && GameSessionManager.SharedInstance.IsLogged()) translate();
        mWasHere = isHere;
        NotificationsManager.SharedInstance.update();
    }

    /// <summary>The window was put away, and no frame comes any more.</summary>
    public void toBackground()
    {
        if (mWasHere && GameSessionManager.SharedInstance.IsLogged()) translate();
        mWasHere = false;
    }
}

internal static class GeneralReminders
{
    /// <summary>Longer with the game than this, in days, and then so many without a contest.</summary>
    private const int OldFriend = 15, LongAway = 5;

    /// <summary>Who has won fewer levels is still shown around.</summary>
    private const int Beginning = 4;

    private static readonly int[] Days = [1, 4, 7, 14, 30];

    /// <summary>He is reminded of the game, and of nothing in it.</summary>
    public static bool IsBeginner => LevelManager.Instance.DifficultyLevelsCompleted.Count < Beginning;

    [Reminders] private static IEnumerable<Reminder> setInactivityNotifications() => IsBeginner ? [] : Daily(0);
    [Reminders] private static IEnumerable<Reminder> setTutorialNotification() => IsBeginner ? Daily(27) : [];

    [Reminders]
    private static IEnumerable<Reminder> setLateChurners() =>
        ServerManager.SharedInstance.GetServerAuthBConfig().Number("totalTimePlayedSeconds") > OldFriend * Reminder.Day
            && PVPManager.Instance.DaysWithoutPlaying >= LongAway ? [new("notif_0032", 7 * Reminder.Day), new("notif_0033", 14 * Reminder.Day)] : [];

    private static IEnumerable<Reminder> Daily(int first) => Days.Select((days, i) => new Reminder($"notif_{first + i:0000}", days * Reminder.Day));
}
