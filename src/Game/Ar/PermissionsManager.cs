namespace Stonewake.Game.Ar;

/// <summary>What the system lets the game do. Here nothing has to be asked for.</summary>
public sealed class PermissionsManager
{
    public enum EPermissionStatus { E_PERMISSION_GRANTED, E_PERMISSION_NOT_DETERMINED, E_PERMISSION_DENIED, E_PERMISSION_RESTRICTED, E_PERMISSION_DENIED_DONT_ASK_AGAIN, E_PERMISSION_NOT_NEEDED }

    public class PermissionsListenerBase
    {
        public virtual void onAndroidPermissionResult(string permission, EPermissionStatus status) { }
    }

    public const string ANDROID_CAMERA_PERMISSION = "android.permission.CAMERA";

    private readonly List<PermissionsListenerBase> m_pPermissionsListeners = [];

    public static PermissionsManager SharedInstance => SingletonManager.Get<PermissionsManager>();

    /// <summary>The system's answers; a request ends with <see cref="Answer"/>.</summary>
    public Func<string, EPermissionStatus> Status { get; set; } = static _ => EPermissionStatus.E_PERMISSION_NOT_NEEDED;
    public Action<string> Request { get; set; } = static _ => { };

    public EPermissionStatus GetAndroidPermissionStatus(string permission) => Status(permission);
    public void RequestAndroidPermission(string permission) => Request(permission);

    public void AddPermissionsListener(PermissionsListenerBase listener)
    {
        if (!m_pPermissionsListeners.Contains(listener)) m_pPermissionsListeners.Add(listener);
    }

    public void RemovePermissionsListener(PermissionsListenerBase listener) => m_pPermissionsListeners.Remove(listener);

    public void Answer(string permission, EPermissionStatus status)
    {
        foreach (var listener in m_pPermissionsListeners.ToArray()) listener.onAndroidPermissionResult(permission, status);
    }
}

/// <summary>The services that a device needs for AR. A view into the game's places is always there.</summary>
public sealed class ARServices
{
    public enum eAvailability { E_UNKNOWN_ERROR, E_CHECKING, E_TIMED_OUT, E_UNSUPPORTED, E_SUPPORTED_NOT_INSTALLED, E_SUPPORTED_TOO_OLD, E_SUPPORTED_INSTALLED }

    public static ARServices Instance => SingletonManager.Get<ARServices>();

    public eAvailability Availability { get; set; } = eAvailability.E_SUPPORTED_INSTALLED;
    public Func<bool> Install { get; set; } = static () => true;
}
