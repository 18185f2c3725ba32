using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel;

namespace Stonewake.Weeks;

/// <summary>The day on which somebody with half an hour a day should come to each battle of the story.</summary>
internal static class Schedule
{
    /// <summary>The first and the last day of each region, easy, medium and hard.</summary>
    private static readonly (int First, int Last)[][] Days =
    [
        [(1, 2), (3, 7), (8, 14), (15, 21), (22, 28)],
        [(3, 7), (8, 14), (15, 22), (23, 31), (31, 39)],
        [(12, 20), (21, 29), (30, 39), (40, 49), (50, 60)],
    ];

    /// <summary>The share of battles that are won on that day. Whoever ends a region is meant to be tried twice.</summary>
    public static double ChanceOf(DungeonContent.TLevel level) => level.NextLevel.Length == 0 ? 0.55 : 0.75;

    /// <summary>The first evenings are written by hand.</summary>
    public static bool IsFree(DungeonContent.TLevel level, eDifficultyLevel difficulty) => DayOf(level, difficulty) > Days[0][0].Last;

    public static int DayOf(DungeonContent.TLevel level, eDifficultyLevel difficulty)
    {
        var region = LevelManager.Instance.getRegion(level.Region)!;
        var (first, last) = Days[(int)difficulty][Place(LevelManager.Instance.InGameRegions, region)];
        return first + (last - first) * Place(region.Levels, level) / (region.Levels.Count() - 1);
    }

    private static int Place<T>(IEnumerable<T> all, T one) => all.TakeWhile(other => !Equals(other, one)).Count();
}
