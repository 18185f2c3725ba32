using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Platform;

/// <summary>A game service that this system does not have, played by the test.</summary>
public sealed class GameCenterTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    private sealed class Service : IGameCenter
    {
        public List<string> Asked { get; } = [];
        public bool IsAvailable => true;

        /// <summary>The player is known there, and the game need not ask.</summary>
        public bool SignsInByItself { get; init; }

        public void GameCenter_Initialise(string achievements)
        {
            Asked.Add($"{JsonNode.Parse(achievements)!.AsObject().Count} achievements");
            if (SignsInByItself) Tell("GameCenterAuthenticated", """{"userID":"7"}""");
        }

        public void GameCenter_Authenticate() => Asked.Add("sign in");
        public void GameCenter_Unauthenticate() => Asked.Add("sign out");

        public void GameCenter_GetUserToken()
        {
            Asked.Add("token");
            if (SignsInByItself) Tell("GameCenterGetToken", """{"tokenData":{"token":"p"}}""");
        }

        public void GameCenter_LaunchGameCenterApp() => Asked.Add("app");
        public void GameCenter_ShowAchievements() => Asked.Add("achievements");
        public void GameCenter_ShowLeaderboards() => Asked.Add("leaderboards");
        public void GameCenter_ReportAchievement(string sku, int amount) => Asked.Add($"{sku} {amount}");
        public void GameCenter_ReportAchievementTotal(string sku, int total) => Asked.Add($"{sku} of {total}");
        public void GameCenter_RequestAchievementsInfo() => Asked.Add("what is achieved");
        public void GameCenter_ResetAchievements() => Asked.Add("reset");
        public void GameCenter_ReportLeaderboardScore(string id, int score) => Asked.Add($"score {score}");
        public void GameCenter_RequestLeaderboardScoreAndRank(string id) => Asked.Add("rank");

        /// <summary>What was asked since the last time.</summary>
        public string Heard()
        {
            var all = string.Join(", ", Asked);
            Asked.Clear();
            return all;
        }

        public static void Tell(string name, string parameters = "{}") =>
            GameCenterManager.SharedInstance.OnNativeEvent($$"""{"EVENT_NAME":"{{name}}","EVENT_PARAMS":{{parameters}}}""");
    }

    private Service Start(bool signsInByItself = false)
    {
        var service = new Service { SignsInByItself = signsInByItself };
        GameCenterManager.SharedInstance.Service = service;
        game.LogIn();
        return service;
    }

    [Fact]
    public void The_player_signs_in_once_and_is_known_from_then_on()
    {
        var service = Start();
        Assert.Equal("5 achievements", service.Heard());
        game.Go(E_CITY_BUILDING_SETTINGS);
        game.Tap("ButtonTabConnect");
        var line = game.Find("PopupSettingsItemGooglePlayGamesLogin")!;
        game.Tap(line.FindBelow("CheckBox")!);
        game.Tap(line.FindBelow("CheckBox")!);
        Assert.Equal("sign in", service.Heard());
        Service.Tell("GameCenterAuthenticated", """{"userID":"7","userName":"Zo\\u00eb"}""");
        Service.Tell("GameCenterGetToken", """{"tokenData":{"token":"p"}}""");
        game.Run(0.2);
        Assert.Equal(("token", "Connected", "Zoë"),
            (service.Heard(), line.FindBelow("Status")!.GetBelow<TextView>()!.Text, GameCenterManager.SharedInstance.GetUserName()));
        game.Tap("ButtonOpen");
        Assert.Equal("achievements", service.Heard());
        game.RunUntil(static () => GameSessionManager.SharedInstance.GetStoreCachedMergedSocialPlatform() == ZephraConstants.SOCIAL_PLATFORM_ANDROID_GOOGLE);

        game.Settle();
        game.StartClient();
        service = Start();
        Assert.Equal("5 achievements, sign in", service.Heard());
        Service.Tell("GameCenterAuthenticated", """{"userID":"7"}""");
        game.Go(E_CITY_BUILDING_SETTINGS);
        game.Tap("ButtonTabConnect");
        game.Tap(game.Find("PopupSettingsItemGooglePlayGamesLogin")!.FindBelow("CheckBox")!);
        game.Tap("ButtonOk");
        Assert.Equal("token, sign out", service.Heard());
    }

    /// <summary>At once, or some moments later. The platform tells its marketing id even before the login.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whom_a_service_signs_in_by_itself_finds_his_game_again(bool atOnce)
    {
        NativeEventsManager.onNativeEvent(
            """{"EVENT_TYPE":"EventTypeGameCenter","EVENT_NAME":"GameCenterGetDeviceMarketingID","EVENT_PARAMS":{"marketingIDData":{"marketingID":"M"}}}""");
        for (var start = 1; start <= 2; start++)
        {
            Start(signsInByItself: atOnce);
            if (!atOnce) Service.Tell("GameCenterAuthenticated", """{"userID":"7"}""");
            if (!atOnce) Service.Tell("GameCenterGetToken", """{"tokenData":{"token":"p"}}""");
            game.Settle();
            if (start == 1) game.StartClient();
        }
        Assert.Equal(("M", ZephraConstants.SOCIAL_PLATFORM_ANDROID_GOOGLE),
            (GameSessionManager.SharedInstance.GetDeviceMarketingID(), GameSessionManager.SharedInstance.GetStoreCachedMergedSocialPlatform()));
    }

    [Fact]
    public void Won_regions_are_reported_and_pages_wait_for_the_sign_in()
    {
        var service = Start();
        var center = GameCenterManager.SharedInstance;
        center.ShowLeaderboards(isPendingRequest: false);
        center.ShowAchievements(isPendingRequest: false);
        Service.Tell("GameCenterAuthenticationCancelled");
        Assert.Equal("5 achievements, sign in", service.Heard());
        Service.Tell("GameCenterAuthenticated");
        game.Run(0.5);
        Assert.Equal("token, leaderboards", service.Heard());
        game.Run(1.2);
        Assert.Equal("achievements", service.Heard());

        foreach (var level in LevelManager.Instance.getRegion("region_0003")!.Levels)
            LevelManager.Instance.unlock(level.difficultyLevel(Game.Battle.Modes.DungeonContent.TLevel.eDifficultyLevel.E_EASY));
        Assert.EndsWith("achievement_0003 1", service.Heard());
    }
}
