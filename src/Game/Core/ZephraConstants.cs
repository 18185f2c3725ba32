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
}
