namespace Stonewake.Game.Core.Builds;

/// <summary>Which services of others a build for phones takes along, each in which version, and which one it has.</summary>
public sealed class ZephraModularSettings
{
    private const string MULTIDEX_KEEP_FILE_PATH = "/Assets/Editor/Zephra/", MULTIDEX_KEEP_FILE_NAME = "gradle-multidex-config.txt";

    public bool m_bAndroidUsingGradle, m_bUsingAndroidProjectProguardFile, m_bShrinkResources, m_bDebugLibraries, m_bDevelopingMode;
    public string[] m_kMultidexKeepClasses = [];
    public string m_strAndroidExtraGradleOptions = "", m_strAndroidProjectProguardFile = "";
    public int m_iIosMinVersion, m_iAndroidMinSDKVersion;

    /// <summary>One entry for each kind of processor.</summary>
    public bool[] m_kiOSCPUCompilation = [], m_kAndroidCPUCompilation = [];

    public bool m_bAddAmazonSDK, m_bAddAdColonySDK, m_bAddChartBoostSDK, m_bAddFlurrySDK, m_bAddWeiboSDK, m_bAddMopubSDK, m_bAddVungleSDK, m_bAddAdMobSDK,
        m_bAddMopubAdcolonySupport, m_bAddMopubVungleSupport, m_bAddMopubAdMobSupport;

    public string m_strAmazonSDKVersion = "", m_strAdColonySDKVersion = "", m_strChartBoostSDKVersion = "", m_strFlurrySDKVersion = "",
        m_strWeiboSDKVersion = "", m_strMopubSDKVersion = "", m_strVungleSDKVersion = "", m_strAdMobSDKVersion = "",
        m_strMopubAdcolonySupportVersion = "", m_strMopubVungleSupportVersion = "", m_strMopubAdMobSupportVersion = "";

    public string m_strAmazonSDKVersionInstalled = "", m_strAdColonySDKVersionInstalled = "", m_strChartBoostSDKVersionInstalled = "",
        m_strFlurrySDKVersionInstalled = "", m_strWeiboSDKVersionInstalled = "", m_strMopubSDKVersionInstalled = "", m_strVungleSDKVersionInstalled = "",
        m_strAdMobSDKVersionInstalled = "", m_strMopubAdcolonySupportInstalled = "", m_strMopubVungleSupportInstalled = "",
        m_strMopubAdMobSupportInstalled = "";

    public ZephraModularSettings() => MakeSetup();

    /// <summary>Gives what is missing its first value. To be called again after reading.</summary>
    public void MakeSetup()
    {
        if (m_kiOSCPUCompilation.Length == 0) m_kiOSCPUCompilation = new bool[Enum.GetValues<ZephraConstants.eiOSCPUs>().Length];
        if (m_kAndroidCPUCompilation.Length == 0) m_kAndroidCPUCompilation = new bool[Enum.GetValues<ZephraConstants.eAndroidCPUs>().Length];
        foreach (var field in GetType().GetFields())
            if (field.Name.EndsWith("Version", StringComparison.Ordinal) && field.GetValue(this) is "") field.SetValue(this, "1.0");
    }

    public static string GetMultidexFilePath() => Directory.GetCurrentDirectory() + MULTIDEX_KEEP_FILE_PATH + MULTIDEX_KEEP_FILE_NAME;

    public ZephraModularSettings Clone()
    {
        var copy = (ZephraModularSettings)MemberwiseClone();
        (copy.m_kiOSCPUCompilation, copy.m_kAndroidCPUCompilation) = ([.. m_kiOSCPUCompilation], [.. m_kAndroidCPUCompilation]);
        copy.m_kMultidexKeepClasses = [.. m_kMultidexKeepClasses];
        return copy;
    }
}
