using System.Globalization;
using System.Text;
using Stonewake.Engine.Graphics;

namespace Stonewake.Engine.Ui;

/// <summary>How a part of a text differs from the rest.</summary>
internal readonly record struct TextStyle(float Size, bool IsBold, bool IsItalic, Colour? Colour);

/// <summary>One letter of a text, with its font found and its width known. Lengths are in units.</summary>
internal readonly record struct Letter(FontFile Font, ushort Glyph, float Advance, TextStyle Style, int Index, int Sign)
{
    /// <summary>The next letter stands at its left.</summary>
    public bool RunsLeft { get; init; }

    /// <summary>Null where nobody knows the words, as in Chinese.</summary>
    public bool? EndsPhrase { get; init; }

    /// <summary>No line ends after it.</summary>
    public bool IsJoined { get; init; }

    public bool IsBreak => Sign == '\n';
    public bool IsSpace => Sign is ' ' or '\n' or '\u3000';

    /// <summary>Whether a line may end after this letter.</summary>
    public bool MayBreakBefore(Letter next)
    {
        if (IsJoined) return false;
        // A minus stays with its number.
        if (Sign == '-' && next.Sign is >= '0' and <= '9') return false;
        if (Sign is ' ' or '-' or '\u200B' or '\u3000') return !next.IsSpace;
        return (IsEastAsian(Sign) || IsEastAsian(next.Sign)) && !NeverFirst.Contains((char)next.Sign) && !NeverLast.Contains((char)Sign) && !next.IsSpace;
    }

    /// <summary>How much it disturbs reading if a line ends between these two: not at a pause, most within a word.</summary>
    public float Tear(Letter next)
    {
        if (IsSpace || Pauses.Contains((char)Sign)) return 0;
        if (Sign < 0x100) return 0.8f;
        // What begins with hiragana may as well be the rest of a word.
        return EndsPhrase switch { null => 0.4f, false => 0.8f, _ => IsHiragana(next.Sign) ? 0.3f : 0.15f };
    }

    private static bool IsHiragana(int sign) => sign is >= 0x3040 and < 0x30A0;

    private const string Pauses = "、。，．・：；？！”’）〕］｝〉》」』】…";
    private const string NeverFirst = "、。，．・：；？！゛゜ヽヾゝゞ々ー’”）〕］｝〉》」』】,.:;?!)]}%ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ…";
    private const string NeverLast = "‘“（〔［｛〈《「『【([{";

    /// <summary>Chinese and Japanese signs; Korean breaks at its spaces.</summary>
    private static bool IsEastAsian(int sign) => sign is >= 0x2E80 and < 0xA000 or >= 0xF900 and < 0xFB00 or >= 0xFF00 and < 0xFFF0 or >= 0x20000;
}

/// <summary>Reads the tags of a text and finds the glyph and width of every letter.</summary>
internal static class TextRun
{
    public static List<Letter> Read(string text, TextLook look, float size, bool bold, bool italic, bool tags)
    {
        var letters = new List<Letter>(text.Length);
        var fonts = FontSet.Current;
        var plain = new TextStyle(size, bold, italic, null);
        var style = plain;
        var outer = new Stack<TextStyle>();
        for (var i = 0; i < text.Length; i++)
        {
            if (tags && text[i] == '<' && ReadTag(text, i, plain, ref style, outer) is > 0 and var end)
            {
                i = end;
                continue;
            }
            if (text[i] == '\r') continue;
            if (Rune.DecodeFromUtf16(text.AsSpan(i), out var rune, out var length) != System.Buffers.OperationStatus.Done) rune = Rune.ReplacementChar;
            if (fonts.Find(look.Font, style.IsBold) is not { } wanted) continue;
            var (font, glyph) = fonts.Owner(wanted, rune.Value);
            var advance = rune.Value is '\n' or 0x200B ? 0 : font.Advance(glyph) * style.Size + look.Spacing * size / look.Size;
            letters.Add(new Letter(font, glyph, advance, style, i, rune.Value));
            i += length - 1;
        }
        JapanesePhrases.Mark(letters);
        return letters;
    }

    /// <summary>The end of the tag that begins here, or 0 if it is none: then it is shown as it stands.</summary>
    private static int ReadTag(string text, int start, TextStyle plain, ref TextStyle style, Stack<TextStyle> outer)
    {
        var end = text.IndexOf('>', start);
        if (end < 0 || end - start > 40) return 0;
        var tag = text.AsSpan(start + 1, end - start - 1);
        if (tag is "/b" or "/i" or "/size" or "/color")
        {
            if (!outer.TryPop(out style)) style = plain;
            return end;
        }
        var next = style;
        if (tag is "b") next = style with { IsBold = true };
        else if (tag is "i") next = style with { IsItalic = true };
        else if (tag.StartsWith("size=") && float.TryParse(tag[5..], CultureInfo.InvariantCulture, out var size)) next = style with { Size = size };
        else if (tag.StartsWith("color=") && Theme.Current.TryColour(tag[6..].Trim('"').ToString(), out var colour)) next = style with { Colour = colour };
        else return 0;
        outer.Push(style);
        style = next;
        return end;
    }
}
