using System.Globalization;

namespace Stonewake.Game.Core;

/// <summary>The device's clock, corrected by what the server has said of its own, and times as texts.</summary>
public sealed class TimeUtils
{
    public enum eUnit { E_MONTH, E_DAY, E_HOUR, E_MINUTE, E_SECOND }

    public enum eUnitStyle { E_LONG_TID, E_SHORT_TID, E_DOTS }

    public const double MINUTE_TO_SECONDS = 60;
    public const double HOUR_TO_SECONDS = 60 * MINUTE_TO_SECONDS;
    public const double DAY_TO_SECONDS = 24 * HOUR_TO_SECONDS;
    public const double WEEK_TO_SECONDS = 7 * DAY_TO_SECONDS;
    public const double MONTH_TO_SECONDS = 30 * DAY_TO_SECONDS;
    public const double YEAR_TO_SECONDS = 365 * DAY_TO_SECONDS;

    /// <summary>Seconds. No answer is awaited longer.</summary>
    private const double LongestWay = 10;

    public static readonly DateTime Epoch = DateTime.UnixEpoch;
    public static readonly eUnit[] UNITS_GET_TIME = [eUnit.E_MONTH, eUnit.E_DAY, eUnit.E_HOUR, eUnit.E_MINUTE, eUnit.E_SECOND];
    public static readonly eUnit[] UNITS_GET_TIME_NO_MONTH = [eUnit.E_DAY, eUnit.E_HOUR, eUnit.E_MINUTE, eUnit.E_SECOND];
    public static readonly eUnit[] UNITS_MONTH = [eUnit.E_MONTH];

    private double mOffset, mOffsetServer, mStartMilliseconds;

    public static TimeUtils Instance => SingletonManager.Get<TimeUtils>();

    /// <summary>The player's local time as the server reckons it.</summary>
    public static DateTime Now => NowUTC.AddSeconds(Offset);
    public static DateTime NowServer => NowUTC.AddSeconds(OffsetServer);
    public static DateTime NowUTC => World.Current.Clock.UtcNow;

    public static double Offset => Instance.mOffset;
    public static double OffsetServer => Instance.mOffsetServer;

    public static double NowUTCDouble => SecondsOf(NowUTC);
    public static double NowServerDouble => NowUTCDouble + OffsetServer;
    public static double NowDouble => SecondsOf(Local(NowUTC)) - Offset;
    public static double NowDoubleMS => NowDouble * 1000;

    /// <summary>Sunday is 0.</summary>
    public static int CurrentDayOfTheWeek => (int)Now.DayOfWeek;
    public static int CurrentDayOfTheMonth => Now.Day;
    public static int CurrentMonth => Now.Month;
    public static int CurrentDayOfTheWeekWithServerTime => (int)NowServer.DayOfWeek;
    public static int CurrentDayOfTheMonthWithServerTime => NowServer.Day;
    public static int CurrentMonthWithServerTime => NowServer.Month;

    /// <summary>Takes over the server's clock and how far the player's local time is from it.</summary>
    /// <param name="way">Seconds since it was asked. The question may have waited for a connection, the answer hasn't.</param>
    public static void setOffet(int playerOffset, long serverEpochSeconds, double way = 0)
    {
        // It told whole seconds, and a moment ago. A clock that may go alike must not fall behind:
        // what somebody takes right after midnight would count for the day before, and could be taken again.
        var difference = serverEpochSeconds - NowUTCDouble;
        Instance.mOffsetServer = difference <= 0 && difference > -1 - Math.Min(way, LongestWay) ? 0 : difference;
        Instance.mOffset = playerOffset + Instance.mOffsetServer;
    }

    public void setInitialMilliseconds() => mStartMilliseconds = SecondsOf(Now) * 1000;
    public double getMillisecondsFromStart() => SecondsOf(Now) * 1000 - mStartMilliseconds;

    public static DateTime Local(DateTime utc) => TimeZoneInfo.ConvertTimeFromUtc(DateTime.SpecifyKind(utc, DateTimeKind.Utc), TimeZoneInfo.Local);

    public static DateTime GetDateFromUnixTime(long milliseconds) => Local(Epoch.AddSeconds(milliseconds / 1000));

    public static string GetLocalDateFromUTC(DateTime utc)
    {
        var date = Local(utc);
        return Translate("TID_DATE", Text(date.Day), Text(date.Month), Text(date.Year));
    }

    public static string FromUnixTimeStr(long milliseconds) => GetDateFromUnixTime(milliseconds).ToString("H:mm:ss", CultureInfo.InvariantCulture);

    public static string getTimeStampUtc(double seconds) => Epoch.AddSeconds(seconds).ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);

    public static string getShortTime(long seconds) => GetTime(seconds, eUnitStyle.E_SHORT_TID, UNITS_GET_TIME, 2);
    public static string getShortTimeNoMonth(long seconds) => GetTime(seconds, eUnitStyle.E_SHORT_TID, UNITS_GET_TIME_NO_MONTH, 2);
    public static string getLongTime(long seconds) => GetTime(seconds, eUnitStyle.E_LONG_TID, UNITS_GET_TIME, 2);
    public static string getLongTimeNoMonth(long seconds) => GetTime(seconds, eUnitStyle.E_LONG_TID, UNITS_GET_TIME_NO_MONTH, 2);

    private static readonly (eUnit Unit, long Seconds, string Name, string Mark)[] Units =
    [
        (eUnit.E_MONTH, 2592000, "TID_MONTH", "TID_SHORT_MONTHS"),
        (eUnit.E_DAY, 86400, "TID_DAY", "TID_SHORT_DAYS"),
        (eUnit.E_HOUR, 3600, "TID_HOUR", "TID_SHORT_HOURS"),
        (eUnit.E_MINUTE, 60, "TID_MINUTE", "TID_SHORT_MINUTES"),
        (eUnit.E_SECOND, 1, "TID_SECOND", "TID_SHORT_SECONDS"),
    ];

    /// <summary>A duration in the units that are named, the largest first and at most so many. Units of which there are none are left out.</summary>
    public static string GetTime(long left, eUnitStyle style, eUnit[]? units = null, int limit = -1)
    {
        if (left < 1) return style switch
        {
            eUnitStyle.E_LONG_TID => "0 " + Translate("TID_SECOND_PLURAL"),
            eUnitStyle.E_SHORT_TID => "0" + Translate("TID_SHORT_SECONDS"),
            _ => "00:00",
        };
        units ??= UNITS_MONTH;
        if (limit < 0) limit = units.Length;
        var text = "";
        foreach (var (unit, length, name, mark) in Units)
        {
            if (limit == 0) break;
            if (!units.Contains(unit)) continue;
            var amount = left / length;
            left %= length;
            if (amount == 0) continue;
            limit--;
            var last = unit == eUnit.E_SECOND;
            text += style switch
            {
                eUnitStyle.E_LONG_TID => $"{amount} {Translate(name + (amount == 1 ? "_SINGULAR" : "_PLURAL"))}{(last ? "" : " ")}",
                eUnitStyle.E_SHORT_TID => $"{amount}{Translate(mark)}{(last ? "" : " ")}",
                _ => amount.ToString(unit == eUnit.E_MONTH ? "0" : "00", CultureInfo.InvariantCulture) + (last || limit == 0 ? "" : ":"),
            };
        }
        return text;
    }

    public static double getRemainingTimeForNextNaturalDay(int days) => (Now.Date.AddDays(days) - Now).TotalSeconds;
    public static double getRemainingTimeForNextMonday(int weeks) => UntilMonday(Now, weeks);
    public static double getRemainingTimeForNextFirstDayOfNextMonth(int months) => UntilMonth(Now, months);
    public static double getRemainingTimeForNextNaturalDayWithServerTime(int days) => (NowServer.Date.AddDays(days) - NowServer).TotalSeconds;
    public static double getRemainingTimeForNextMondayWithServerTime(int weeks) => UntilMonday(NowServer, weeks);
    public static double getRemainingTimeForNextFirstDayOfNextMonthWithServerTime(int months) => UntilMonth(NowServer, months);

    private static double UntilMonday(DateTime now, int weeks)
    {
        var days = now.DayOfWeek == DayOfWeek.Sunday ? 1 : 8 - (int)now.DayOfWeek;
        return (now.Date.AddDays(days + 7 * (weeks - 1)) - now).TotalSeconds;
    }

    private static double UntilMonth(DateTime now, int months) => (new DateTime(now.Year, now.Month, 1).AddMonths(months) - now).TotalSeconds;

    /// <summary>Since 1970.</summary>
    public static double SecondsOf(DateTime time) => (time - Epoch).TotalSeconds;
    private static string Translate(string id, params string[] values) => TranslationsManager.Instance.get(id, values);
}
