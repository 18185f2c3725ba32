namespace Stonewake.Game.Net;

/// <summary>Settles with the server what was played without it. Each stretch without a connection has a number of its own.</summary>
public sealed class OfflineSessionManager : Component
{
    private const string CMD_SYNC = "sync", KEY_CACHED_OFFLINE_SESSION_ID = "CachedOfflineSessionID";

    /// <summary>Whose state counts from now on.</summary>
    public enum eOfflineSessionSyncResult { E_DOWNLOAD_REQUIRED, E_UPLOAD_REQUIRED, E_USER_ACTION_REQUIRED, E_SYNC_MATCH }

    public class OfflineSessionListener
    {
        public virtual void onSyncReceived(eOfflineSessionSyncResult result) { }
    }

    private OfflineSessionListener? m_kOfflineSessionListener;
    private int m_iPreviousSessionID = -1;

    public static OfflineSessionManager SharedInstance => GameContext.SharedInstance.AddMainComponent<OfflineSessionManager>();

    private static PreferenceStore Preferences => World.Current.Preferences;
    private static GameSessionManager Session => GameSessionManager.SharedInstance;

    public void SetListener(OfflineSessionListener? listener) => m_kOfflineSessionListener = listener;
    public OfflineSessionListener? GetListener() => m_kOfflineSessionListener;

    public int GetCurrentOfflineSessionID() => Preferences.GetInt(KEY_CACHED_OFFLINE_SESSION_ID);
    public int GetPreviousOfflineSessionID() => m_iPreviousSessionID == -1 ? m_iPreviousSessionID = GetCurrentOfflineSessionID() : m_iPreviousSessionID;

    public int GetNewOfflineSessionID()
    {
        SetLastOnlineSessionID(GetCurrentOfflineSessionID() + 1);
        return GetCurrentOfflineSessionID();
    }

    public void SetLastOnlineSessionID(int sessionId)
    {
        m_iPreviousSessionID = GetCurrentOfflineSessionID();
        Preferences.SetInt(KEY_CACHED_OFFLINE_SESSION_ID, sessionId);
        Preferences.Save();
    }

    /// <param name="progress">What was played.</param>
    public void SendSyncCommand(int lastSave, JsonNode? progress)
    {
        var body = new JsonObject
        {
            ["args"] = new JsonArray(new JsonObject
            {
                ["lastSession"] = GetPreviousOfflineSessionID(), ["lastSave"] = lastSave, ["progress"] = progress?.DeepClone()
            }),
            ["sid"] = Session.GetSessionID(),
        };
        ServerManager.SharedInstance.FlushActionsNow(GameSessionManager.GAME_END_POINT, CMD_SYNC, body, body);
    }

    protected override void OnCreated() =>
        NetworkManager.SharedInstance.RegistryCmdToEndPoint(GameSessionManager.GAME_END_POINT, CMD_SYNC, OnOfflineSyncResponse);

    private bool OnOfflineSyncResponse(string? body, string url, int status)
    {
        if (JsonReading.Parse(body) is not { } reply) return true;
        if (status != 200)
        {
            Session.LogOutFromServer(false, false);
            return true;
        }
        var result = reply.At("res").Text("status") switch
        {
            "UPLOAD_REQUIRED" => eOfflineSessionSyncResult.E_UPLOAD_REQUIRED,
            "USER_ACTION_REQUIRED" => eOfflineSessionSyncResult.E_USER_ACTION_REQUIRED,
            "SYNC_MATCH" => eOfflineSessionSyncResult.E_SYNC_MATCH,
            _ => eOfflineSessionSyncResult.E_DOWNLOAD_REQUIRED,
        };
        SetLastOnlineSessionID(reply.Int("sid"));
        Session.SetSessionID(reply.Int("sid"));
        if (result == eOfflineSessionSyncResult.E_DOWNLOAD_REQUIRED) TrackingManager.SharedInstance.DiscardAllCurrentTrackingLogs();
        m_kOfflineSessionListener?.onSyncReceived(result);
        return true;
    }
}
