using System.Globalization;

namespace Stonewake.Game.Core;

public static partial class StringUtils
{
    public enum FileSizePrecision { B, KB, MB, GB, TB, PB, COUNT }

    public enum PathFormat
    {
        FULL_PATH, FULL_PATH_WITHOUT_EXTENSION,
        /// <summary>With the folder of assets before it.</summary>
        PROJECT_ROOT, PROJECT_ROOT_WITHOUT_EXTENSION,
        /// <summary>As assets are loaded.</summary>
        ASSETS_ROOT, ASSETS_ROOT_WITHOUT_EXTENSION, RESOURCES_ROOT, RESOURCES_ROOT_WITHOUT_EXTENSION,
        FILENAME_WITH_EXTENSION, FILENAME_WITHOUT_EXTENSION,
    }

    private static readonly (double Threshold, string Suffix)[] SUFFIXES =
    [
        (1e32, "N"), (1e25, "S"), (1e22, "s"), (1e18, "Q"), (1e15, "q"), (1e12, "T"), (1e9, "B"), (1e6, "M"), (1e3, "K")
    ];

    /// <summary>Where thousands stand apart by a point or a space, decimals have a comma.</summary>
    private static NumberFormatInfo Culture => TranslationsManager.Instance.localizeNumberSeparator() is var thousands && thousands == ","
        ? NumberFormatInfo.InvariantInfo : new() { NumberGroupSeparator = thousands, NumberDecimalSeparator = "," };

    /// <summary>As the player's language writes it.</summary>
    /// <param name="zeroPadding">At least so many digits before the decimals.</param>
    public static string FormatNumber(long number, int zeroPadding = 0, bool thousandsSeparators = true) =>
        number.ToString(GenerateFormattingString(0, zeroPadding, thousandsSeparators), Culture);

    /// <param name="forceDecimals">Keeps zeros at the end.</param>
    public static string FormatNumber(double number, int decimalPlaces, int zeroPadding = 0, bool thousandsSeparators = true, bool forceDecimals = false) =>
        number.ToString(GenerateFormattingString(decimalPlaces, zeroPadding, thousandsSeparators, forceDecimals), Culture);

    public static string GenerateFormattingString(int decimalPlaces, int zeroPadding = 0, bool thousandsSeparators = true, bool forceDecimals = false) =>
        $"#{(thousandsSeparators ? "," : "")}{new string('0', Math.Max(zeroPadding, 1))}.{new string(forceDecimals ? '0' : '#', decimalPlaces)}";

    /// <summary>"1.23M". Whoever owes something reads it with two decimals.</summary>
    /// <param name="minimum">Smaller numbers get no letter.</param>
    /// <param name="largestSuffix">Up to which threshold there are letters.</param>
    public static string FormatBigNumber(double number, int decimalPlaces = 2, double minimum = 0, double largestSuffix = double.MaxValue)
    {
        if (number < 0) return "-" + FormatBigNumber(-number);
        var (threshold, suffix) = number < minimum ? default : Array.Find(SUFFIXES, entry => entry.Threshold <= largestSuffix && entry.Threshold <= number);
        return FormatNumber(threshold > 0 ? number / threshold : number, decimalPlaces) + suffix;
    }

    /// <summary>"+25%" for 1.25.</summary>
    public static string MultiplierToPercentageIncrease(double multiplier, bool sign)
    {
        var change = multiplier * 100 - 100;
        return (!sign ? "" : change < 0 ? "-" : "+") + Percentage(Math.Abs(change));
    }

    /// <summary>"125%" for 1.25.</summary>
    public static string MultiplierToPercentage(double multiplier) => Percentage(multiplier * 100);

    /// <summary>"1.5 KB", in the largest unit of which there is at least one.</summary>
    public static string FormatFileSize(double bytes, int decimalPlaces = 2,
        FileSizePrecision smallest = FileSizePrecision.B, FileSizePrecision largest = FileSizePrecision.PB)
    {
        if (bytes < 0) return "-" + FormatFileSize(-bytes, decimalPlaces, smallest, largest);
        var unit = FileSizePrecision.B;
        for (; unit < smallest || unit < largest && bytes >= 1024; unit++) bytes /= 1024;
        return $"{FormatNumber(bytes, decimalPlaces)} {TranslationsManager.Instance.get("TID_GEN_FILESIZE_" + unit)}";
    }

    public static string FirstLetterToUpper(string text) => text.Length == 0 ? text : char.ToUpperInvariant(text[0]) + text[1..];

    /// <summary>How a file of the game is called elsewhere.</summary>
    public static string FormatPath(string path, PathFormat format)
    {
        var (file, assets) = (SafePath(path), SafePath(World.Current.Assets.Folder.Root));
        var named = format switch
        {
            PathFormat.PROJECT_ROOT or PathFormat.PROJECT_ROOT_WITHOUT_EXTENSION => file.Replace(assets, "Assets/"),
            PathFormat.ASSETS_ROOT or PathFormat.ASSETS_ROOT_WITHOUT_EXTENSION or PathFormat.RESOURCES_ROOT
                or PathFormat.RESOURCES_ROOT_WITHOUT_EXTENSION => file.Replace(assets, ""),
            PathFormat.FILENAME_WITH_EXTENSION or PathFormat.FILENAME_WITHOUT_EXTENSION => Path.GetFileName(file),
            _ => file,
        };
        return format.ToString().EndsWith("_WITHOUT_EXTENSION", StringComparison.Ordinal) ? SafePath(Path.ChangeExtension(named, null)) : named;
    }

    private static string Percentage(double value) => FormatNumber(value, Math.Abs(value) < 1 ? 2 : 0) + "%";
}
