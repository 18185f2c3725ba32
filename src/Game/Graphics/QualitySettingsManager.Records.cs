namespace Stonewake.Game.Graphics;

/// <summary>The record of choices: from the five built-in ones, the preferences or the server, and back.</summary>
public sealed partial class QualitySettingsManager
{
    public const string QUALITY_SETTINGS_RETRIEVE_ENDPOINT = "/api/aquality/settings", QUALITY_SETTINGS_UPLOAD_ENDPOINT = "/api/quality/upload";
    public const float PERFORMANCE_FPS_EXTRA_BAD_QUALITY = 15;
    public static readonly IReadOnlyList<float> PERFORMANCE_FPS_THRESHOLD = [0, 25, 35, 45, 50];

    private sealed record Configuration(int Level, bool ScreenFXs, int AntiAlias, int Shadows, int Bones)
    {
        public JsonObject ToJson() => new()
        {
            [KEY_FIXED_TO_30_FPS] = false, [KEY_QUALITY_SETTINGS_LEVEL] = Level, [KEY_SCREEN_FXS_ENABLED] = ScreenFXs, [KEY_ANTIALIAS] = AntiAlias,
            [KEY_ANTIALIAS_ENABLED] = AntiAlias > 0, [KEY_SHADOW_TYPE] = Shadows, [KEY_ANIM_BONES] = Bones, [KEY_POWER_SAVING_MODE] = false,
        };
    }

    /// <summary>The cheapest first.</summary>
    private static readonly Configuration[] m_PerformanceConfigurations =
        [new(0, false, 0, 0, 2), new(1, false, 0, 1, 2), new(1, false, 2, 1, 2), new(1, true, 2, 1, 4), new(0, true, 2, 5, 4)];

    private static readonly string[] m_kGameObjectsToDelete = ["EffectsPreviewer", "CAM_FOREST(Clone)", "New Game Object"];

    private QualitySettingsListenerBase? m_kQualitySettingsListener;
    private bool m_bNeedToUploadPerformanceTestResultsToServer, m_bAvoidToUploadPerformanceTestResultsToServer;

    public void SetListener(QualitySettingsListenerBase? listener) => m_kQualitySettingsListener = listener;
    public QualitySettingsListenerBase? GetListener() => m_kQualitySettingsListener;

    /// <summary>Five configurations from 0 up; -1 for a machine that was never rated.</summary>
    public int GetSavedPerformanceConfiguration() => LaunchSettings.Current.PictureQuality ?? Preferences.PerformanceTestResult;
    public int GetPerformanceConfigurationsCount() => m_PerformanceConfigurations.Length;

    public void LoadPrefs()
    {
        if (JsonReading.Parse(Preferences.QualitySettingsPrefs) is { } record) LoadData(record, false, false);
    }

    public void LoadData(JsonNode? record, bool force30FPS, bool powerSaving)
    {
        if (record is null) return;
        GlobalConfiguration.ANTIALIAS_ENABLED = record.Flag(KEY_ANTIALIAS_ENABLED);
        GlobalConfiguration.ANTIALIAS = record.Int(KEY_ANTIALIAS) is var technique && technique == 0 && GlobalConfiguration.ANTIALIAS_ENABLED ? 2 : technique;
        GlobalConfiguration.QUALITY_SETTINGS_LEVEL = record.Int(KEY_QUALITY_SETTINGS_LEVEL);
        GlobalConfiguration.SCREEN_FXS_ENABLED = record.Flag(KEY_SCREEN_FXS_ENABLED);
        GlobalConfiguration.QUALITY_ANIM_BONES = record.Int(KEY_ANIM_BONES) is not 0 and var bones ? bones : GetSavedPerformanceConfiguration() < 3 ? 2 : 4;
        GlobalConfiguration.SHADOW_TYPE = Math.Min(record.Int(KEY_SHADOW_TYPE), SoftestShadows);
        GlobalConfiguration.POWER_SAVING_MODE = powerSaving || !record.Has(KEY_POWER_SAVING_MODE) ? powerSaving : record.Flag(KEY_POWER_SAVING_MODE);
        ConfigureAll();
    }

    /// <summary>Applies one of the built-in configurations without storing it.</summary>
    public void SetPerformanceConfiguration(int index, bool force30FPS, bool powerSaving)
    {
        if (index < 0 || index >= m_PerformanceConfigurations.Length) return;
        LoadData(m_PerformanceConfigurations[index].ToJson(), force30FPS, powerSaving);
        m_bDirty = false;
    }

    /// <summary>The player has changed nothing of what was chosen for his machine.</summary>
    private bool IsUntouched => m_PerformanceConfigurations.ElementAtOrDefault(GetSavedPerformanceConfiguration()) is { } given
        && (GlobalConfiguration.SHADOW_TYPE, GlobalConfiguration.ANTIALIAS_ENABLED, GlobalConfiguration.SCREEN_FXS_ENABLED, GlobalConfiguration.POWER_SAVING_MODE)
            == (given.Shadows, given.AntiAlias > 0, given.ScreenFXs, false);

    public void ResetPerformanceSettings()
    {
        RateAnew();
        SetPerformanceConfiguration(GetSavedPerformanceConfiguration(), GlobalConfiguration.FIXED_TO_30_FPS, false);
        m_bDirty = true;
    }

    /// <summary>The best configuration whose frame rate was above what it asks for.</summary>
    public void SelectPerformanceFromData(IReadOnlyList<float> framesPerSecond)
    {
        var chosen = 0;
        for (var i = 0; i < framesPerSecond.Count; i++)
            if (framesPerSecond[i] > PERFORMANCE_FPS_THRESHOLD[i]) chosen = i;
        if (chosen == 0 && framesPerSecond[0] < PERFORMANCE_FPS_EXTRA_BAD_QUALITY) GlobalConfiguration.POWER_SAVING_MODE = true;
        Preferences.PerformanceTestResult = chosen;
        SetPerformanceConfiguration(chosen, true, GlobalConfiguration.POWER_SAVING_MODE);
        m_bNeedToUploadPerformanceTestResultsToServer = true;
    }

    /// <summary>Close views may ask for more bones for each corner than the settings allow.</summary>
    public void SetBlendWeights(int bones) => World.Current.Service<RenderQuality>().BonesPerCorner = bones;
    public void ResetBlendWeights() => SetBlendWeights(GlobalConfiguration.QUALITY_ANIM_BONES == 4 ? 4 : 2);

    public void DeletePerformanceTestGameObjects()
    {
        foreach (var name in m_kGameObjectsToDelete)
        {
            var left = ObjectSearch.Find(name);
            if (left != null) left.Destroy();
        }
    }

    /// <summary>Keeps the choices aside while battery saving is on.</summary>
    public void SaveBatterySaveSettings() => Preferences.QualitySettingsBatteryPrefs = CurrentRecord(withBones: false).ToJsonString();

    public void RestoreFromBatterySaveSettings(bool powerSavingMode, bool forceTo30FPS)
    {
        if (JsonReading.Parse(Preferences.QualitySettingsBatteryPrefs) is not JsonObject record) return;
        record[KEY_POWER_SAVING_MODE] = powerSavingMode;
        record[KEY_FIXED_TO_30_FPS] = forceTo30FPS;
        LoadData(record, forceTo30FPS, false);
    }

    /// <summary>The text that the server takes; it only looks like JSON.</summary>
    public string GetCurrentQualitySettingsAsJSON()
    {
        static string Flag(bool value) => value ? "true" : "false";
        (string Name, string Value)[] items =
        [
            ("qualitySettings", GlobalConfiguration.QUALITY_SETTINGS_LEVEL == 0 ? "low" : "medium"),
            ("screenFX", Flag(GlobalConfiguration.SCREEN_FXS_ENABLED)),
            ("antiAliasing", Flag(GlobalConfiguration.ANTIALIAS_ENABLED)),
            ("shadows", GlobalConfiguration.SHADOW_TYPE switch { 0 => "simple", 1 => "no_pcf", _ => "pcf_8x" }),
            ("extraGeometry", Flag(GlobalConfiguration.EXTRA_GEOMETRY_ENABLED)),
            ("powerSaving", Flag(GlobalConfiguration.POWER_SAVING_MODE)),
        ];
        return "{" + string.Join(',', items.Select(static item => $"\"{item.Name}\" = \"{item.Value}\"")) + "}";
    }

    public int CalculateQualitySettingsIndexFromJSON(JsonNode? record)
    {
        bool Has(string key) => bool.TryParse(record.Text(key), out var value) && value;
        return record.Text("shadows") is "pcf_4x" or "pcf_8x" ? 4 : Has("screenFX") ? 3 : Has("antiAliasing") ? 2 : record.Text("shadows") == "no_pcf" ? 1 : 0;
    }

    public void RetrieveQualitySettingsFromServer() => ServerManager.SharedInstance.SendCommand(QUALITY_SETTINGS_RETRIEVE_ENDPOINT);

    public void UploadQualitySettingsToServer()
    {
        if (!m_bNeedToUploadPerformanceTestResultsToServer) return;
        m_bNeedToUploadPerformanceTestResultsToServer = false;
        if (m_bAvoidToUploadPerformanceTestResultsToServer) return;
        ServerManager.SharedInstance.SendCommand(QUALITY_SETTINGS_UPLOAD_ENDPOINT, ServerManager.AsPlayer(), body: GetCurrentQualitySettingsAsJSON());
    }

    private void RegisterEndpoints()
    {
        var network = NetworkManager.SharedInstance;
        network.RegistryEndPoint(QUALITY_SETTINGS_RETRIEVE_ENDPOINT, NetworkManager.EPacketEncryption.E_ENCRYPTION_NONE,
            [200, 204, 401, 404, 406, 499, 500, 501, 503], OnRetrieved);
        network.RegistryEndPoint(QUALITY_SETTINGS_UPLOAD_ENDPOINT,
            NetworkManager.EPacketEncryption.E_ENCRYPTION_NONE, [200, 401, 406, 500, 503], static (_, _, _) => true);
    }

    private bool OnRetrieved(string? body, string url, int status)
    {
        if (status == 200 && !string.IsNullOrEmpty(body))
        {
            if (JsonReading.Parse(body) is null) return true;
            Preferences.PerformanceTestResult = 0;
            SetPerformanceConfiguration(0, true, true);
            m_kQualitySettingsListener?.onQualitySettingsRetrieved(false);
            return true;
        }
        m_bAvoidToUploadPerformanceTestResultsToServer |= status is not (200 or 204);
        m_kQualitySettingsListener?.onQualitySettingsRetrieved(true);
        return true;
    }

    private static JsonObject CurrentRecord(bool withBones)
    {
        var record = new JsonObject
        {
            [KEY_ANTIALIAS] = GlobalConfiguration.ANTIALIAS, [KEY_ANTIALIAS_ENABLED] = GlobalConfiguration.ANTIALIAS_ENABLED,
            [KEY_QUALITY_SETTINGS_LEVEL] = GlobalConfiguration.QUALITY_SETTINGS_LEVEL,
        };
        if (withBones) record[KEY_ANIM_BONES] = GlobalConfiguration.QUALITY_ANIM_BONES;
        record[KEY_FIXED_TO_30_FPS] = GlobalConfiguration.FIXED_TO_30_FPS;
        record[KEY_SCREEN_FXS_ENABLED] = GlobalConfiguration.SCREEN_FXS_ENABLED;
        record[KEY_SHADOW_TYPE] = GlobalConfiguration.SHADOW_TYPE;
        record[KEY_POWER_SAVING_MODE] = GlobalConfiguration.POWER_SAVING_MODE;
        return record;
    }
}
