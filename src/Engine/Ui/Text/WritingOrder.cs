using System.Text;

namespace Stonewake.Engine.Ui;

/// <summary>Puts the letters of a line in the order in which they stand from left to right. Hebrew is written from the right, its numbers are not.</summary>
internal static class WritingOrder
{
    // How deep a letter lies: an odd level runs from the right.
    private const int Left = 0, Right = 1, LeftInRight = 2, Unknown = -1;

    private const string Pairs = "()[]{}<>«»";

    private static bool IsFromRight(Letter letter) => letter.Sign is >= 0x590 and < 0x900 or >= 0xFB1D and < 0xFE00 or >= 0xFE70 and < 0xFEFF;

    /// <summary>The same letters for the eye. Nearly every text has only letters from the left and stays as it is.</summary>
    public static List<Letter> Arrange(List<Letter> letters, List<TextLine> lines)
    {
        if (!letters.Exists(IsFromRight)) return letters;
        var shown = new List<Letter>(letters);
        // A sentence of the game stays one when a name from the right stands in it.
        var isFromRight = letters.Count(IsFromRight) > letters.Count(static letter => IsLetter(letter) && !IsFromRight(letter));
        foreach (var line in lines)
        {
            var levels = Levels(letters.GetRange(line.Start, line.End - line.Start), isFromRight ? Right : Left);
            for (var i = 0; i < levels.Length; i++)
                if (levels[i] == Right) shown[line.Start + i] = Mirrored(letters[line.Start + i]);
            for (var level = LeftInRight; level >= Right; level--)
                for (var (start, end) = (0, 0); start < levels.Length; start = end + 1)
                {
                    for (end = start; end < levels.Length && levels[end] >= level; end++) { }
                    shown.Reverse(line.Start + start, end - start);
                    Array.Reverse(levels, start, end - start);
                }
        }
        return shown;
    }

    private static int[] Levels(List<Letter> line, int all)
    {
        var (levels, sides) = (new int[line.Count], new int[line.Count]);
        var side = all;
        for (var i = 0; i < levels.Length; i++)
        {
            if (IsFromRight(line[i])) levels[i] = side = Right;
            else if (IsLetter(line[i])) (side, levels[i]) = (Left, all * LeftInRight);
            else levels[i] = !IsInNumber(line, i) ? Unknown : side == Right ? LeftInRight : all * LeftInRight;
            sides[i] = side;
        }
        // What stands between two words goes with them if they agree, or else with the line.
        for (var (start, end) = (0, 0); start < levels.Length; start = end + 1)
        {
            for (end = start; end < levels.Length && levels[end] == Unknown; end++) { }
            var (before, after) = (start == 0 ? all : sides[start - 1], end == levels.Length ? all : sides[end]);
            levels.AsSpan(start, end - start).Fill(before != after ? all : before == Right ? Right : all * LeftInRight);
        }
        return levels;
    }

    private static bool IsLetter(Letter letter) => Rune.IsValid(letter.Sign) && Rune.IsLetter(new Rune(letter.Sign));
    private static bool IsDigit(Letter letter) => letter.Sign is >= '0' and <= '9';

    private static bool IsInNumber(List<Letter> line, int i) =>
        IsDigit(line[i]) || line[i].Sign is '.' or ',' or ':' or '/' && i > 0 && i + 1 < line.Count && IsDigit(line[i - 1]) && IsDigit(line[i + 1]);

    private static Letter Mirrored(Letter letter)
    {
        var pair = Pairs.IndexOf((char)letter.Sign);
        return letter with { RunsLeft = true, Glyph = pair < 0 ? letter.Glyph : letter.Font.Glyph(Pairs[pair ^ 1]) };
    }
}
