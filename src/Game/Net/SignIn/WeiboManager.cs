using System.Globalization;

namespace Stonewake.Game.Net;

/// <summary>A sign-in service, on systems that have it. What comes of a sign-in it tells the manager as an event.</summary>
public interface IWeibo
{
    void WeiboManager_Initialise(string appKey, string redirectUrl, string scope);
    void WeiboManager_LogIn();
    void WeiboManager_LogOut(string token);

    /// <summary>Hides a text with a key that only this device has, and shows it again; null if it has no such key.</summary>
    string? Protect(string secret);
    string? Reveal(string hidden);
}

/// <summary>This system has no such service: every sign-in fails.</summary>
internal sealed class NoWeibo : IWeibo
{
    public void WeiboManager_Initialise(string appKey, string redirectUrl, string scope) { }

    public void WeiboManager_LogIn() => NativeEventsManager.onNativeEvent(
        """{"EVENT_TYPE":"EventTypeWeibo","EVENT_NAME":"WeiboLoginFailed","EVENT_PARAMS":{"error":"not available"}}""");

    public void WeiboManager_LogOut(string token) { }
    public string? Protect(string secret) => null;
    public string? Reveal(string hidden) => null;
}

/// <summary>Signs the player in with that service and remembers it until the sign-in runs out.</summary>
public sealed class WeiboManager(IWeibo service) : ISocialPlatform
{
    private const string KEY_EXTERNAL_WEIBO_LOGIN_INFO = "Weibo.LoginInfo", WEIBO_REQUEST_PROFILE = "Weibo.Request.Profile";

    public enum ELoginState { E_NOT_LOGGED, E_LOGGING, E_LOGGED }

    public class WeiboListenerBase
    {
        public virtual void onLogInCompleted() { }
        public virtual void onLogInCancelled() { }
        public virtual void onLogInFailed(string error) { }
        public virtual void onLogOut() { }
    }

    /// <param name="Expiry">Seconds since 1970.</param>
    private sealed record LoginInfo(string Token = "", string RefreshToken = "", string UID = "", string UserName = "", long Expiry = 0);

    private readonly List<WeiboListenerBase> listeners = [];
    private LoginInfo info = new();
    private bool isInitialised;

    public ELoginState State { get; private set; }
    public bool IsLoggedIn => State == ELoginState.E_LOGGED;
    public bool IsSigningIn => State == ELoginState.E_LOGGING;
    public string GetUserID => IsLoggedIn ? info.UID : "";
    public string UserName => IsLoggedIn ? info.UserName : "";

    // Known once the profile has come.
    private string gender = "";
    public string GetAuthUserGender() => gender;
    private string profileImageUrl = "";
    public string GetAuthUserProfileImageUrl() => profileImageUrl;

    public bool IsSessionValid => (TimeUtils.NowUTC - DateTime.UnixEpoch).TotalSeconds < info.Expiry && info.Token.Length > 0;

    private static PreferenceStore Kept => World.Current.Preferences;

    public void AddWeiboListener(WeiboListenerBase listener)
    {
        if (!listeners.Contains(listener)) listeners.Add(listener);
    }

    public void LogIn()
    {
        Initialise();
        if (IsLoggedIn) OnLoginDone();
        if (State != ELoginState.E_NOT_LOGGED) return;
        State = ELoginState.E_LOGGING;
        if (IsSessionValid) OnLoginCallback(info);
        else service.WeiboManager_LogIn();
    }

    public void LogOut()
    {
        if (State == ELoginState.E_LOGGING) Leave(static listener => listener.onLogInCancelled());
        if (State != ELoginState.E_LOGGED) return;
        service.WeiboManager_LogOut(info.Token);
        Leave(static listener => listener.onLogOut());
    }

    /// <summary>The sign-in does without: it only brings a name and a picture.</summary>
    public void RequestProfile()
    {
        if (!IsLoggedIn || ZephraSettings.Current is not { m_strWeiboProfileHost: { Length: > 0 } host }) return;
        NetworkManager.SharedInstance.UploadExternalPacket($"https://{host}/2/users/show.json", "GET", WEIBO_REQUEST_PROFILE,
            new OrderedDictionary<string, string> { ["access_token"] = info.Token, ["uid"] = info.UID }, (_, status, body) => OnWeiboResponse(status, body));
    }

    /// <param name="status">As on the web.</param>
    public void OnWeiboResponse(int status, string body)
    {
        if (!IsLoggedIn) return;
        if (status != 200 || JsonReading.Parse(body) is not { } profile)
        {
            Leave(listener => listener.onLogInFailed("OnWeiboResponse error: "
                + (status == 200 ? "Cannot parse profile response: " + body : status.ToString(CultureInfo.InvariantCulture))));
            return;
        }
        info = info with { UserName = profile.Text("screen_name") };
        (gender, profileImageUrl) = (profile.Text("gender"), profile.Text("profile_image_url"));
        Save();
        OnLoginDone();
    }

    /// <summary>Something that the service has told.</summary>
    public void OnNativeEvent(string json)
    {
        if (State != ELoginState.E_LOGGING || JsonReading.Parse(json) is not { } told) return;
        var parameters = told.At("EVENT_PARAMS");
        switch (told.Text("EVENT_NAME"))
        {
            // A login without a known end counts for this run only.
            case "WeiboLoginCompleted":
                OnLoginCallback(new(parameters.Text("token"), parameters.Text("refreshToken"), parameters.Text("uid"), "", parameters.Long("expiry")));
                break;
            case "WeiboLoginCancelled": Leave(static listener => listener.onLogInCancelled()); break;
            case "WeiboLoginFailed": Leave(listener => listener.onLogInFailed(parameters.Text("error"))); break;
        }
    }

    private void Initialise()
    {
        if (isInitialised || ZephraSettings.Current is not { } settings) return;
        isInitialised = true;
        Load();
        var environment = (int)settings.m_iBuildEnvironmentSelected;
        service.WeiboManager_Initialise(settings.m_strWeiboAppKey.ElementAtOrDefault(environment) ?? "",
            settings.m_strWeiboRedirectURL.ElementAtOrDefault(environment) ?? "", "all");
    }

    private void OnLoginCallback(LoginInfo answer)
    {
        if (answer.RefreshToken.Contains("error"))
        {
            Leave(static listener => listener.onLogInFailed("Unknow error"));
            return;
        }
        info = answer;
        Save();
        OnLoginDone();
    }

    private void OnLoginDone()
    {
        State = ELoginState.E_LOGGED;
        SocialPlatformManager.SharedInstance.OnGetPlatformToken(ZephraConstants.SOCIAL_PLATFORM_WEIBO, new JsonObject { ["token"] = info.Token });
        foreach (var listener in listeners.ToArray()) listener.onLogInCompleted();
    }

    private void Leave(Action<WeiboListenerBase> tell)
    {
        (State, info, gender, profileImageUrl) = (ELoginState.E_NOT_LOGGED, new(), "", "");
        Kept.Delete(KEY_EXTERNAL_WEIBO_LOGIN_INFO);
        Kept.Save();
        foreach (var listener in listeners.ToArray()) tell(listener);
    }

    /// <summary>A token that cannot be hidden is not written down: the player signs in again.</summary>
    private void Save()
    {
        if (service.Protect(info.Token) is not { } token || service.Protect(info.RefreshToken) is not { } refreshToken) return;
        Kept.SetText(KEY_EXTERNAL_WEIBO_LOGIN_INFO, new JsonObject
        {
            ["token"] = token, ["refreshToken"] = refreshToken, ["uid"] = info.UID,
            ["userName"] = info.UserName, ["expiry"] = info.Expiry.ToString(CultureInfo.InvariantCulture),
        }.ToJsonString());
        Kept.Save();
    }

    private void Load()
    {
        var stored = JsonReading.Parse(Kept.GetText(KEY_EXTERNAL_WEIBO_LOGIN_INFO));
        if (service.Reveal(stored.Text("token")) is { } token)
            info = new(token, service.Reveal(stored.Text("refreshToken")) ?? "", stored.Text("uid"), stored.Text("userName"), stored.Long("expiry"));
    }
}

internal static class WeiboEvents
{
    [NativeEvent("EventTypeWeibo")]
    private static void onNativeEventWeibo(string text) =>
        (SocialPlatformManager.SharedInstance.Find(ZephraConstants.SOCIAL_PLATFORM_WEIBO) as WeiboManager)?.OnNativeEvent(text);
}
