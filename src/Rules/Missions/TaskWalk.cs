namespace Stonewake.Rules.Missions;

/// <summary>
/// The tasks of the first weeks share what happens: it counts for the first one that still
/// needs it, and for the next ones as long as there is more of it than each of them needs.
/// </summary>
public static class TaskWalk
{
    /// <summary>These count for every task that needs them.</summary>
    private static readonly string[] ForAll = ["obtainCreatureDungeon", "equipRune", "killCreatureDungeon"];

    /// <param name="missions">The missions of a task that are not done, and how far each is.</param>
    /// <returns>The tasks that count it, each the whole of it.</returns>
    public static IEnumerable<T> TakersOf<T>(this IEnumerable<T> tasks, Progress progress, Func<T, IEnumerable<(MissionCount Mission, int Count)>> missions)
    {
        var goesOn = progress.Path.Any(ForAll.Contains);
        foreach (var task in tasks)
        {
            var room = missions(task).Where(open => open.Mission.meetRequirements(progress)).Select(static open => open.Mission.Total - open.Count).DefaultIfEmpty().Max();
            if (room < 1) continue;
            yield return task;
            if (room >= progress.Step && !goesOn) yield break;
        }
    }
}
