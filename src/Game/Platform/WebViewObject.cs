namespace Stonewake.Game.Platform;

/// <summary>
/// Shows pages of the web in its place "Page", with a history of its own. It reads headings, paragraphs, lists and links and runs no scripts.
/// </summary>
public sealed class WebViewObject : Component
{
    private readonly List<string> history = [];
    private int at = -1;
    private Action<string>? onJS, onError, onLoaded;

    public bool CanGoBack => at > 0;
    public bool CanGoForward => at < history.Count - 1;

    /// <param name="jsCB">Gets the addresses that lead elsewhere.</param>
    /// <param name="errCB">Gets a code and a description with a tab between them.</param>
    /// <param name="loadCB">Gets the address of the page that is shown now.</param>
    public void Init(Action<string>? jsCB, Action<string>? errCB, Action<string>? loadCB) => (onJS, onError, onLoaded) = (jsCB, errCB, loadCB);

    public void LoadURL(string url)
    {
        if (url.Length == 0) return;
        history.RemoveRange(at + 1, history.Count - at - 1);
        history.Add(url);
        Go(1);
    }

    public void LoadHTML(string html)
    {
        if (html.Length > 0) HelpLists.Show(Owner, WebPage.Read(html), Follow);
    }

    public void GoBack()
    {
        if (CanGoBack) Go(-1);
    }

    public void GoForward()
    {
        if (CanGoForward) Go(1);
    }

    private void Go(int steps)
    {
        at += steps;
        NetworkManager.SharedInstance.UploadExternalPacket(history[at], "GET", history[at], null, Answered(new(this), at));
    }

    /// <summary>A request may wait long for its server. It must not keep a closed view.</summary>
    private static Action<string, int, string> Answered(WeakReference<WebViewObject> asker, int place) => (url, status, page) =>
    {
        if (asker.TryGetTarget(out var view) && view.Exists() && view.at == place && view.history[place] == url) view.Show(url, status, page);
    };

    private void Show(string url, int status, string page)
    {
        if (status != 200)
        {
            onError?.Invoke($"{status}\t{url}");
            return;
        }
        LoadHTML(page);
        onLoaded?.Invoke(url);
    }

    /// <summary>Pages of the same server are read here.</summary>
    private void Follow(string link)
    {
        if (at < 0 || !Uri.TryCreate(new Uri(history[at]), link, out var target)) return;
        if (target.GetLeftPart(UriPartial.Authority) == new Uri(history[at]).GetLeftPart(UriPartial.Authority)) LoadURL(target.AbsoluteUri);
        else onJS?.Invoke(target.AbsoluteUri);
    }
}
