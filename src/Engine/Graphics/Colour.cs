/*
 * Carries a colour as four floats and converts it from bytes, from text and to and from vectors.
 * Text goes through FromBytes and mixing through Vector4; nothing here clamps, so parts outside 0
 * to 1 are kept.
 */
using System.Globalization;
using System.Numerics;

namespace Stonewake.Engine.Graphics;

/// <summary>A plain colour: every part is byte/255 and is mixed as it is.</summary>
public readonly record struct Colour(float R, float G, float B, float A = 1)
{
    public static readonly Colour White = new(1, 1, 1), Black = new(0, 0, 0), Clear = new(0, 0, 0, 0);

    public static Colour FromBytes(int r, int g, int b, int a = 255) => new(r / 255f, g / 255f, b / 255f, a / 255f);

    /// <summary>Reads "#RRGGBB" and "#RRGGBBAA", with or without "#".</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Colour colour)
    {
        // This is what the caller gets along with false.
        colour = White;
        text = text.TrimStart('#');
        if (text.Length is not (6 or 8) || !uint.TryParse(text, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var value)) return false;
        // Six digits get a full alpha, so both lengths are then split alike: FF8000 becomes
        // FF8000FF, which is 255, 128, 0, 255.
        if (text.Length == 6) value = value << 8 | 0xFF;
        colour = FromBytes((int)(value >> 24), (int)(value >> 16 & 0xFF), (int)(value >> 8 & 0xFF), (int)(value & 0xFF));
        return true;
    }

    public Colour WithAlpha(float alpha) => this with { A = alpha };

    public static Colour Mix(Colour from, Colour to, float amount) => FromVector(Vector4.Lerp(from.ToVector(), to.ToVector(), amount));
    public static Colour operator *(Colour a, Colour b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public Vector4 ToVector() => new(R, G, B, A);
    public static Colour FromVector(Vector4 v) => new(v.X, v.Y, v.Z, v.W);
}
