namespace Stonewake.Game.Platform;

/// <summary>What the game asks of the machine it runs on.</summary>
public sealed class DeviceUtilsManager : Component
{
    public static DeviceUtilsManager SharedInstance => GameContext.SharedInstance.AddMainComponent<DeviceUtilsManager>();

    /// <summary>Language and region, joined by "-".</summary>
    public string GetDeviceLanguage() => World.Current.Device.Language is var language && language.Contains('-')
        ? language
        : $"{language}-{GetDeviceCountryCode()}";

    public string GetDeviceCountryCode() => World.Current.Device.Country ?? "UK";

    /// <summary>Not the machine's name: that is often its owner's.</summary>
    public static string GetDeviceModel() => OperatingSystem.IsMacOS() ? "Mac" : "PC";

    /// <summary>When the game was installed, in a number of the machine's own; 0 where nobody notes it.</summary>
    public static long GetInstallDate() => World.Current.Device.InstallDate;

    public int GetDeviceSDK() => World.Current.Device.SystemLevel;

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

    public static string GetDeviceFreeDiskSpaceFormatted() => GetDeviceFreeDiskSpace() is { } free ? StringUtils.FormatFileSize(free, 2) : "?";

    public bool CheckEmailAccountAvailable() => World.Current.Device.HasMail;

    public void OpenMarketForRating()
    {
        if (ZephraSettings.Current is { m_strRatingURL: { Length: > 0 } page }) OpenExternalURL(page);
        else World.Current.Log.Info("There is no store to rate the game in.");
    }

    /// <summary>Shows a page in the player's browser, or in the game if that brings it along. Anything but a web address is refused.</summary>
    public void OpenExternalURL(string address)
    {
        if (address.StartsWith(GlobalConstants.WEB_SITE, StringComparison.Ordinal) && PopupHelpPage.Open(address[GlobalConstants.WEB_SITE.Length..])) return;
        if (Uri.TryCreate(address, UriKind.Absolute, out var page) && page.Scheme is ("https" or "http")) World.Current.Device.OpenAddress(page);
        else World.Current.Log.Warning($"{address} is no web page.");
    }

    /// <summary>Where no program shows pages, the player gets the address.</summary>
    protected override void OnFrame()
    {
        if (!World.Current.Device.UnopenedAddresses.TryDequeue(out var page)) return;
        World.Current.Window.Clipboard = page.AbsoluteUri;
        var texts = TranslationsManager.Instance;
        PopupManager.Instance.open<PopupDialogInformative>(PopupDialogInformative.Parameters(texts.get("TID_NO_BROWSER_TITLE"),
            texts.get("TID_NO_BROWSER_DESC", page.AbsoluteUri)),
            UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
    }
}

internal static class DeviceEvents
{
    [NativeEvent("EventTypeDevice")]
    private static void Hear(string text)
    {
        if (JsonReading.Parse(text).Text("EVENT_NAME") == "iOSMemoryWarning") GameSessionManager.SharedInstance.GetListener()?.onReceivediOSMemoryWarning();
    }
}
