using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel;

namespace Stonewake.Weeks;

/// <summary>Battles of the story that stopped somebody: the day ended before he had won them, and nothing before them was left to do.</summary>
internal sealed class Walls
{
    private readonly Dictionary<string, (string Name, eDifficultyLevel Difficulty, HashSet<int> Days)> all = [];

    /// <summary>On so many days at most. Who is stopped on a later road has others to go on.</summary>
    public static int Patience(eDifficultyLevel difficulty) => difficulty == eDifficultyLevel.E_EASY ? 2 : 4;

    public void Stop(string battle, string name, eDifficultyLevel difficulty, int day)
    {
        if (!all.TryGetValue(battle, out var wall)) all[battle] = wall = (name, difficulty, []);
        wall.Days.Add(day);
    }

    /// <summary>Whoever wins before he goes to bed was not stopped on that day.</summary>
    public void Pass(string battle, int day)
    {
        if (all.TryGetValue(battle, out var wall)) wall.Days.Remove(day);
    }

    /// <summary>Somebody has lost there.</summary>
    public bool Has(string battle) => all.ContainsKey(battle);

    public bool StoodBefore(string battle, int day) => all.TryGetValue(battle, out var wall) && wall.Days.Any(stopped => stopped < day);

    public int CountDays(string battle) => all.TryGetValue(battle, out var wall) ? wall.Days.Count : 0;

    public string Describe() => string.Join(", ",
        all.Values.Where(static wall => wall.Days.Count > Patience(wall.Difficulty))
            .OrderByDescending(static wall => wall.Days.Count)
            .Select(static wall => $"{wall.Name}: {wall.Days.Count}")
            .DefaultIfEmpty("none"));
}
