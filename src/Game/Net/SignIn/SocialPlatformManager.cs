namespace Stonewake.Game.Net;

/// <summary>A service that knows the player beyond this device. The desktop has none; a platform that has one adds it here.</summary>
public interface ISocialPlatform
{
    bool IsLoggedIn { get; }

    /// <summary>It was asked and has not answered yet.</summary>
    bool IsSigningIn => false;

    /// <summary>Of the last player, even if he has signed out.</summary>
    string GetUserID { get; }

    /// <summary>Empty if the service does not tell.</summary>
    string UserName { get; }

    /// <summary>Answers later, through the manager's events.</summary>
    void LogIn();
    void LogOut();

    /// <summary>Shows the service's own page, if it has one.</summary>
    void OpenApp() { }
}

/// <summary>Signs the player in and out of such services, and offers their identity to the server.</summary>
public sealed class SocialPlatformManager
{
    private readonly Dictionary<string, ISocialPlatform> services = [];

    public static SocialPlatformManager SharedInstance => SingletonManager.Get<SocialPlatformManager>();

    /// <summary>The platform of the sign-in that is in progress or done; null without one.</summary>
    public string? CurrentPlatformId { get; private set; }

    /// <summary>As the last sign-in was asked for.</summary>
    public bool ForceMerge { get; private set; }

    /// <summary>The sign-in to the device's own game service has ended, however it went.</summary>
    public bool IsGameCenterLoginProcessFinished { get; private set; }

    /// <summary>The game was left while the player was signed in: when he comes back he is the same, and has been asked already.</summary>
    public bool HasBeenAsked { get; set; }

    private static GameSessionManager Session => GameSessionManager.SharedInstance;

    public void Add(string platformId, ISocialPlatform service) => services[platformId] = service;

    /// <summary>The player could sign in and has not.</summary>
    public bool IsSignInMissing() => Find(ServerManager.SharedInstance.GetSocialPlatform()) is not null && !Session.CheckIfSocialPlatformAuthenticated();

    public ISocialPlatform? Find(string platformId) => services.GetValueOrDefault(platformId);
    public bool CheckIfAuthenticated(string platformId) => Find(platformId)?.IsLoggedIn ?? false;

    /// <summary>The service that belongs to the device, not one of those that the player chooses.</summary>
    public static bool IsGameService(string? platformId) => platformId
        is ZephraConstants.SOCIAL_PLATFORM_IOS_GAMECENTER or ZephraConstants.SOCIAL_PLATFORM_ANDROID_GOOGLE or ZephraConstants.SOCIAL_PLATFORM_ANDROID_AMAZON;

    /// <param name="atStart">Without being asked by the player; he may have refused it before.</param>
    /// <param name="forceMerge">The identity's game takes the place of this one without a question, where the service can say so.</param>
    public void LogIn(string platformId, bool atStart, bool forceMerge = false)
    {
        if (Find(platformId) is not { } service)
        {
            if (!atStart) OnFailed();
            return;
        }
        if (IsGameService(platformId))
        {
            if (atStart && (Session.GetLastMergePopupID().Length > 0 || Session.IsSocialPlatformLoginCancelled)) return;
            Session.IsSocialPlatformLoginCancelled = IsGameCenterLoginProcessFinished = false;
        }
        (CurrentPlatformId, ForceMerge) = (platformId, forceMerge);
        // Others offer their identity once more, and so does one whose token nobody has taken yet.
        if (!service.IsLoggedIn || !IsGameService(platformId) || !Session.HasPlatformToken) service.LogIn();
    }

    public void LogOut(string platformId)
    {
        CurrentPlatformId = null;
        if (IsGameService(platformId)) IsGameCenterLoginProcessFinished = false;
        if (CheckIfAuthenticated(platformId)) services[platformId].LogOut();
    }

    /// <summary>The player has touched the service in the settings: his identity is offered once more, or its own page opens.</summary>
    public void ProcessSettingsButton(string platformId)
    {
        Session.ResetSocialPlatformCancelState();
        if (Find(platformId) is not { } service) return;
        if (IsGameService(platformId) && !service.IsLoggedIn && Session.ProcessMergeAccounts(platformId, service.GetUserID, service.UserName, false)) return;
        service.OpenApp();
    }

    /// <summary>The service has signed the player in.</summary>
    public void OnGetPlatformToken(string platformId, JsonNode? token, bool forceMerge = false)
    {
        if (Find(platformId) is not { IsLoggedIn: true } service) return;
        if (platformId == CurrentPlatformId)
        {
            Session.KeepPlatformToken(token);
            if (MayOffer(platformId, service)) Session.ProcessMergeAccounts(platformId, service.GetUserID, service.UserName, forceMerge);
        }
        if (!IsGameService(platformId)) return;
        // A service may sign him in without being asked. From the next start on the game asks it, and offers the identity.
        Session.GetListener()?.onGameCenterAuthenticationFinished();
        IsGameCenterLoginProcessFinished = true;
    }

    public void OnCancelled()
    {
        Session.IsSocialPlatformLoginCancelled = IsGameCenterLoginProcessFinished = true;
        Session.GetListener()?.onGameCenterAuthenticationCancelled();
    }

    public void OnFailed()
    {
        Session.GetListener()?.onGameCenterAuthenticatedFailed();
        IsGameCenterLoginProcessFinished = true;
    }

    public void OnSignedOut()
    {
        Session.GetListener()?.onGameCenterUnauthenticated();
        IsGameCenterLoginProcessFinished = true;
    }

    /// <summary>The service's own page was asked for, but is only for who has signed in.</summary>
    public void OnNobodySignedIn()
    {
        Session.GetListener()?.onGameCenterNotAuthenticatedException();
        IsGameCenterLoginProcessFinished = true;
    }

    /// <summary>An identity whose game the player has declined is signed out again.</summary>
    private bool MayOffer(string platformId, ISocialPlatform service)
    {
        if (!IsGameService(platformId) && platformId != ZephraConstants.SOCIAL_PLATFORM_WEIBO) return true;
        var (declined, asked) = (Session.GetLastMergePopupID(), HasBeenAsked && IsGameService(platformId));
        if (asked) HasBeenAsked = false;
        if (declined.Length == 0) return !asked;
        if (declined == service.GetUserID)
        {
            LogOut(platformId);
            return false;
        }
        Session.ResetMergePopupRestriction();
        return true;
    }
}
