using System.Collections.Frozen;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Marks a method, `static double Name()` in a static class of its feature,
/// that says how many seconds something still takes; below 0 nothing is awaited.
/// Templates count down to it by its name: Until="NextDay".</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class MomentAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>When the server's days, weeks and months change, and what features have added.</summary>
internal static class Moments
{
    private static readonly Lazy<FrozenDictionary<string, Func<double>>> Known = new(static () =>
        Marked.Methods<MomentAttribute, Func<double>>().ToFrozenDictionary(static moment => moment.Mark.Name, static moment => moment.Call));

    public static Func<double>? Find(string name) => Known.Value.GetValueOrDefault(name);

    [Moment("NextDay")] private static double NextDay() => TimeUtils.getRemainingTimeForNextNaturalDayWithServerTime(1);
    [Moment("NextWeek")] private static double NextWeek() => TimeUtils.getRemainingTimeForNextMondayWithServerTime(1);
    [Moment("NextMonth")] private static double NextMonth() => TimeUtils.getRemainingTimeForNextFirstDayOfNextMonthWithServerTime(1);
}
