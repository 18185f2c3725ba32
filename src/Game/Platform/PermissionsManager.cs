using static Stonewake.Game.Platform.PermissionsManager;

namespace Stonewake.Game.Platform;

/// <summary>What the system asks of the player before it lets the game do something. This one asks for nothing.</summary>
public interface ISystemPermissions
{
    void PermissionsManager_Initialise() { }

    EPermissionStatus PermissionsManager_GetAndroidPermissionStatus(string permission) => EPermissionStatus.E_PERMISSION_NOT_NEEDED;
    EPermissionStatus PermissionsManager_GetIOSPermissionStatus(EIOSPermission permission) => EPermissionStatus.E_PERMISSION_NOT_NEEDED;

    /// <summary>The answer comes later, as an event.</summary>
    void PermissionsManager_RequestAndroidPermission(string permission) { }
    void PermissionsManager_RequestIOSPermission(EIOSPermission permission) { }
    void PermissionsManager_OpenPermissionSettings() { }
}

/// <summary>Speaks with the system about what the game may do.</summary>
public sealed class PermissionsManager : Component
{
    public enum EPermissionStatus
    {
        E_PERMISSION_GRANTED, E_PERMISSION_NOT_DETERMINED, E_PERMISSION_DENIED,
        E_PERMISSION_RESTRICTED, E_PERMISSION_DENIED_DONT_ASK_AGAIN, E_PERMISSION_NOT_NEEDED
    }

    public enum EIOSPermission
    {
        AppleMusic, BluetoothPeripheral, Calendars, Camera, Contacts, HealthShare, HealthUpdate, HomeKit, LocationAlways, Location, LocationWhenInUse,
        Microphone, Motion, PhotoLibrary, Reminders, Siri, SpeechRecognition, VideoSubscriberAccount
    }

    public class PermissionsListenerBase
    {
        public virtual void onIOSPermissionResult(EIOSPermission permission, EPermissionStatus status) { }
        public virtual void onAndroidPermissionResult(string permission, EPermissionStatus status) { }
    }

    private sealed class FreeSystem : ISystemPermissions;

    public const string ANDROID_CAMERA_PERMISSION = "android.permission.CAMERA";

    private readonly List<PermissionsListenerBase> m_pPermissionsListeners = [];
    private bool m_bInitialised;

    public static PermissionsManager SharedInstance => GameContext.SharedInstance.AddMainComponent<PermissionsManager>();

    /// <summary>Whoever brings a platform may set it at any time.</summary>
    public ISystemPermissions System
    {
        get;
        set
        {
            field = value;
            if (m_bInitialised) value.PermissionsManager_Initialise();
        }
    } = new FreeSystem();

    /// <summary>The player is in the system's settings and has not come back yet.</summary>
    public bool GetSettingsOpened { get; private set; }

    public void Initialise()
    {
        if (!m_bInitialised) System.PermissionsManager_Initialise();
        m_bInitialised = true;
    }

    public EPermissionStatus GetIOSPermissionStatus(EIOSPermission permission) => System.PermissionsManager_GetIOSPermissionStatus(permission);
    public void RequestIOSPermission(EIOSPermission permission) => System.PermissionsManager_RequestIOSPermission(permission);
    public EPermissionStatus GetAndroidPermissionStatus(string permission) => System.PermissionsManager_GetAndroidPermissionStatus(permission);
    public void RequestAndroidPermission(string permission) => System.PermissionsManager_RequestAndroidPermission(permission);

    public void OpenPermissionSettings()
    {
        System.PermissionsManager_OpenPermissionSettings();
        GetSettingsOpened = true;
    }

    public void AddPermissionsListener(PermissionsListenerBase listener)
    {
        if (!m_pPermissionsListeners.Contains(listener)) m_pPermissionsListeners.Add(listener);
    }

    public void RemovePermissionsListener(PermissionsListenerBase listener) => m_pPermissionsListeners.Remove(listener);

    public void onNativeEventPermission(string strJSONEvent)
    {
        var told = JsonReading.Parse(strJSONEvent);
        if (told.Text("EVENT_NAME") != "PermissionStatus" || told.Members("EVENT_PARAMS") is not { } answer) return;
        var (permission, status) = (answer.Int("iOSPermission", -1), (EPermissionStatus)answer.Int("status"));
        foreach (var listener in m_pPermissionsListeners.ToArray())
            if (permission == -1) listener.onAndroidPermissionResult(answer.Text("androidPermission"), status);
            else listener.onIOSPermissionResult((EIOSPermission)permission, status);
    }

    protected override void OnPaused(bool paused)
    {
        if (!paused) GetSettingsOpened = false;
    }
}

internal static class PermissionEvents
{
    [NativeEvent("EventTypePermissions")]
    private static void Hear(string text) => PermissionsManager.SharedInstance.onNativeEventPermission(text);
}
