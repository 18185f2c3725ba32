namespace Stonewake.Game.Platform.GameCenter;

/// <summary>Makes the device's game service a way to find a game again on another device.</summary>
public sealed class GameCenterDelegate(string platformId) : GameCenterManager.GameCenterListenerBase, ISocialPlatform
{
    private static GameCenterManager Center => GameCenterManager.SharedInstance;
    private static SocialPlatformManager Platforms => SocialPlatformManager.SharedInstance;

    public bool IsLoggedIn => Center.CheckIfAuthenticated;
    public bool IsSigningIn => Center.GetAuthenticatingState;
    public string GetUserID => Center.GetUserId();
    public string UserName => Center.GetUserName();

    public static void Register()
    {
        var id = ZephraSettings.Current?.m_iAndroidMarketSelected == ZephraConstants.eAndroidMarkets.MARKET_AMAZON
            ? ZephraConstants.SOCIAL_PLATFORM_ANDROID_AMAZON
            : ZephraConstants.SOCIAL_PLATFORM_ANDROID_GOOGLE;
        if (Platforms.Find(id) is not null) return;
        var platform = new GameCenterDelegate(id);
        Platforms.Add(id, platform);
        Center.AddGameCenterListener(platform);
    }

    public void LogIn()
    {
        if (Center.CheckIfAuthenticated) Center.RequestUserToken();
        else Center.AuthenticateLocalPlayer();
    }

    public void LogOut() => Center.UnauthenticateLocalPlayer();
    public void OpenApp() => Center.LaunchGameCenterApp(isPendingRequest: false);

    public override void onAuthenticationFinished() => Center.RequestUserToken();
    public override void onAuthenticationFailed() => Platforms.OnFailed();
    public override void onAuthenticationCancelled() => Platforms.OnCancelled();
    public override void onUnauthenticated() => Platforms.OnSignedOut();
    public override void onNotAuthenticatedException() => Platforms.OnNobodySignedIn();
    public override void onGetToken(JsonNode tokenData) => Platforms.OnGetPlatformToken(platformId, tokenData);
}
