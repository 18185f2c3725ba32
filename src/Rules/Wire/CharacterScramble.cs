using System.Globalization;

namespace Stonewake.Rules.Wire;

/// <summary>Mixes the low bits of every printable character with its place and the player's id. Done twice it gives the text back.</summary>
public static class CharacterScramble
{
    /// <summary>Shared by client and server.</summary>
    public const int Modulus = 29;

    /// <summary>A user id that is no 32-bit number leaves the text as it is.</summary>
    public static string SimpleStringEncrypt(string text, string userId)
    {
        if (!int.TryParse(userId, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var id)) return text;
        return string.Create(text.Length, (text, offset: id % Modulus), static (target, from) =>
        {
            for (var i = 0; i < target.Length; i++)
            {
                var c = from.text[i];
                target[i] = c is >= ' ' and <= (char)127 ? (char)(c & ~31 | (c ^ i + from.offset) & 31) : c;
            }
        });
    }
}
