using Stonewake.Rules.Platform;

namespace Stonewake.Game.Platform.GameCenter;

/// <summary>Signs the player in to the device's game service and tells it what he achieves. Where there is no service nothing happens.</summary>
public sealed class GameCenterManager : Component
{
    /// <summary>Seconds between two pages of the service that were asked for before the sign-in.</summary>
    private const double PendingRequestInterval = 1;

    /// <summary>Milliseconds that a sign-in may take after the player has come back to the game.</summary>
    private const float AuthenticationTime = 3000;

    private enum EGameCenterRequestType { GC_REQUEST_SHOW_ACHIEVEMENTS, GC_REQUEST_SHOW_LEADERBOARDS, GC_REQUEST_SHOW_GAMECENTER }

    public sealed record GameCenterAchievement(string SKU, string Description, float PercentComplete, bool IsUnlocked, int CurrentAmount, int TotalAmount);

    /// <summary>Hears what the service tells. Override what is wanted.</summary>
    public class GameCenterListenerBase
    {
        public virtual void onAuthenticationFinished() { }
        public virtual void onAuthenticationFailed() { }
        public virtual void onAuthenticationCancelled() { }
        public virtual void onUnauthenticated() { }
        public virtual void onGetToken(JsonNode tokenData) { }
        public virtual void onGetDeviceMarketingID(JsonNode marketingIDData) { }

        /// <summary>The page of achievements or boards needs a player who is signed in.</summary>
        public virtual void onNotAuthenticatedException() { }
        public virtual void onGetAchievementsInfo(IReadOnlyDictionary<string, GameCenterAchievement> achievements) { }
        public virtual void onGetLeaderboardScore(string leaderboardSKU, int score, int rank) { }
    }

    private readonly List<GameCenterListenerBase> listeners = [];
    private readonly Queue<EGameCenterRequestType> pending = new();
    private IReadOnlyList<PlatformAchievement> achievements = [];
    private IReadOnlyList<PlatformLeaderboard> leaderboards = [];
    private double lastPending;
    private DeltaTimer? patience;

    public static GameCenterManager SharedInstance => GameContext.SharedInstance.AddMainComponent<GameCenterManager>();

    /// <summary>Whoever brings a service to a system sets it before the login.</summary>
    public IGameCenter Service { get; set; } = new NoGameCenter();

    public bool CheckIfInitialised { get; private set; }
    public bool CheckIfAuthenticated { get; private set; }

    /// <summary>A sign-in is on its way.</summary>
    public bool GetAuthenticatingState { get; private set; }

    /// <summary>Of the last player, even if he has signed out.</summary>
    private string userId = "";
    public string GetUserId() => userId;
    private string userName = "";
    public string GetUserName() => userName;

    private bool IsReady => CheckIfInitialised && CheckIfAuthenticated;
    private static bool IsAmazon => ZephraSettings.Current?.m_iAndroidMarketSelected == ZephraConstants.eAndroidMarkets.MARKET_AMAZON;

    /// <summary>Again after new content.</summary>
    public void Initialise(IReadOnlyList<PlatformAchievement> achievementsData, IReadOnlyList<PlatformLeaderboard> leaderboardsData)
    {
        if (!Service.IsAvailable) return;
        (achievements, leaderboards, CheckIfInitialised) = (achievementsData, leaderboardsData, true);
        Service.GameCenter_Initialise(new JsonObject(achievements.Select(static achievement => KeyValuePair.Create<string, JsonNode?>(achievement.Sku,
            new JsonObject { ["appleID"] = achievement.AppleID, ["googleID"] = achievement.GoogleID, ["amount"] = achievement.Amount }))).ToJsonString());
    }

    public void AddGameCenterListener(GameCenterListenerBase listener)
    {
        if (!listeners.Contains(listener)) listeners.Add(listener);
    }

    public void AuthenticateLocalPlayer()
    {
        if (!CheckIfInitialised || CheckIfAuthenticated || GetAuthenticatingState) return;
        GetAuthenticatingState = true;
        Service.GameCenter_Authenticate();
    }

    public void UnauthenticateLocalPlayer()
    {
        if (!IsReady) return;
        Service.GameCenter_Unauthenticate();
        Settle(isSignedIn: false);
        Tell(static listener => listener.onUnauthenticated());
    }

    /// <summary>Gives up a sign-in, and the pages that wait for it.</summary>
    public void ResetAuthenticatingState()
    {
        (GetAuthenticatingState, patience) = (false, null);
        pending.Clear();
    }

    public void RequestUserToken()
    {
        if (IsReady) Service.GameCenter_GetUserToken();
    }

    /// <param name="isPendingRequest">Only for who has signed in already. Without it the player is asked to, and then sees the page.</param>
    public void LaunchGameCenterApp(bool isPendingRequest) => Show(EGameCenterRequestType.GC_REQUEST_SHOW_GAMECENTER, isPendingRequest);
    public void ShowAchievements(bool isPendingRequest) => Show(EGameCenterRequestType.GC_REQUEST_SHOW_ACHIEVEMENTS, isPendingRequest);
    public void ShowLeaderboards(bool isPendingRequest) => Show(EGameCenterRequestType.GC_REQUEST_SHOW_LEADERBOARDS, isPendingRequest);

    /// <param name="achievementSKU">A part of it stands for all that have it.</param>
    public void ReportAchievement(string achievementSKU, int amount)
    {
        if (!IsReady) return;
        foreach (var achievement in achievements)
            if (achievement.Sku.Contains(achievementSKU, StringComparison.Ordinal)) Service.GameCenter_ReportAchievement(achievement.Sku, amount);
    }

    public void ReportAchievementTotal(string achievementSKU, int totalAmount)
    {
        if (IsReady && achievements.Any(achievement => achievement.Sku == achievementSKU))
            Service.GameCenter_ReportAchievementTotal(achievementSKU, totalAmount);
    }

    public void RequestAchievementsInfo()
    {
        if (IsReady) Service.GameCenter_RequestAchievementsInfo();
    }

    public void ResetAchievements()
    {
        if (IsReady) Service.GameCenter_ResetAchievements();
    }

    public void ReportLeaderboardScore(string leaderboardSKU, int score)
    {
        if (IsReady && Leaderboard(leaderboardSKU) is { } leaderboard) Service.GameCenter_ReportLeaderboardScore(IdOf(leaderboard), score);
    }

    public void RequestLeaderboardScoreAndRank(string leaderboardSKU)
    {
        if (IsReady && Leaderboard(leaderboardSKU) is { } leaderboard) Service.GameCenter_RequestLeaderboardScoreAndRank(IdOf(leaderboard));
    }

    /// <summary>Something that the service has told.</summary>
    public void OnNativeEvent(string json)
    {
        if (JsonReading.Parse(json) is not { } told) return;
        var parameters = told.At("EVENT_PARAMS");
        switch (told.Text("EVENT_NAME"))
        {
            case "GameCenterAuthenticated":
                Settle(isSignedIn: true);
                (userId, userName) = (parameters.Text("userID"), StringUtils.DecodeEncodedNonAsciiCharacters(parameters.Text("userName")));
                Tell(static listener => listener.onAuthenticationFinished());
                break;
            case "GameCenterAuthenticationFailed":
                Settle(isSignedIn: false);
                Tell(static listener => listener.onAuthenticationFailed());
                break;
            case "GameCenterAuthenticationCancelled":
                Settle(isSignedIn: false);
                Tell(static listener => listener.onAuthenticationCancelled());
                break;
            case "GameCenterUnauthenticated": UnauthenticateLocalPlayer(); break;
            case "GameCenterGetToken" when parameters.At("tokenData") is { } token: Tell(listener => listener.onGetToken(token)); break;
            case "GameCenterGetDeviceMarketingID" when parameters.At("marketingIDData") is { } id:
                // It may come before anybody listens.
                GameSessionManager.OnGetGameCenterMarketingID(id);
                Tell(listener => listener.onGetDeviceMarketingID(id));
                break;
            case "GameCenterAchievementsInfo" when parameters.Items("achievements") is { } all:
                var known = new Dictionary<string, GameCenterAchievement>();
                foreach (var one in all)
                    known[one.Text("sku")] = new(one.Text("sku"), one.Text("desc"), (float)one.Number("percent"),
                        one.Flag("unlocked"), one.Int("current"), one.Int("amount"));
                Tell(listener => listener.onGetAchievementsInfo(known));
                break;
            case "GameCenterLeaderboardScore":
                var place = parameters.Text("leaderboardSKU");
                var sku = leaderboards.FirstOrDefault(leaderboard => IdOf(leaderboard) == place)?.Sku ?? place;
                Tell(listener => listener.onGetLeaderboardScore(sku, parameters.Int("score"), parameters.Int("rank")));
                break;
        }
    }

    /// <summary>Who comes back without having signed in may try again soon.</summary>
    protected override void OnPaused(bool paused)
    {
        if (paused || !GetAuthenticatingState) return;
        patience ??= new(usesTicks: false);
        patience.Start(AuthenticationTime, false);
    }

    protected override void OnFrame()
    {
        if (patience?.IsFinished() == true) (GetAuthenticatingState, patience) = (false, null);
        if (pending.Count == 0 || !IsReady || World.Current.Clock.GameTime <= lastPending + PendingRequestInterval) return;
        lastPending = World.Current.Clock.GameTime;
        Show(pending.Dequeue(), isPendingRequest: true);
    }

    private void Show(EGameCenterRequestType page, bool isPendingRequest)
    {
        if (!CheckIfInitialised) return;
        if (!CheckIfAuthenticated)
        {
            if (isPendingRequest)
            {
                Tell(static listener => listener.onNotAuthenticatedException());
                return;
            }
            AuthenticateLocalPlayer();
            pending.Enqueue(page);
            return;
        }
        switch (page)
        {
            case EGameCenterRequestType.GC_REQUEST_SHOW_ACHIEVEMENTS: Service.GameCenter_ShowAchievements(); break;
            case EGameCenterRequestType.GC_REQUEST_SHOW_LEADERBOARDS: Service.GameCenter_ShowLeaderboards(); break;
            default: Service.GameCenter_LaunchGameCenterApp(); break;
        }
    }

    private PlatformLeaderboard? Leaderboard(string sku) => leaderboards.FirstOrDefault(leaderboard => leaderboard.Sku == sku);
    private static string IdOf(PlatformLeaderboard leaderboard) => IsAmazon ? leaderboard.AmazonID : leaderboard.GoogleID;
    private void Settle(bool isSignedIn) => (CheckIfAuthenticated, GetAuthenticatingState, patience) = (isSignedIn, false, null);

    private void Tell(Action<GameCenterListenerBase> what)
    {
        foreach (var listener in listeners.ToArray()) what(listener);
    }
}

internal static class GameCenterEvents
{
    [NativeEvent("EventTypeGameCenter")] private static void onNativeEventGameCenter(string text) => GameCenterManager.SharedInstance.OnNativeEvent(text);
}
