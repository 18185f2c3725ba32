namespace Stonewake.Game.Net;

/// <summary>The device's sign-in service, on devices that have one. It calls exactly one of the two callbacks, at any later time.</summary>
public interface ISIWAManager
{
    /// <summary>Told when the player withdraws his consent outside the game.</summary>
    Action? CredentialRevoked { set; }
    void QuickSignIn(Action<SIWAFacade.SignInCredential> success, Action<SIWAFacade.SignInError> error);
    void FirstSignIn(SIWAFacade.SignInOptions options, Action<SIWAFacade.SignInCredential> success, Action<SIWAFacade.SignInError> error);
    void GetCredentialState(string userId, Action<SIWAFacade.CredentialState> success, Action<SIWAFacade.SignInError> error);
}

/// <summary>Signs the player in with the service of the device: silently when he was here before, otherwise with its small question,
/// and if that fails with the form of the first time. Without a service every sign-in fails.</summary>
public sealed class SIWAFacade
{
    public enum ErrorType { None, UnsupportedPlatform, CredentialRevoked, AppleError }
    public enum SignInType { Silent, Quick, First }
    [Flags] public enum SignInOptions { None = 0, IncludeFullName = 1, IncludeEmail = 2 }
    public enum CredentialState { Revoked, Authorized, NotFound, Transferred }
    public enum SignInState { UnsignedIn, SigningIn, SignedIn }

    public sealed record SignInCredential(string UserId, string Token = "", string Payload = "", string UserName = "", string Email = "");

    public sealed record SignInError(ErrorType ErrorType, int Code = 0, string Message = "")
    {
        public override string ToString() => $"ErrorType: {ErrorType} Code: {Code} Message: {Message}";
    }

    public class Listener
    {
        public virtual void OnSigningIn(SignInType type) { }
        public virtual void OnSignedInSuccess(SignInType type, SignInCredential credential) { }
        public virtual void OnSignedInError(SignInType type, SignInError error) { }
        public virtual void OnSignedOut() { }
    }

    private const string CACHE_SIWA_USER_ID = "siwaUserId";

    private readonly List<Listener> m_notifyListeners = [];
    private readonly ISIWAManager? m_manager;
    private readonly SignInOptions m_signInOptions;
    private SignInCredential? m_credential;
    private bool cascades;

    public SIWAFacade(ISIWAManager? manager = null, SignInOptions options = SignInOptions.None)
    {
        (m_manager, m_signInOptions) = (manager, options);
        if (manager is not null) manager.CredentialRevoked = Leave;
    }

    public SignInState State { get; private set; }
    public bool IsPlatformSupported => m_manager is not null;
    public bool IsSignedIn => State == SignInState.SignedIn;
    public bool CanSignInSilently => IsPlatformSupported && CachedId.Length > 0;

    /// <summary>Of the last player, even if he has signed out.</summary>
    public string UserId => m_credential?.UserId ?? "";

    private static string CachedId => World.Current.Preferences.GetText(CACHE_SIWA_USER_ID);

    public void AddListener(Listener listener) => m_notifyListeners.Add(listener);

    /// <param name="onlySilent">Fails rather than show anything.</param>
    public void SignIn(bool onlySilent)
    {
        if (!IsPlatformSupported) Tell(static listener => listener.OnSignedInError(SignInType.Silent, new(ErrorType.UnsupportedPlatform)));
        else if (IsSignedIn) Tell(listener => listener.OnSignedInSuccess(SignInType.Silent, m_credential!));
        else if (State == SignInState.SigningIn) { }
        else if (CanSignInSilently || !onlySilent) Try(CanSignInSilently ? SignInType.Silent : SignInType.Quick, !onlySilent);
        else Tell(static listener => listener.OnSignedInError(SignInType.Silent, new(ErrorType.CredentialRevoked)));
    }

    public void SignOut()
    {
        if (IsSignedIn) Leave();
    }

    private void Try(SignInType type, bool cascade)
    {
        (State, cascades) = (SignInState.SigningIn, cascade);
        Tell(listener => listener.OnSigningIn(type));
        if (type == SignInType.Silent) m_manager!.GetCredentialState(CachedId, OnState, error => Failed(type, error));
        else if (type == SignInType.Quick) m_manager!.QuickSignIn(credential => Succeeded(type, credential), error => Failed(type, error));
        else m_manager!.FirstSignIn(m_signInOptions, credential => Succeeded(type, credential), error => Failed(type, error));
    }

    /// <summary>An identity that moved elsewhere is as good as none.</summary>
    private void OnState(CredentialState state)
    {
        if (state == CredentialState.Authorized)
        {
            Succeeded(SignInType.Silent, new(CachedId));
            return;
        }
        Forget();
        Failed(SignInType.Silent, new(ErrorType.CredentialRevoked));
    }

    private void Succeeded(SignInType type, SignInCredential credential)
    {
        (State, m_credential) = (SignInState.SignedIn, credential);
        World.Current.Preferences.SetText(CACHE_SIWA_USER_ID, credential.UserId);
        World.Current.Preferences.Save();
        Tell(listener => listener.OnSignedInSuccess(type, credential));
    }

    private void Failed(SignInType type, SignInError error)
    {
        if (cascades && type != SignInType.First)
        {
            Try(type + 1, true);
            return;
        }
        State = SignInState.UnsignedIn;
        Tell(listener => listener.OnSignedInError(type, error));
    }

    private void Leave()
    {
        if (State == SignInState.SigningIn) return;
        State = SignInState.UnsignedIn;
        Forget();
        Tell(static listener => listener.OnSignedOut());
    }

    private static void Forget()
    {
        World.Current.Preferences.Delete(CACHE_SIWA_USER_ID);
        World.Current.Preferences.Save();
    }

    private void Tell(Action<Listener> what)
    {
        foreach (var listener in m_notifyListeners.ToArray()) what(listener);
    }
}

/// <summary>Makes that service one of the platforms to which an account can be linked.</summary>
public sealed class SIWAListener : SIWAFacade.Listener, ISocialPlatform
{
    private readonly SIWAFacade m_siwaFacade;

    public SIWAListener(SIWAFacade facade)
    {
        m_siwaFacade = facade;
        facade.AddListener(this);
    }

    public bool IsLoggedIn => m_siwaFacade.IsSignedIn;
    public string GetUserID => m_siwaFacade.UserId;
    public string UserName => "";

    public void LogIn() => m_siwaFacade.SignIn(onlySilent: false);
    public void LogOut() => m_siwaFacade.SignOut();

    /// <summary>Without a payload there is nothing that the server could check, and nothing to choose.</summary>
    public override void OnSignedInSuccess(SIWAFacade.SignInType type, SIWAFacade.SignInCredential credential)
    {
        if (credential.Payload.Length == 0) GameSessionManager.SharedInstance.OnMergeSuccess();
        else SocialPlatformManager.SharedInstance.OnGetPlatformToken(ZephraConstants.SOCIAL_PLATFORM_SIWA, JsonReading.Parse(credential.Payload));
    }
}
