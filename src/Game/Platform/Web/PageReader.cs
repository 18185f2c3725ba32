/*
 * Keeps a browser's history and draws the text of its current page with WebPage and HelpLists.
 * Init must come first, as it sets the owner and the place to draw in. Loading adds a Visit and Go
 * moves to it: HTML that was handed in is shown at once, anything else is requested, and the
 * answer ends in Show or Miss. The owner hears of loaded pages, failures and addresses that aren't
 * for this view.
 */
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Platform.Web;

/// <summary>The view of a system that has none of its own: what there is to read on a page, drawn by the game. It runs no scripts.</summary>
internal sealed class PageReader : IWebView
{
    /// <summary>
    /// HLPXManagerImpl lists this code as offline, so a failed request brings its error page even
    /// after an arrival.
    /// </summary>
    private const string Template = "UI/Prefabs/PageReader", Unreachable = "-2";

    /// <param name="Html">Of a page that the game brings along.</param>
    private sealed record Visit(string Address, string? Html = null);

    private readonly List<Visit> history = [];
    private readonly HashSet<string> schemes = [];
    private WebViewObject owner = null!;
    private SceneObject? place;
    /// <summary>
    /// Index of the current visit in history, or -1 while there is none.
    /// </summary>
    private int at = -1;

    public bool CanGoBack => at > 0;
    public bool CanGoForward => at < history.Count - 1;

    /// <summary>
    /// Pixels for each unit of the interface; the owner must stand below a canvas.
    /// </summary>
    private float Scale => owner.Owner.GetAbove<UiCanvas>()!.Scale;

    public void Init(WebViewObject owner, bool transparent, string? jsInterfaceName)
    {
        this.owner = owner;
        // It covers all that its screen covers.
        var screen = owner.Node;
        while (screen.Parent.Exists(out var above) && !above.Owner.Get<UiCanvas>().Exists()) screen = above;
        place = screen.Make(Template);
        SetVisibility(false);
    }

    public void SetMargins(int left, int top, int right, int bottom)
    {
        // At scale 2, margins of 20, 140, 60 and 80 pixels give (10, 40) and (-30, -70).
        if (place.Exists() && place.Node is RectNode area)
            (area.OffsetMin, area.OffsetMax) = (new Vector2(left, bottom) / Scale, new Vector2(-right, -top) / Scale);
    }

    public void SetMarginsInPercent(float left, float top, float right, float bottom)
    {
        // Pixels for one percent: in a window 1000 wide, 5 percent are 50.
        var window = World.Current.Window.Size / 100;
        SetMargins((int)(left * window.X), (int)(top * window.Y), (int)(right * window.X), (int)(bottom * window.Y));
    }

    public void SetVisibility(bool visible) => UIUtils.setActive(place, visible);

    public void SetTransparency(bool transparent) { }

    public void RegisterURLScheme(string scheme) => schemes.Add(scheme);
    public void UnRegisterURLScheme(string scheme) => schemes.Remove(scheme);

    public void LoadURL(string url)
    {
        // Registered addresses are tested first, so a web address with a registered host goes to
        // the owner too.
        if (IsRegistered(url) || !url.StartsWith("http", StringComparison.OrdinalIgnoreCase)) owner.CallFromJS(url);
        else Visited(new(url));
    }

    public void LoadHTML(string html, string baseUrl) => Visited(new(baseUrl, html));

    public void EvaluateJS(string js) { }
    public void EvaluateJSWithEngineCallback(string js, string objectName, string callback, string scheme) { }

    public void GoBack()
    {
        if (CanGoBack) Go(-1);
    }

    public void GoForward()
    {
        if (CanGoForward) Go(1);
    }

    public void Destroy()
    {
        if (place.Exists()) place.Destroy();
        place = null;
    }

    private bool IsRegistered(string url) =>
        schemes.Any(scheme => url.StartsWith(scheme, StringComparison.OrdinalIgnoreCase)
            || Uri.TryCreate(url, UriKind.Absolute, out var address) && address.Host.Equals(scheme, StringComparison.OrdinalIgnoreCase));

    private void Visited(Visit page)
    {
        // A new page drops what lay ahead: with A, B, C and B current, loading D leaves A, B, D.
        history.RemoveRange(at + 1, history.Count - at - 1);
        history.Add(page);
        Go(1);
    }

    private void Go(int steps)
    {
        // Callers make sure that the target exists. The index moves before a requested page has
        // arrived.
        at += steps;
        var page = history[at];
        if (page.Html is { } html) Show(page, html);
        else NetworkManager.SharedInstance.UploadExternalPacket(page.Address, "GET", page.Address, null, Answered(new(this), page));
    }

    /// <summary>A request may wait long for its server. It must not keep a closed view.</summary>
    private static Action<string, int, string> Answered(WeakReference<PageReader> asker, Visit page) => (_, status, html) =>
    {
        // Drops answers for a closed view or for a page that is no longer current. Visits compare
        // by value, so an answer also serves a later visit to the same address.
        if (!asker.TryGetTarget(out var view) || !view.place.Exists() || view.at < 0 || view.history[view.at] != page) return;
        // Most servers say in a page of their own what they don't have.
        if (status > 0 && html.Length > 0) view.Show(page, html);
        else view.Miss(page, status);
    };

    /// <summary>Nobody goes back to what wasn't there.</summary>
    private void Miss(Visit page, int status)
    {
        // Must come before the owner is told, since the owner may load an error page in that call,
        // which is then added after the previous page.
        history.RemoveAt(at--);
        // The rest of an address says who asked.
        var asked = page.Address.Split('?')[0];
        owner.CallOnError($"{Unreachable}\t{asked}" + (status > 0 ? FormattableString.Invariant($": {status}") : ""));
    }

    private void Show(Visit page, string html)
    {
        if (!place.Exists()) return;
        // The query goes along just for handed-in pages, whose conditional parts depend on it.
        HelpLists.Show(place, WebPage.Read(html, page.Html is null ? null : Query(page.Address)), Follow);
        // Comes last because the owner may load the next page or close the view within this call.
        owner.CallOnLoaded(page.Address);
    }

    private void Follow(string link)
    {
        // Relative links are resolved against the current page; one that can't be resolved is
        // ignored.
        if (Uri.TryCreate(new Uri(history[at].Address), link, out var target)) LoadURL(target.AbsoluteUri);
    }

    /// <summary>
    /// "?action=error&amp;errorcode=-2" gives two entries. Values are unescaped after the split, so
    /// an escaped "&amp;" stays inside its value. Parts without "=" are left out, and the last of
    /// equal names wins.
    /// </summary>
    private static Dictionary<string, string> Query(string address) => address[(address.IndexOf('?') + 1)..].Split('&')
        .Select(static pair => pair.Split('=', 2))
        .Where(static pair => pair.Length == 2)
        .GroupBy(static pair => pair[0], static pair => Uri.UnescapeDataString(pair[1]))
        .ToDictionary(static pair => pair.Key, static pair => pair.Last());
}
