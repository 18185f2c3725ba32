using System.Numerics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

/// <summary>One line of a text. Left and baseline are measured from the top left of the box, downwards.</summary>
internal readonly record struct TextLine(int Start, int End, float Left, float Baseline, float Width);

/// <summary>A text broken into lines and placed in a box. All sizes of the letters are to be multiplied by Factor, their widths also by Narrow.</summary>
internal sealed class TextLayout
{
    public const float LineHeight = 1.22f, CapHeight = 0.714f;

    /// <summary>As a condensed font has them.</summary>
    private const float Narrowest = 0.86f;

    private const float NarrowStep = 0.05f;

    /// <summary>So much smaller letters may become where no word is cut then.</summary>
    private const float WorthOfWords = 0.88f;

    private const int MostEvenLines = 4;
    private const float LonelyShare = 0.3f;

    /// <summary>No language that has words has longer ones on the average.</summary>
    private const int WordLength = 12;

    public required List<Letter> Letters { get; init; }

    /// <summary>The same, each line from its left to its right.</summary>
    public required List<Letter> Shown { get; init; }
    public required List<TextLine> Lines { get; init; }
    public required float Factor { get; init; }
    public float Narrow { get; private init; } = 1;

    /// <summary>How many times larger than its box the text stays at its smallest.</summary>
    public float Excess { get; private init; }

    public float Width => Lines.Count == 0 ? 0 : Lines.Max(line => line.Width);

    /// <summary>
    /// Places the letters. A text that is too large becomes smaller, down to the smallest
    /// size. Where it could hardly be read then, its letters become narrower first.
    /// </summary>
    public static TextLayout Place(List<Letter> letters, Vector2 box, bool wraps, float size,
        float smallest, float readable, float lineSpacing, TextAlign align, TextLevel level)
    {
        var layout = PlaceReadable(letters, box, wraps, size, smallest, readable, lineSpacing, align, level);
        if (!wraps || layout.Lines.Count < 2 || WithWholeWords(letters) is var joined && joined == letters) return layout;
        var whole = PlaceReadable(joined, box, wraps, size, smallest, readable, lineSpacing, align, level);
        return whole.Excess <= MathF.Max(layout.Excess, 1) && whole.Factor * whole.Narrow >= layout.Factor * layout.Narrow * WorthOfWords ? whole : layout;
    }

    /// <summary>The same letters if nobody knows where their words end, or if spaces tell it.</summary>
    public static List<Letter> WithWholeWords(List<Letter> letters) =>
        letters.Exists(static letter => letter.EndsPhrase == false)
            ? letters.ConvertAll(static letter => letter with { IsJoined = letter.EndsPhrase == false })
            : letters;

    private static TextLayout PlaceReadable(List<Letter> letters, Vector2 box, bool wraps, float size,
        float smallest, float readable, float lineSpacing, TextAlign align, TextLevel level)
    {
        var narrow = 1f;
        var layout = Place(letters, box, narrow, wraps, size, smallest, lineSpacing, align, level);
        while (smallest > 0 && narrow > Narrowest && (layout.Excess > 1 || size * layout.Factor < MathF.Min(size, readable)))
        {
            narrow = MathF.Max(Narrowest, narrow - NarrowStep);
            layout = Place(letters, box, narrow, wraps, size, smallest, lineSpacing, align, level);
        }
        return layout;
    }

    private static TextLayout Place(List<Letter> letters, Vector2 box, float narrow, bool wraps,
        float size, float smallest, float lineSpacing, TextAlign align, TextLevel level)
    {
        box.X /= narrow;
        var least = smallest > 0 ? MathF.Min(1, smallest / size) : 1;
        var factor = 1f;
        var longest = wraps ? LongestWord(letters) : 0;
        var lines = Break(letters, wraps ? box.X : float.MaxValue);
        while (factor > least
            && MathF.Max(longest * factor / MathF.Max(box.X, 1), TooLarge(lines, factor, box, wraps, size, lineSpacing)) is > 1 and var excess)
        {
            // Whole steps, so that few sizes of each letter have to be painted.
            var next = MathF.Floor(size * factor / (wraps ? MathF.Min(excess, 1.06f) : excess) * 2 - 0.01f) / 2;
            factor = MathF.Max(least, next / size);
            lines = Break(letters, wraps ? box.X / factor : float.MaxValue);
        }
        if (wraps && lines.Count > 1)
        {
            var hasWords = letters.Count(static letter => letter.IsSpace) * WordLength >= letters.Count;
            if (!hasWords) lines = Paragraphs(letters, lines, box.X / factor);
            else if (smallest > 0 && EndsLonely(letters, lines)) lines = Even(letters, lines, longest, box.X / factor, asWide: align != TextAlign.Centre);
        }
        var left = lines.Count == 0 ? 0 : MathF.Max(longest * factor / MathF.Max(box.X, 1), TooLarge(lines, factor, box, wraps, size, lineSpacing));
        return Align(letters, lines, factor, narrow, left, box, size, lineSpacing, align, level);
    }

    public static float Height(int lines, float size, float lineSpacing) => lines == 0 ? 0 : ((lines - 1) * lineSpacing + 1) * size * LineHeight;

    /// <summary>Pieces of the lines that show these characters, in the box's own coordinates with y downwards.</summary>
    public IEnumerable<Rect> AreaOf(int start, int count, float size)
    {
        foreach (var line in Lines)
        {
            float x = line.Left, from = float.NaN, to = 0;
            for (var i = line.Start; i < line.End; i++)
            {
                var inside = Shown[i].Index >= start && Shown[i].Index < start + count;
                if (inside && float.IsNaN(from)) from = x;
                x += Shown[i].Advance * Factor * Narrow;
                if (inside) to = x;
            }
            if (!float.IsNaN(from)) yield return Area(line, from, to - from, size);
        }
    }

    public Rect CaretAt(int index, float size)
    {
        var line = Lines[^1];
        foreach (var candidate in Lines)
            if (candidate.End >= Letters.Count || index <= Letters[candidate.End].Index)
            {
                line = candidate;
                break;
            }
        if (line.Start == line.End) return Area(line, line.Left, 0, size);
        var next = Letters.FindIndex(line.Start, line.End - line.Start, letter => letter.Index >= index);
        var (x, place, beside) = (line.Left, line.Start, Letters[next < 0 ? line.End - 1 : next].Index);
        for (; Shown[place].Index != beside; place++) x += Shown[place].Advance * Factor * Narrow;
        // Where the letter begins, or where the last one ends.
        var isAtItsLeft = Shown[place].RunsLeft == next < 0;
        return Area(line, isAtItsLeft ? x : x + Shown[place].Advance * Factor * Narrow, 0, size);
    }

    public int IndexAt(Vector2 point, float size, int textLength)
    {
        var line = Lines[^1];
        foreach (var candidate in Lines)
            if (point.Y < candidate.Baseline + size * Factor * (LineHeight - 1))
            {
                line = candidate;
                break;
            }
        var x = line.Left;
        for (var i = line.Start; i < line.End; i++)
        {
            var letter = Shown[i];
            var width = letter.Advance * Factor * Narrow;
            if (point.X < x + width || i == line.End - 1)
            {
                if (point.X < x + width / 2 != letter.RunsLeft) return letter.Index;
                var next = Letters.FindIndex(line.Start, other => other.Index > letter.Index);
                return next < 0 ? textLength : Letters[next].Index;
            }
            x += width;
        }
        return line.End < Letters.Count ? Letters[line.End].Index : textLength;
    }

    private Rect Area(TextLine line, float x, float width, float size) => new(x, line.Baseline - size * Factor, width, size * Factor * LineHeight);

    /// <summary>Lines in letters' own size; the space at which a line breaks belongs to none.</summary>
    public static List<TextLine> Break(List<Letter> letters, float room)
    {
        var lines = new List<TextLine>();
        int start = 0, breakAt = -1;
        float used = 0, usedAtBreak = 0;
        for (var i = 0; i < letters.Count; i++)
        {
            if (letters[i].IsBreak)
            {
                lines.Add(new TextLine(start, i, 0, 0, used));
                (start, used, breakAt) = (i + 1, 0, -1);
                continue;
            }
            if (i > start && letters[i - 1].MayBreakBefore(letters[i])) (breakAt, usedAtBreak) = (i, used);
            if (used + letters[i].Advance > room + 0.01f && i > start && !letters[i].IsSpace)
            {
                // A word that is longer than the line is cut where it ends.
                if (breakAt < 0) (breakAt, usedAtBreak) = (i, used);
                var end = breakAt;
                while (end > start && letters[end - 1].IsSpace) usedAtBreak -= letters[--end].Advance;
                lines.Add(new TextLine(start, end, 0, 0, usedAtBreak));
                used = 0;
                for (var j = breakAt; j < i; j++) used += letters[j].Advance;
                (start, breakAt) = (breakAt, -1);
            }
            used += letters[i].Advance;
        }
        lines.Add(new TextLine(start, letters.Count, 0, 0, used));
        return lines;
    }

    /// <summary>A word stands alone below a few full lines.</summary>
    private static bool EndsLonely(List<Letter> letters, List<TextLine> lines) =>
        lines.Count <= MostEvenLines && lines[^1].Width < LonelyShare * lines.Max(static line => line.Width)
            && !letters.Exists(static letter => letter.IsBreak);

    /// <summary>The same number of lines, but none of them is left with one or two letters, or with a short word.</summary>
    /// <param name="asWide">Beside an edge, where other texts may use all of their lines, they get no shorter than they must.</param>
    private static List<TextLine> Even(List<Letter> letters, List<TextLine> lines, float longestWord, float room, bool asWide)
    {
        var narrowest = MathF.Max(longestWord, lines.Sum(static line => line.Width) / lines.Count);
        var step = letters.Max(static letter => letter.Advance) / 2;
        for (var width = room - step; asWide && step > 0 && width > narrowest; width -= step)
            if (Break(letters, width) is var wide && wide.Count == lines.Count && !EndsLonely(letters, wide)) return wide;
        for (var width = narrowest; step > 0 && width < room; width += step)
            if (Break(letters, width) is var even && even.Count <= lines.Count) return even;
        return lines;
    }

    private static List<TextLine> Paragraphs(List<Letter> letters, List<TextLine> lines, float room)
    {
        var all = new List<TextLine>(lines.Count);
        for (var first = 0; first < lines.Count; first = all.Count)
        {
            var last = first;
            while (last < lines.Count - 1 && !letters[lines[last + 1].Start - 1].IsBreak) last++;
            var (start, end) = (lines[first].Start, lines[last].End);
            if (last > first && Phrases(letters.GetRange(start, end - start), last - first + 1, room) is { } phrases)
                all.AddRange(phrases.Select(line => line with { Start = line.Start + start, End = line.End + start }));
            else all.AddRange(lines[first..(last + 1)]);
        }
        return all;
    }

    /// <summary>So many lines where no spaces tell the words: about equally long, and ending where a reader would pause.</summary>
    private static TextLine[]? Phrases(List<Letter> letters, int amount, float room)
    {
        var (count, ends) = (letters.Count, new float[letters.Count + 1]);
        for (var i = 0; i < count; i++) ends[i + 1] = ends[i] + letters[i].Advance;
        var even = ends[count] / amount;
        var costs = new float[amount + 1, count + 1];
        var starts = new int[amount + 1, count + 1];
        for (var line = 0; line <= amount; line++)
            for (var end = 0; end <= count; end++) costs[line, end] = line + end == 0 ? 0 : float.MaxValue;
        for (var line = 1; line <= amount; line++)
            for (var end = 1; end <= count; end++)
            {
                if (end < count && !letters[end - 1].MayBreakBefore(letters[end])) continue;
                var tear = end < count ? letters[end - 1].Tear(letters[end]) : 0;
                var ink = ends[WithoutSpace(letters, end)];
                for (var start = end - 1; start >= 0 && ink - ends[start] <= room + 0.01f; start--)
                {
                    if (costs[line - 1, start] == float.MaxValue) continue;
                    var odd = (ink - ends[start]) / even - 1;
                    var cost = costs[line - 1, start] + odd * odd + tear;
                    if (cost > costs[line, end]) continue;
                    (costs[line, end], starts[line, end]) = (cost, start);
                }
            }
        if (costs[amount, count] == float.MaxValue) return null;
        var found = new TextLine[amount];
        for (int line = amount, end = count; line > 0; end = starts[line--, end])
        {
            var (start, last) = (starts[line, end], WithoutSpace(letters, end));
            found[line - 1] = new TextLine(start, last, 0, 0, ends[last] - ends[start]);
        }
        return found;
    }

    private static int WithoutSpace(List<Letter> letters, int end)
    {
        while (end > 0 && letters[end - 1].IsSpace) end--;
        return end;
    }

    /// <summary>Rather than cutting a word, the whole text becomes smaller.</summary>
    private static float LongestWord(List<Letter> letters)
    {
        float longest = 0, word = 0;
        for (var i = 0; i < letters.Count; i++)
        {
            if (letters[i].IsSpace || i > 0 && letters[i - 1].MayBreakBefore(letters[i])) word = 0;
            if (!letters[i].IsSpace) word += letters[i].Advance;
            longest = MathF.Max(longest, word);
        }
        return longest;
    }

    private static float TooLarge(List<TextLine> lines, float factor, Vector2 box, bool wraps, float size, float lineSpacing)
    {
        var wide = lines.Max(line => line.Width) * factor / MathF.Max(box.X + 0.5f, 1);
        // A single line may stand a little over its box: only its letters have to fit.
        var high = wraps && lines.Count > 1 ? Height(lines.Count, size * factor, lineSpacing) / MathF.Max(box.Y + size * 0.3f, 1) : 0;
        return MathF.Max(wide, high);
    }

    private static TextLayout Align(List<Letter> letters, List<TextLine> lines, float factor, float narrow,
        float excess, Vector2 box, float size, float lineSpacing, TextAlign align, TextLevel level)
    {
        float step = size * factor * LineHeight * lineSpacing, cap = size * factor * CapHeight;
        var free = box.Y - (lines.Count - 1) * step - cap;
        var baseline = cap + free * level switch { TextLevel.Top => 0, TextLevel.Bottom => 1, _ => 0.5f };
        for (var i = 0; i < lines.Count; i++)
        {
            var width = lines[i].Width * factor * narrow;
            var left = align switch { TextAlign.Left => 0, TextAlign.Right => box.X * narrow - width, _ => (box.X * narrow - width) / 2 };
            lines[i] = lines[i] with { Left = left, Baseline = baseline + i * step, Width = width };
        }
        return new TextLayout { Letters = letters, Shown = WritingOrder.Arrange(letters, lines), Lines = lines, Factor = factor, Narrow = narrow, Excess = excess };
    }
}
