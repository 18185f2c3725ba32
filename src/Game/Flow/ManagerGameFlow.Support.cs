using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;

namespace Stonewake.Game.Flow;

/// <summary>What leads out of the game's own screens.</summary>
public sealed partial class ManagerGameFlow
{
    /// <summary>Begins a letter that already tells what support would ask for, or opens the page for questions.</summary>
    public void openSupport()
    {
        var device = DeviceUtilsManager.SharedInstance;
        if (device.CheckEmailAccountAvailable())
        {
            var (subject, body) = (Uri.EscapeDataString("Stonewake - Feedback"), Uri.EscapeDataString(LetterToSupport()));
            World.Current.Device.OpenAddress(new Uri($"mailto:{GlobalConstants.SUPPORT_MAIL}?subject={subject}&body={body}"));
        }
        else device.OpenExternalURL(GlobalConstants.INBOX_SUPPORT);
    }

    public void openRateUs() => DeviceUtilsManager.SharedInstance.OpenMarketForRating(ZephraSettings.Current?.m_strIOSAppID ?? "", bUseNativePopup: false);

    /// <summary>Shows the support site over the game, which waits in `E_CITY_BUILDING_SETTINGS_HLPX` until it is closed.</summary>
    public void openCustomerSupport()
    {
        TrackingStatesManager.Instance.TrackGameCS();
        HLPXManager.SharedInstance.OpenView(ZephraSettings.Current?.m_strSupportID ?? "", 0, 0, 0, 0, useNavBar: true, isAutoDestroyable: true,
            TranslationsManager.Instance.ISO.ToString(), PersistenceManager.Instance.IsPayer, "");
    }

    public void initCustomerSupport()
    {
        var country = ServerManager.SharedInstance.GetServerAuthBConfig().Text("country").Replace("\"", "");
        if (ZephraSettings.Current is { } settings)
            HLPXManager.SharedInstance.Initialise(settings.m_iBuildEnvironmentSelected == ZephraConstants.eBuildEnvironments.BUILD_PRODUCTION
                ? HLPXManager.EHLPXEnvironment.E_HLPX_PROD
                : HLPXManager.EHLPXEnvironment.E_HLPX_DEV, country.Length > 0 ? country : "es");
    }

    /// <summary>False where nobody may cheat.</summary>
    public bool openCheats()
    {
        if (!LaunchSettings.Current.HasTools || !PopupManager.Instance.enqueue("Cheats", "Debug", "", UIManager.eUILayer.E_DEBUG_UI).Exists()) return false;
        PopupManager.Instance.addTab("Cheats", "Tab1", "Cheats", "Cheats", "");
        return true;
    }

    private static string LetterToSupport()
    {
        var text = new StringBuilder();
        text.Append(CultureInfo.InvariantCulture, $"[{TranslationsManager.Instance.get("TID_SUPPORT_FEEDBACK")}]\n=================================\n");
        text.Append(CultureInfo.InvariantCulture, $"Name: {AvatarManager.Instance.Name}\nLevel: {AvatarManager.Instance.Level}\n");
        text.Append(CultureInfo.InvariantCulture, $"Device: {DeviceUtilsManager.GetDeviceModel()}\nOS Software: {RuntimeInformation.OSDescription}\n");
        text.Append(CultureInfo.InvariantCulture, $"ID: {GameSessionManager.SharedInstance.GetUID()}\n");
        if (ZephraSettings.Current is { } settings)
            text.Append(CultureInfo.InvariantCulture,
                $"Game version: {settings.GetClientBuildVersion()}.{ServerManager.SharedInstance.GetRevisionVersion()}\n");
        return text.Append(CultureInfo.InvariantCulture, $"Language: {TranslationsManager.Instance.Language}\n").ToString();
    }
}
