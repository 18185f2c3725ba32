namespace Stonewake.Game.Tracking;

/// <summary>Keeps a session with the online services open, and what they could not send until there is one.</summary>
public sealed class NorvservicesManager : Component
{
    private const string LastProfile = "NORVSERVICES.LastProfileID", ProfileCount = "NORVSERVICES.ProfileIDCount", CustomPrefix = "custom.";
    private const string Store = VEXOManager.c_strVEXOLogsFolder + "/" + VEXOManager.VEXO_LOG_STORED_FILE,
        Marker = VEXOManager.c_strVEXOLogsFolder + "/" + VEXOManager.VEXO_LOG_STORED_FILE_SEC;

    public class NorvservicesListenerBase
    {
        public virtual void onFacadeCreation(IOnlineServices services) { }
        public virtual void onSessionCreationCompleted() { }
        public virtual void onSessionCreationFailed() { }
    }

    private readonly List<NorvservicesListenerBase> m_kListeners = [];
    private IOnlineServices? services;
    private Task<string?>? creation;
    private Task<string>? saving;
    private bool m_bNeedToCreateSession, m_bRetryCreateSessionEnabled = true;
    private double m_fCreateSessionRetryTime = 5, retryAt = double.PositiveInfinity;

    public static NorvservicesManager SharedInstance => GameContext.SharedInstance.AddMainComponent<NorvservicesManager>();

    /// <summary>Whoever brings the services to a system sets them before the first session.</summary>
    public IOnlineServices Services { get; set; } = new NoOnlineServices();

    private static PreferenceStore Kept => World.Current.Preferences;
    private static double Now => World.Current.Clock.RealTime;

    public bool IsConfigured => services is not null;
    public bool IsSessionCreated { get; private set; }
    public bool IsSessionCreating => creation is not null;
    public string GetNorvServicesProfileID() => ProfileID;
    public static int GetProfileIDCount() => Kept.GetInt(ProfileCount);

    private string ProfileID { get; set; } = "";

    public void AddListener(NorvservicesListenerBase listener)
    {
        if (!m_kListeners.Contains(listener)) m_kListeners.Add(listener);
    }

    public void RemoveListener(NorvservicesListenerBase listener) => m_kListeners.Remove(listener);

    /// <param name="retryIntervalTime">In milliseconds.</param>
    public void SetStartSessionRetryBehaviour(bool enabled, float retryIntervalTime) =>
        (m_bRetryCreateSessionEnabled, m_fCreateSessionRetryTime) = (enabled, retryIntervalTime / 1000);

    /// <summary>The first session follows in the next frame.</summary>
    public void InitNorvServices(string id, string buildId, string gameSku, string gameVersion, string startEvent, IReadOnlyList<string> cachedEventIDs)
    {
        if (IsConfigured
            || !Services.configureSdk(id, buildId, gameSku, gameVersion, startEvent, [.. cachedEventIDs.Select(static name => name.Replace(CustomPrefix, ""))]))
            return;
        (services, m_bNeedToCreateSession) = (Services, true);
        foreach (var listener in m_kListeners.ToArray()) listener.onFacadeCreation(services);
    }

    public bool SendEvent(string eventName, JsonObject? json) => services?.pushEvent(eventName, json?.ToJsonString()) == true;

    /// <param name="lazy">The game goes on meanwhile.</param>
    public void SaveUnsentEvents(bool lazy)
    {
        if (saving is not null || services is null || !IsSessionCreated) return;
        if (lazy) saving = services.popUnsentEvents(LoadStored());
        else WriteUnsentEventsToCache(services.popUnsentEventsEndOfGame(LoadStored()));
    }

    protected override void OnFrame()
    {
        if (services is null) return;
        if (saving is { IsCompleted: true })
        {
            if (saving.IsCompletedSuccessfully) WriteUnsentEventsToCache(saving.Result);
            saving = null;
        }
        if (creation is { IsCompleted: true }) EndCreation(creation.IsCompletedSuccessfully ? creation.Result : null);
        if (m_bNeedToCreateSession && !IsSessionCreated && creation is null)
        {
            if (FileUtils.FileExists(Store) && new FileInfo(FileUtils.GetDeviceStoragePath(Store)).Length > VEXOManager.SharedInstance.GetCachedFileMaxSize())
                DeleteStore();
            creation = services.createSession(LoadStored());
        }
        m_bNeedToCreateSession = false;
        if (!m_bRetryCreateSessionEnabled || Now < retryAt) return;
        (m_bNeedToCreateSession, retryAt) = (true, double.PositiveInfinity);
    }

    protected override void OnPaused(bool paused) => services?.changeState(paused);

    private void EndCreation(string? profile)
    {
        creation = null;
        IsSessionCreated = profile is not null;
        if (profile is null) retryAt = Now + m_fCreateSessionRetryTime;
        else
        {
            // What was stored has been handed to the services.
            DeleteStore();
            ProfileID = profile;
            if (Kept.Has(LastProfile)) Kept.SetInt(ProfileCount, Kept.GetText(LastProfile) == profile ? 0 : GetProfileIDCount() + 1);
            Kept.SetText(LastProfile, profile);
            Kept.Save();
        }
        foreach (var listener in m_kListeners.ToArray())
        {
            if (IsSessionCreated) listener.onSessionCreationCompleted();
            else listener.onSessionCreationFailed();
        }
    }

    /// <summary>A file without its marker was not written to its end.</summary>
    private static string LoadStored()
    {
        if (ServerManager.SharedInstance.GetServerAuthBConfig().Members("config").Flag("useVEXOCaching", true) && FileUtils.FileExists(Marker))
            return FileUtils.ReadText(Store) ?? "";
        DeleteStore();
        return "";
    }

    private static void WriteUnsentEventsToCache(string text)
    {
        DeleteStore();
        if (text.Length > 0 && FileUtils.WriteText(Store, text)) FileUtils.WriteText(Marker, "");
    }

    private static void DeleteStore()
    {
        if (FileUtils.FileExists(Marker)) FileUtils.RemoveFileInDeviceStorage(Marker);
        if (FileUtils.FileExists(Store)) FileUtils.RemoveFileInDeviceStorage(Store);
    }
}
