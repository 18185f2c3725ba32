using System.Globalization;
using System.Text.RegularExpressions;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Content;

/// <summary>The texts of the current language by their ids. "TID_" names a text with up to eight parameters (%1% to %8%);
/// "PID_" packs a text id and its parameters into one string, joined with "~".</summary>
public sealed partial class TranslationsManager
{
    /// <summary>In the order of <see cref="Rules.Platform.Language.All"/>.</summary>
    public enum eLanguage
    {
        english, french, italian, german, spanish, portuguese, japanese,
        russian, korean, chinesesimplified, chinesetraditional, turkish, E_COUNT
    }

    public enum eISO { en, fr, it, de, es, pt, ja, ru, ko, zh_cn, zh_tw, tr, E_COUNT }

    private Dictionary<string, string>? mEntries;

    public static TranslationsManager Instance => SingletonManager.Get<TranslationsManager>();

    /// <summary>Called when every text on the screen has to be read again.</summary>
    public event Action? Changed;

    /// <summary>Values of the player that labels may show in the place of a text. Where there is none the label stays as it is.</summary>
    public IReadOnlyDictionary<string, Func<string?>> LiveTexts { get; } = new Dictionary<string, Func<string?>>
    {
        ["%AVAILABLE_CREATURES%"] = static () => CurrenciesManager.Instance.SlotUpgrade is { } slots
            ? $"{number(CreatureManager.Instance.CountObtained)} / {number(slots.Amount)}"
            : null,
        ["%AVAILABLE_TICKETS%"] = static () => number(ManagerQuests.getThis().CountTickets),
        ["%CURRENT_LANGUAGE%"] = static () => Instance.get(NameOf(Instance.Language)),
        ["%AVATAR_NAME%"] = static () => AvatarManager.Instance.Name,
        ["%AVATAR_LEVEL%"] = static () => number(AvatarManager.Instance.Level),
        ["%AVATAR_RANK%"] = static () => Instance.get("TID_AVATAR_LEVEL_1"),
        ["%AVATAR_XP%"] = static () => Experience(AvatarManager.Instance),
        ["%AVATAR_HOUSE%"] = static () => House() is { } house ? Instance.get(house.TID) : null,
        ["%AVATAR_HOUSE_MAYUS%"] = static () => House() is { } house ? Instance.get(house.TIDMayus) : null,
    };

    public eLanguage Language { get; private set; }
    public eISO ISO => toIso(Language);

    public static eISO toIso(eLanguage language) => (eISO)language;

    /// <summary>A language is offered as soon as it has texts. Single ones that it lacks are shown in English.</summary>
    public static bool isEnabled(eLanguage language) => language is >= 0 and < eLanguage.E_COUNT && Read(language).Count > 0;

    public static bool isValid(string code) => IndexOf(code) >= 0;
    public static string NameOf(eLanguage language) => Rules.Platform.Language.All[(int)language].NameId;

    /// <summary>An unknown code selects English.</summary>
    public void setLanguageFromISOString(string code, bool persist)
    {
        Select(code, persist);
        reloadCurrentLanguage();
    }

    /// <summary>With the texts that the program came with, before there is an interface.</summary>
    public void setLanguageFromISOStringNoUI(string code, bool persist)
    {
        Select(code, persist);
        Load();
    }

    public void reloadCurrentLanguage()
    {
        Load();
        Changed?.Invoke();
    }

    /// <summary>The code of a device's language and region: "en" for "en-US", "zh_tw" for "zh-HK".</summary>
    public static string convertISO(string locale)
    {
        var end = locale.LastIndexOf('-');
        if (end < 0) return locale;
        var head = locale[..end].ToLowerInvariant();
        if (head.StartsWith("zh-hans")) return "zh_cn";
        if (head.StartsWith("zh-hant")) return "zh_tw";
        if (!head.StartsWith("zh")) return locale[..locale.IndexOf('-')];
        return locale[(end + 1)..].ToLowerInvariant() switch
        {
            "cn" or "sg" or "chs" => "zh_cn",
            "tw" or "hk" or "mo" or "cht" => "zh_tw",
            _ => "en",
        };
    }

    public static bool isDeviceInChineseSimplified() => convertISO(DeviceUtilsManager.SharedInstance.GetDeviceLanguage()) == nameof(eISO.zh_cn);
    public static bool isDeviceInRussian() => DeviceUtilsManager.SharedInstance.GetDeviceLanguage().Contains("ru", StringComparison.OrdinalIgnoreCase);

    /// <summary>Whoever may not read its Latin letters finds another name below the logo.</summary>
    public static void localizeGameLogo(SceneObject logo)
    {
        const string logos = "UI/Assets/Game Logo/";
        if (!logo.Get<ImageView>().Exists(out var image)) return;
        var name = isDeviceInChineseSimplified() ? "TKAV_logo_CN_NEW3" : isDeviceInRussian() ? "TKAV_Logo_Russian" : null;
        if (name is not null) image.Sprite = World.Current.Assets.Load<Sprite>(logos + name);
    }

    /// <summary>An id without a text shows as itself.</summary>
    public string get(string id, params ReadOnlySpan<string> values)
    {
        if (mEntries is null) return "";
        var text = id;
        if (id.StartsWith("TID_", StringComparison.Ordinal))
        {
            if (mEntries.TryGetValue(id, out var entry)) text = bend(Fill(Alone(entry), values));
        }
        else if (id.StartsWith("PID_", StringComparison.Ordinal) && id.Split('~') is { Length: <= 8 } parts)
        {
            for (var i = 1; i < parts.Length; i++)
                if (parts[i].StartsWith("TID_", StringComparison.Ordinal)) parts[i] = get(parts[i]);
            text = get("TID_" + parts[0][4..], parts.AsSpan(1));
        }
        return text.Contains('\\') ? text.Replace("\\n", "\n") : text;
    }

    /// <summary>A name as it stands behind a number. Where that changes it, the text has its forms behind bars: alone, and after 1, 2 and 5.</summary>
    public string counted(string id, long amount)
    {
        var (stem, values) = id.Split('~') is [var head, .. { Length: > 0 } names]
            ? ("TID_" + head[4..], Array.ConvertAll(names, name => get(name)))
            : (id, []);
        return mEntries?.GetValueOrDefault(stem)?.Split('|') is { Length: 4 } forms ? Fill(forms[FormAfter(amount) + 1], values) : get(id);
    }

    /// <summary>"3 {ход|хода|ходов}" becomes "3 хода".</summary>
    public static string bend(string text) => !text.Contains('{') ? text : Forms().Replace(text, static match =>
        match.Groups[1].Value + match.Groups[2].Value.Split('|')[FormAfter(EndOf(match.Groups["number"].Value))]);

    public bool Has(string id) => mEntries?.ContainsKey(id) == true;

    public string translatePriceAndCurrency(string price, string currencyCode) => get("TID_PRICE_AND_CURRENCY", price, currencyCode);
    public static string number(float value) => value.ToString(CultureInfo.InvariantCulture);

    /// <summary>What stands between groups of three digits.</summary>
    public string localizeNumberSeparator() => Rules.Platform.Language.All[(int)Language].Thousands;

    private static MagicHouseManager.TMagicHouse? House() => MagicHouseManager.Instance.getMagicHouse(AvatarManager.Instance.HouseSku);

    private static string Experience(AvatarManager avatar)
    {
        var most = MathF.Round((avatar.GetLevelNode(avatar.Level + 1) ?? avatar.GetLevelNode(avatar.Level))?.XPNeeded ?? 0);
        return $"{UIUtils.formatWhole(avatar.Level < avatar.MaxLevel ? avatar.XP : most)} / {UIUtils.formatWhole(most)}";
    }

    private static string Alone(string text) => text.Contains('{') || !text.Contains('|') || text.Split('|') is not { Length: 4 } forms ? text : forms[0];

    /// <summary>Russian has three: after 1, 21 and so on, after 2 to 4, and after all others. Elsewhere only a single one is told apart.</summary>
    private static int FormAfter(long number) => Instance.Language != eLanguage.russian ? number == 1 ? 0 : 2
        : (number % 100 / 10 == 1 ? 0 : number % 10) switch { 1 => 0, 2 or 3 or 4 => 1, _ => 2 };

    /// <summary>Three digits may be the end of a larger number: 1,001 isn't 1.</summary>
    private static int EndOf(string digits) => int.Parse(digits.Length < 3 ? digits : "1" + digits, CultureInfo.InvariantCulture);

    [GeneratedRegex(@"((?<number>\d{1,3})[^\d&{}]*)\{([^{}|]*\|[^{}|]*\|[^{}|]*)\}")]
    private static partial Regex Forms();

    private static string Fill(string text, ReadOnlySpan<string> values)
    {
        if (!text.Contains('%')) return text;
        for (var i = 0; i < 8; i++) text = text.Replace($"%{i + 1}%", i < values.Length ? values[i] : "");
        return text;
    }

    private void Select(string code, bool persist)
    {
        Language = (eLanguage)Math.Max(IndexOf(code), 0);
        FontSet.Current.Language = ISO.ToString();
        World.Current.Window.Title = ZephraSettings.Current?.GetAppName(ISO.ToString()) ?? ZephraSettings.AppName;
        if (persist) PersistenceManager.Instance.ISOLanguage = ISO.ToString();
    }

    private static int IndexOf(string code)
    {
        for (var language = eISO.en; language < eISO.E_COUNT; language++)
            if (language.ToString() == code) return (int)language;
        return -1;
    }

    private void Load()
    {
        mEntries = Read(Language);
        if (Language == eLanguage.english) return;
        // What has not been translated yet is better read in English than as an id.
        foreach (var (id, text) in Read(eLanguage.english)) mEntries.TryAdd(id, text);
    }

    private static Dictionary<string, string> Read(eLanguage language) =>
        ContentTexts.Instance.ProcessContentDeltasForFile("Languages/" + language) is { } text ? TranslationFile.Read(text) : [];
}
