using System.Net;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Platform;

/// <summary>Questions and support. The game's server has the pages, so they can be read without internet.</summary>
public static class HLPXManager
{
    public const string NAME = "HLPXCanvas";

    public static bool IsViewOpened => PopupManager.Instance.exists(NAME);

    /// <param name="page">"faq", "support" or "stored".</param>
    public static void OpenView(string page) => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING_SETTINGS_HLPX, null, page);
}

/// <summary>The view itself. Its parameter is the first page.</summary>
public sealed class HLPXManagerImpl : IPopup
{
    private const string Stored = "page=stored", ExportCode = "/api/export/code", ExportUserData = "/api/export/userdata?code=";

    [Part("WebView")] private WebViewObject webViewObject = null!;
    [Part("BackButton")] private SceneObject backButton = null!;
    [Part("ButtonExportUserData")] private SceneObject export = null!;

    public override Action? BackCallback => __back;

    private static string Server => ServerManager.SharedInstance.GetServerConfig().GetServerURLComplete(false).TrimEnd('/');

    public override void configure(string parameters)
    {
        backButton.SetActive(false);
        export.SetActive(false);
        webViewObject.Init(DeviceUtilsManager.SharedInstance.OpenExternalURL, ShowError, ShowButtons);
        webViewObject.LoadURL(generateUrl(parameters));
    }

    public override void forceClose()
    {
        if (!ManagerGameFlow.getThis().changeState(E_CITY_BUILDING_SETTINGS, close)) close();
    }

    /// <summary>One page back, and from the first one out.</summary>
    [Tap("BackButton")]
    private void __back()
    {
        if (webViewObject.CanGoBack) webViewObject.GoBack();
        else forceClose();
    }

    /// <summary>In the browser. The address holds for one opening and says nothing about the session.</summary>
    [Tap("ButtonExportUserData")]
    private void __export() => ServerManager.SharedInstance.Ask(ExportCode, null, [200], static (status, reply) =>
    {
        if (status == 200) DeviceUtilsManager.SharedInstance.OpenExternalURL(Server + ExportUserData + reply.Text("code"));
    });

    private static string generateUrl(string page) => $"{Server}/help?page={Uri.EscapeDataString(page)}&language={TranslationsManager.Instance.ISO}";

    private void ShowButtons(string address)
    {
        backButton.SetActive(webViewObject.CanGoBack);
        export.SetActive(address.Contains(Stored, StringComparison.Ordinal));
    }

    private void ShowError(string report)
    {
        World.Current.Log.Warning($"A page of help is missing: {report.Replace('\t', ' ')}");
        webViewObject.LoadHTML($"<p>{WebUtility.HtmlEncode(TranslationsManager.Instance.get("TID_SERVER_FEEDBACK_STILL_LOST"))}</p>");
        ShowButtons("");
    }
}
