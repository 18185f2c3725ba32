namespace Stonewake.Game.Tests.Core;

public sealed class TimeTests
{
    private static readonly TimeUtils.eUnit[] Clock = [TimeUtils.eUnit.E_HOUR, TimeUtils.eUnit.E_MINUTE, TimeUtils.eUnit.E_SECOND];

    [Fact]
    public void Durations_are_told_in_at_most_two_units()
    {
        _ = new TestGame();
        string Word(string id) => Game.Content.TranslationsManager.Instance.get(id);
        Assert.Equal($"1 {Word("TID_DAY_SINGULAR")} 1 {Word("TID_HOUR_SINGULAR")} ", TimeUtils.getLongTime(90061));
        Assert.Equal($"1{Word("TID_SHORT_HOURS")} ", TimeUtils.getShortTime(3600));
        Assert.Equal($"30 {Word("TID_DAY_PLURAL")} ", TimeUtils.getLongTimeNoMonth(2592000));
        Assert.Equal($"0{Word("TID_SHORT_SECONDS")}", TimeUtils.getShortTime(-5));
        Assert.Equal("25:01:01", TimeUtils.GetTime(90061, TimeUtils.eUnitStyle.E_DOTS, Clock));
    }

    [Theory]
    [InlineData("2030-05-06 10:00", 1, 158)]     // a Monday: 6 days and 14 hours
    [InlineData("2030-05-05 23:00", 1, 1)]       // a Sunday
    [InlineData("2030-05-08 00:00", 2, 12 * 24)]
    public void A_week_begins_on_Monday(string now, int weeks, int hours)
    {
        _ = new TestGame(DateTime.SpecifyKind(DateTime.Parse(now, System.Globalization.CultureInfo.InvariantCulture), DateTimeKind.Utc));
        Assert.Equal(hours * 3600, TimeUtils.getRemainingTimeForNextMonday(weeks));
    }

    [Fact]
    public void The_server_s_clock_counts()
    {
        _ = new TestGame();
        var device = TimeUtils.NowUTC;
        TimeUtils.setOffet(3600, (long)TimeUtils.NowUTCDouble + 5);
        Assert.Equal((5, 3605), ((TimeUtils.NowServer - device).TotalSeconds, (TimeUtils.Now - device).TotalSeconds));
    }

    /// <summary>Otherwise it is still yesterday right after midnight, and today's gifts can be taken twice.</summary>
    [Fact]
    public void A_clock_that_goes_like_the_server_s_does_not_fall_behind()
    {
        _ = new TestGame(new DateTime(2030, 5, 5, 23, 59, 58, 700, DateTimeKind.Utc));
        TimeUtils.setOffet(0, (long)TimeUtils.NowUTCDouble - 2, way: 2);
        Assert.Equal(TimeUtils.NowUTC, TimeUtils.NowServer);
        // One that is five minutes ahead is corrected, however long the connection was away.
        TimeUtils.setOffet(0, (long)TimeUtils.NowUTCDouble - 300, way: 600);
        Assert.InRange(TimeUtils.OffsetServer, -301, -300);
    }
}
