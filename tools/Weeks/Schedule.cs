using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel;

namespace Stonewake.Weeks;

/// <summary>The day on which somebody with half an hour a day should win each battle.</summary>
internal static class Schedule
{
    /// <param name="Road">"easy", "medium" or "hard" in the story, otherwise the word that its region has in the table.</param>
    public readonly record struct Stop(DungeonContent.TLevel Level, string Battle, string Road, double Day);

    /// <summary>The share of tries that are won on that day.</summary>
    public const double Chance = 0.55;

    /// <summary>The first evenings are written by hand: whoever has won the moor finds his way into the second region, too.</summary>
    private const double FirstEvenings = 2;

    /// <summary>The first and the last day of each region of the story, easy, medium and hard.</summary>
    private static readonly (double First, double Last)[][] Story =
    [
        [(1, 2), (2, 6), (7, 13), (14, 21), (22, 28)],
        [(3, 8), (9, 15), (16, 23), (24, 31), (32, 39)],
        [(9, 18), (19, 28), (29, 39), (40, 49), (50, 60)],
    ];

    /// <summary>
    /// The first and the last step of the places beside the story, by the word that their regions have in the table. Salt and Pepper are not among them:
    /// their steps rise evenly, which trials of single steps would undo.
    /// </summary>
    private static readonly Dictionary<string, (double First, double Last)> Places = new()
    {
        ["fire"] = (6, 60), ["water"] = (6, 60), ["air"] = (6, 60), ["earth"] = (6, 60),
        ["upper"] = (9, 60), ["deep"] = (10, 70),
        ["fight"] = (9, 65), ["guard"] = (9, 65), ["trick"] = (9, 65),
        ["daily"] = (14, 50), ["weekly"] = (16, 50), ["velvet"] = (3, 25),
        // Whoever is there in that month should have something to win, and something to come back for.
        ["spring"] = (10, 50), ["summer"] = (10, 50), ["autumn"] = (10, 50), ["winter"] = (10, 50),
    };

    /// <summary>
    /// Who has had no luck must come through, too: most of all at the beginning, where
    /// luck weighs most. As the logarithm of a factor on life and force together.
    /// </summary>
    public static double EaseOn(double day) => 0.35 * Math.Max(0, 1 - (day - 3) / 20);

    /// <param name="roads">Only these; all if there are none.</param>
    public static IEnumerable<Stop> Stops(string[] roads) => All.Where(stop => IsTuned(stop) && (roads.Length == 0 || roads.Contains(stop.Road)));

    public static bool IsTuned(Stop stop) => stop.Day > FirstEvenings;

    private static IEnumerable<Stop> All =>
        Enum.GetValues<eDifficultyLevel>().SelectMany(OnRoad).Concat(
            SpecialDungeonManager.Instance.InGameRegions.Where(static region => Places.ContainsKey(region.InGameTag))
                .SelectMany(static region => Spread(region.Levels, 0, region.InGameTag, Places[region.InGameTag])));

    public static IEnumerable<Stop> OnRoad(eDifficultyLevel difficulty) => LevelManager.Instance.InGameRegions.Zip(Story[(int)difficulty])
        .SelectMany(region => Spread(region.First.Levels, (int)difficulty, difficulty.ToString()[2..].ToLowerInvariant(), region.Second));

    private static IEnumerable<Stop> Spread(IEnumerable<DungeonContent.TLevel> levels, int difficulty, string road, (double First, double Last) days)
    {
        var all = levels.ToArray();
        return all.Select((level, place) => new Stop(level, level.DifficultyLevels[difficulty],
            road, days.First + (days.Last - days.First) * place / (all.Length - 1)));
    }
}
