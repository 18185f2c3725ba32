using System.Globalization;
using System.Xml.Linq;

namespace Stonewake.Game.Core.Builds;

/// <summary>What is done before a build for phones.</summary>
public static class AndroidBuild
{
    private const int WebClient = 3;

    private static readonly string[] ValuesFolder = ["Assets", "Plugins", "Android", "res", "values"];

    extension(ZephraSettings settings)
    {
        /// <summary>The manifest was made from other settings, and what it holds has changed since.</summary>
        public bool CheckAndroidManifestUpdateNeeded(ZephraSettings made) =>
            !ManifestValues(settings).SequenceEqual(ManifestValues(made))
                || !settings.m_kAndroidNormalPermissions.SequenceEqual(made.m_kAndroidNormalPermissions)
                || !settings.m_kAndroidDangerousPermissions.SequenceEqual(made.m_kAndroidDangerousPermissions);

        /// <summary>Takes the ids of the selected environment from the services' file, and writes the texts that their library reads.</summary>
        /// <param name="folder">Of the project.</param>
        /// <returns>Whether the file knows this build. Why not stands in the log.</returns>
        public bool UpdateGoogleServicesConfig(string folder)
        {
            if (settings.m_googleServicesConfigFile.Length == 0) return false;
            var (file, bundle) = (JsonReading.Parse(settings.m_googleServicesConfigFile), settings.GetBundleID());
            var project = file.At("project_info");
            Put(ref settings.m_strGameCenterAppGoogle, settings, project.Text("project_number"));
            var client = file.Items("client")?.FirstOrDefault(client => client.At("client_info").At("android_client_info").Text("package_name") == bundle);
            var id = client.Items("oauth_client")?.LastOrDefault(static entry => entry.Int("client_type") == WebClient).Text("client_id") ?? "";
            if (id.Length == 0)
            {
                World.Current.Log.Warning($"The services' file has no web client for {bundle}.");
                return false;
            }
            Put(ref settings.m_strAndroidServerClientIDs, settings, id);
            var key = client.Items("api_key")?.FirstOrDefault().Text("current_key") ?? "";
            return Write(folder, new()
            {
                ["firebase_database_url"] = project.Text("firebase_url"), ["gcm_defaultSenderId"] = project.Text("project_number"),
                ["google_storage_bucket"] = project.Text("storage_bucket"), ["project_id"] = project.Text("project_id"),
                ["google_api_key"] = key, ["google_crash_reporting_api_key"] = key,
                ["google_app_id"] = client.At("client_info").Text("mobilesdk_app_id"), ["default_web_client_id"] = id,
            });
        }

        /// <summary>For the next version: every store's number rises.</summary>
        public void IncreaseAllMinorVersionNumber()
        {
            settings.m_strVersionAndroidGplay = IncreaseMinorVersionNumber(settings.m_strVersionAndroidGplay);
            settings.m_strVersionAndroidAmazon = IncreaseMinorVersionNumber(settings.m_strVersionAndroidAmazon);
        }
    }

    /// <summary>"1.4.2" becomes "1.5.0". What is no version stays as it is.</summary>
    public static string IncreaseMinorVersionNumber(string version) =>
        Version.TryParse(version, out var old) ? old.Build < 0 ? $"{old.Major}.{old.Minor + 1}" : $"{old.Major}.{old.Minor + 1}.0" : version;

    /// <summary>Folders one within the other.</summary>
    /// <returns>The innermost.</returns>
    public static string CreateDirectoryIfNotExists(IEnumerable<string> folders, string basePath) =>
        Directory.CreateDirectory(folders.Aggregate(basePath, Path.Combine)).FullName;

    private static IEnumerable<object> ManifestValues(ZephraSettings settings)
    {
        var isAmazon = settings.m_iAndroidMarketSelected == ZephraConstants.eAndroidMarkets.MARKET_AMAZON;
        object[] all =
        [
            settings.m_iBuildEnvironmentSelected, settings.m_strBundleDEV, settings.m_strBundleSTAGEPROD, settings.m_iAndroidMarketSelected,
            settings.m_strVersionAndroidGplay, settings.m_strVersionAndroidGplayCode, settings.m_strVersionAndroidAmazon,
            settings.m_strVersionAndroidAmazonCode, settings.m_iAndroidMinSDKVersion, settings.m_iAndroidTargetSDKVersion,
            settings.m_iAndroidOrientationSelected, settings.m_bAndroidDebuggable, settings.m_bAndroidTVSupported,
            settings.m_bAndroidSkipEnginePermissions, settings.m_bUseDynamicLinks, settings.m_kLocalisedAppNames.Length, settings.GetStorePublicKey(),
            Selected(isAmazon ? settings.m_strGameCenterAppAmazon : settings.m_strGameCenterAppGoogle, settings),
        ];
        return isAmazon ? all : [.. all, Selected(settings.m_strAndroidServerClientIDs, settings), settings.m_googleServicesConfigFile];
    }

    private static string Selected(string[] values, ZephraSettings settings) => values.ElementAtOrDefault((int)settings.m_iBuildEnvironmentSelected) ?? "";

    private static void Put(ref string[] values, ZephraSettings settings, string value)
    {
        var place = (int)settings.m_iBuildEnvironmentSelected;
        if (values.Length <= place) values = [.. values, .. Enumerable.Repeat("", place + 1 - values.Length)];
        values[place] = value;
    }

    private static bool Write(string folder, Dictionary<string, string> texts)
    {
        XNamespace tools = "http://schemas.android.com/tools";
        var resources = new XElement("resources", new XAttribute(XNamespace.Xmlns + "tools", tools),
            new XAttribute(tools + "keep", string.Join(',', texts.Keys.Select(static name => "@string/" + name))),
            texts.Select(static text => new XElement("string", new XAttribute("name", text.Key), new XAttribute("translatable", "false"), text.Value)));
        try
        {
            File.WriteAllText(Path.Combine(CreateDirectoryIfNotExists(ValuesFolder, folder), "google-services.xml"),
                string.Create(CultureInfo.InvariantCulture, $"<?xml version='1.0' encoding='utf-8'?>\n{resources}\n"));
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            World.Current.Log.Error($"google-services.xml: {error.Message}");
            return false;
        }
    }
}
