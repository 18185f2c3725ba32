namespace Stonewake.Game.Tracking;

/// <summary>Tells the player-id service when the player plays and when he does not.</summary>
public sealed class ManagerVEXO : Component
{
    private const double MINUTES_NO_INTERACTION = 5;

    private readonly List<(string Name, List<(string Name, object? Value)> Parameters)> mPendingEvents = [];
    private DateTime? mStartSent;
    private DateTime mLastInteraction;
    private ManagerGameFlow.eGameState? mLastState;
    private bool mSentNoInteraction, mIsInitialized;

    public static ManagerVEXO getThis() => GameContext.Manager<ManagerVEXO>("VEXOManager");

    /// <summary>The server has the game use the service.</summary>
    public static bool IsWanted => ServerManager.SharedInstance.GetServerAuthBConfig().Members("config").Flag("useVEXO");

    public static bool CanTrack =>
        TrackingStatesManager.CanTrack && IsWanted && VEXOManager.SharedInstance.CheckVEXOSessionOpened() && getThis().mStartSent is not null;

    /// <summary>Seconds since the player last went somewhere.</summary>
    public int VEXOSessionTime => mLastState is null ? 0 : (int)(TimeUtils.NowUTC - mLastInteraction).TotalSeconds;

    private static TrackingStatesManager Record => TrackingStatesManager.Instance;

    /// <summary>After each login; the service has one session for all of them.</summary>
    public void Initialize()
    {
        if (mStartSent is not null || ZephraSettings.Current is not { } settings) return;
        VEXOManager.SharedInstance.Initialise(settings.m_strVEXOApplicationID, settings.GetClientBuildVersion(),
            settings.m_iBuildEnvironmentSelected == ZephraConstants.eBuildEnvironments.BUILD_PRODUCTION ? "Full" : "UAT", "Mobile_WW",
            TrackingManager.SharedInstance.GetEventIDsByAPI(ETrackAPIs.E_TRACK_API_VEXO, ["custom"]) ?? [], VEXOManager.MAX_VEXO_CACHE_SIZE);
        Record.TrackGameStart();
        mStartSent = mLastInteraction = TimeUtils.NowUTC;
        mLastState = ManagerGameFlow.getThis().CurrentState;
    }

    /// <summary>It waits until the service can be told.</summary>
    public void addEvent(string name, List<(string Name, object? Value)> parameters) => mPendingEvents.Add((name, parameters));

    public void toBackground()
    {
        if (mStartSent is null) return;
        Record.TrackCustomMobileStop(TrackingStatesManager.stopCause.interrupt);
        mSentNoInteraction = true;
    }

    protected override void OnFrame()
    {
        if (!mIsInitialized)
        {
            if (!CanTrack || !AvatarManager.Instance.isAvatarConfigured) return;
            ManagerGameFlow.getThis().addActionValuesSetShared("profileId", VEXOManager.SharedInstance.GetProfileID());
            Record.TrackCustomMobileStart();
            (mIsInitialized, mSentNoInteraction) = (true, false);
        }
        var (state, now) = (ManagerGameFlow.getThis().CurrentState, TimeUtils.NowUTC);
        if (state != mLastState)
        {
            if (mSentNoInteraction) Record.TrackCustomMobileStart();
            (mLastState, mLastInteraction, mSentNoInteraction) = (state, now, false);
        }
        if (!mSentNoInteraction && (now - mLastInteraction).TotalMinutes > MINUTES_NO_INTERACTION)
        {
            Record.TrackCustomMobileStop(TrackingStatesManager.stopCause.no_activity);
            mSentNoInteraction = true;
        }
        if (mPendingEvents.Count > 0 && CanTrack) mPendingEvents.RemoveAll(Send);
    }

    /// <summary>False for an event that is not defined.</summary>
    private static bool Send((string Name, List<(string Name, object? Value)> Parameters) pending)
    {
        if (TrackingManager.SharedInstance.GetNewTrackingEvent(pending.Name, true) is not { } tracked) return false;
        foreach (var (name, value) in pending.Parameters) tracked.SetParameterValue(name, value);
        TrackingManager.SharedInstance.SendEvent(tracked);
        return true;
    }
}
