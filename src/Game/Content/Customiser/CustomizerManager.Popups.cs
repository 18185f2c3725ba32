/*
 * Keeps the popups that server replies bring, hands each out once and counts how often they were
 * seen. ApplyCustomiserResponse empties the list, ProcessPopup fills it, and
 * CleanAndPreparePopupFolders then clears leftovers on the device.
 * PrepareOrGetCustomiserPopupByType returns a popup or starts to fetch its picture;
 * OnDownloadedPictureFile ends the fetch and tells the listener, and the next request can return
 * the popup. One that was shown goes to a Discard method, which reports it. Counts and pictures
 * are filed under the customisation's code, so popups of one customisation share them.
 */
using System.Globalization;

namespace Stonewake.Game.Content.Customiser;

public sealed partial class CustomizerManager
{
    private const string CUSTOMISER_ONLINE_POPUP_SHOWN = "/api/popup/view";
    private const string CUSTOMISER_OFFLINE_POPUP_SHOWN = "/api/popup/syncViews";
    private const string CUSTOMISER_POPUP_SHOWN_CHECK = "/api/popup/checkViews";
    private const string CUSTOMISER_POPUP_ACCEPT = "/api/popup/accept";
    private const string PictureFolder = "customiserResources";
    private const string PopupListKey = "Customiser.PopupList";

    /// <summary>In the order of their arrival.</summary>
    private readonly List<CustomiserPopupConfig> popups = [];

    /// <summary>A popup that can be shown at once. Its picture is fetched if that is all that is missing, and the listener is told when it is there.</summary>
    public CustomiserPopupConfig? PrepareOrGetCustomiserPopupByType(string language)
    {
        foreach (var popup in popups)
        {
            if (popup.IsReturned || !MayBeShown(popup)) continue;
            // The address is compared, not just its presence: if the language has changed since
            // the fetch, the picture of the new language is fetched first.
            if (popup.PictureFor(language) is not { Length: > 0 } picture || popup.PreparedPicture == picture)
            {
                popup.IsReturned = true;
                return popup;
            }
            // A popup that still waits for its picture does not hold up those behind it.
            if (popup.IsLoading) continue;
            // Set before the call, so that a callback that comes at once can clear it again.
            popup.IsLoading = true;
            GenericFileDownloaderManager.SharedInstance.downloadFile(picture,
                GetPopupResourcesFolder(popup.m_iCustomizerCode), (result, file) => OnDownloadedPictureFile(popup, picture, result, file));
            return null;
        }
        return null;
    }

    /// <summary>
    /// Neither IsReturned nor the picture matters here: a popup that was handed out still counts
    /// until it leaves the list.
    /// </summary>
    public bool IsCustomiserPopupAvailable() => popups.Exists(MayBeShown);

    /// <summary>-1 for none.</summary>
    public long GetCustomizerCodeForAvailablePopup() => popups.Find(MayBeShown)?.m_iCustomizerCode ?? -1;

    /// <summary>The player has seen it.</summary>
    public void DiscardPopupResourcesAndSayToServer(CustomiserPopupConfig popup, bool destroy)
    {
        // A popup of an earlier reply is no longer in the list, and its view is not counted.
        if (!popups.Contains(popup)) return;
        var parameters = Parameters(popup);
        if (!popup.m_bIsOnline)
        {
            // The total is sent, not the step: the third view sends 3. It is saved before the
            // token is checked, so a view without a token counts on the device too.
            var views = ViewsOf(popup.m_iCustomizerCode) + 1;
            SetViews(popup.m_iCustomizerCode, views);
            parameters["timesViewed"] = views.ToString(CultureInfo.InvariantCulture);
        }
        if (Session.GetUserToken().Length > 0)
            ServerManager.SharedInstance.SendCommand(popup.m_bIsOnline ? CUSTOMISER_ONLINE_POPUP_SHOWN : CUSTOMISER_OFFLINE_POPUP_SHOWN, parameters);
        if (destroy) popups.Remove(popup);
    }

    /// <summary>The player takes what it offers.</summary>
    public void DiscardPopupResourcesAndStartTransaction(CustomiserPopupConfig popup)
    {
        // Removing it first means that a second call for the same popup sends nothing.
        if (popups.Remove(popup)) ServerManager.SharedInstance.SendCommand(CUSTOMISER_POPUP_ACCEPT, Parameters(popup));
    }

    private void RegisterPopups(NetworkManager network)
    {
        foreach (var (path, answer) in new (string, OnResponse)[]
        {
            (CUSTOMISER_ONLINE_POPUP_SHOWN, (_, _, _) => false),
            (CUSTOMISER_OFFLINE_POPUP_SHOWN, (_, _, _) => false),
            (CUSTOMISER_POPUP_SHOWN_CHECK, OnCustomizerPopupShownCheck),
            (CUSTOMISER_POPUP_ACCEPT, OnCustomizerPopupAccepted),
        }) network.RegistryEndPoint(path, NetworkManager.EPacketEncryption.E_ENCRYPTION_NONE, [200, 500], answer);
    }

    private void ProcessPopup(JsonNode? popup, bool isOnline)
    {
        // Without a language there would be no text to show, so such a popup is dropped and the
        // listener hears nothing.
        if (popup.Items("languages") is not { Count: > 0 }) return;
        popups.Add(new CustomiserPopupConfig(popup, m_iCustomizationCode, isOnline));
        m_kCustomizationListener.onNewPopupReceived();
    }

    private void OnDownloadedPictureFile(CustomiserPopupConfig popup, string picture, GenericFileDownloaderManager.eResult result, string file)
    {
        // Cleared also after a failure, so that the next request tries the download again.
        popup.IsLoading = false;
        // Somebody who plays offline may see an older picture.
        var usable = popup.m_bIsOnline ? result == GenericFileDownloaderManager.eResult.E_OK : result != GenericFileDownloaderManager.eResult.E_ERROR;
        if (!usable) return;
        popup.m_kImageTexture = World.Current.Assets.Beside(new AssetFolder(World.Current.Device.DataFolder), packsPictures: true)
            .Load<Texture>(file);
        // Set before the listener is told, since it may ask for the popup from within the call.
        popup.PreparedPicture = picture;
        m_kCustomizationListener.onPopupIsPrepared(popup);
    }

    /// <summary>
    /// The device does not limit online popups. With a limit of 3, an offline one passes at a count
    /// of 2 and no longer at 3.
    /// </summary>
    private static bool MayBeShown(CustomiserPopupConfig popup) => popup.m_bIsOnline || ViewsOf(popup.m_iCustomizerCode) < popup.m_iTimesToShow;

    /// <summary>Removes pictures and counts of popups that the server no longer sends.</summary>
    private void CleanAndPreparePopupFolders()
    {
        var preferences = World.Current.Preferences;
        var codes = popups.Select(popup => popup.m_iCustomizerCode).ToHashSet();
        // The stored list is the only record of earlier codes, so it is read before it is
        // overwritten. With "5,7" stored and popups 7 and 9 now, the count and folder of 5 go and
        // "7,9" is kept.
        foreach (var text in preferences.GetText(PopupListKey).Split(','))
        {
            if (!long.TryParse(text, CultureInfo.InvariantCulture, out var code) || codes.Contains(code)) continue;
            preferences.Delete(ViewsKey(code));
            FileUtils.RemoveDirectoryInDeviceStorage(GetPopupResourcesFolder(code));
        }
        preferences.SetText(PopupListKey, string.Join(',', codes));
        preferences.Save();
    }

    private bool OnCustomizerPopupShownCheck(string? body, string url, int status)
    {
        var reply = JsonReading.Parse(body);
        var (code, views) = (reply.Long("code"), reply.Int("timesViewed"));
        // The count only ever rises: 2 here and 5 there gives 5, while 5 here and 2 there stays 5.
        if (status == 200 && ViewsOf(code) < views) SetViews(code, views);
        return false;
    }

    private bool OnCustomizerPopupAccepted(string? body, string url, int status)
    {
        if (status == 200) m_kCustomizationListener.onCustomizerPopupAccepted();
        return false;
    }

    private static Dictionary<string, string> Parameters(CustomiserPopupConfig popup) =>
        ServerManager.AsPlayer(new Dictionary<string, string> { ["code"] = popup.m_iCustomizerCode.ToString(CultureInfo.InvariantCulture) });

    /// <summary>
    /// Downloads and the clean-up both take the folder from here, so they have to agree on it.
    /// </summary>
    private static string GetPopupResourcesFolder(long code) => $"{PictureFolder}/{code.ToString(CultureInfo.InvariantCulture)}";
    private static string ViewsKey(long code) => "Customiser.PopupViews." + code.ToString(CultureInfo.InvariantCulture);
    private static int ViewsOf(long code) => World.Current.Preferences.GetInt(ViewsKey(code));

    private static void SetViews(long code, int views)
    {
        World.Current.Preferences.SetInt(ViewsKey(code), views);
        World.Current.Preferences.Save();
    }
}
