using System.Text.Json;
using System.Text.Json.Serialization;

namespace Stonewake.Game.Core;

/// <summary>How this build is set up, from the text ZephraSettings. What belongs to one environment stands in lists with one
/// entry for each of them.</summary>
public sealed class ZephraSettings
{
    public const string AppName = "Stonewake";
    private const int FirstAPILevel = 16;
    private const string Permission = "android.permission.";

    /// <summary>What players allow together.</summary>
    private static readonly string[][] c_DangerousPermissionsByGroup =
    [
        ["READ_CALENDAR", "WRITE_CALENDAR"], ["READ_CONTACTS", "WRITE_CONTACTS", "GET_ACCOUNTS"], ["ACCESS_FINE_LOCATION", "ACCESS_COARSE_LOCATION"],
        [
            "READ_PHONE_STATE", "READ_PHONE_NUMBERS", "CALL_PHONE", "ANSWER_PHONE_CALLS",
            "READ_CALL_LOG", "WRITE_CALL_LOG", "ADD_VOICEMAIL", "USE_SIP", "PROCESS_OUTGOING_CALLS"
        ],
        ["SEND_SMS", "RECEIVE_SMS", "READ_SMS", "RECEIVE_WAP_PUSH", "RECEIVE_MMS"], ["READ_EXTERNAL_STORAGE", "WRITE_EXTERNAL_STORAGE"],
    ];

    private static readonly PerWorld<ZephraSettings?> loaded = new(Read);

    public ZephraConstants.eBuildEnvironments m_iBuildEnvironmentSelected;
    public ZephraConstants.eSocialPlatforms m_iSocialPlatformSelected;
    public ZephraConstants.eAndroidMarkets m_iAndroidMarketSelected;
    public string[] m_strLocalServerURL = [];
    public string[] m_strLocalServerPort = [];
    public string[] m_strLocalServerDomain = [];
    public string m_strVersionAndroidGplay = "";
    public string m_strVersionAndroidAmazon = "";
    public string m_strBundleDEV = "";
    public string m_strBundleSTAGEPROD = "";
    public string[] m_strAndroidPublicKeysGoogle = [];
    public string[] m_strAndroidPublicKeysAmazon = [];
    public string[] m_strWeiboAppKey = [];
    public string[] m_strWeiboRedirectURL = [];

    /// <summary>Who tells names and pictures of those who sign in there.</summary>
    public string m_strWeiboProfileHost = "";
    public string[] m_kDangerousCountries = [];

    /// <summary>The player-profile service, with its scheme. It tells from which country the player comes; empty if nobody is asked.</summary>
    public string m_strProfileServiceURL = "";

    /// <summary>What the game can't run without, by the system's names. Players are asked for it at the start.</summary>
    public string[] m_kAndroidDangerousPermissions = [];

    public string[] m_kAndroidNormalPermissions = [];

    /// <summary>For which versions of the system the game is made; 0 is <see cref="FirstAPILevel"/>.</summary>
    public int m_iAndroidMinSDKVersion, m_iAndroidTargetSDKVersion;

    public ZephraConstants.eAndroidOrientations m_iAndroidOrientationSelected;
    public bool m_bAndroidDebuggable, m_bAndroidTVSupported, m_bAndroidSkipEnginePermissions, m_bUseDynamicLinks;
    public string m_strVersionAndroidGplayCode = "", m_strVersionAndroidAmazonCode = "";

    /// <summary>The text of the file that a store gives out for its services.</summary>
    public string m_googleServicesConfigFile = "";
    public string[] m_strGameCenterAppGoogle = [], m_strGameCenterAppAmazon = [], m_strAndroidServerClientIDs = [];

    /// <summary>Languages in which the game has another name than <see cref="AppName"/>.</summary>
    public ZephraLocalisedAppName[] m_kLocalisedAppNames = [];

    /// <summary>By which the player-id service knows the game; empty without it.</summary>
    public string m_strVEXOApplicationID = "";

    /// <summary>
    /// Pages to rate the game, to talk about it and to answer questions; the last one ends where the player's id follows. Nobody is asked for what has none.
    /// </summary>
    public string m_strRatingURL = "", m_strForumURL = "", m_strSurveyURL = "";

    /// <summary>The game's number in a store where it can be rated.</summary>
    public string m_strIOSAppID = "";

    /// <summary>
    /// Where players meet: what each place is called, and its address. One country has its own. Without any the settings don't speak of them.
    /// </summary>
    public Dictionary<string, string> m_kSocialPages = [], m_kSocialPagesChina = [];

    /// <summary>By which the support service knows the game.</summary>
    public string m_strSupportID = "";

    /// <summary>The support site, its home page, and where the pictures of its way back lie. Without them the game's server answers.</summary>
    public string m_strSupportHost = "", m_strSupportHome = "", m_strSupportPictures = "";

    /// <summary>Its pages there are read in the browser.</summary>
    public string m_strLegalPagesHost = "";

    /// <summary>What the addresses of those pages contain on which players of support sign in elsewhere.</summary>
    public string[] m_kSupportLoginPages = [];

    public ZephraShaderCollection m_kGameShaders = new();

    /// <summary>Players can't type signs that no font of the game has.</summary>
    public bool m_bFilterEmojisFromKeyboard = true;

    /// <summary>Which services may hear what happens, if the player allows it.</summary>
    public bool m_bTrackingFlurryEnabled = true, m_bTrackingVEXOEnabled = true;

    /// <summary>For those who look at what was recorded: it stays on the disk after the server has it.</summary>
    public bool m_bDontDeleteTrackingLogs;

    /// <summary>Null if the text is missing or damaged.</summary>
    public static ZephraSettings? Current => loaded.Value;

    public string GetClientBuildVersion() =>
        m_iAndroidMarketSelected == ZephraConstants.eAndroidMarkets.MARKET_AMAZON ? m_strVersionAndroidAmazon : m_strVersionAndroidGplay;

    /// <summary>With which the platform's store signs; empty where it needs none.</summary>
    public string GetStorePublicKey() =>
        (m_iAndroidMarketSelected == ZephraConstants.eAndroidMarkets.MARKET_AMAZON ? m_strAndroidPublicKeysAmazon : m_strAndroidPublicKeysGoogle)
            .ElementAtOrDefault((int)m_iBuildEnvironmentSelected)
            ?? "";

    /// <summary>Null if the game keeps its name in this language.</summary>
    public string? GetAppName(string languageCode) => Array.Find(m_kLocalisedAppNames, name => name.m_strLanguageCode == languageCode)?.m_strAppShortName;

    public int GetTargetAPILevel() => FirstAPILevel + m_iAndroidTargetSDKVersion;

    /// <summary>The permission and those that players allow with it; empty for one that stands alone.</summary>
    public static IEnumerable<string> GetDangerousPermissionGroup(string permission) =>
        (Array.Find(c_DangerousPermissionsByGroup, group => group.Any(name => permission == Permission + name)) ?? []).Select(static name => Permission + name);

    public string GetBundleID() => m_iBuildEnvironmentSelected < ZephraConstants.eBuildEnvironments.BUILD_STAGE_QC ? m_strBundleDEV : m_strBundleSTAGEPROD;

    /// <summary>To compare later settings with.</summary>
    public ZephraSettings Clone()
    {
        var reader = ZephraSettingsReader.Default.ZephraSettings;
        return JsonSerializer.Deserialize(JsonSerializer.SerializeToUtf8Bytes(this, reader), reader)!;
    }

    private static ZephraSettings? Read()
    {
        if (World.Current.Assets.LoadText("ZephraSettings") is not { } text) return null;
        try
        {
            var settings = JsonSerializer.Deserialize(text, ZephraSettingsReader.Default.ZephraSettings);
            settings?.m_kGameShaders.UpdateAllShaders();
            return settings;
        }
        catch (JsonException error)
        {
            World.Current.Log.Error($"ZephraSettings, line {error.LineNumber + 1}: {error.Message}");
            return null;
        }
    }
}

public sealed class ZephraLocalisedAppName
{
    public string m_strLanguageCode = "", m_strAppShortName = "";
}

/// <summary>Made by the compiler: to look at the fields first would delay the first screen.</summary>
[JsonSourceGenerationOptions(ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true, IncludeFields = true,
    RespectNullableAnnotations = true)]
[JsonSerializable(typeof(ZephraSettings))]
internal sealed partial class ZephraSettingsReader : JsonSerializerContext;
