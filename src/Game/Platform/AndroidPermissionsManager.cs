using static Stonewake.Game.Platform.PermissionsManager;
using static Stonewake.Game.Platform.PermissionsManager.EPermissionStatus;

namespace Stonewake.Game.Platform;

/// <summary>
/// Asks the player for everything that the game can't run without, one thing after the other. He gets past it by allowing all of it, or he quits.
/// </summary>
public sealed class AndroidPermissionsManager
{
    /// <summary>Kept under the name of each permission that was granted.</summary>
    private const int PERMISSION_GRANTED = 2;

    /// <summary>Levels of the system: from the first one on players are asked, from the second one on others of the same group are granted with one.</summary>
    private const int AsksPlayers = 23, GrantsGroups = 26;

    /// <param name="m_strPermissionsMessage">Why the game needs it.</param>
    public sealed record AndroidDangerousPermission(string m_strPermission, string m_strPermissionsMessage);

    public sealed record AndroidPermissionsPopupButton(string m_strText, Action m_pOnResponse);

    /// <summary>The words, in the player's language.</summary>
    public sealed record PopupConfig(IReadOnlyList<AndroidDangerousPermission> m_kAndroidDangerousPermissions, string m_strPermissionsInSettingsMessage,
        string m_strPopupButtonYes, string m_strPopupButtonNo, string m_strPopupButtonSettings, string m_strPopupButtonExit);

    public class AndroidPermissionsListenerBase
    {
        public virtual void onAndroidPermissionPopupNeeded(string message, AndroidPermissionsPopupButton first, AndroidPermissionsPopupButton second) { }
        public virtual void onAndroidPermissionsFinished() { }
    }

    private sealed class PermissionsListener(AndroidPermissionsManager owner) : PermissionsListenerBase
    {
        public override void onAndroidPermissionResult(string permission, EPermissionStatus status) => owner.Hear(status);
    }

    private readonly PopupConfig m_kPopupConfig;
    private readonly AndroidPermissionsListenerBase listener;
    private readonly PermissionsListener m_kPermissionsListener;
    private AndroidDangerousPermission? m_kCurrentPermission;
    private int m_iCheckingPermissionIndex;
    private bool m_bCheckingPermissions, hasGranted;

    public AndroidPermissionsManager(PopupConfig initialConfig, AndroidPermissionsListenerBase listener)
    {
        (m_kPopupConfig, this.listener) = (initialConfig, listener);
        Permissions.AddPermissionsListener(m_kPermissionsListener = new PermissionsListener(this));
    }

    private static PermissionsManager Permissions => PermissionsManager.SharedInstance;
    private static PreferenceStore Kept => World.Current.Preferences;

    /// <summary>True if there is nothing to ask; the listener knows it by then.</summary>
    public bool CheckDangerousPermissions()
    {
        m_bCheckingPermissions = DeviceUtilsManager.SharedInstance.GetDeviceSDK() >= AsksPlayers && m_kPopupConfig.m_kAndroidDangerousPermissions.Count > 0;
        if (!m_bCheckingPermissions) Finish();
        return !m_bCheckingPermissions;
    }

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        if (!m_bCheckingPermissions || Permissions.GetSettingsOpened || m_kCurrentPermission is not null) return;
        var asked = m_kCurrentPermission = m_kPopupConfig.m_kAndroidDangerousPermissions[m_iCheckingPermissionIndex];
        switch (Permissions.GetAndroidPermissionStatus(asked.m_strPermission))
        {
            case E_PERMISSION_GRANTED or E_PERMISSION_NOT_NEEDED:
                m_kCurrentPermission = null;
                if (++m_iCheckingPermissionIndex == m_kPopupConfig.m_kAndroidDangerousPermissions.Count) Finish();
                break;
            case E_PERMISSION_NOT_DETERMINED when Kept.Has(asked.m_strPermission):
                listener.onAndroidPermissionPopupNeeded($"{asked.m_strPermissionsMessage}\n\n{m_kPopupConfig.m_strPermissionsInSettingsMessage}",
                    new(m_kPopupConfig.m_strPopupButtonSettings, OpenSettings), new(m_kPopupConfig.m_strPopupButtonNo, AskForSettingsOrExit));
                break;
            case E_PERMISSION_DENIED_DONT_ASK_AGAIN:
                AskForSettingsOrExit();
                break;
            default:
                if (hasGranted && CheckIfCanBeAutomaticallyGranted(asked.m_strPermission)) Request();
                else
                    listener.onAndroidPermissionPopupNeeded(asked.m_strPermissionsMessage,
                        new(m_kPopupConfig.m_strPopupButtonYes, Request), new(m_kPopupConfig.m_strPopupButtonNo, AskForSettingsOrExit));
                break;
        }
    }

    /// <summary>The player has allowed another permission of the same group, which is enough for newer systems.</summary>
    public static bool CheckIfCanBeAutomaticallyGranted(string permission) => ZephraSettings.Current is { } settings
        && settings.GetTargetAPILevel() >= GrantsGroups
        && ZephraSettings.GetDangerousPermissionGroup(permission).Any(other => other != permission && Kept.GetInt(other) == PERMISSION_GRANTED);

    private void Request()
    {
        if (m_kCurrentPermission is { } asked) Permissions.RequestAndroidPermission(asked.m_strPermission);
    }

    private void AskForSettingsOrExit()
    {
        if (m_kCurrentPermission is { } asked)
            listener.onAndroidPermissionPopupNeeded(asked.m_strPermissionsMessage, new(m_kPopupConfig.m_strPopupButtonSettings, OpenSettings),
                new(m_kPopupConfig.m_strPopupButtonExit, ManagerGameFlow.ExitApp));
    }

    /// <summary>The same permission is looked at again when the player is back.</summary>
    private void OpenSettings()
    {
        m_kCurrentPermission = null;
        Permissions.OpenPermissionSettings();
    }

    /// <summary>Whatever the answer was, the next frame looks at what the system says now.</summary>
    private void Hear(EPermissionStatus status)
    {
        if (m_kCurrentPermission is { } asked && status == E_PERMISSION_GRANTED)
        {
            hasGranted = true;
            Kept.SetInt(asked.m_strPermission, PERMISSION_GRANTED);
            Kept.Save();
        }
        m_kCurrentPermission = null;
    }

    private void Finish()
    {
        m_bCheckingPermissions = false;
        Permissions.RemovePermissionsListener(m_kPermissionsListener);
        listener.onAndroidPermissionsFinished();
    }
}
