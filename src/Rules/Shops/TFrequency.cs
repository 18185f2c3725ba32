using System.Globalization;
using Stonewake.Rules.Time;

namespace Stonewake.Rules.Shops;

/// <summary>How long a limited item of the shop cannot be bought again: until a day, a Monday or a month begins.</summary>
/// <param name="Amount">How many of these beginnings have to come.</param>
public sealed record TFrequency(TFrequency.eType Type, int Amount)
{
    public enum eType { E_DAY, E_WEEK, E_MONTH }

    private static readonly string[] Units = ["days", "weeks", "months"];

    /// <summary>None for a text that is not like "2,weeks".</summary>
    public static TFrequency? Parse(string text) =>
        text.Split(',') is [var number, var unit] && int.TryParse(number, CultureInfo.InvariantCulture, out var amount)
            && Array.IndexOf(Units, unit) is >= 0 and var type
            ? new((eType)type, amount)
            : null;

    public DateTime EndFor(DateTime purchase) => (Period.Of((Period.Length)Type, purchase) + Amount).Begin;
}
