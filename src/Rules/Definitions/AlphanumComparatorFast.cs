using System.Globalization;

namespace Stonewake.Rules.Definitions;

/// <summary>Natural order: "item2" comes before "item10".</summary>
public static class AlphanumComparatorFast
{
    public static int Compare(string? a, string? b)
    {
        if (a is null || b is null) return 0;
        int atA = 0, atB = 0;
        while (atA < a.Length && atB < b.Length)
        {
            var runA = Run(a, atA);
            var runB = Run(b, atB);
            var order = char.IsDigit(runA[0]) && char.IsDigit(runB[0]) ? CompareNumbers(runA, runB)
                : CultureInfo.CurrentCulture.CompareInfo.Compare(runA, runB);
            if (order != 0) return order;
            atA += runA.Length;
            atB += runB.Length;
        }
        return a.Length - b.Length;
    }

    private static ReadOnlySpan<char> Run(string text, int start)
    {
        var end = start + 1;
        while (end < text.Length && char.IsDigit(text[end]) == char.IsDigit(text[start])) end++;
        return text.AsSpan(start, end - start);
    }

    // By length and digits, so that numbers of any size can be compared.
    private static int CompareNumbers(ReadOnlySpan<char> a, ReadOnlySpan<char> b)
    {
        a = a.TrimStart('0');
        b = b.TrimStart('0');
        return a.Length != b.Length ? a.Length - b.Length : a.SequenceCompareTo(b);
    }
}
