using Stonewake.Game.Platform.Ads;

namespace Stonewake.Game.Tracking;

/// <summary>Takes every tracked event: to the disk at once, and to the services that want to hear of it, one each second. Without the
/// player's yes there are no events.</summary>
public sealed partial class TrackingManager : Component
{
    private const double c_iPendingTrackEventsFlushInterval = 1, SecondsToSettle = 2;

    /// <summary>Milliseconds by which many events of one moment may run ahead of the clock. More means that it was set back.</summary>
    private const long LongestBurst = 60_000;

    private sealed class GDPRListener(TrackingManager manager) : GDPRManager.GDPRListenerBase
    {
        public override void onGDPRReceivedInfo() => manager.SetCanUseGDPRDependantAPIs(true);
    }

    private readonly OrderedDictionary<string, TrackingEvent> m_kTrackingEvents = [];
    private readonly Queue<TrackingEvent> m_kCurrentPendingTrackingEvents = [], m_kCurrentPendingGDPRTrackingEvents = [];
    private TrackingConfig? m_kTrackingManagerConfig;
    private bool m_bInitialised, m_bCanUseGDPRDependantAPIs;
    private double m_fNextDelivery, m_fConsentAt = double.PositiveInfinity;
    private long m_iStartingEventTime, m_iLastTimeStamp;

    public static TrackingManager SharedInstance => GameContext.SharedInstance.AddMainComponent<TrackingManager>();

    private static double Now => World.Current.Clock.RealTime;

    public TrackingConfig? GetTrackingConfig() => m_kTrackingManagerConfig;
    public bool CheckIfInitialised() => m_bInitialised;
    public static bool CanTrack() => DeviceUtilsManager.SharedInstance.internetReachability != NetworkReachability.None;

    /// <summary>Runs after each login, because the session is another one.</summary>
    /// <param name="bAvoidToSendLogsToServer">The logs stay on the device.</param>
    /// <param name="checkMaxFileSize">Sessions with very many events are dropped.</param>
    public void Initialise(TrackingConfig config, bool bAvoidToSendLogsToServer, bool checkMaxFileSize)
    {
        (m_bAvoidToSendLogsToServer, m_bCheckFileSize) = (bAvoidToSendLogsToServer, checkMaxFileSize);
        m_strCurrentLogDay = TrackingLogs.DayOf(TimeUtils.NowUTC);
        if (!config.IsValid) return;
        // A logout forgets what was on its way to the server. It is still on the disk.
        if (config.m_iSessionNumber != m_kTrackingManagerConfig?.m_iSessionNumber) m_kCurrentZipAndTrackRequest = null;
        m_kTrackingManagerConfig = config;
        var merged = GameSessionManager.SharedInstance.GetStoreCachedMergedSocialPlatform();
        m_strTrackingPlatform = config.m_eTrackPlatform == ETrackPlatform.E_TRACK_PLATFORM_OFFLINE ? "offline" : merged.Length > 0 ? merged : "anonymous";
        if (!m_bInitialised)
        {
            if (World.Current.Assets.LoadText(config.m_strJSONConfigFilePath) is not { } text) return;
            ReadDefinitions(JsonReading.Parse(text));
            GDPRManager.SharedInstance.AddListener(new GDPRListener(this));
            // After the login the listener has missed its message.
            if (ManagerLogin.getThis().Finished) SetCanUseGDPRDependantAPIs(true);
            // No player has to care whether his record can be taken.
            NetworkManager.SharedInstance.RegistryEndPoint(COLLECT_TRACKING, NetworkManager.EPacketEncryption.E_ENCRYPTION_GZIP_SIMPLE,
                [Taken, NotAllowed, Empty, .. NetworkManager.Refusals], OnGZipUploaded);
            m_bInitialised = true;
        }
        m_bNeedToZipAndSendLogFiles = true;
    }

    /// <summary>Null without the player's consent, and for events that are not defined.</summary>
    public TrackingEvent? GetNewTrackingEvent(string strTrackingEventName, bool bFillAutomaticParameters)
    {
        if (!m_bInitialised || !GDPRManager.MayRecord) return null;
        if (m_kTrackingEvents.TryGetValue(strTrackingEventName, out var definition)) return new(definition, bFillAutomaticParameters);
        World.Current.Log.Warning($"The event {strTrackingEventName} is not defined and is not recorded.");
        return null;
    }

    /// <summary>The event belongs to the manager from here on.</summary>
    public void SendEvent(TrackingEvent tracked)
    {
        if (!GDPRManager.MayRecord || m_kTrackingManagerConfig is not { } config) return;
        // The time is also the event's name: the server knows by it what it has already.
        var now = new DateTimeOffset(TimeUtils.NowUTC, TimeSpan.Zero).ToUnixTimeMilliseconds();
        tracked.TimeStamp = m_iLastTimeStamp = now <= m_iLastTimeStamp && m_iLastTimeStamp - now < LongestBurst ? m_iLastTimeStamp + 1 : now;
        if (tracked.Name == config.m_strStartSessionEventName) StartSession();
        if (!m_bCanUseGDPRDependantAPIs && tracked.GetAPIs().Any(static api => api is ETrackAPIs.E_TRACK_API_APPSFLYER or ETrackAPIs.E_TRACK_API_FACEBOOK))
            m_kCurrentPendingGDPRTrackingEvents.Enqueue(tracked);
        else Accept(tracked);
        if (tracked.Name == config.m_strEndSessionEventName) EndSession();
    }

    /// <summary>Names of events for a service which contain all these texts; null if there are none.</summary>
    public List<string>? GetEventIDsByAPI(ETrackAPIs api, IReadOnlyCollection<string>? filters)
    {
        var found = m_kTrackingEvents.Values.Where(tracked => tracked.GetAPIs().Contains(api)).Select(static tracked => tracked.Name)
            .Where(name => filters is null || filters.All(name.Contains)).ToList();
        return found.Count > 0 ? found : null;
    }

    /// <summary>Services that need the consent of the player's country begin two seconds later.</summary>
    public void SetCanUseGDPRDependantAPIs(bool value)
    {
        m_fConsentAt = value ? Now + 2 : double.PositiveInfinity;
        if (!value) m_bCanUseGDPRDependantAPIs = false;
    }

    /// <summary>Waits for the disk. After the end of the program nobody would write the rest.</summary>
    public void Settle() => m_kLogs?.Settle(TimeSpan.FromSeconds(SecondsToSettle));

    protected override void OnFrame()
    {
        if (!m_bInitialised) return;
        if (Now >= m_fConsentAt) (m_bCanUseGDPRDependantAPIs, m_fConsentAt) = (true, double.PositiveInfinity);
        if (m_kCurrentPendingTrackingEvents.Count > 0 && Now >= m_fNextDelivery)
        {
            FlushPendingEvents(all: false);
            m_fNextDelivery = Now + c_iPendingTrackEventsFlushInterval;
        }
        CheckSendLogsToServer();
    }

    protected override void OnPaused(bool paused)
    {
        if (!m_bInitialised) return;
        FlushPendingEvents(all: false);
        if (!paused) return;
        m_fTimeWhenGoBackground = Now;
        m_bNeedToZipAndSendLogFiles = true;
    }

    private void ReadDefinitions(JsonNode? json)
    {
        var parameters = (json.Members("ParameterValues") ?? [])
            .Where(static entry => entry.Key.Length > 0)
            .ToDictionary(static entry => entry.Key, static entry => new TrackingEventParameter(entry.Key, entry.Value.Text("Type"))
            {
                m_kPossibleValues = [.. (entry.Value.Items("Values") ?? []).Select(static value => value.AsText())],
                m_bCanBeNull = entry.Value.Flag("CanBeNull"),
            });
        foreach (var (name, definition) in json.Members("TrackingEvents") ?? [])
        {
            var tracked = new TrackingEvent(name);
            foreach (var parameter in definition.Items("Parameters") ?? [])
                if (parameter is JsonObject { Count: > 0 } entry && parameters.TryGetValue(entry.GetAt(0).Key, out var known)) tracked.AddParameter(known);
            foreach (var service in definition.Items("APIs") ?? []) tracked.AddAPI(service.AsText());
            m_kTrackingEvents[name] = tracked;
        }
    }

    private void StartSession()
    {
        m_kCurrentPendingTrackingEvents.Clear();
        m_kCurrentPendingGDPRTrackingEvents.Clear();
        // A pause before the session doesn't count for its log.
        (m_iStartingEventTime, m_iLogEventIdx, m_fTimeWhenGoBackground) = (m_iLastTimeStamp, 0, null);
        if (HearsFlurry) FlurryManager.SharedInstance.StartSession(m_kTrackingManagerConfig!.m_strTrackingID);
    }

    private void EndSession()
    {
        FlushPendingEvents(all: true);
        m_kCurrentPendingTrackingEvents.Clear();
        m_kCurrentPendingGDPRTrackingEvents.Clear();
        if (HearsFlurry) FlurryManager.SharedInstance.EndSession();
        CreateLogFile();
    }

    /// <summary>What only the server wants needs no service.</summary>
    private void Accept(TrackingEvent tracked)
    {
        WriteEventToDisk(tracked);
        if (ServiceOf(tracked) is ETrackAPIs.E_TRACK_API_FLURRY or ETrackAPIs.E_TRACK_API_VEXO) m_kCurrentPendingTrackingEvents.Enqueue(tracked);
    }

    private void FlushPendingEvents(bool all)
    {
        if (m_bCanUseGDPRDependantAPIs)
            while (m_kCurrentPendingGDPRTrackingEvents.TryDequeue(out var waiting)) Accept(waiting);
        while (m_kCurrentPendingTrackingEvents.TryDequeue(out var tracked))
        {
            SendEventInternal(tracked);
            if (!all) return;
        }
    }
}
