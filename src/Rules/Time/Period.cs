namespace Stonewake.Rules.Time;

/// <summary>A day, a week from Monday, a month, or a season of three months from March, June, September and December. All by UTC.</summary>
/// <param name="Number">Rises by one from each to the next, for ever, so it can name a period.</param>
public readonly record struct Period(Period.Length Kind, int Number)
{
    public enum Length { Day, Week, Month, Season }

    private const int Week = 7, Season = 3;

    /// <summary>A Monday.</summary>
    private static readonly DateTime First = new(1, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    public static Period Of(Length kind, DateTime moment)
    {
        var (days, months) = ((int)(moment.Ticks / TimeSpan.TicksPerDay), 12 * (moment.Year - 1) + moment.Month - 1);
        return new(kind, kind switch
        {
            Length.Day => days,
            Length.Week => days / Week,
            Length.Month => months,
            _ => (months + 1) / Season,
        });
    }

    public static Period DayOf(DateTime moment) => Of(Length.Day, moment);
    public static Period WeekOf(DateTime moment) => Of(Length.Week, moment);
    public static Period MonthOf(DateTime moment) => Of(Length.Month, moment);

    public DateTime Begin => Kind switch
    {
        Length.Day => First.AddDays(Number),
        Length.Week => First.AddDays(Week * Number),
        Length.Month => First.AddMonths(Number),
        _ => First.AddMonths(Season * Number - 1),
    };

    /// <summary>The first moment that does not belong to it.</summary>
    public DateTime End => (this + 1).Begin;

    public static Period operator +(Period period, int later) => period with { Number = period.Number + later };
}
