namespace Stonewake.Game.Tracking;

/// <summary>How the player is known to the record.</summary>
public enum ETrackPlatform { E_TRACK_PLATFORM_OFFLINE, E_TRACK_PLATFORM_ONLINE, E_TRACK_PLATFORM_UNKNOWN }

public sealed class TrackingConfig
{
    public ETrackPlatform m_eTrackPlatform = ETrackPlatform.E_TRACK_PLATFORM_UNKNOWN;
    public string m_strJSONConfigFilePath = "";
    public string m_strStartSessionEventName = "";
    public string m_strEndSessionEventName = "";
    public string m_strMergeAccountEventName = "";
    public string m_strClientVersion = "";
    public string m_strTrackingID = "0";
    public string m_strUserIDOptional = "";
    public int m_iSessionNumber = -1;
    public int m_iMaxCachedLoggedDays = -1;
    public bool m_bPaymentsWhiteListed;
    public int m_iClientSessionMaxBackgroundIntervalSec = 300;

    public bool IsValid => m_eTrackPlatform != ETrackPlatform.E_TRACK_PLATFORM_UNKNOWN && m_iSessionNumber != -1 && m_iMaxCachedLoggedDays != -1
        && Array.TrueForAll(
        [
            m_strJSONConfigFilePath, m_strStartSessionEventName, m_strEndSessionEventName, m_strMergeAccountEventName, m_strClientVersion, m_strTrackingID
        ],
            static text => text.Length > 0);
}
