using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel;

namespace Stonewake.Weeks;

/// <summary>Battles of the story that somebody has lost, and for how long each of them stopped him.</summary>
internal sealed class Walls
{
    private readonly Dictionary<string, (string Name, eDifficultyLevel Difficulty, int First, int? Last)> all = [];

    /// <summary>So many days after the first defeat it should be won. Who is stopped on a later road has others to go on.</summary>
    public static int Patience(eDifficultyLevel difficulty) => difficulty == eDifficultyLevel.E_EASY ? 2 : 4;

    public void Meet(string sku, string name, eDifficultyLevel difficulty, int day) => all.TryAdd(sku, (name, difficulty, day, null));

    public void Fall(string sku, int day)
    {
        if (all.TryGetValue(sku, out var wall)) all[sku] = wall with { Last = day };
    }

    /// <summary>Those that still stand although the player's patience ends on this day.</summary>
    public IEnumerable<string> Overdue(int day) => all.Where(wall => wall.Value.Last is null && day - wall.Value.First >= Patience(wall.Value.Difficulty)).Select(static wall => wall.Key);

    public string Describe(int today) => string.Join(", ", all.Values.Select(wall => (wall.Name, wall.Difficulty, Days: (wall.Last ?? today) - wall.First)).Where(static wall => wall.Days > Patience(wall.Difficulty))
        .OrderByDescending(static wall => wall.Days).Select(static wall => $"{wall.Name}: {wall.Days}").DefaultIfEmpty("none"));
}
