namespace Stonewake.Game.Platform.Web;

/// <summary>The game's hold on a view of the system that shows pages of the web.</summary>
public sealed class WebViewObject : Component
{
    private static readonly PerWorld<WebViewObject?> current = new();
    private static readonly PerWorld<Func<bool, IWebView>> make = new(static () => static _ => new PageReader());

    private Action<string>? onJS, onError, onLoaded;
    private IWebView? webView;
    private bool visibility;

    /// <summary>Whoever brings a system with a view of its own sets it. It is told whether the view may cover all that the game shows.</summary>
    public static Func<bool, IWebView> Make { get => make.Value; set => make.Value = value; }

    /// <summary>The last one that was opened, as long as it is there. It hears the events.</summary>
    public static WebViewObject? Current => current.Value;

    public bool IsKeyboardVisible { get; private set; }
    public bool CanGoBack => webView?.CanGoBack == true;
    public bool CanGoForward => webView?.CanGoForward == true;

    /// <param name="jsCB">Gets what the page says, and the addresses that were registered.</param>
    /// <param name="errCB">Gets a code and a description with a tab between them.</param>
    /// <param name="loadCB">Gets the address of the page that is shown now.</param>
    public void Init(Action<string>? jsCB, Action<string>? errCB, Action<string>? loadCB,
        bool transparent = false, string? jsInterfaceName = null, bool useNewActivity = false)
    {
        (onJS, onError, onLoaded) = (jsCB, errCB, loadCB);
        current.Value = this;
        webView = Make(useNewActivity);
        webView.Init(this, transparent, jsInterfaceName);
    }

    public void SetMargins(int left, int top, int right, int bottom) => webView?.SetMargins(left, top, right, bottom);
    public void SetMarginsInPercent(float left, float top, float right, float bottom) => webView?.SetMarginsInPercent(left, top, right, bottom);

    public bool GetVisibility() => visibility;

    public void SetVisibility(bool v)
    {
        if (webView is null) return;
        webView.SetVisibility(v);
        visibility = v;
    }

    public void SetTransparency(bool t) => webView?.SetTransparency(t);

    public void RegisterURLScheme(string scheme)
    {
        if (scheme.Length > 0) webView?.RegisterURLScheme(scheme);
    }

    public void UnRegisterURLScheme(string scheme)
    {
        if (scheme.Length > 0) webView?.UnRegisterURLScheme(scheme);
    }

    public void LoadURL(string url)
    {
        if (url.Length > 0) webView?.LoadURL(url);
    }

    public void LoadHTML(string html, string? baseUrl)
    {
        if (html.Length > 0) webView?.LoadHTML(html, baseUrl ?? "");
    }

    public void EvaluateJS(string js) => webView?.EvaluateJS(js);

    public void EvaluateJSWithEngineCallback(string js, string objectName, string callback, string scheme) =>
        webView?.EvaluateJSWithEngineCallback(js, objectName, callback, scheme);

    public void GoBack() => webView?.GoBack();
    public void GoForward() => webView?.GoForward();

    public void CallFromJS(string message) => onJS?.Invoke(message);
    public void CallOnError(string report) => onError?.Invoke(report);
    public void CallOnLoaded(string url) => onLoaded?.Invoke(url);
    public void SetKeyboardVisible(string shown) => IsKeyboardVisible = shown == "true";

    public void onNativeEventWebView(string strJSONEvent)
    {
        var told = JsonReading.Parse(strJSONEvent);
        var parameter = told.At("EVENT_PARAMS").Text("param");
        switch (told.Text("EVENT_NAME"))
        {
            case nameof(CallOnError): CallOnError(parameter); break;
            case nameof(CallOnLoaded): CallOnLoaded(parameter); break;
            case nameof(CallFromJS): CallFromJS(parameter); break;
        }
    }

    protected override void OnDestroyed()
    {
        webView?.Destroy();
        webView = null;
        if (ReferenceEquals(current.Value, this)) current.Value = null;
    }
}

internal static class WebViewEvents
{
    [NativeEvent("EventTypeWebView")]
    private static void Hear(string text)
    {
        if (WebViewObject.Current.Exists(out var view)) view.onNativeEventWebView(text);
    }
}
