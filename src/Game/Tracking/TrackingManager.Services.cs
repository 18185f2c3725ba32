using Stonewake.Game.Platform.Ads;

namespace Stonewake.Game.Tracking;

/// <summary>To the services that want to hear of an event at once.</summary>
public sealed partial class TrackingManager
{
    private const string c_strVEXOStartEvent = "game.start";

    private readonly Dictionary<string, string?> m_kTrackEventParamsTemp = [];
    private readonly Dictionary<string, object?> m_kTrackEventParamsWithTypeTemp = [];

    private static bool HearsFlurry => ZephraSettings.Current is { m_bTrackingFlurryEnabled: true };

    /// <summary>The first service that is known decides.</summary>
    private static ETrackAPIs ServiceOf(TrackingEvent tracked) => tracked.GetAPIs().FirstOrDefault(static api => api != ETrackAPIs.E_TRACK_API_NONE);

    /// <summary>Without a network only the service that keeps its events itself gets them.</summary>
    private ETrackResult SendEventInternal(TrackingEvent tracked)
    {
        switch (ServiceOf(tracked))
        {
            case ETrackAPIs.E_TRACK_API_FLURRY:
                if (!CanTrack()) return ETrackResult.E_TRACK_NOT_REACHABLE;
                if (!HearsFlurry || !FlurryManager.SharedInstance.CheckFlurrySessionOpened)
                    return ETrackResult.E_TRACK_API_NOT_INITIALISED;
                tracked.FillWithParams(m_kTrackEventParamsTemp);
                return FlurryManager.SharedInstance.LogEvent(tracked.Name, m_kTrackEventParamsTemp, timed: false) switch
                {
                    FlurryManager.FlurryEventRecordStatus.FlurryEventRecorded => ETrackResult.E_TRACK_OK,
                    FlurryManager.FlurryEventRecordStatus.FlurryEventUniqueCountExceeded => ETrackResult.E_TRACK_UNIQUE_COUNT_EXCEEDED,
                    FlurryManager.FlurryEventRecordStatus.FlurryEventParamsCountExceeded => ETrackResult.E_TRACK_PARAMS_COUNT_EXCEEDED,
                    FlurryManager.FlurryEventRecordStatus.FlurryEventLogCountExceeded => ETrackResult.E_TRACK_LOG_COUNT_EXCEEDED,
                    FlurryManager.FlurryEventRecordStatus.FlurryEventLoggingDelayed => ETrackResult.E_TRACK_LOGGING_DELAYED,
                    FlurryManager.FlurryEventRecordStatus.FlurryEventAnalyticsDisabled => ETrackResult.E_TRACK_ANALYTICS_DISABLED,
                    _ => ETrackResult.E_TRACK_FAILED,
                };
            case ETrackAPIs.E_TRACK_API_VEXO:
                var service = VEXOManager.SharedInstance;
                if (ZephraSettings.Current is not { m_bTrackingVEXOEnabled: true } || !service.CheckIfInitialised())
                    return ETrackResult.E_TRACK_API_NOT_INITIALISED;
                if (tracked.Name == c_strVEXOStartEvent && !service.CanInitialise()) return ETrackResult.E_TRACK_OK;
                tracked.FillWithParamsWithType(m_kTrackEventParamsWithTypeTemp);
                return service.LogEvent(tracked.Name, m_kTrackEventParamsWithTypeTemp) == VEXOManager.VEXOEventRecordStatus.Success
                    ? ETrackResult.E_TRACK_OK
                    : ETrackResult.E_TRACK_FAILED;
            default:
                return ETrackResult.E_TRACK_OK;
        }
    }
}
