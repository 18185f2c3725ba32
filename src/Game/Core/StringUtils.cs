using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using ICSharpCode.SharpZipLib.Checksum;

namespace Stonewake.Game.Core;

/// <summary>Texts for servers and checks; how numbers and paths are written stands beside.</summary>
public static partial class StringUtils
{
    /// <summary>The checksum of zip files and downloads, from 0 to 4294967295.</summary>
    public static long CRC32(byte[] bytes)
    {
        var sum = new Crc32();
        sum.Update(bytes);
        return sum.Value;
    }

    /// <summary>Characters beyond ASCII become \u and four digits.</summary>
    public static string EncodeNonAsciiCharacters(string? text)
    {
        var made = new StringBuilder();
        foreach (var letter in text ?? "")
        {
            if (letter > 127) made.Append(CultureInfo.InvariantCulture, $"\\u{(int)letter:x4}");
            else made.Append(letter);
        }
        return made.ToString();
    }

    public static string DecodeEncodedNonAsciiCharacters(string? text) =>
        Escape().Replace(text ?? "", match => ((char)int.Parse(match.Groups[1].ValueSpan, NumberStyles.HexNumber, CultureInfo.InvariantCulture)).ToString());

    /// <summary>The parameters behind "?", or of the whole text without one. Values are not decoded.</summary>
    public static Dictionary<string, string> GetURLParams(string url)
    {
        var found = new Dictionary<string, string>();
        var pieces = url.Split('?');
        foreach (var part in pieces[Math.Min(1, pieces.Length - 1)].Split('&'))
            if (part.Split('=') is { Length: > 1 } pair) found[pair[0]] = pair[1];
        return found;
    }

    public static string SafePath(string path) => path.Replace('\\', '/');

    [GeneratedRegex(@"\\u([0-9a-fA-F]{4})")]
    private static partial Regex Escape();
}
