using System.Globalization;

namespace Stonewake.Rules.Values;

/// <summary>Numbers in content, messages and counters are written alike on every machine.</summary>
public static class Writing
{
    public static string Text(long number) => number.ToString(CultureInfo.InvariantCulture);
    public static string Text(float number) => number.ToString(CultureInfo.InvariantCulture);
}
