namespace Stonewake.Game.Net;

/// <summary>A service that knows the player beyond this device. The desktop has none; a platform that has one adds it here.</summary>
public interface ISocialPlatform
{
    bool IsSignedIn { get; }
    string UserId { get; }
    string UserName { get; }

    /// <summary>Answers later, through the manager's events.</summary>
    void SignIn();
    void SignOut();
}

/// <summary>Signs the player in and out of such services, and offers their identity to the server.</summary>
public sealed class SocialPlatformManager
{
    private readonly Dictionary<string, ISocialPlatform> services = [];

    public static SocialPlatformManager SharedInstance => SingletonManager.Get<SocialPlatformManager>();

    /// <summary>The platform of the sign-in that is in progress or done; null without one.</summary>
    public string? CurrentPlatformId { get; private set; }

    private static GameSessionManager Session => GameSessionManager.SharedInstance;

    public void Add(string platformId, ISocialPlatform service) => services[platformId] = service;
    public ISocialPlatform? Find(string platformId) => services.GetValueOrDefault(platformId);
    public bool CheckIfAuthenticated(string platformId) => Find(platformId)?.IsSignedIn ?? false;

    /// <param name="atStart">Without being asked by the player; he may have refused it before.</param>
    public void LogIn(string platformId, bool atStart)
    {
        if (atStart && (Session.GetLastMergePopupID().Length > 0 || Session.IsSocialPlatformLoginCancelled)) return;
        Session.IsSocialPlatformLoginCancelled = false;
        if (Find(platformId) is not { } service)
        {
            Session.GetListener()?.onGameCenterNotAuthenticatedException();
            return;
        }
        CurrentPlatformId = platformId;
        if (!service.IsSignedIn) service.SignIn();
    }

    public void LogOut(string platformId)
    {
        CurrentPlatformId = null;
        if (CheckIfAuthenticated(platformId)) services[platformId].SignOut();
    }

    /// <summary>The service has signed the player in. An identity whose game he has declined is signed out again, another one is offered to the server.</summary>
    public void OnGetPlatformToken(string platformId, JsonNode? token)
    {
        if (platformId != CurrentPlatformId || Find(platformId) is not { IsSignedIn: true } service) return;
        if (Session.GetLastMergePopupID() == service.UserId) LogOut(platformId);
        else
        {
            Session.ResetMergePopupRestriction();
            Session.MergeGameAccounts(platformId, service.UserId, service.UserName, token, force: false);
        }
        Session.GetListener()?.onGameCenterAuthenticationFinished();
    }

    public void OnCancelled()
    {
        Session.IsSocialPlatformLoginCancelled = true;
        Session.GetListener()?.onGameCenterAuthenticationCancelled();
    }

    public void OnFailed() => Session.GetListener()?.onGameCenterAuthenticatedFailed();
}
