namespace Stonewake.Game.Core;

public static class ZephraConstants
{
    public const string SOCIAL_PLATFORM_IOS_GAMECENTER = "gamecenter";
    public const string SOCIAL_PLATFORM_ANDROID_GOOGLE = "google";
    public const string SOCIAL_PLATFORM_ANDROID_AMAZON = "gamecircle";
    public const string SOCIAL_PLATFORM_FACEBOOK = "facebook";
    public const string SOCIAL_PLATFORM_WEIBO = "weibo";
    public const string SOCIAL_PLATFORM_SIWA = "siwa";
    public const string SOCIAL_PLATFORM_VEXO = "vexo";

    public enum eBuildEnvironments { BUILD_LOCAL, BUILD_INTEGRATION, BUILD_DEV, BUILD_STAGE_QC, BUILD_STAGE, BUILD_PRODUCTION }

    /// <summary>What the player is asked when two accounts meet.</summary>
    public enum PopupMergeType
    {
        POPUP_MERGE_LOCAL_OR_ONLINE_ACCOUNTS,
        POPUP_MERGE_DIFFERENT_GAMECENTER_ACOUNT_WITH_PROGRESS,
        POPUP_MERGE_DIFFERENT_GAMECENTER_ACOUNT_WITHOUT_PROGRESS,
    }

    public enum eSocialPlatforms { GAMECENTER_OR_GOOGLEPLAY_OR_GAMECIRCLE, FACEBOOK, WEIBO }

    public enum eAndroidMarkets { MARKET_GOOGLE_PLAY, MARKET_AMAZON }

    public enum eiOSCPUs { armv7, arm64 }
    public enum eAndroidCPUs { armeabi_v7a, arm64_v8a, x86, x86_64 }
    public enum eAndroidOrientations { fullSensor, sensorPortrait, sensorLandscape, userPortrait, userLandscape }

    /// <summary>A message to the player with its choices, in one language.</summary>
    public class PopupConfig
    {
        public string m_strTitle = "";
        public string m_strMessage = "";
        public string m_strIconURL = "";
        public string m_strIconURLOnlyFilename = "";
        public List<PopupButton> m_kPopupButtons = [];
    }

    public class PopupButton
    {
        public string m_strText = "";
        public string m_strParam = "";
    }

    /// <summary>The address below which an environment keeps its files.</summary>
    public static string GetUrlWithEnvironment(string address, eBuildEnvironments environment) =>
        $"{address.TrimEnd('/')}/{GetUrlEnvironmentSuffix(environment)}/";

    /// <summary>The address without the environment at its end.</summary>
    public static string GetUrlWithoutEnvironment(string address, eBuildEnvironments environment)
    {
        var (whole, end) = (address.TrimEnd('/') + "/", $"/{GetUrlEnvironmentSuffix(environment)}/");
        return whole.EndsWith(end, StringComparison.Ordinal) ? whole[..^(end.Length - 1)] : whole;
    }

    public static string GetUrlEnvironmentSuffix(eBuildEnvironments environment) => environment switch
    {
        eBuildEnvironments.BUILD_LOCAL => "local",
        eBuildEnvironments.BUILD_INTEGRATION => "int",
        eBuildEnvironments.BUILD_DEV => "dev",
        eBuildEnvironments.BUILD_STAGE_QC => "qc",
        eBuildEnvironments.BUILD_STAGE => "stage",
        eBuildEnvironments.BUILD_PRODUCTION => "prod",
        _ => "",
    };
}
