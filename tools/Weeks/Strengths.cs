using System.Globalization;

namespace Stonewake.Weeks;

/// <summary>What several players have found out about the enemies, put together: by battle, as the logarithm of a factor on life and force together.</summary>
internal static class Strengths
{
    /// <summary>So many battles before and behind say how strong somebody is there.</summary>
    private const int Neighbours = 3;

    /// <summary>Part of what a few trials say is luck. Who tunes twice comes nearer.</summary>
    private const double Trust = 0.8;

    private sealed record Found(string Player, string Road, string Battle, double Day, double Strength);

    /// <summary>So much stronger could the enemies of a battle be on its day.</summary>
    public static string Say(string player, Schedule.Stop stop, double strength) =>
        FormattableString.Invariant($"{player} {stop.Road} {stop.Battle} {stop.Day:0.##} {strength:0.###}");

    public static Dictionary<string, double> Read(IEnumerable<string> lines) =>
        lines.Select(static line => line.Trim().Split(' ')).Where(static line => line[^1] != "NaN")
            .Select(static line => new Found(line[0], line[1], line[2], Number(line[3]), Number(line[4])))
            .GroupBy(static trial => trial.Road)
            .SelectMany(OnRoad)
            .ToDictionary();

    /// <summary>
    /// The road grows as all of them do together. A battle that one of them finds harder
    /// than those around it, because his friends don't suit it, is eased for him.
    /// </summary>
    private static IEnumerable<KeyValuePair<string, double>> OnRoad(IGrouping<string, Found> road)
    {
        var odd = road.GroupBy(static trial => trial.Player).SelectMany(static player =>
        {
            var trials = player.OrderBy(static trial => trial.Day).ToArray();
            return trials.Select((trial, place) => (trial.Battle,
                Usual: trials[Math.Max(0, place - Neighbours)..Math.Min(trials.Length, place + Neighbours + 1)].Average(static near => near.Strength),
                trial.Strength, trial.Day));
        });
        return odd.GroupBy(static trial => trial.Battle).Select(static battle => KeyValuePair.Create(battle.Key,
            Trust * (battle.Average(static trial => trial.Usual)
                + (battle.Average(static trial => trial.Strength - trial.Usual) + battle.Min(static trial => trial.Strength - trial.Usual)) / 2
                - Schedule.EaseOn(battle.First().Day))));
    }

    private static double Number(string text) => double.Parse(text, CultureInfo.InvariantCulture);
}
