using System.Globalization;
using Stonewake.Rules.Campaign;

namespace Stonewake.Rules.Tests;

public sealed class OpeningHoursTests
{
    /// <summary>When a place closes, if it is open, or opens. 23 December 2026 is a Wednesday.</summary>
    [Theory]
    [InlineData("1,3,4", "2026-12-23 10:00", true, "2026-12-25")]
    [InlineData("Days:1,7", "2026-12-23 10:00", false, "2026-12-27")]
    [InlineData("Days:1,7", "2026-12-27 23:59", true, "2026-12-29")]
    [InlineData("5,6,7,1", "2026-12-25 00:00", true, "2026-12-29")]
    [InlineData("1,2,3,4,5,6,7", "2026-12-23 10:00", true, "")]
    [InlineData("Days:", "2026-12-23 10:00", false, "")]
    [InlineData("Days:8", "2026-12-23 10:00", false, "")]
    [InlineData("Months:11,12,1", "2026-12-23 10:00", true, "2027-02-01")]
    [InlineData("Months:0,13,5", "2026-12-23 10:00", false, "2027-05-01")]
    [InlineData("Months:2", "2028-02-10 10:00", true, "2028-03-01")]
    [InlineData("Months:1,2,3,4,5,6,7,8,9,10,11,12", "2026-12-23 10:00", true, "")]
    public void A_place_is_open_on_its_days_or_in_its_months(string rule, string now, bool isOpen, string next)
    {
        var (hours, moment) = (new OpeningHours(rule), DateTime.Parse(now, CultureInfo.InvariantCulture));
        Assert.Equal((isOpen, next), (hours.IsOpen(moment), hours.NextChange(moment)?.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture) ?? ""));
    }
}
