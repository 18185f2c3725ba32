using System.Globalization;
using Stonewake.Engine;

namespace Stonewake.Game.Tests.Platform;

/// <summary>What whoever brings the game to another platform finds there.</summary>
public sealed class LayerTests
{
    private sealed class OwnFramework : List<string>, INativeFramework
    {
        public void ZephraLib_Initialise() => Add("library");
        public void EngineInitialiseStatics() => Add("statics");
        public void setMarketProviderAndDebug(ZephraConstants.eAndroidMarkets market, bool isDebugBuild) => Add($"{market} {isDebugBuild}");
        public void EngineInterface_Initialise() => Add("engine");
        // Whatever it asks for meanwhile doesn't start it again.
        public void DeltaTimer_Initialise() => Add("timer " + GameContext.SharedInstance.AddMainComponent<DeviceUtilsManager>().GetDeviceSDK());
        public void NativeEventsManager_Initialise(Action<string> onNativeEvent) => Add("events");
    }

    [Fact]
    public void The_platforms_framework_starts_once_before_the_first_manager()
    {
        _ = new HeadlessHost();
        var framework = new OwnFramework();
        GameContext.Framework = framework;
        _ = PermissionsManager.SharedInstance;
        _ = DeviceUtilsManager.SharedInstance;
        Assert.Equal(["library", "statics", "MARKET_GOOGLE_PLAY False", "engine", "timer 0", "events"], framework);
    }

    private sealed class OwnNetwork : INativeNetworkClient
    {
        public List<NetworkManager.NativeNetworkRequest> Asked { get; } = [];
        public string GetDefaultProxyURL() => "proxy.example";
        public int GetDefaultProxyPort() => 8080;
        public void SendHTTPRequest(NetworkManager.NativeNetworkRequest request) => Asked.Add(request);
    }

    [Fact]
    public void Packets_can_go_through_the_platform()
    {
        using var game = new TestGame();
        var (network, heard) = (new OwnNetwork(), "");
        ServerManager.SharedInstance.Initialise(new ServerConfig { m_bUsingNativeRequests = true, m_bUseMessagingTracking = false });
        NetworkManager.SharedInstance.NativeClient = network;
        ServerManager.SharedInstance.Ask("/api/tea", new() { ["sugar"] = 2 }, [200], (status, reply) => heard = $"{status} {reply.Text("cup")}");
        game.RunUntil(() => network.Asked.Count == 1);
        var request = network.Asked[0];
        Assert.Equal(("""{"sugar":2}""", "POST", "proxy.example", "8080", "11"),
            (request.m_strBody, request.m_strMethod, request.m_strProxyURL, request.m_strProxyPort, request.m_strContentLength));
        Assert.Equal(request.m_strHeaderKeys.Count(static sign => sign == ';'), request.m_strHeaderValues.Count(static sign => sign == ';'));
        NativeEventsManager.onNativeEvent("""{"EVENT_TYPE":"EventTypeNetwork","EVENT_NAME":"Other","EVENT_PARAMS":{"statusCode":500}}""");
        NativeEventsManager.onNativeEvent(
            """{"EVENT_TYPE":"EventTypeNetwork","EVENT_NAME":"NetResponse","EVENT_PARAMS":{"statusCode":200,"responseBody":"{\"cup\":\"full\"}"}}""");
        game.RunUntil(() => heard.Length > 0);
        Assert.Equal("200 full", heard);
    }

    [Fact]
    public void A_platform_that_does_not_answer_holds_nothing_up()
    {
        using var game = new TestGame();
        var (network, heard) = (new OwnNetwork(), "");
        ServerManager.SharedInstance.Initialise(new ServerConfig { m_bUsingNativeRequests = true, m_bUseMessagingTracking = false, m_iReadTimeOut = 1000 });
        NetworkManager.SharedInstance.NativeClient = network;
        ServerManager.SharedInstance.Ask("/api/tea", [], [200], (status, reply) => heard = $"{status} {reply.Text("cup")}");
        game.RunUntil(() => network.Asked.Count == 2);
        Answer(network.Asked[0], "late");
        Answer(network.Asked[1], "full");
        game.RunUntil(() => heard.Length > 0);
        Assert.Equal("200 full", heard);

        static void Answer(NetworkManager.NativeNetworkRequest request, string cup) => NativeEventsManager.onNativeEvent(
            $$$"""{"EVENT_TYPE":"EventTypeNetwork","EVENT_NAME":"NetResponse","EVENT_PARAMS":{"requestID":"{{{request.m_strRequestID}}}","statusCode":200,"responseBody":"{\"cup\":\"{{{cup}}}\"}"}}""");
    }

    private sealed class OwnNotifications : List<string>, ISystemNotifications
    {
        public void Notifications_Initialise(string defaultChannel) => Add(defaultChannel);
        public void Notifications_Deinitialise() { }
        public void Notifications_SetNotificationChannel(NotificationsManager.NotificationChannelConfig channel) =>
            Add($"{channel.m_strChannelID} {channel.m_strResSmallIconName} {channel.m_iLightColorARGB:X} {channel.m_bEnableVibration}");
        public void Notifications_ScheduleNotification(string sku, string body, string action, int secondsLeft, string channel) =>
            Add(string.Create(CultureInfo.InvariantCulture, $"{sku}: {action} in {secondsLeft} on {channel}"));
        public void Notifications_CancelNotification(string sku) { }
        public void Notifications_CancelAllNotifications() => Add("none");
        public void Notifications_SetNotificationsEnabled(bool enabled) => Add("enabled " + enabled);
        public bool Notifications_GetNotificationsEnabled() => true;
        public bool Notifications_GetSystemNotificationsEnabled() => true;
    }

    [Fact]
    public void Reminders_go_to_the_platform_on_the_games_own_channel()
    {
        using var game = new TestGame();
        var system = new OwnNotifications();
        NotificationsManager.SharedInstance.System = system;
        NotificationsManager.SharedInstance.SetNotificationsEnabled(false);
        Assert.Empty(system);
        GameNotificationsManager.Instance.translate();
        const string Channel = "stonewake.development.defaultnotificationchannel";
        Assert.Equal([Channel, Channel + " push_notifications FF39ACE4 True", "enabled True", "none"], system.Take(4));
        Assert.Contains($"stonewake_notif_0027: Play in 86400 on {Channel}", system);
    }

    [Theory]
    [InlineData(0, 90, 1.8f * 1080 * (1 + 210 / 1944f))]
    [InlineData(40, 0, 1.8f * 1080 * (1 + 110 / 1944f))]
    [InlineData(0, 0, 1.8f * 1080)]
    public void A_camera_in_the_screen_makes_the_interface_wider(short left, short right, float width)
    {
        using var game = new TestGame();
        var window = (NoWindow)game.World.Window;
        (window.Size, window.PixelsPerInch) = (new Vector2(1944, 1080), 400);
        game.World.Device.CutoutSafeArea = [left, right, 0, 0];
        var config = new ScreenResolutionManager.ScreenResolutionConfig();
        ScreenResolutionManager.SharedInstance.Initialise(config);
        ScreenResolutionManager.SharedInstance.ChangeResolutionToInchExpected();
        Assert.Equal(width, config.m_kScreenReferenceGameResolution.X, 0.5f);
    }

    /// <summary>The device looks at its network every five seconds, and asks once after each pause what has opened the game.</summary>
    [Fact]
    public void The_device_tells_how_the_game_was_opened()
    {
        using var game = new TestGame();
        var device = DeviceUtilsManager.SharedInstance;
        Assert.Equal(DeviceUtilsManager.EAppOpenedBy.E_OPENED_BY_ICON, device.CheckAppOpenedBy());
        (game.World.Device.OpenedBy, game.World.Device.Network) = ("push", NetworkReachability.None);
        Assert.Equal(DeviceUtilsManager.EAppOpenedBy.E_OPENED_BY_ICON, device.CheckAppOpenedBy());
        game.World.Pause(true);
        game.World.Pause(false);
        Assert.Equal(DeviceUtilsManager.EAppOpenedBy.E_OPENED_BY_PUSH_NOTIFICATION, device.CheckAppOpenedBy());
        game.Host.RunSeconds(6);
        Assert.Equal(NetworkReachability.None, device.internetReachability);
    }
}
