using System.Globalization;
using Stonewake.Rules.Time;

namespace Stonewake.Rules.Tests;

public sealed class PeriodTests
{
    [Theory]
    [InlineData(Period.Length.Day, "2028-02-29T23:59:59", "2028-02-29", "2028-03-01")]
    [InlineData(Period.Length.Week, "2027-01-03T12:00:00", "2026-12-28", "2027-01-04")]   // a Sunday, in a week of two years
    [InlineData(Period.Length.Week, "2027-01-04T00:00:00", "2027-01-04", "2027-01-11")]
    [InlineData(Period.Length.Month, "2026-12-31T23:00:00", "2026-12-01", "2027-01-01")]
    [InlineData(Period.Length.Season, "2027-02-28T23:00:00", "2026-12-01", "2027-03-01")]
    [InlineData(Period.Length.Season, "2027-03-01T00:00:00", "2027-03-01", "2027-06-01")]
    public void A_period_holds_its_moments_and_the_next_one_follows(Period.Length kind, string moment, string begin, string end)
    {
        static DateTime Read(string text) => DateTime.Parse(text, CultureInfo.InvariantCulture);
        var period = Period.Of(kind, Read(moment));
        Assert.Equal((Read(begin), Read(end)), (period.Begin, period.End));
        Assert.Equal(period + 1, Period.Of(kind, period.End));
        Assert.Equal(period, Period.Of(kind, period.End.AddTicks(-1)));
    }
}
