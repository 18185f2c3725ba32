namespace Stonewake.Rules.Platform;

/// <summary>A language of the game.</summary>
/// <param name="Code">As devices call it.</param>
/// <param name="File">Its texts, in `Languages` and `Server/Languages`.</param>
/// <param name="NameId">The text with its name. Each calls itself the same everywhere, so only the English texts have it.</param>
/// <param name="Thousands">What stands between groups of three digits.</param>
/// <param name="FrameworkSku">The list of texts that the framework has of its own.</param>
public sealed record Language(string Code, string File, string NameId, string Thousands, string FrameworkSku)
{
    /// <summary>In the order in which the settings offer them.</summary>
    public static IReadOnlyList<Language> All { get; } =
    [
        new("en", "english", "TID_ENGLISH", ",", "lang_english"),
        new("fr", "french", "TID_FRENCH", "\u00A0", "lang_french"),
        new("it", "italian", "TID_ITALIAN", ".", "lang_italian"),
        new("de", "german", "TID_GERMAN", ".", "lang_german"),
        new("es", "spanish", "TID_SPANISH", ".", "lang_spanish"),
        new("pt", "portuguese", "TID_PORTUGUESE", ".", "lang_brazilian"),
        new("ja", "japanese", "TID_JAPANESE", ",", "lang_japanese"),
        new("ru", "russian", "TID_RUSSIAN", "\u00A0", "lang_russian"),
        new("ko", "korean", "TID_KOREAN", ",", "lang_korean"),
        new("zh_cn", "chinesesimplified", "TID_CHINESE_SIMPL", ",", "lang_chinese"),
        new("zh_tw", "chinesetraditional", "TID_CHINESE_TRAD", ",", "lang_chinese_trad"),
        new("tr", "turkish", "TID_TURKISH", ".", "lang_turkish"),
    ];

    public static Language English => All[0];

    /// <summary>None for a language that the game doesn't speak.</summary>
    public static Language? Of(string code) => All.FirstOrDefault(language => language.Code == code);
}
