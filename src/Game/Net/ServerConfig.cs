using static Stonewake.Game.Core.ZephraConstants;

namespace Stonewake.Game.Net;

/// <summary>Where the game server is and how to talk to it. Made once at start-up.</summary>
public sealed class ServerConfig
{
    public string m_strServerURL = "localhost";
    public string m_strServerURLAlternative = "";

    /// <summary>The player-profile service, which tells the country. Empty: nobody is asked.</summary>
    public string m_strProfileServiceURL = "";

    /// <summary>Countries, in lower case, whose players may use the alternative server.</summary>
    public IReadOnlyList<string> m_kEligibleCountries = [];
    public string m_strServerPort = "80";
    public string m_strServerDomain = "";
    public string m_strClientVersion = "0.1";
    public string m_strClientPlatformBuild = "unknown";

    /// <summary>A reply that asks for a newer client is an error, not a notice.</summary>
    public bool m_bIsNewVersionRestrictive = true;
    public bool m_bIsUsingHTTPS;
    public bool m_bUsingNativeRequests;

    /// <summary>Milliseconds.</summary>
    public int m_iConnectTimeOut = 10000;
    public int m_iReadTimeOut = 10000;
    public int m_iNumPacketRetries = 2;

    /// <summary>The secret shared with the server: it signs requests and encrypts packets.</summary>
    public string m_strApplicationParole = "";

    /// <summary>The password of the content archives.</summary>
    public string m_strExternalFilesParole = "";
    public bool m_bUseMessagingTracking = true;
    public bool m_bAllowSendDebugActionsInWarningReports = true;
    public eBuildEnvironments m_eBuildEnvironment = eBuildEnvironments.BUILD_DEV;

    /// <summary>The base of every command's address; the command's path follows.</summary>
    public string GetServerURLComplete(bool alternative)
    {
        var (scheme, port) = m_bIsUsingHTTPS ? ("https", "443") : ("http", m_strServerPort);
        return $"{scheme}://{(alternative ? m_strServerURLAlternative : m_strServerURL)}:{port}/{m_strServerDomain}";
    }
}
