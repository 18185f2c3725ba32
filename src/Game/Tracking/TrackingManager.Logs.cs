namespace Stonewake.Game.Tracking;

/// <summary>From the disk to the server.</summary>
public sealed partial class TrackingManager
{
    public const string COLLECT_TRACKING = "/api/sessionTracking/collect";
    private const string c_strTrackingLogsFolder = "trackingLogs";
    private const int Taken = 200, NotAllowed = 406, Empty = 411;

    private readonly Queue<ZipAndTrackRequest> m_kZipAndTrackRequests = [];
    private TrackingLogs? m_kLogs;
    private ZipAndTrackRequest? m_kCurrentZipAndTrackRequest;
    private Task<List<ZipAndTrackRequest>>? pass;
    private JsonObject? m_kMergeEvent;
    private string m_strCurrentLogDay = "", m_strTrackingPlatform = "";
    private bool m_bNeedToZipAndSendLogFiles, m_bAvoidToSendLogsToServer, m_bCheckFileSize;
    private double? m_fTimeWhenGoBackground;
    private int m_iLogEventIdx;

    private TrackingLogs Logs => m_kLogs ??= new(FileUtils.GetDeviceStoragePath(c_strTrackingLogsFolder), World.Current.Log);

    private string CurrentFolder => string.Join(Path.DirectorySeparatorChar, m_strCurrentLogDay, FolderName(m_strTrackingPlatform),
        FolderName(m_kTrackingManagerConfig!.m_strTrackingID), m_kTrackingManagerConfig.m_iSessionNumber);

    /// <summary>Two accounts become one. The next log tells of it.</summary>
    public void StorePreviousMergeInfo(GameSessionManager.EMergeType type) =>
        m_kMergeEvent = new()
        {
            ["mergeType"] = type.ToString(), ["fromPlatform"] = m_strTrackingPlatform, ["fromUserID"] = GameSessionManager.SharedInstance.GetUID()
        };

    /// <summary>Nothing of the record is left on this device.</summary>
    public void DiscardAllCurrentTrackingLogs()
    {
        m_kCurrentPendingTrackingEvents.Clear();
        m_kCurrentPendingGDPRTrackingEvents.Clear();
        m_kZipAndTrackRequests.Clear();
        (pass, m_kCurrentZipAndTrackRequest, m_kMergeEvent) = (null, null, null);
        Logs.RemoveAll();
    }

    /// <summary>The player was away for a moment only, so this session goes on from the last one.</summary>
    public bool IsSetToUnifyLog()
    {
        if (m_fTimeWhenGoBackground is not { } since) return false;
        m_fTimeWhenGoBackground = null;
        return Now - since < m_kTrackingManagerConfig!.m_iClientSessionMaxBackgroundIntervalSec;
    }

    public void WriteEventToDisk(TrackingEvent tracked) => Logs.WriteEvent(CurrentFolder, tracked, m_iStartingEventTime, m_iLogEventIdx++);

    public void CreateLogFile()
    {
        var merge = m_kMergeEvent;
        m_kMergeEvent = null;
        if (merge is not null)
        {
            merge["toPlatform"] = m_strTrackingPlatform;
            merge["toUserID"] = GameSessionManager.SharedInstance.GetUID();
            merge = new() { ["e"] = m_kTrackingManagerConfig!.m_strMergeAccountEventName, ["o"] = 0, ["p"] = merge };
        }
        Logs.WriteLog(CurrentFolder, Header(IsSetToUnifyLog()), merge, Wanted());
    }

    private static string FolderName(string text) => string.Concat(text.Where(static letter => char.IsAsciiLetterOrDigit(letter) || letter is '-' or '_'));

    private JsonObject Header(bool unified)
    {
        var config = m_kTrackingManagerConfig!;
        var header = new JsonObject
        {
            ["v"] = config.m_strClientVersion, ["dv"] = DeviceUtilsManager.GetDeviceModel(), ["pwl"] = config.m_bPaymentsWhiteListed ? "t" : "f"
        };
        if (unified) header["unify"] = "t";
        header["t"] = m_iStartingEventTime;
        header["p"] = ZephraSettings.Current is null ? "Android" : "Google Play";
        header["s"] = m_strTrackingPlatform;
        header["trackingID"] = config.m_strTrackingID;
        if (config.m_strUserIDOptional.Length > 0) header["uidOpt"] = config.m_strUserIDOptional;
        return header;
    }

    private TrackingLogs.Wanted Wanted() =>
        new(CurrentFolder, Header(unified: false), m_kTrackingManagerConfig!.m_strUserIDOptional,
            m_kTrackingManagerConfig.m_iMaxCachedLoggedDays, TimeUtils.NowUTC, m_bCheckFileSize);

    /// <summary>The server must know of the player's consent before it gets the record.</summary>
    private void CheckSendLogsToServer()
    {
        if (!m_bNeedToZipAndSendLogFiles && pass is null && m_kZipAndTrackRequests.Count == 0) return;
        if (m_kCurrentZipAndTrackRequest is not null || !GDPRManager.MayRecord || !GameSessionManager.SharedInstance.IsLogged()) return;
        if (pass is { IsCompleted: true })
        {
            foreach (var request in pass.Result) m_kZipAndTrackRequests.Enqueue(request);
            pass = null;
        }
        if (m_kZipAndTrackRequests.Count > 0)
        {
            if (GDPRManager.SharedInstance.NotifyConsentState == GDPRManager.ENotifyConsentState.InSync)
                Upload(m_kCurrentZipAndTrackRequest = m_kZipAndTrackRequests.Dequeue());
        }
        else if (m_bNeedToZipAndSendLogFiles && pass is null)
        {
            m_bNeedToZipAndSendLogFiles = false;
            pass = Logs.ZipAndTrackLogsToServer(Wanted(), sends: !m_bAvoidToSendLogsToServer);
        }
    }

    private void Upload(ZipAndTrackRequest request)
    {
        var parameters = new Dictionary<string, string> { ["trackingID"] = request.TrackingID };
        if (m_kTrackingManagerConfig!.m_strUserIDOptional is { Length: > 0 } optional) parameters["userIDOptional"] = optional;
        parameters["date"] = request.Day;
        parameters["time"] = request.Time;
        if (GDPRManager.SharedInstance.IsConsentTrackingRestrictionEnabled()) parameters["restricted"] = "True";
        ServerManager.SharedInstance.SendCommand(COLLECT_TRACKING, ServerManager.AsPlayer(parameters), body: request.Json);
    }

    /// <summary>What the server hasn't taken is sent again after the next login or pause.</summary>
    private bool OnGZipUploaded(string? response, string command, int status)
    {
        // A server that has lost the player's file does not know any more what he allows.
        if (status == NotAllowed) GDPRManager.SharedInstance.NotifyConsentToServer(0);
        else if (m_kCurrentZipAndTrackRequest is { } request && status is Taken or Empty
            && ZephraSettings.Current?.m_bDontDeleteTrackingLogs != true) Logs.Remove(request);
        m_kCurrentZipAndTrackRequest = null;
        return false;
    }
}
