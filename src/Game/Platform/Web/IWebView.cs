namespace Stonewake.Game.Platform.Web;

/// <summary>What a system shows pages of the web with. It lies over the game. What happens in it goes to the object for which it was made,
/// or comes as an event of the type "EventTypeWebView".</summary>
public interface IWebView
{
    bool CanGoBack { get; }
    bool CanGoForward { get; }

    void Init(WebViewObject owner, bool transparent, string? jsInterfaceName);

    /// <summary>Pixels from each edge of the window.</summary>
    void SetMargins(int left, int top, int right, int bottom);
    void SetMarginsInPercent(float left, float top, float right, float bottom);
    void SetVisibility(bool visible);
    void SetTransparency(bool transparent);

    /// <summary>Addresses that begin with it, or have it as their host, are told in place of being loaded.</summary>
    void RegisterURLScheme(string scheme);
    void UnRegisterURLScheme(string scheme);

    void LoadURL(string url);

    /// <param name="baseUrl">The address that the page believes to have.</param>
    void LoadHTML(string html, string baseUrl);
    void EvaluateJS(string js);
    void EvaluateJSWithEngineCallback(string js, string objectName, string callback, string scheme);
    void GoBack();
    void GoForward();
    void Destroy();
}
