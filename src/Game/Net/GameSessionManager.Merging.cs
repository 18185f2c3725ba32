/*
 * Links the player's account with a platform identity, or moves between accounts by a code.
 * Requests go out through the server manager, and the replies arrive in the handlers that
 * RegisterMerging sets up, which tell the listener. When a reply offers accounts, they are kept in
 * fields until the player decides; taking the online one only replaces the stored login id, so it
 * counts from the next login. Linking needs a platform token handed over beforehand by
 * KeepPlatformToken.
 */
using System.Globalization;
using System.Text;

namespace Stonewake.Game.Net;

/// <summary>One player, several devices: an identity of a platform or a short code leads to the same account. Where both sides have
/// a game, the player keeps one.</summary>
public sealed partial class GameSessionManager
{
    private const string MergeRequest = "/api/merge/c", MergePassRequest = "/api/merge/d", MergePassUse = "/api/merge/e", MergeOrphaned = "/api/merge/orphaned";
    private const string NoName = "NAME_NOT_AVAILABLE", KEY_MERGED_PLATFORM = "Merge.SocialPlatform";

    /// <summary>
    /// Kept after the reply, because the player's choice comes later and UseOnlineAccount reads the
    /// login id from here.
    /// </summary>
    private JsonObject? m_kMergeLocalAccount, m_kMergeOnlineAccount;
    private JsonNode? m_kSocialPlatformTokenDataJSON;

    public JsonObject? GetMergeLocalAccount() => m_kMergeLocalAccount;
    public JsonObject? GetMergeOnlineAccount() => m_kMergeOnlineAccount;

    /// <summary>The identity whose game the player has declined.</summary>
    public string GetLastMergePopupID() => m_strLastMergePopupID;

    /// <summary>The player does not want to be signed in at the start.</summary>
    public bool IsSocialPlatformLoginCancelled
    {
        get => m_bIsSocialPlatformLoginCancelled;
        set
        {
            m_bIsSocialPlatformLoginCancelled = value;
            SaveKeys();
        }
    }

    public void ResetMergePopupRestriction() => SetRestriction("");

    public void ResetSocialPlatformCancelState()
    {
        // Sets the field and not the property, so that the preferences are saved once, by the call
        // below.
        m_bIsSocialPlatformLoginCancelled = false;
        ResetMergePopupRestriction();
    }

    public void LogInToSocialPlatform(bool atStart, string? platformId = null, bool forceMerge = false) =>
        SocialPlatformManager.SharedInstance.LogIn(platformId ?? Server.GetSocialPlatform(), atStart, forceMerge);

    public void LogOutFromSocialPlatform(string? platformId = null) => SocialPlatformManager.SharedInstance.LogOut(platformId ?? Server.GetSocialPlatform());

    public bool CheckIfSocialPlatformAuthenticated(string? platformId = null) =>
        SocialPlatformManager.SharedInstance.CheckIfAuthenticated(platformId ?? Server.GetSocialPlatform());

    public void ProcessSocialPlatformSettingsButton(string? platformId = null) =>
        SocialPlatformManager.SharedInstance.ProcessSettingsButton(platformId ?? Server.GetSocialPlatform());

    /// <summary>What proves the identity. It stays in memory.</summary>
    internal void KeepPlatformToken(JsonNode? token) => m_kSocialPlatformTokenDataJSON = token;
    internal bool HasPlatformToken => m_kSocialPlatformTokenDataJSON is not null;

    /// <summary>Asks the server to link this account with an identity. False without one, or without its proof.</summary>
    public bool ProcessMergeAccounts(string platformId, string userId, string userName, bool force)
    {
        if (userId.Length == 0 || m_kSocialPlatformTokenDataJSON is not { } token) return false;
        // True without a request: the identity is usable, but there is no logged-in account to
        // link yet. A caller can't take true as a sign that a reply will come.
        if (!m_bIsLogged) return true;
        // The token is cloned because a JSON node can have only one parent, and the kept one is
        // needed again for later requests.
        var body = new JsonObject { ["targetPlatform"] = platformId, ["targetPlatformId"] = userId, ["targetPlatformCredentials"] = token.DeepClone() };
        // These two services tell no name.
        if (platformId is not (ZephraConstants.SOCIAL_PLATFORM_SIWA or ZephraConstants.SOCIAL_PLATFORM_VEXO))
            body["targetPlatformData"] = new JsonObject { ["name"] = EscapeName(userName.Length > 0 ? userName : NoName), ["alias"] = "" };
        body["force"] = force;
        Server.SendCommand(MergeRequest, ServerManager.AsPlayer(), body: body.ToJsonString());
        return true;
    }

    /// <summary>The platform with which this account was linked last; empty without one.</summary>
    public string GetStoreCachedMergedSocialPlatform() => Preferences.GetText(KEY_MERGED_PLATFORM);

    internal void OnMergeSuccess()
    {
        if (TrackingStatesManager.CanTrack) TrackingManager.SharedInstance.StorePreviousMergeInfo(EMergeType.E_MERGE_DIRECT);
        // Stored before the listener is told, so that it already reads the new platform.
        StoreCachedMergedSocialPlatform();
        m_kGameSessionListener?.onMergeSucceeded();
    }

    /// <summary>The player has chosen between two games.</summary>
    /// <param name="online">He goes on with the one that the identity belongs to; the game on this device is given up.</param>
    public void MergeConfirmAfterPopup(bool online)
    {
        if (online)
        {
            UseOnlineAccount(EMergeType.E_MERGE_SELECTED_GC);
            return;
        }
        // The player keeps this device's game. For a game service the identity is remembered as
        // declined, and its id is read before the log-out. The account id stays as it is.
        var platform = SocialPlatformManager.SharedInstance.CurrentPlatformId ?? Server.GetSocialPlatform();
        if (SocialPlatformManager.IsGameService(platform)) SetRestriction(SocialPlatformManager.SharedInstance.Find(platform)?.GetUserID ?? "");
        LogOutFromSocialPlatform(platform);
    }

    /// <summary>The player takes the only account that is offered.</summary>
    public void SetAnonymousPlatformUserIDFromMergeOnlineAccount() => UseOnlineAccount(EMergeType.E_MERGE_NEW_USER_WITH_GC);

    /// <summary>The next login uses the account of the offer. Nobody will find the one of this device again.</summary>
    private void UseOnlineAccount(EMergeType kind)
    {
        // Without an offer nothing may be given up, so this check comes before the orphan request.
        if (m_kMergeOnlineAccount is null) return;
        // The request and the event come before the login id is replaced, while the old account is
        // still the current one.
        Server.SendCommand(MergeOrphaned, ServerManager.AsPlayer());
        m_kGameSessionListener?.onMergeOrphaned(GetUID());
        if (TrackingStatesManager.CanTrack) TrackingManager.SharedInstance.StorePreviousMergeInfo(kind);
        ResetSocialPlatformCancelState();
        StoreCachedMergedSocialPlatform();
        // An offer with "mappings": {"game": "123"} makes "123" the id of the next login. This
        // also saves it.
        SetAnonymousPlatformUserID(m_kMergeOnlineAccount.Members("mappings").Text(AnonymousPlatform));
    }

    /// <summary>Asks for a code with which another device comes to this account.</summary>
    public void MergeXPlatformRequestPass()
    {
        // When not logged in, nothing is sent and the listener hears nothing.
        if (m_bIsLogged) Server.SendCommand(MergePassRequest, ServerManager.AsPlayer());
    }

    /// <param name="pass">The code of the other device, without the lines between its groups.</param>
    public void MergeXPlatformSendPass(string pass)
    {
        if (!m_bIsLogged) return;
        var platform = Server.GetSocialPlatform();
        // This device's own identity goes along with the code. The id is empty if the platform
        // isn't registered, and the token is null if none was kept.
        Server.SendCommand(MergePassUse, ServerManager.AsPlayer(), body: new JsonObject
        {
            ["migrationPass"] = pass,
            ["targetPlatform"] = platform,
            ["targetPlatformId"] = SocialPlatformManager.SharedInstance.Find(platform)?.GetUserID ?? "",
            ["targetPlatformToken"] = m_kSocialPlatformTokenDataJSON?.DeepClone(),
        }.ToJsonString());
    }

    private void RegisterMerging()
    {
        // Services are passed as factories, so that one is built only if its place is free;
        // building the last one also adds a component to the game.
        Offer(ZephraConstants.SOCIAL_PLATFORM_SIWA, static () => new SIWAListener(new SIWAFacade()));
        Offer(ZephraConstants.SOCIAL_PLATFORM_WEIBO, static () => new WeiboManager(new NoWeibo()));
        Offer(ZephraConstants.SOCIAL_PLATFORM_VEXO, static () => GameContext.SharedInstance.AddMainComponent<VEXOSocialPlatformManager>());
        Network.RegistryEndPoint(MergeRequest, NetworkManager.EPacketEncryption.E_ENCRYPTION_AES,
            [200, 201, 204, 300, 302, 400, 401, 403, 409, 500, 503], OnMergeResponse);
        Network.RegistryEndPoint(MergePassRequest, NetworkManager.EPacketEncryption.E_ENCRYPTION_AES, [201, 400, 500], OnMergeXPlatformPass);
        Network.RegistryEndPoint(MergePassUse, NetworkManager.EPacketEncryption.E_ENCRYPTION_AES, [200, 400, 401, 404, 500], OnMergeXPlatformResponse);
        // The reply to giving up an account changes nothing here; the switch to the other account
        // doesn't wait for it.
        Network.RegistryEndPoint(MergeOrphaned, NetworkManager.EPacketEncryption.E_ENCRYPTION_AES, [200, 204, 400, 500], static (_, _, _) => false);
    }

    /// <summary>Whoever brings a system may have added a service of his own.</summary>
    private static void Offer(string platformId, Func<ISocialPlatform> make)
    {
        if (SocialPlatformManager.SharedInstance.Find(platformId) is null) SocialPlatformManager.SharedInstance.Add(platformId, make());
    }

    private bool OnMergeResponse(string? body, string url, int status)
    {
        switch (status)
        {
            case 200 or 201 or 204: OnMergeSuccess(); break;
            // 300 brings accounts keyed by id, while 302 brings a single account as the whole
            // body.
            case 300: OfferAccounts(JsonReading.Parse(body) as JsonObject); break;
            case 302:
                m_kMergeOnlineAccount = JsonReading.Parse(body) as JsonObject;
                m_kGameSessionListener?.onMergeShowPopupNeeded(ZephraConstants.PopupMergeType.POPUP_MERGE_DIFFERENT_GAMECENTER_ACOUNT_WITH_PROGRESS,
                    null, m_kMergeOnlineAccount);
                break;
            case 409:
                // The failure is told before the popup. False, unlike in the default case, says
                // that the player need not be signed out of the platform.
                m_kGameSessionListener?.onMergeFailed(false);
                m_kGameSessionListener?.onMergeShowPopupNeeded(ZephraConstants.PopupMergeType.POPUP_MERGE_DIFFERENT_GAMECENTER_ACOUNT_WITHOUT_PROGRESS,
                    null, null);
                break;
            default: m_kGameSessionListener?.onMergeFailed(true); break;
        }
        return false;
    }

    /// <summary>The reply names both accounts by their ids.</summary>
    private void OfferAccounts(JsonObject? accounts)
    {
        // Clears the last offer, so that a reply without usable accounts can't leave an old one to
        // be chosen. The popup event is still sent then, with null accounts.
        m_kMergeLocalAccount = m_kMergeOnlineAccount = null;
        foreach (var (uid, account) in accounts ?? [])
        {
            // With "7" as the own id, a reply of {"7": {"lastSession": 5}, "9": {"mappings": {}}}
            // makes "9" the online account and "7" the local one. If several entries fit, the last
            // wins.
            if (uid != m_strUID && account.Has("mappings")) m_kMergeOnlineAccount = (JsonObject)account!.DeepClone();
            else if (account.Has("lastSession")) m_kMergeLocalAccount = (JsonObject)account!.DeepClone();
        }
        // For a new player the local account is kept in its field but withheld from the popup,
        // which then offers only the online one.
        var isNew = Server.GetServerAuthBConfig().Flag("new");
        m_kGameSessionListener?.onMergeShowPopupNeeded(
            isNew
                ? ZephraConstants.PopupMergeType.POPUP_MERGE_DIFFERENT_GAMECENTER_ACOUNT_WITH_PROGRESS
                : ZephraConstants.PopupMergeType.POPUP_MERGE_LOCAL_OR_ONLINE_ACCOUNTS,
            isNew ? null : m_kMergeLocalAccount, m_kMergeOnlineAccount);
    }

    private bool OnMergeXPlatformPass(string? body, string url, int status)
    {
        var reply = JsonReading.Parse(body);
        if (status == 201) m_kGameSessionListener?.onMergeXPlatformPass(reply.Text("pass"), reply.Long("secondsToExpire"));
        else m_kGameSessionListener?.onMergeXPlatformPassFailed();
        return false;
    }

    private bool OnMergeXPlatformResponse(string? body, string url, int status)
    {
        // Only the first pair counts: {"loginWith": {"game": "42"}} reports platform "game" and id
        // "42". A 200 without such a pair ends as an UNKNOWN failure.
        if (status == 200 && JsonReading.Parse(body).Members("loginWith")?.FirstOrDefault() is { Value: not null } login)
            m_kGameSessionListener?.onMergeXPlatformSucceeded(login.Key, login.Value.AsText());
        else m_kGameSessionListener?.onMergeXPlatformFailed(status switch
        {
            401 => EMergeXPlatformErrorResult.E_MERGE_ERROR_NOT_VALID,
            404 => EMergeXPlatformErrorResult.E_MERGE_ERROR_EXPIRED,
            _ => EMergeXPlatformErrorResult.E_MERGE_ERROR_UNKNOWN,
        });
        return false;
    }

    private static void StoreCachedMergedSocialPlatform()
    {
        // Without a current platform this stores an empty text, which reads the same as never
        // linked.
        Preferences.SetText(KEY_MERGED_PLATFORM, SocialPlatformManager.SharedInstance.CurrentPlatformId ?? "");
        Preferences.Save();
    }

    private void SetRestriction(string userId)
    {
        m_strLastMergePopupID = userId;
        SaveKeys();
    }

    private static string EscapeName(string name)
    {
        var text = new StringBuilder();
        foreach (var letter in name) text.Append(letter > 127 ? "\\u" + ((int)letter).ToString("x4", CultureInfo.InvariantCulture) : letter);
        return text.ToString();
    }
}
