using System.Globalization;
using System.Text;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui;

public static partial class UIUtils
{
    public enum eNumberFormatType
    {
        E_NONE, E_NORMAL_LETTER_MULTIPLIER,
        E_NORMAL_LETTER_MULTIPLIER_NO_DECIMALS_UNDER_1K, E_1K_LETTER_MULTIPLIER, E_SEPARATE_NUMBERS
    }

    /// <summary>Writes on a label and gives the text the label's style.</summary>
    public static void setText(SceneObject? target, string text)
    {
        if (target.Exists()) setText(target.Get<TextView>(), text);
    }

    public static void setText(TextView? label, string text)
    {
        if (label == null) return;
        // The words of its template would come back with the next language, or when it is switched on again.
        if (label.Get<Translator>().Exists(out var words)) words.SetTID("");
        label.Text = text;
        if (label.Get<TextModifier>().Exists(out var style)) style.update();
    }

    /// <summary>"2.5K" for 2,590: letters stand for thousands and millions, and what they leave is cut, not rounded.</summary>
    public static string formatNumber(double number, eNumberFormatType type, bool useDecimals, int nDecimals) => type switch
    {
        eNumberFormatType.E_NONE => useDecimals ? Plain(number) : Whole(number),
        eNumberFormatType.E_NORMAL_LETTER_MULTIPLIER => Letters(number, 1e3, useDecimals, nDecimals),
        eNumberFormatType.E_NORMAL_LETTER_MULTIPLIER_NO_DECIMALS_UNDER_1K => Letters(number, 1e3, false, nDecimals),
        eNumberFormatType.E_1K_LETTER_MULTIPLIER => Letters(number, 1e6, useDecimals, nDecimals),
        eNumberFormatType.E_SEPARATE_NUMBERS => Grouped(Whole(number)),
        _ => Plain(number),
    };

    /// <summary>With its thousands apart, as the player's language writes them.</summary>
    public static string formatWhole(double number) => Grouped(Whole(number));

    /// <summary>"12.5%", "12,5 %" or "%12,5".</summary>
    /// <param name="percent">Of 100.</param>
    public static string formatPercentage(double percent, int decimals = 0) =>
        TranslationsManager.Instance.get("TID_PERCENTAGE", StringUtils.FormatNumber(percent, decimals));

    /// <summary>An amount with what content writes behind it.</summary>
    public static string withSuffix(string amount, string suffix) =>
        suffix.Length > 0 && suffix == TranslationsManager.Instance.get("TID_PERCENT")
            ? TranslationsManager.Instance.get("TID_PERCENTAGE", amount)
            : amount + suffix;

    /// <summary>Cuts the number after so many decimals; -1 keeps them all. Written as the player's language does.</summary>
    public static string truncateNumber(double number, int decimalDigits)
    {
        var text = Plain(number);
        var point = text.IndexOf('.');
        if (point >= 0 && decimalDigits >= 0) text = removeUnnecessaryCommas(text[..Math.Min(text.Length, point + 1 + decimalDigits)]);
        return TranslationsManager.Instance.localizeNumberSeparator() == "," ? text : text.Replace('.', ',');
    }

    /// <summary>Money, with its cents if there are any.</summary>
    /// <param name="cents">Also if there are none, beside other amounts that have some.</param>
    public static string formatMoney(double amount, bool cents = false)
    {
        var all = (long)Math.Round(amount * 100);
        var point = TranslationsManager.Instance.localizeNumberSeparator() == "," ? '.' : ',';
        return formatWhole(all / 100) + (all % 100 == 0 && !cents ? "" : string.Create(CultureInfo.InvariantCulture, $"{point}{all % 100:00}"));
    }

    /// <summary>"12.50" becomes "12.5", and "3.00" becomes "3".</summary>
    public static string removeUnnecessaryCommas(string text) => text.Contains('.') ? text.TrimEnd('0').TrimEnd('.') : text;

    /// <summary>What a badge says.</summary>
    public static string getNotificationStringFromAmount(int amount) => amount switch
    {
        > 99 => "99+",
        < 1 => "!",
        _ => amount.ToString(CultureInfo.InvariantCulture)
    };

    public static int getStringLengthTrim(string text) => trimUnseen(text).Length;

    /// <summary>Without the signs at both ends that nobody sees. Of a name that has only such nothing is left.</summary>
    public static string trimUnseen(string text)
    {
        int start = 0, end = 0, at = 0;
        foreach (var sign in text.EnumerateRunes())
        {
            var before = at;
            at += sign.Utf16SequenceLength;
            // An accent is seen on the letter before it.
            var isAccent = end > 0 && end == before && Rune.GetUnicodeCategory(sign) == UnicodeCategory.NonSpacingMark;
            if (!isAccent && !IsSeen(sign)) continue;
            if (end == 0) start = before;
            end = at;
        }
        return text[start..end];
    }

    /// <summary>Brings the labels below an object to the language that is spoken now.</summary>
    public static void autoTranslate(SceneObject target) => target.GetAllBelow<Translator>(inactive: false).ForEach(static label => label.translate());

    // What may be typed. '\0' refuses the character. Names can't hold the tags of texts.
    public static char validateAvatarName(char added, string text) => added is ' ' or '<' or '>' ? '\0' : added;
    public static char validateChatText(char added, string text) => added == ' ' && text.Length == 0 ? '\0' : added;
    public static char validateName(char added, string text) => added is '<' or '>' || added == ' ' && (text.Length == 0 || text[^1] == ' ') ? '\0' : added;

    /// <summary>Reads "RRGGBB" or "RRGGBBAA", with or without "#". What is no digit counts as 0.</summary>
    public static Colour hexStrtoColor(string text, bool applyAlpha)
    {
        text = text.TrimStart('#').PadRight(6, '0');
        return Colour.FromBytes(Pair(text, 0), Pair(text, 2), Pair(text, 4), applyAlpha && text.Length == 8 ? Pair(text, 6) : 255);
    }

    public static string colortoHexStr(Colour colour) => Colors.ToHexString(colour, "", includeAlpha: false);

    /// <summary>Some letters are made to be empty: the fillers of Korean and the blank of Braille.</summary>
    private static bool IsSeen(Rune sign) => !Rune.IsWhiteSpace(sign) && sign.Value is not (0x115F or 0x1160 or 0x2800 or 0x3164 or 0xFFA0)
        && Rune.GetUnicodeCategory(sign) is not (UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.NonSpacingMark);

    private static int Pair(string text, int start) => 16 * Digit(text[start]) + Digit(text[start + 1]);
    private static int Digit(char digit) => char.IsAsciiHexDigit(digit) ? Convert.ToInt32(digit.ToString(), 16) : 0;

    private static string Letters(double number, double from, bool useDecimals, int nDecimals) =>
        number >= from * 1e3 ? truncateNumber(number * 1e-6, 1) + "M"
        : number >= from ? truncateNumber(number * 1e-3, 1) + "K"
        : useDecimals && number < 10 ? truncateNumber(number, number < 1 ? nDecimals : 1)
        : Whole(number);

    private static string Grouped(string digits)
    {
        var separator = TranslationsManager.Instance.localizeNumberSeparator();
        for (var place = digits.Length - 3; place > (digits[0] == '-' ? 1 : 0); place -= 3) digits = digits.Insert(place, separator);
        return digits;
    }

    private static string Whole(double number) => Plain(Math.Round(number, MidpointRounding.ToEven));
    private static string Plain(double number) => number.ToString("0.###############", CultureInfo.InvariantCulture);
}
