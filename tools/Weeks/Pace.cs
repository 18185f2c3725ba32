using System.Globalization;
using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel;

namespace Stonewake.Weeks;

/// <summary>How the enemies of the story must change so that it lasts as long as it should and nobody waits for long: whoever stops no player becomes stronger,
/// whoever has stopped one for too long becomes weaker.</summary>
internal static class Pace
{
    /// <summary>Two months of these players. Those with half an hour a day say how long the story lasts, and all of them who waits for too long.</summary>
    public static readonly string[] Players = ["20:1", "30:1", "30:2", "30:3", "30:4", "40:1", "60:1"];

    /// <summary>On so many days a battle should stop somebody, on average.</summary>
    private const double Usual = 0.7;

    /// <summary>
    /// How much a day more or less changes a battle, as the logarithm of a factor on life and force together, and how much more a day does that is too long.
    /// </summary>
    private const double Step = 0.05, Burden = 1.2;

    /// <summary>Part of what a few players meet is luck, which a battle shares with the one before and the one behind it.</summary>
    private const double Shared = 0.3;

    /// <param name="Days">On so many days it stopped him.</param>
    private sealed record Wait(string Player, eDifficultyLevel Road, string Battle, int Days);

    public static IEnumerable<string> Say(string player, Walls walls) => Enum.GetValues<eDifficultyLevel>()
        .SelectMany(road => Schedule.OnRoad(road).Where(Schedule.IsTuned).Select(stop => $"{player} {road} {stop.Battle} {walls.CountDays(stop.Battle)}"));

    /// <param name="lines">What <see cref="Say"/> has said of each player.</param>
    /// <returns>By battle, as the logarithm of a factor on life and force together.</returns>
    public static Dictionary<string, double> Correct(IEnumerable<string> lines) => lines.Select(static line => line.Trim().Split(' '))
        .Select(static line => new Wait(line[0], Enum.Parse<eDifficultyLevel>(line[1]), line[2], int.Parse(line[3], CultureInfo.InvariantCulture)))
        .GroupBy(static wait => wait.Road)
        .SelectMany(OnRoad)
        .ToDictionary();

    private static IEnumerable<KeyValuePair<string, double>> OnRoad(IGrouping<eDifficultyLevel, Wait> road)
    {
        var battles = road.GroupBy(static wait => wait.Battle).ToArray();
        var changes = Array.ConvertAll(battles, battle => Change([.. battle], Walls.Patience(road.Key)));
        return battles.Select((battle, place) => KeyValuePair.Create(battle.Key,
            (1 - Shared) * changes[place] + Shared * changes[Math.Max(0, place - 1)..Math.Min(battles.Length, place + 2)].Average()));
    }

    private static double Change(Wait[] waits, int patience)
    {
        var usual = waits.Where(static wait => wait.Player.StartsWith("30", StringComparison.Ordinal)).Average(static wait => wait.Days);
        return Step * (Usual - usual - Burden * waits.Average(wait => Math.Max(0, wait.Days - patience)));
    }
}
