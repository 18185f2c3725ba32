using System.Globalization;
using System.Text.RegularExpressions;
using Stonewake.Rules.Platform;

namespace Stonewake.Game.Content;

/// <summary>The texts of the framework, apart from those of the game: a list of languages, and a file of lines "key = text" for each.
/// A text may name others as &lt;key> and parameters as %U0, %U1.</summary>
public sealed partial class LocalizationManager
{
    public enum DebugMode { NONE, SHOW_TIDS, EXTRA_SIZE_30, EXTRA_SIZE_50, EXTRA_SIZE_100, REDUCED_SIZE_50 }

    /// <param name="m_iOrder">Its place in a list of languages.</param>
    /// <param name="m_strLanguageFile">Without its ending.</param>
    /// <param name="m_strLanguageTID">The language's own name.</param>
    public sealed record LanguageItemData(string m_strSKU, string m_strLanguageFile, string m_strLanguageTID = "", int m_iOrder = -1);

    private const string None = "None";

    private readonly Dictionary<string, LanguageItemData> m_kLanguagesInfo = [];
    private string m_strDefaultLanguageSKU = None, m_strLanguagesFolder = "", m_strCurrentLanguageSKU = None;
    private Dictionary<string, string> m_kCurrentLanguageContent = [];

    public static LocalizationManager SharedInstance => SingletonManager.Get<LocalizationManager>();

    /// <summary>Shows whether there is room for longer texts, or which text stands where.</summary>
    public DebugMode debugMode { get; set; }

    public string GetCurrentLanguageSKU() => m_strCurrentLanguageSKU;

    public void Initialise(IEnumerable<LanguageItemData> items, string defaultSku, string folder)
    {
        m_kLanguagesInfo.Clear();
        foreach (var item in items) m_kLanguagesInfo[item.m_strSKU] = item;
        (m_strDefaultLanguageSKU, m_strLanguagesFolder) = (defaultSku, folder);
    }

    /// <summary>The default language for an unknown one.</summary>
    public LanguageItemData? GetLanguageData(string sku) =>
        m_kLanguagesInfo.GetValueOrDefault(sku) ?? m_kLanguagesInfo.GetValueOrDefault(m_strDefaultLanguageSKU);

    public bool SetLanguage(string sku)
    {
        if (sku == m_strCurrentLanguageSKU) return true;
        if (GetLanguageData(sku) is not { } item) return false;
        (m_strCurrentLanguageSKU, m_kCurrentLanguageContent) = (item.m_strSKU, LoadLanguage(item.m_strSKU) ?? []);
        return true;
    }

    public void ReloadLanguage()
    {
        var sku = m_strCurrentLanguageSKU;
        m_strCurrentLanguageSKU = None;
        SetLanguage(sku);
    }

    /// <summary>A file in the game's data folder goes before the one that came with the program.</summary>
    public Dictionary<string, string>? LoadLanguage(string sku)
    {
        if (GetLanguageData(sku) is not { } item) return null;
        var path = $"{m_strLanguagesFolder}/{item.m_strLanguageFile}";
        return (FileUtils.ReadText(path + ".txt") ?? ContentTexts.Instance.ProcessContentDeltasForFile(path)) is { } text ? ReadDictionary(text) : null;
    }

    public static Dictionary<string, string> ReadDictionary(string text)
    {
        var entries = new Dictionary<string, string>();
        foreach (var line in text.Split('\n'))
            if (line.Split('=', 2, StringSplitOptions.TrimEntries) is [{ Length: > 0 } key, { Length: > 0 } value]) entries[key] = value.Replace("\\n", "\n");
        return entries;
    }

    /// <summary>A key without a text shows as "#" and itself.</summary>
    public string GetKeyValue(string key) => key.Length == 0 ? "" : m_kCurrentLanguageContent.GetValueOrDefault(key) is { Length: > 0 } text ? text : "#" + key;

    public string Get(string key) => ReplaceTids(GetKeyValue(key), [key]);

    public string Localize(string key, params string[] parameters) =>
        debugMode == DebugMode.SHOW_TIDS ? key : ApplyDebugSizeModifier(ReplaceParameters(Get(key), parameters));

    public string ReplaceTids(string text) => ReplaceTids(text, []);

    public static string ReplaceParameters(string text, params string[] parameters) => parameters.Length == 0 ? text
        : Parameter().Replace(text,
            match => int.TryParse(match.Groups[1].ValueSpan, CultureInfo.InvariantCulture, out var index) ? parameters.ElementAtOrDefault(index) ?? "" : "");

    public string ApplyDebugSizeModifier(string text) => debugMode switch
    {
        DebugMode.EXTRA_SIZE_30 => ExpandString(text, 1.3f),
        DebugMode.EXTRA_SIZE_50 => ExpandString(text, 1.5f),
        DebugMode.EXTRA_SIZE_100 => ExpandString(text, 2),
        DebugMode.REDUCED_SIZE_50 => ExpandString(text, 0.5f),
        _ => text,
    };

    /// <summary>Makes a text so many times as long, by cutting it or by repeating its beginning.</summary>
    public static string ExpandString(string text, float factor)
    {
        if (factor < 0 || text.Length == 0) return text;
        var length = (int)MathF.Ceiling(text.Length * factor);
        if (length <= text.Length) return text[..length];
        var longer = text.Contains(' ') ? text + " " : text;
        while (longer.Length < length) longer += text[..Math.Min(text.Length, length - longer.Length)];
        return longer;
    }

    /// <summary>The language that the device speaks.</summary>
    public string GetDefaultSystemLanguage()
    {
        var code = TranslationsManager.convertISO(DeviceUtilsManager.SharedInstance.GetDeviceLanguage());
        var spoken = code switch { "ca" => "es", "zh" => "zh_cn", _ => code };
        return Language.Of(spoken)?.FrameworkSku ?? m_strDefaultLanguageSKU;
    }

    /// <summary>Takes what the current language lacks from another one.</summary>
    public void FillEmptyTids(string sku)
    {
        foreach (var (key, text) in LoadLanguage(sku) ?? [])
            if (m_kCurrentLanguageContent.GetValueOrDefault(key) is not { Length: > 0 }) m_kCurrentLanguageContent[key] = text;
    }

    /// <summary>Tells translators in the log what is still to be done.</summary>
    public void FindMissingAndEmptyTIDs(string referenceSku, IEnumerable<string> skus)
    {
        if (LoadLanguage(referenceSku) is not { } reference) return;
        foreach (var sku in skus.Where(sku => sku != referenceSku))
        {
            var texts = LoadLanguage(sku) ?? [];
            Debug.TaggedLog(LogManager.TRANSLATIONS_TAG, string.Join('\n',
                [
                    $"Checking missing TIDs in {sku.ToUpperInvariant()} compared to {referenceSku.ToUpperInvariant()}",
                    .. reference.Keys.Where(key => !texts.ContainsKey(key)).Select(static key => key + " -> Missing!")
                ]));
        }
    }

    /// <param name="open">Texts that are being put together: one that names itself would never end.</param>
    private string ReplaceTids(string text, string[] open) => !text.Contains('<') ? text : Reference().Replace(text, match =>
    {
        var key = match.Groups[1].Value;
        return m_kCurrentLanguageContent.ContainsKey(key) && !open.Contains(key) ? ReplaceTids(GetKeyValue(key), [.. open, key]) : match.Value;
    });

    [GeneratedRegex("<([^<>]+)>")]
    private static partial Regex Reference();

    [GeneratedRegex("%U([0-9]+)")]
    private static partial Regex Parameter();
}
