using System.Globalization;
using Stonewake.Rules.Time;

namespace Stonewake.Rules.Campaign;

/// <summary>
/// On which days of the week, or in which months, a place is open. Content writes "1,5,7" or "Days:1,5,7", where 7 is Sunday, or "Months:11,12,1".
/// </summary>
public sealed class OpeningHours
{
    private readonly Period.Length kind;
    private readonly HashSet<int> open;

    public OpeningHours(string rule)
    {
        (kind, var numbers) = rule.Split(':') switch
        {
            ["Days", var days] => (Period.Length.Day, days),
            [_, var months] => (Period.Length.Month, months),
            [var days, ..] => (Period.Length.Day, days),
            _ => default,
        };
        open = [.. numbers.Split(',').Select(static text => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0)];
    }

    public bool IsOpen(DateTime moment) =>
        open.Contains(kind == Period.Length.Month ? moment.Month : moment.DayOfWeek is DayOfWeek.Sunday ? 7 : (int)moment.DayOfWeek);

    /// <summary>When it closes if it is open, and opens if it is closed. None if that never happens.</summary>
    public DateTime? NextChange(DateTime moment)
    {
        var (now, isOpen) = (Period.Of(kind, moment), IsOpen(moment));
        return Enumerable.Range(1, 12).Select(later => (DateTime?)(now + later).Begin).FirstOrDefault(begin => IsOpen(begin!.Value) != isOpen);
    }
}
