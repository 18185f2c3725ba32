using System.Globalization;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Colours by name, as texts, and as tags inside texts.</summary>
public static class Colors
{
    public static readonly Colour
        white = new(1, 1, 1), silver = new(0.75f, 0.75f, 0.75f), gray = new(0.5f, 0.5f, 0.5f), darkGray = new(0.25f, 0.25f, 0.25f), black = new(0, 0, 0),
        red = new(1, 0, 0), coral = new(1, 0.5f, 0.5f), maroon = new(0.5f, 0, 0),
        green = new(0, 1, 0), paleGreen = new(0.5f, 1, 0.5f), darkGreen = new(0, 0.5f, 0),
        blue = new(0, 0, 1), slateBlue = new(0.5f, 0.5f, 1), pink = new(1, 0.6f, 0.8f), gold = new(1, 0.8f, 0), transparentWhite = new(1, 1, 1, 0),
        navy = new(0, 0, 0.5f), yellow = new(1, 1, 0), paleYellow = new(1, 1, 0.5f), olive = new(0.5f, 0.5f, 0), aqua = new(0, 1, 1), cyan = new(0.5f, 1, 1),
        teal = new(0, 0.5f, 0.5f), magenta = new(1, 0, 1), violet = new(1, 0.5f, 1), purple = new(0.5f, 0, 0.5f), lime = new(0, 1, 0),
        skyBlue = new(0.2f, 0.8f, 1), fuchsia = new(1, 0, 1), orange = new(1, 0.5f, 0), transparentBlack = new(0, 0, 0, 0);

    /// <summary>Reads six or eight digits after "#", "0x" or nothing.</summary>
    public static Colour ParseHexString(string hexString)
    {
        var digits = hexString.StartsWith('#') ? hexString[1..] : hexString;
        if (digits.StartsWith("0x", StringComparison.Ordinal)) digits = digits[2..];
        if (digits.Length is not (6 or 8)) throw new ArgumentException($"{digits} is not a valid color string.");
        return Colour.TryParse(digits, out var colour) ? colour : throw new FormatException($"{digits} is not a valid color string.");
    }

    public static string ToHexString(Colour colour, string prefix, bool includeAlpha) =>
        prefix + Byte(colour.R) + Byte(colour.G) + Byte(colour.B) + (includeAlpha ? Byte(colour.A) : "");

    public static Colour WithAlpha(Colour colour, float alpha) => colour.WithAlpha(alpha);
    public static Vector3 RGB(Colour colour) => new(colour.R, colour.G, colour.B);

    /// <summary>Part by part; what is divided by 0 becomes 0.</summary>
    public static Colour DivideBy(Colour source, Colour divisor)
    {
        return new Colour(Part(source.R, divisor.R), Part(source.G, divisor.G), Part(source.B, divisor.B), Part(source.A, divisor.A));

        static float Part(float a, float b) => b == 0 ? 0 : a / b;
    }

    public static string Tag(Colour colour, string text) => OpenTag(colour) + text + CloseTag(colour);
    public static string CloseTag(Colour colour) => "</color>";

    public static string OpenTag(Colour colour, bool prependCloseTag = false) =>
        $"{(prependCloseTag ? "</color>" : "")}<color={ToHexString(colour, "#", includeAlpha: true)}>";

    private static string Byte(float part) => ((int)(Math.Clamp(part, 0, 1) * 255)).ToString("x2", CultureInfo.InvariantCulture);
}
