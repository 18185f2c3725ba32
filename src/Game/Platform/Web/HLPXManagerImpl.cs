/*
 * Runs a visit to the support site in a WebViewObject and draws the bar above it if one is wanted.
 * The properties, margins and setters must be filled in before showHlpx, which first loads a page
 * of the game's own. When OnLoaded hears of that page, it loads the address from generateUrl. From
 * then on OnLoaded, OnMessage and OnError steer the visit through a few flags, which back() reads
 * to choose between one step, a jump to the start and the way out. discardHlpx ends it.
 */
using System.Runtime.InteropServices;
using System.Text;
using System.Text.RegularExpressions;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Platform.Web;

/// <summary>One visit to the support site, from the page that waits for it to the way out.</summary>
public sealed partial class HLPXManagerImpl : Component
{
    private const string HLPX_VERSION = "1.1.7", LoadingPage = "loadingpage.html", ErrorPage = "errorpage.html", Confirmed = "&faq=ok",
        DiscardMark = "MUST_DISCARDS_HLPX",
        TicketFunction = "function hlpx_onTicketCreationResult(wasTicketCreated, message) "
            + "{window.location.href = 'ticket://'+(wasTicketCreated?1:0)+'/'+message; };",
        BackToStart = "window.history.go(- window.history.length + 2);";

    /// <summary>No connection, and no such host.</summary>
    private static readonly string[] OfflineCodes = ["-1009", "-2"];

    private WebViewObject? webViewObject;
    private SceneObject? navBarInstance;
    private NavBarScript? script;
    private Vector2 resolution;
    private string m_strErrorInfoPageFile = "";
    /// <summary>
    /// alreadyLoaded: the loading page has been seen, so seeing it again means the player went back
    /// to it. hasArrived: a page of the site has loaded. isOnConnect: a login page was reached and
    /// not yet confirmed. The last two count confirmed pages, up to two.
    /// </summary>
    private bool useNavBar, isAutonomous, alreadyLoaded, hasArrived, isOnConnect, firstConnectPassed, secondConnectPassed;
    /// <summary>
    /// Listen sets it and OnFrame acts on it, so the view isn't torn down in the middle of a log
    /// call. Volatile lets a write from another thread be seen.
    /// </summary>
    private volatile bool mustDiscard;

    [TemplateField] public string navBarTemplate { get; set; } = "";

    /// <summary>Of the site; a part of its address.</summary>
    [TemplateField] public string version { get; set; } = "";

    /// <summary>
    /// An empty string counts as missing: generateUrl then falls back to the home page for this and
    /// the next four.
    /// </summary>
    public string environment { get; set; } = "";
    public string hlpxUID { get; set; } = "";
    public string country { get; set; } = "";
    public string language { get; set; } = "";
    public string inGamePlayerID { get; set; } = "";
    public string vexoID { get; set; } = "";
    public string misc { get; set; } = "";
    public bool payer { get; set; }

    public bool IsOpen => webViewObject.Exists();

    private static ZephraSettings Settings => ZephraSettings.Current ?? new();
    /// <summary>
    /// Without its last slash, because generateUrl appends "/help".
    /// </summary>
    private static string Server => ServerManager.SharedInstance.GetServerConfig().GetServerURLComplete(false).TrimEnd('/');

    public void setErrorInfoPageFile(string file) => m_strErrorInfoPageFile = file;
    public void setAutonomous(bool autonomous) => isAutonomous = autonomous;
    /// <summary>
    /// navBarTemplate has to be set before this call. Without a bar from the game, the pages are
    /// told to show their own, and OnLoaded adds one to login pages.
    /// </summary>
    public void setUseNavBar(bool wanted) => useNavBar = wanted && navBarTemplate.Length > 0;

    /// <summary>
    /// Margins become offsets from the corners: left 10, top 20, right 30, bottom 40 give (10, 40)
    /// and (-30, -20).
    /// </summary>
    public void init(int left, int top, int right, int bottom) =>
        (RectNode.OffsetMin, RectNode.OffsetMax) = (new Vector2(left, bottom), new Vector2(-right, -top));

    public void showHlpx()
    {
        alreadyLoaded = false;
        if (useNavBar)
        {
            script = Node.Make<NavBarScript>(navBarTemplate);
            navBarInstance = script.Owner;
            script.SetBackListener(back);
            script.SetExitListener(discardHlpx);
        }
        webViewObject = new SceneObject("WebView", Node).Add<WebViewObject>();
        webViewObject.Init(OnMessage, OnError, OnLoaded);
        // After the bar is made, whose height it needs, and after Init, before which WebViewObject
        // drops margins.
        Fit();
        webViewObject.SetVisibility(true);
        // Registered before the first page loads, so that these links reach OnMessage. An empty
        // host is dropped by WebViewObject.
        foreach (var scheme in new[] { "exit://", "back://", "ticket://", Settings.m_strLegalPagesHost }) webViewObject.RegisterURLScheme(scheme);
        ShowOwnPage($"http://{LoadingPage}?action=loading");
    }

    public void discardHlpx()
    {
        if (webViewObject.Exists()) webViewObject.Owner.DestroyNow();
        // IsOpen is false from here on, and back() does nothing.
        webViewObject = null;
        if (navBarInstance.Exists()) navBarInstance.Destroy();
        // Otherwise the node and its canvas stay. An autonomous view takes its parent out of the
        // UI layer before destroying it.
        if (!isAutonomous) return;
        UIManager.Instance.removeElementFromLayer(Node.Parent!.Owner);
        Node.Parent.Owner.Destroy();
    }

    /// <summary>One page back, and from the first one out. Whoever comes from a login doesn't see it again.</summary>
    public void back()
    {
        if (!webViewObject.Exists()) return;
        if (!webViewObject.CanGoBack) discardHlpx();
        else if (secondConnectPassed || isOnConnect)
        {
            isOnConnect = firstConnectPassed = secondConnectPassed = false;
            // With five entries this goes 5 - 2 = 3 steps back, from the last to the second. The
            // first would be the loading page, which closes the view.
            webViewObject.EvaluateJS(BackToStart);
        }
        else
        {
            // The next confirmed page counts as the first again, so it takes two more before
            // back() jumps to the start.
            firstConnectPassed = false;
            webViewObject.GoBack();
        }
    }

    public string generateUrl()
    {
        var (host, home) = (Settings.m_strSupportHost, Settings.m_strSupportHome);
        // The fallback page gets the language and nothing else about the player.
        if (home.Length == 0) home = $"{Server}/help?language={Uri.EscapeDataString(language)}";
        string[] needed = [environment, hlpxUID, country, language, inGamePlayerID];
        // The game's own pages need no profile.
        if (needed.Contains("") || host.Length > 0 && vexoID.Length == 0) return home;
        // With a host and version 4 the path is /4/index.php, without a version /index.php.
        // Without a host it is the server's /help, and the version isn't used.
        var address = new StringBuilder(host.Length == 0 ? Server + "/help" : $"https://{host}{(version.Length > 0 ? "/" + version : "")}/index.php");
        var divider = '?';
        foreach (var (name, value) in new[]
        {
            ("hlpxuid", hlpxUID), ("country", country), ("language", language), ("iap", payer ? "true" : "false"),
            ("igpid", inGamePlayerID), ("vexoid", vexoID), ("hlpxversion", HLPX_VERSION), ("platform", "android"),
        })
        {
            address.Append(divider).Append(name).Append('=').Append(Uri.EscapeDataString(value));
            divider = '&';
        }
        // Device and misc are written in form style, a space as "+", while the values above get
        // "%20".
        address.Append("&device=").Append(EscapeForm(DescribeDevice()));
        if (misc.Length > 0) address.Append("&misc=").Append(EscapeForm(misc));
        if (useNavBar) address.Append("&exitbtn=false");
        return address.ToString();
    }

    /// <summary>
    /// Paired with OnDisabled; otherwise the log would keep calling a view that is gone.
    /// </summary>
    protected override void OnEnabled() => World.Current.Log.Written += Listen;
    protected override void OnDisabled() => World.Current.Log.Written -= Listen;

    protected override void OnFrame()
    {
        if (mustDiscard) discardHlpx();
        // Cleared after the discard, so that a mark logged during it doesn't ask for another one.
        mustDiscard = false;
        // Asked after the discard, which may have removed the view that Fit needs.
        if (webViewObject.Exists() && World.Current.Window.Size != resolution) Fit();
    }

    /// <summary>
    /// With |= a later message without the mark doesn't undo an earlier one.
    /// </summary>
    private void Listen(LogKind kind, string message, string stack) => mustDiscard |= message.Contains(DiscardMark, StringComparison.Ordinal);

    private void Fit()
    {
        resolution = World.Current.Window.Size;
        if (!Owner.GetAbove<UiCanvas>().Exists(out var c)) return;
        var (from, to, bar) = (RectNode.OffsetMin * c.Scale, RectNode.OffsetMax * c.Scale, script.Exists() ? script.height * c.Scale : 0);
        // Units become pixels, and the bar takes its room from the top. At scale 2, offsets (10,
        // 40) and (-30, -20) with a bar of 50 give left 20, top 40 + 100 = 140, right 60, bottom
        // 80.
        webViewObject!.SetMargins((int)from.X, (int)-to.Y + (int)bar, (int)-to.X, (int)from.Y);
    }

    /// <summary>It comes with the game and speaks the player's language.</summary>
    private void ShowOwnPage(string address)
    {
        // Turns {TID_X} into the text of TID_X, encoded so that "&" or "<" in a translation can't
        // break the page.
        var page = TextId().Replace(World.Current.Assets.LoadText(m_strErrorInfoPageFile) ?? "",
            static id => System.Net.WebUtility.HtmlEncode(TranslationsManager.Instance.get(id.Groups[1].Value)));
        // The address must already have a query, as more is appended with "&". OnLoaded knows the
        // page by this address.
        webViewObject!.LoadHTML(page, $"{address}&language={language}&navbar={(useNavBar ? "false" : "true")}");
    }

    private void OnLoaded(string address)
    {
        if (address.Contains(LoadingPage, StringComparison.Ordinal))
        {
            // Back from the site's first page leads here, and so out of the view.
            if (alreadyLoaded) discardHlpx();
            else
            {
                alreadyLoaded = true;
                webViewObject!.LoadURL(generateUrl());
            }
            return;
        }
        if (address.Contains(ErrorPage, StringComparison.Ordinal)) return;
        // Set below both returns, so the game's own pages don't count as an arrival.
        hasArrived = true;
        var isLogin = Array.Exists(Settings.m_kSupportLoginPages, mark => address.Contains(mark, StringComparison.Ordinal));
        if (isLogin && !useNavBar) webViewObject!.EvaluateJS(PageBar());
        // Defined again on each page of the site, since a new page starts without the functions of
        // the last.
        webViewObject!.EvaluateJS(TicketFunction);
        if (isLogin) isOnConnect = true;
        // The first confirmed page gives (true, false), the second (true, true), because the right
        // side is read before anything is assigned. After the second, back() jumps to the start.
        if (!address.Contains(Confirmed, StringComparison.Ordinal)) return;
        (firstConnectPassed, secondConnectPassed, isOnConnect) = (true, firstConnectPassed || secondConnectPassed, false);
    }

    private void OnMessage(string message)
    {
        // Tickets are taken without action, so their free text isn't searched for the host. The
        // length test matters because an empty host would be found in any message.
        if (message.StartsWith("exit:", StringComparison.Ordinal)) discardHlpx();
        else if (message.StartsWith("back:", StringComparison.Ordinal)) back();
        else if (message.StartsWith("ticket:", StringComparison.Ordinal)) { }
        else if (Settings.m_strLegalPagesHost is { Length: > 0 } host && message.Contains(host, StringComparison.Ordinal))
            DeviceUtilsManager.SharedInstance.OpenExternalURL(message);
    }

    /// <summary>A page may miss a picture without a word. But nobody waits for a site that doesn't come.</summary>
    private void OnError(string report)
    {
        // "-2", a tab and a text give code and description; a report without a tab becomes the
        // description, with an empty code.
        var (code, description) = report.Split('\t', 2) is [var first, var rest] ? (first, rest) : ("", report);
        World.Current.Log.Warning($"A page of support is missing: {code} {description}");
        // Before the first arrival any error brings the error page, afterwards just the offline
        // codes do.
        if (hasArrived && !OfflineCodes.Contains(code)) return;
        // The same file as the loading page, told apart by action. Escaping keeps an "&" in the
        // description from splitting the query.
        ShowOwnPage($"http://{ErrorPage}?action=error&message={Uri.EscapeDataString($"{description} ({code})")}&errorcode={Uri.EscapeDataString(code)}");
    }

    /// <summary>On pages of others, which have no way back to the game.</summary>
    private static string PageBar() => $$"""
        (function() {
          var bar = document.createElement('div'), room = document.createElement('div');
          bar.style.cssText = 'position:fixed;top:0;left:0;width:100%;min-height:35px;background:white;z-index:2147483647';
          bar.innerHTML = '<a href="back://" style="float:left"><img height="31" src="{{Settings.m_strSupportPictures}}back.png"></a>'
            + '<a href="exit://" style="float:right"><img height="31" src="{{Settings.m_strSupportPictures}}exit.png"></a>';
          room.style.height = '35px';
          document.body.insertBefore(room, document.body.firstChild);
          document.body.appendChild(bar);
        })();
        """;

    private static string DescribeDevice()
    {
        var (system, model) = (Environment.OSVersion.Version, DeviceUtilsManager.GetDeviceModel());
        return FormattableString.Invariant(
            $"android version:{system}({system.Build});android API Level:{DeviceUtilsManager.SharedInstance.GetDeviceSDK()};device:{RuntimeInformation.OSArchitecture};model:{model}");
    }

    /// <summary>
    /// Works on UTF-8 bytes: "é b" becomes "%C3%A9+b". A real plus becomes "%2B" and so stays
    /// distinct from a space.
    /// </summary>
    internal static string EscapeForm(string text)
    {
        var escaped = new StringBuilder();
        foreach (var letter in Encoding.UTF8.GetBytes(text))
            if (letter == ' ') escaped.Append('+');
            else if (letter is < 32 or > 126 || "@&;:<>=?'/\\!#%+$,{}|^[]\"`".Contains((char)letter)) escaped.Append('%').Append(letter.ToString("X2"));
            else escaped.Append((char)letter);
        return escaped.ToString();
    }

    [GeneratedRegex(@"\{(TID_\w+)\}")]
    private static partial Regex TextId();
}
