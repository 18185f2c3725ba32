namespace Stonewake.Game.Platform;

/// <summary>Speaks with the system about notifications, and tells the server how this device can be reached.</summary>
public sealed class NotificationsManager
{
    public enum eNotificationImportance
    {
        IMPORTANCE_UNSPECIFIED = -1000, IMPORTANCE_NONE = 0, IMPORTANCE_MIN, IMPORTANCE_LOW, IMPORTANCE_DEFAULT, IMPORTANCE_HIGH, IMPORTANCE_MAX
    }

    public enum eNotificationLockScreenVisibility { VISIBILITY_SECRET = -1, VISIBILITY_PRIVATE, VISIBILITY_PUBLIC }

    /// <summary>How the system shows what comes on a channel. Colours are ARGB.</summary>
    public sealed record NotificationChannelConfig
    {
        public string m_strChannelID { get; init; } = GetDefaultNotificationChannel();
        public string m_strName { get; init; } = "Default Channel";
        public string m_strDescription { get; init; } = "";
        public string m_strGroup { get; init; } = "";
        public string m_strResIconName { get; init; } = "";
        public string m_strResSmallIconName { get; init; } = "";
        public uint m_iIconColorARGB { get; init; }
        public bool m_bCanByPassDnd { get; init; }
        public bool m_bCanShowBadge { get; init; }
        public bool m_bEnableLights { get; init; }
        public uint m_iLightColorARGB { get; init; }
        public bool m_bEnableVibration { get; init; }
        public eNotificationImportance m_eImportance { get; init; } = eNotificationImportance.IMPORTANCE_DEFAULT;
        public eNotificationLockScreenVisibility m_eLockScreenVisibility { get; init; } = eNotificationLockScreenVisibility.VISIBILITY_PUBLIC;
    }

    public class NotificationsListenerBase
    {
        /// <summary>The system has said how this device can be reached.</summary>
        public virtual void onDeviceRegistered() { }
    }

    private const string NOTIFICATION_REGISTER_EP = "/api/device/register";

    private readonly List<NotificationsListenerBase> m_pNotificationsListeners = [];
    private string m_strReceivedRegistrationID = "";
    private bool m_bDeviceWasRegistered, m_bInitialised;

    public static NotificationsManager SharedInstance => SingletonManager.Get<NotificationsManager>();

    /// <summary>Whoever brings another system sets it before the game starts.</summary>
    public ISystemNotifications System { get; set; } = new DesktopNotifications();

    public static string GetDefaultNotificationChannel() =>
        ZephraSettings.Current is { } settings ? settings.GetBundleID() + ".defaultnotificationchannel" : "";

    public bool CheckIfInitialised() => m_bInitialised;
    public string GetDeviceToken() => m_strReceivedRegistrationID;
    public bool IsDeviceTokenReceived() => m_strReceivedRegistrationID.Length > 0;

    public void Initialise(NotificationChannelConfig kNotificationChannelConfig)
    {
        System.Notifications_Initialise(GetDefaultNotificationChannel());
        CreateNotificationChannel(kNotificationChannelConfig);
        NetworkManager.SharedInstance.RegistryEndPoint(NOTIFICATION_REGISTER_EP,
            NetworkManager.EPacketEncryption.E_ENCRYPTION_NONE, [200, 401, 500], static (_, _, _) => false);
        m_bInitialised = true;
    }

    public void Deinitialise() => System.Notifications_Deinitialise();
    public void CreateNotificationChannel(NotificationChannelConfig kNotificationChannelConfig) =>
        System.Notifications_SetNotificationChannel(kNotificationChannelConfig);

    /// <param name="strNotificationChannel">The game's own unless another one is named.</param>
    public void ScheduleNotification(string strSKU, string strBody, string strAction, int iTimeLeft, string? strNotificationChannel = null) =>
        System.Notifications_ScheduleNotification(strSKU, strBody, strAction, iTimeLeft, strNotificationChannel ?? GetDefaultNotificationChannel());

    public void CancelNotification(string strSKU) => System.Notifications_CancelNotification(strSKU);
    public void CancelAllNotifications() => System.Notifications_CancelAllNotifications();

    public void SetNotificationsEnabled(bool bEnabled)
    {
        if (m_bInitialised) System.Notifications_SetNotificationsEnabled(bEnabled);
    }

    public bool GetNotificationsEnabled() => m_bInitialised && System.Notifications_GetNotificationsEnabled();
    public bool GetSystemNotificationSettingsEnabled() => m_bInitialised && System.Notifications_GetSystemNotificationsEnabled();

    public void AddNotificationsListener(NotificationsListenerBase pListener)
    {
        if (!m_pNotificationsListeners.Contains(pListener)) m_pNotificationsListeners.Add(pListener);
    }

    /// <summary>Also while the window is put away and no frame comes.</summary>
    public void update()
    {
        System.Update();
        if (!m_bDeviceWasRegistered && GameSessionManager.SharedInstance.IsLogged()) m_bDeviceWasRegistered = SendGCMRegistryID();
    }

    public void onNativeEventNotification(string strJSONEvent)
    {
        var told = JsonReading.Parse(strJSONEvent);
        if (told.Text("EVENT_NAME") != "NotificationsGCMInfo") return;
        m_strReceivedRegistrationID = told.At("EVENT_PARAMS").Text("regID");
        foreach (var listener in m_pNotificationsListeners.ToArray()) listener.onDeviceRegistered();
    }

    private bool SendGCMRegistryID()
    {
        if (!IsDeviceTokenReceived()) return false;
        ServerManager.SharedInstance.SendCommand(NOTIFICATION_REGISTER_EP,
            ServerManager.AsPlayer(new Dictionary<string, string> { ["deviceToken"] = m_strReceivedRegistrationID }));
        return true;
    }
}

internal static class NotificationEvents
{
    [NativeEvent("EventTypeNotification")]
    private static void Hear(string text) => NotificationsManager.SharedInstance.onNativeEventNotification(text);
}
