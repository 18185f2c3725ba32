using Stonewake.Game.Platform.Ads;
using static Stonewake.Game.Platform.Ads.MarketingManager;
using static Stonewake.Game.Platform.Ads.MarketingManager.EMarketingAdType;

namespace Stonewake.Game.Tests.Tracking;

/// <summary>Services that this system does not have, played by the test.</summary>
public sealed class ServiceTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    private static string Event(string name, string parameters) => $$"""{"EVENT_NAME":"{{name}}","EVENT_PARAMS":{{parameters}}}""";

    private sealed class AdNetwork : IAdNetwork
    {
        public List<string> Asked { get; } = [];
        public void Initialise(string id, string key, IReadOnlyList<string> places) => Asked.Add($"{id} {key} {string.Join(',', places)}");
        public void Cache(string place, EMarketingAdType type) => Asked.Add("cache " + place);
        public void Show(string place, EMarketingAdType type) => Asked.Add("show " + place);
    }

    [Fact]
    public void A_wanted_ad_is_shown_when_it_has_come_and_no_other_one_is_on_the_screen()
    {
        var (network, ads) = (new AdNetwork(), ChartBoostManager.SharedInstance);
        ads.Network = network;
        MarketingManager.SharedInstance.Initialise(
        [
            new(EMarketingLib.E_MARKETING_LIB_APPLOVIN, ["no"], [], []), new(EMarketingLib.E_MARKETING_LIB_CHARTBOOST, ["id", "other"], ["key", "other"], [])
        ]);
        ads.ShowInterstitial("nobody has named it");
        ads.CacheInterstitial("first");
        ads.ShowInterstitial("first");
        ads.CacheInterstitial("second");
        ads.ShowRewardedVideo("second");
        ads.OnNativeEvent(Event("ChartBoostOnDidCache", """{"adType":0,"location":"first"}"""));
        ads.OnNativeEvent(Event("ChartBoostOnDidCache", """{"adType":3,"location":"second"}"""));
        game.Host.RunSeconds(1);
        Assert.Equal(["id key ", "cache first", "cache first", "cache second", "cache second", "show first"], network.Asked);
        ads.OnNativeEvent(Event("ChartBoostOnDidClose", """{"adType":0,"location":"first"}"""));
        game.Host.RunSeconds(1);
        Assert.Equal("show second", network.Asked[^1]);
        Assert.Equal(7, network.Asked.Count);
    }

    [Fact]
    public void A_zone_has_ads_only_while_the_network_says_so()
    {
        var (network, ads) = (new AdNetwork(), AdColonyManager.SharedInstance);
        ads.Network = network;
        ads.Initialise("id", "", [new("zone", E_AD_TYPE_REWARDED_VIDEO)]);
        ads.ShowVideoAd("zone");
        Assert.Equal(["id  zone"], network.Asked);
        ads.OnNativeEvent(Event("AdColonyOnDidAvailable", """{"zoneID":"zone","available":true}"""));
        ads.ShowVideoAd("zone");
        Assert.Equal("cache zone", network.Asked[^1]);
        // What has come is there, whether or not another one would be.
        ads.OnNativeEvent(Event("AdColonyOnDidAvailable", """{"zoneID":"zone","available":false}"""));
        ads.OnNativeEvent(Event("AdColonyOnDidCache", """{"zoneID":"zone","adType":3}"""));
        game.Host.RunSeconds(1);
        Assert.Equal("show zone", network.Asked[^1]);
    }

    /// <summary>Whoever gives a reward for a video must know that it was seen.</summary>
    [Fact]
    public void A_video_counts_only_if_it_came_in_time_and_was_seen_to_its_end()
    {
        var (network, ads, results) = (new AdNetwork(), MopubAdsManager.SharedInstance, new List<MopubAdsManager.EPlayResult>());
        void Tell(params MopubAdsManager.EVideoEvent[] what) { foreach (var one in what) ads.OnVideoEvent(isRewarded: true, one); }
        ads.PlayRewarded(results.Add, 2);
        game.Host.RunSeconds(3);
        Assert.Equal([MopubAdsManager.EPlayResult.TIMEOUT], results);

        ads.Network = network;
        ads.Init("plain", false, "prize", true, 10);
        ads.PlayRewarded(results.Add, 2);
        Tell(MopubAdsManager.EVideoEvent.Loaded, MopubAdsManager.EVideoEvent.Shown, MopubAdsManager.EVideoEvent.Closed);
        Tell(MopubAdsManager.EVideoEvent.Loaded);
        ads.PlayRewarded(results.Add, 0);
        Tell(MopubAdsManager.EVideoEvent.Shown, MopubAdsManager.EVideoEvent.RewardEarned, MopubAdsManager.EVideoEvent.Closed);
        Assert.Equal([MopubAdsManager.EPlayResult.CLOSED, MopubAdsManager.EPlayResult.PLAYED], results[1..]);

        // Refused and not answered alike: it is asked again when its time is over.
        Tell(MopubAdsManager.EVideoEvent.Failed);
        game.Host.RunSeconds(11);
        Assert.Equal(["  plain,prize", "cache prize", "show prize", "cache prize", "show prize", "cache prize", "cache prize"], network.Asked);
    }

    private sealed class Flurry : IFlurry
    {
        public List<string> Asked { get; } = [];
        public void Initialise(string id, string key, IReadOnlyList<string> places) { }
        public void Cache(string place, EMarketingAdType type) => Asked.Add("cache " + place);
        public void Show(string place, EMarketingAdType type) => Asked.Add("show " + place);
        public void Flurry_Initialise(string apiKey, string appVersion, string userID) => Asked.Add($"{apiKey} {appVersion} {userID}");
        public void Flurry_StartSession() => Asked.Add("start");
        public void Flurry_SetUserID(string userID) => Asked.Add(userID);
        public void Flurry_EndSession() => Asked.Add("end");
        public void Flurry_EndTimedEvent(string name, string parameters) => Asked.Add("end " + name);

        public FlurryManager.FlurryEventRecordStatus Flurry_LogEvent(string name, string parameters, bool timed)
        {
            Asked.Add($"{name} {parameters}");
            return FlurryManager.FlurryEventRecordStatus.FlurryEventRecorded;
        }
    }

    [Fact]
    public void One_session_serves_all_players_and_its_ads_are_of_one_kind()
    {
        var (service, flurry) = (new Flurry(), FlurryManager.SharedInstance);
        flurry.Network = service;
        flurry.StartSession("too early");
        flurry.CacheInterstitial("too early");
        MarketingManager.SharedInstance.Initialise([new(EMarketingLib.E_MARKETING_LIB_FLURRY, ["id"], ["1.0"], []) { User = "anybody" }]);
        flurry.StartSession("somebody");
        flurry.StartSession("somebody else");
        Assert.False(flurry.CheckFlurrySessionOpened);
        flurry.OnNativeEvent(Event("FlurryOnSessionOpened", """{"sessionID":"7"}"""));
        Assert.Equal((true, "7"), (flurry.CheckFlurrySessionOpened, flurry.GetFlurrySessionID));
        flurry.LogEvent("won", new Dictionary<string, string?> { ["level"] = "3" }, timed: false);
        flurry.CacheInterstitial("town");
        flurry.OnNativeEvent(Event("FlurryOnDidCache", """{"adType":4,"adSpace":"town"}"""));
        flurry.ShowInterstitial("town");
        flurry.EndSession();
        Assert.Equal(["id 1.0 anybody", "start", "somebody", "somebody else", """won {"level":"3"}""", "cache town", "show town", "end"], service.Asked);
        Assert.Equal((false, "UNKNOWN"), (flurry.CheckFlurrySessionOpened, flurry.GetFlurrySessionID));
    }

    private sealed class OnlineServices : IOnlineServices
    {
        public List<string> Heard { get; } = [];

        public bool configureSdk(string applicationId, string buildId, string gameSku, string gameVersion, string startEvent, IReadOnlyList<string> savedEvents) =>
            true;

        public Task<string?> createSession(string previousEvents)
        {
            Heard.Add("session " + previousEvents);
            return Heard.Count < 3 ? Task.FromException<string?>(new IOException()) : Task.FromResult<string?>("somebody");
        }

        public bool pushEvent(string name, string? customData)
        {
            Heard.Add($"{name} {customData}");
            return true;
        }

        public Task<string> popUnsentEvents(string previousEvents) => Task.FromResult(previousEvents + "unsent");
        public string popUnsentEventsEndOfGame(string previousEvents) => previousEvents + "unsent";
        public void changeState(bool isSuspended) { }
    }

    [Fact]
    public void The_player_id_service_is_asked_until_it_answers_and_gets_what_an_earlier_session_could_not_send()
    {
        var services = new OnlineServices();
        NorvservicesManager.SharedInstance.Services = services;
        FileUtils.WriteText("vexoLogs/vexoLogsStored.0", "old");
        FileUtils.WriteText("vexoLogs/vexoLogsStoredSec.0", "");
        var player = VEXOManager.SharedInstance;
        player.Initialise("id", "1.0", "Full", "Mobile_WW", [], VEXOManager.MAX_VEXO_CACHE_SIZE);
        player.LogEvent("game.start", new Dictionary<string, object?>());
        game.Host.RunSeconds(4);
        Assert.Equal((1, ""), (services.Heard.Count, player.GetProfileID()));
        game.Host.RunSeconds(8);
        Assert.Equal(["session old", "session old", "session old"], services.Heard);
        Assert.Equal("somebody", player.GetProfileID());
        Assert.False(FileUtils.FileExists("vexoLogs/vexoLogsStored.0"));

        Assert.Equal(VEXOManager.VEXOEventRecordStatus.Success, player.LogEvent("custom.gameplay.monster", new Dictionary<string, object?> { ["level"] = 3 }));
        Assert.Equal("""gameplay.monster {"level":3}""", services.Heard[^1]);
        player.SaveOfflineUnsentEvents(lazyEvaluation: false);
        Assert.Equal("unsent", FileUtils.ReadText("vexoLogs/vexoLogsStored.0"));
    }

    private sealed class Weibo(bool hasKey) : IWeibo
    {
        public int Asked { get; private set; }
        public void WeiboManager_Initialise(string appKey, string redirectUrl, string scope) { }
        public void WeiboManager_LogIn() => Asked++;
        public void WeiboManager_LogOut(string token) { }
        public string? Protect(string secret) => hasKey ? new string([.. secret.Reverse()]) : null;
        public string? Reveal(string hidden) => Protect(hidden);
    }

    /// <summary>Whether the next run finds the player still signed in.</summary>
    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 1)]
    public void A_sign_in_is_remembered_only_where_its_token_can_be_hidden(bool hasKey, int askedAgain)
    {
        var first = new WeiboManager(new Weibo(hasKey));
        first.LogIn();
        first.OnNativeEvent(Event("WeiboLoginCompleted", """{"uid":"7","token":"secret","refreshToken":"more","expiry":"99999999999"}"""));
        Assert.Equal((true, "7"), (first.IsLoggedIn, first.GetUserID));
        Assert.DoesNotContain("secret", game.World.Preferences.GetText("Weibo.LoginInfo"));

        var later = new Weibo(hasKey);
        var second = new WeiboManager(later);
        second.LogIn();
        Assert.Equal((askedAgain, askedAgain == 0), (later.Asked, second.IsLoggedIn));
        second.OnWeiboResponse(200, """{"screen_name":"Zoë"}""");
        Assert.Equal(hasKey ? "Zoë" : "", second.UserName);
    }
}
