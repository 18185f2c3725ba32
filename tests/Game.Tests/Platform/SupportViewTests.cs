using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Platform;

public sealed class SupportViewTests : IDisposable
{
    /// <summary>A system that shows pages itself, with a history of five of them.</summary>
    private sealed class OwnView : List<string>, IWebView
    {
        public int Pages { get; set; }
        public bool CanGoBack => Pages > 1;
        public bool CanGoForward => false;

        public void Init(WebViewObject owner, bool transparent, string? jsInterfaceName) => Add("init");
        public void SetMargins(int left, int top, int right, int bottom) => Add($"margins {left} {top} {right} {bottom}");
        public void SetMarginsInPercent(float left, float top, float right, float bottom) { }
        public void SetVisibility(bool visible) => Add("visible " + visible);
        public void SetTransparency(bool transparent) { }
        public void RegisterURLScheme(string scheme) => Add(scheme);
        public void UnRegisterURLScheme(string scheme) => Remove(scheme);
        public void LoadURL(string url) => Add(url);
        public void LoadHTML(string html, string baseUrl) => Add(baseUrl);
        public void EvaluateJS(string js) => Add(js);
        public void EvaluateJSWithEngineCallback(string js, string objectName, string callback, string scheme) { }
        public void GoBack() => Add("back");
        public void GoForward() { }
        public void Destroy() => Add("destroyed");
    }

    private readonly PlayedGame game = new(rich: true);
    private readonly OwnView view = [];

    public SupportViewTests()
    {
        game.LogIn();
        WebViewObject.Make = _ => view;
        var settings = ZephraSettings.Current!;
        (settings.m_strSupportHost, settings.m_strSupportHome, settings.m_strLegalPagesHost) = ("help.example", "https://help.example/home", "legal.example");
        settings.m_kSupportLoginPages = ["login.example"];
        game.Go(E_CITY_BUILDING_SETTINGS);
        game.Go(E_CITY_BUILDING_SETTINGS_HLPX);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_site_is_asked_for_once_the_first_page_is_there()
    {
        Assert.Equal(["init", "margins 0 132 0 0", "visible True", "exit://", "back://", "ticket://", "legal.example",
            "http://loadingpage.html?action=loading&language=en&navbar=false"], view);
        Tell("CallOnLoaded", view[^1]);
        // Without the service that knows all players of the maker.
        Assert.Equal("https://help.example/home", view[^1]);
        Tell("CallOnError", "-6\\tno");
        Assert.StartsWith("http://errorpage.html?action=error&message=no%20%28-6%29&errorcode=-6", view[^1]);
        Tell("CallOnLoaded", "https://help.example/home");
        var before = view.Count;
        Tell("CallOnError", "-6\\ta picture");
        Tell("CallFromJS", "ticket://1/thanks");
        Assert.Equal((before, true), (view.Count, HLPXManager.SharedInstance.IsViewOpened));
        // Back before the start.
        Tell("CallOnLoaded", "http://loadingpage.html?action=loading");
        game.RunUntil(static () => ManagerGameFlow.getThis().CurrentState == E_CITY_BUILDING_SETTINGS);
        Assert.Equal("destroyed", view[^1]);
    }

    [Theory]
    [InlineData("https://help.example/a", "back")]
    [InlineData("https://help.example/a https://login.example/b", "window.history.go(- window.history.length + 2);")]
    [InlineData("https://login.example/b https://help.example/?a&faq=ok", "back")]
    [InlineData("https://help.example/?a&faq=ok https://help.example/?b&faq=ok", "window.history.go(- window.history.length + 2);")]
    public void Nobody_comes_back_to_a_login(string pages, string way)
    {
        view.Pages = 5;
        foreach (var page in pages.Split(' ')) Tell("CallOnLoaded", page);
        game.Press(Stonewake.Engine.Input.Key.Back);
        Assert.Equal(way, view[^1]);
        Tell("CallFromJS", "exit://");
        Assert.False(HLPXManager.SharedInstance.IsViewOpened);
    }

    /// <summary>A site that counts on these names finds them, whatever stands in their values.</summary>
    [Fact]
    public void The_site_learns_who_asks()
    {
        var visit = new SceneObject("Visit", rect: true).Add<HLPXManagerImpl>();
        (visit.environment, visit.hlpxUID, visit.country, visit.language, visit.inGamePlayerID) = ("DEV", "8c1f", "fr", "en", "7&8");
        Assert.Equal("https://help.example/home", visit.generateUrl());
        (visit.vexoID, visit.version, visit.misc) = ("me", "v2", "a b=c\u00e9");
        Assert.Matches(@"^https://help\.example/v2/index\.php\?hlpxuid=8c1f&country=fr&language=en&iap=false&igpid=7%268&vexoid=me&hlpxversion=1\.1\.7"
            + @"&platform=android&device=android\+version%3A[^&]+&misc=a\+b%3Dc%C3%A9$", visit.generateUrl());
    }

    private static void Tell(string name, string parameter) => NativeEventsManager.onNativeEvent(
        $$$"""{"EVENT_TYPE":"EventTypeWebView","EVENT_NAME":"{{{name}}}","EVENT_PARAMS":{"param":"{{{parameter}}}"}}""");
}
