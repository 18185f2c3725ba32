using System.Text.Json;

namespace Stonewake.Game.Tracking;

/// <summary>The player-id service: one id for the player in all games of their maker, and events that go there.</summary>
public sealed class VEXOManager : Component
{
    public const string c_strVEXOLogsFolder = "vexoLogs", VEXO_LOG_STORED_FILE = "vexoLogsStored.0", VEXO_LOG_STORED_FILE_SEC = "vexoLogsStoredSec.0";
    public const int MAX_VEXO_CACHE_SIZE = 1048576;
    private const string StartEvent = "game.start";

    public enum VEXOEventRecordStatus
    {
        Success, InternalError, ContextCreationInvalid,
        ContextCreationButAlreadyExist, ContextDeletionButDoesNotExist, PushEventResultEnd
    }

    private string m_strApplicationID = "", m_strApplicationBuildID = "", m_strGameVersion = "", m_strGameSku = "";
    private IReadOnlyList<string> m_kCacheEventsIDs = [];
    private int m_iCachedFileMaxSize = -1;

    public static VEXOManager SharedInstance => GameContext.SharedInstance.AddMainComponent<VEXOManager>();

    private static NorvservicesManager Session => NorvservicesManager.SharedInstance;

    /// <summary>Without both ids the service stays off.</summary>
    public void Initialise(string applicationID, string applicationBuildID, string gameVersion,
        string gameSku, IReadOnlyList<string> cachedEventIDs, int cachedFileMaxSize) =>
        (m_strApplicationID, m_strApplicationBuildID, m_strGameVersion, m_strGameSku, m_kCacheEventsIDs, m_iCachedFileMaxSize) = (applicationID,
            applicationBuildID, gameVersion, gameSku, cachedEventIDs, cachedFileMaxSize);

    public bool CheckIfInitialised() => m_strApplicationID.Length > 0 && m_strApplicationBuildID.Length > 0;
    public bool CanInitialise() => !Session.IsSessionCreated && !Session.IsSessionCreating;
    public bool CheckVEXOSessionOpened() => CheckIfInitialised() && Session.IsSessionCreated;
    public string GetProfileID() => CheckIfInitialised() ? Session.GetNorvServicesProfileID() : "";
    public int GetCachedFileMaxSize() => m_iCachedFileMaxSize;
    public void SetCachedEventIDs(IReadOnlyList<string> names) => m_kCacheEventsIDs = names;

    public void StartSession(string startEvent)
    {
        if (CheckIfInitialised())
            Session.InitNorvServices(m_strApplicationID, m_strApplicationBuildID, m_strGameSku, m_strGameVersion, startEvent, m_kCacheEventsIDs);
    }

    /// <summary>The first event opens the session.</summary>
    public VEXOEventRecordStatus LogEvent(string eventName, IReadOnlyDictionary<string, object?> parameters)
    {
        if (!CheckIfInitialised() || eventName.Length == 0) return VEXOEventRecordStatus.InternalError;
        var data = new JsonObject(parameters.Select(static entry => KeyValuePair.Create(entry.Key, JsonSerializer.SerializeToNode(entry.Value))));
        if (eventName == StartEvent)
        {
            StartSession(data.ToJsonString());
            return VEXOEventRecordStatus.Success;
        }
        return Session.SendEvent(eventName.Replace("custom.", ""), data) ? VEXOEventRecordStatus.Success : VEXOEventRecordStatus.InternalError;
    }

    public void SaveOfflineUnsentEvents(bool lazyEvaluation)
    {
        if (CheckIfInitialised()) Session.SaveUnsentEvents(lazyEvaluation);
    }
}
