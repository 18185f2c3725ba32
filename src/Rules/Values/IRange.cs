using System.Globalization;

namespace Stonewake.Rules.Values;

/// <summary>A set of whole numbers written as text: "7:" is one number, "[1..5):" an interval without its upper end.
/// What follows the colon belongs to the reader of the set.</summary>
public abstract class IRange
{
    public abstract bool isValid(int number);

    /// <summary>None for a text of another form; a selector that is no number throws.</summary>
    public static IRange? create(string? text)
    {
        var parts = text?.Split(':');
        if (parts is not { Length: 2 }) return null;
        var selector = parts[0];
        var dots = selector.IndexOf("..", StringComparison.Ordinal);
        if (dots < 0) return selector.All(char.IsAsciiDigit) ? new RangeNumber(Number(selector)) : null;

        var open = selector.IndexOfAny(['[', '(']);
        var close = selector.IndexOfAny([']', ')']);
        if (open < 0 || open != selector.LastIndexOfAny(['[', '(']) || close != selector.LastIndexOfAny([']', ')']) || open > dots || dots > close) return null;
        var start = Number(selector[(open + 1)..dots]);
        var end = Number(selector[(dots + 2)..close]);
        return new RangeInterval(selector[open] == '[' ? start : start + 1L, selector[close] == ']' ? end : end - 1L);
    }

    private static int Number(string text) => int.Parse(text, NumberStyles.Integer, CultureInfo.InvariantCulture);
}

public sealed class RangeNumber(int number) : IRange
{
    public override bool isValid(int candidate) => candidate == number;
}

/// <summary>Both ends included.</summary>
public sealed class RangeInterval(long first, long last) : IRange
{
    public override bool isValid(int candidate) => first <= candidate && candidate <= last;
}
