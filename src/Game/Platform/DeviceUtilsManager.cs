using System.Runtime.InteropServices;

namespace Stonewake.Game.Platform;

/// <summary>What the game asks of the machine it runs on.</summary>
public sealed class DeviceUtilsManager : Component
{
    public enum EAppOpenedBy { E_OPENED_BY_ICON, E_OPENED_BY_LOCAL_NOTIFICATION, E_OPENED_BY_PUSH_NOTIFICATION }
    public enum EInternetReachabilityMode { UpdatePeriodically, UpdateAfterGainingFocus }
    public enum EFreeDiskSpaceIn { B, KB, MB, GB, TB }

    private const double INTERNET_REACHABILITY_POLL_PERIOD = 5;
    private const int MostLooksAfterFocus = 2;

    private EInternetReachabilityMode m_internetReachabilityMode;
    private double m_updateInternetReachabilityAt;
    private int m_internetReachabilityUpdatesSoFar;
    private bool m_bNeedToRecheckAppOpenedBy = true, hadFocus;

    public static DeviceUtilsManager SharedInstance => GameContext.SharedInstance.AddMainComponent<DeviceUtilsManager>();

    /// <summary>Language and region, joined by "-".</summary>
    public string GetDeviceLanguage() => World.Current.Device.Language is var language && language.Contains('-')
        ? language
        : $"{language}-{(GetDeviceCountryCode() is { Length: > 0 } country ? country : "UK")}";

    /// <summary>Empty if the machine names none.</summary>
    public string GetDeviceCountryCode() => World.Current.Device.Country ?? "";

    public string GetCurrentInternetTechnology() => World.Current.Device.NetworkTechnology is { Length: > 0 } technology ? technology : "Unknown";

    public bool DeviceHasCutout() => World.Current.Device.CutoutSafeArea is not null;
    public bool DeviceHasHomeIndicator() => World.Current.Device.HasHomeIndicator;
    public IReadOnlyList<short>? DeviceGetCutoutSafeArea() => World.Current.Device.CutoutSafeArea;

    public IReadOnlyList<Rect> DeviceGetCutoutBounds() =>
        [.. World.Current.Device.CutoutBounds.Chunk(4).Where(static place => place.Any(static value => value != 0))
            .Select(static place => new Rect(place[0], place[1], place[2], place[3]))];

    /// <summary>What has opened the game, as of the last <see cref="CheckAppOpenedBy"/>.</summary>
    public EAppOpenedBy m_eAppOpenedBy { get; private set; }

    /// <summary>Of the notification that has opened the game.</summary>
    public string strNotificationSku => World.Current.Device.OpenedByNotification;

    /// <summary>As the device last said, at most five seconds ago.</summary>
    public NetworkReachability internetReachability { get; private set; } = NetworkReachability.LocalArea;

    /// <summary>Asks the system once after each return to the game.</summary>
    public EAppOpenedBy CheckAppOpenedBy()
    {
        if (!m_bNeedToRecheckAppOpenedBy) return m_eAppOpenedBy;
        m_bNeedToRecheckAppOpenedBy = false;
        return m_eAppOpenedBy = World.Current.Device.OpenedBy switch
        {
            "local" => EAppOpenedBy.E_OPENED_BY_LOCAL_NOTIFICATION,
            "push" => EAppOpenedBy.E_OPENED_BY_PUSH_NOTIFICATION,
            _ => EAppOpenedBy.E_OPENED_BY_ICON,
        };
    }

    public void SetInternetReachabilityMode(EInternetReachabilityMode mode)
    {
        (m_internetReachabilityMode, m_internetReachabilityUpdatesSoFar) = (mode, 0);
        UpdateInternetReachability();
    }

    public void UpdateInternetReachability()
    {
        internetReachability = World.Current.Device.Network;
        if (m_internetReachabilityMode == EInternetReachabilityMode.UpdateAfterGainingFocus
            && (++m_internetReachabilityUpdatesSoFar > MostLooksAfterFocus || internetReachability != NetworkReachability.None))
            m_updateInternetReachabilityAt = 0;
        else ScheduleNextInternetReachabilityUpdate();
    }

    public void ScheduleNextInternetReachabilityUpdate() => m_updateInternetReachabilityAt = World.Current.Clock.RealTime + INTERNET_REACHABILITY_POLL_PERIOD;

    /// <summary>Not the machine's name: that is often its owner's.</summary>
    public static string GetDeviceModel() => OperatingSystem.IsMacOS() ? "Mac" : "PC";

    /// <summary>When the game was installed, in a number of the machine's own; 0 where nobody notes it.</summary>
    public static long GetInstallDate() => World.Current.Device.InstallDate;

    public int GetDeviceSDK() => World.Current.Device.SystemLevel;
    public string GetArchitecture() => RuntimeInformation.ProcessArchitecture.ToString();
    public string GetDeviceMarketingID() => World.Current.Device.MarketingID;
    public string GetInstallerPackageName() => World.Current.Device.Installer;
    public bool CheckIsAppFromStore() => World.Current.Device.IsFromStore;
    public string GetExternalStorage() => World.Current.Device.ExternalStorage;
    public string GetPicturesFolder() => World.Current.Device.PicturesFolder;
    public string GetAndroidPackageCodePath() => World.Current.Device.PackageCodePath;
    public string GetAndroidPackageOBBPath() => World.Current.Device.PackageOBBPath;

    /// <summary>The same for everybody: it is nobody's business.</summary>
    public string GetMACAddress() => "0200000000";

    /// <summary>In milliseconds since 1970; 0 if there is no such folder.</summary>
    public static long GetCreationTimeAsLong(string folder) =>
        Directory.Exists(folder) ? new DateTimeOffset(Directory.GetCreationTimeUtc(folder)).ToUnixTimeMilliseconds() : 0;

    /// <summary>Bytes that the game's own folder may still take; null if the disk doesn't say.</summary>
    public static long? GetDeviceFreeDiskSpace()
    {
        try
        {
            return new DriveInfo(Path.GetFullPath(World.Current.Device.DataFolder)).AvailableFreeSpace;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return null;
        }
    }

    public static double? GetDeviceFreeDiskSpace(EFreeDiskSpaceIn unit) => GetDeviceFreeDiskSpace() / Math.Pow(1024, (int)unit);

    public static string GetDeviceFreeDiskSpaceFormatted() => GetDeviceFreeDiskSpace() is { } free ? StringUtils.FormatFileSize(free, 2) : "?";

    public bool CheckEmailAccountAvailable() => World.Current.Device.HasMail;

    public void ExitGame() => World.Current.Window.Close();

    /// <summary>Where the system has no store, a page stands for it.</summary>
    public void OpenMarketForRating(string strIOSAppID, bool bUseNativePopup)
    {
        if (World.Current.Device.OpenMarketForRating is { } open) open(strIOSAppID, bUseNativePopup);
        else if (ZephraSettings.Current is { m_strRatingURL: { Length: > 0 } page }) OpenExternalURL(page);
        else World.Current.Log.Info("There is no store to rate the game in.");
    }

    /// <summary>Shows a page in the player's browser, or in the game if that brings it along. Anything but a web address is refused.</summary>
    public void OpenExternalURL(string address)
    {
        if (address.StartsWith(GlobalConstants.WEB_SITE, StringComparison.Ordinal) && PopupHelpPage.Open(address[GlobalConstants.WEB_SITE.Length..])) return;
        if (Uri.TryCreate(address, UriKind.Absolute, out var page) && page.Scheme is ("https" or "http")) World.Current.Device.OpenAddress(page);
        else World.Current.Log.Warning($"{address} is no web page.");
    }

    protected override void OnCreated() => UpdateInternetReachability();

    protected override void OnPaused(bool paused) => m_bNeedToRecheckAppOpenedBy |= paused;

    protected override void OnFrame()
    {
        var hasFocus = World.Current.Window.IsFocused;
        if (hasFocus && !hadFocus) m_internetReachabilityUpdatesSoFar = 0;
        if (hasFocus && !hadFocus || m_updateInternetReachabilityAt > 0 && World.Current.Clock.RealTime >= m_updateInternetReachabilityAt)
            UpdateInternetReachability();
        hadFocus = hasFocus;
        ShowUnopenedAddress();
    }

    /// <summary>Where no program shows pages, the player gets the address.</summary>
    private static void ShowUnopenedAddress()
    {
        if (!World.Current.Device.UnopenedAddresses.TryDequeue(out var page)) return;
        var address = World.Current.Window.Clipboard = page.AbsoluteUri;
        // Lines may end within it. Otherwise all letters would shrink until it fits into one.
        address = address.Replace("/", "/\u200B").Replace("?", "?\u200B").Replace("&", "&\u200B");
        var texts = TranslationsManager.Instance;
        PopupManager.Instance.open<PopupDialogInformative>(PopupDialogInformative.Parameters(texts.get("TID_NO_BROWSER_TITLE"),
            texts.get("TID_NO_BROWSER_DESC", address)),
            UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
    }
}

internal static class DeviceEvents
{
    [NativeEvent("EventTypeDevice")]
    private static void onNativeEventDevice(string text)
    {
        if (JsonReading.Parse(text).Text("EVENT_NAME") == "iOSMemoryWarning") GameSessionManager.SharedInstance.WarnAboutIOSMemory();
    }
}
