namespace Stonewake.Weeks;

/// <summary>Puts the tables of several players into two: when each thing happened, and how far everybody was on each day.</summary>
internal static class SideBySide
{
    public static string Write(string[] minutes, string[] tables)
    {
        var rows = Array.ConvertAll(tables, static table => table.Split('\n').Where(static line => line.StartsWith("| ", StringComparison.Ordinal)).Select(static line => line.Trim('|', ' ').Split(" | ")).ToArray());
        var days = Array.ConvertAll(rows, static player => player.Where(static row => row.Length > 2 && char.IsDigit(row[0][0])).ToArray());
        var milestones = Array.ConvertAll(rows, static player => player.Where(static row => row.Length == 2 && row[0].Length > 0).ToDictionary(static row => row[0], static row => int.Parse(row[1], System.Globalization.CultureInfo.InvariantCulture)));
        var goods = Array.ConvertAll(rows, static player => player.Where(static row => row.Length == 4 && row[0] != "good" && row[0].Length > 0).ToDictionary(static row => row[0], static row => $"{row[1]}, {row[2]}, {row[3]}"));
        var names = milestones.SelectMany(static player => player).GroupBy(static milestone => milestone.Key).OrderBy(static milestone => milestone.Average(static day => day.Value)).Select(static milestone => milestone.Key);
        return $"""
            {Head("on which day")}
            {string.Join('\n', names.Select(name => $"| {name} | {string.Join(" | ", milestones.Select(player => player.TryGetValue(name, out var day) ? $"{day}" : "later"))} |"))}

            {Head("good: got, used, left")}
            {string.Join('\n', goods.SelectMany(static player => player.Keys).Distinct().Order(StringComparer.Ordinal).Select(name => $"| {name} | {string.Join(" | ", goods.Select(player => player.GetValueOrDefault(name, "–")))} |"))}

            {Head("day")}
            {string.Join('\n', Enumerable.Range(0, days.Max(static player => player.Length)).Select(day => $"| {day + 1} | {string.Join(" | ", days.Select(player => Short(player[day])))} |"))}
            """;

        string Head(string first) => $"| {first} | {string.Join(" | ", minutes.Select(static each => each + " minutes"))} |\n|{string.Concat(Enumerable.Repeat("---|", minutes.Length + 1))}";
    }

    /// <summary>Level, battles of the story, the team, and what is left in the purse.</summary>
    private static string Short(string[] day) =>
        $"{day[1]}; {day[3]}; {day[4]}; {day[5].Split(", ")[2]} Clinks, {day[6].Split(", ")[2]} Starmarbles";
}
