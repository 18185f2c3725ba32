namespace Stonewake.Weeks;

/// <summary>Puts the tables of several players side by side.</summary>
internal static class SideBySide
{
    private const string Day = "day";

    public static string Write(string[] minutes, string[] tables)
    {
        var players = Array.ConvertAll(tables, Read);
        var parts = players[0].Keys.Where(static head => head != Day).Select(head => Join(head, [.. players.Select(player => player[head])]));
        var days = Enumerable.Range(0, players.Max(static player => player[Day].Count))
            .Select(day => (string[])[$"{day + 1}", .. players.Select(player => Short(player[Day][day]))]);
        return string.Join("\n\n", parts.Append(Table(Day, days)));

        string Join(string head, List<string[]>[] rows)
        {
            var names = rows.SelectMany(static player => player).GroupBy(static row => row[0]).Where(static row => row.Key.Length > 0);
            // What happens once stands in the order in which it happens.
            var areDays = head.StartsWith("on which", StringComparison.Ordinal);
            if (areDays)
                names = names.OrderBy(static row => row.Average(static cells => int.Parse(cells[1], System.Globalization.CultureInfo.InvariantCulture)));
            else if (head.StartsWith("good", StringComparison.Ordinal)) names = names.OrderBy(static row => row.Key, StringComparer.Ordinal);
            return Table(head,
                names.Select(name => (string[])[name.Key, .. rows.Select(player => player.Find(row => row[0] == name.Key)?[1] ?? (areDays ? "later" : "–"))]));
        }

        static string Line(string[] cells) => $"| {string.Join(" | ", cells)} |";

        string Table(string head, IEnumerable<string[]> rows)
        {
            string[] columns = [head, .. minutes.Select(static each => each + " minutes")];
            return $"{Line(columns)}\n|{string.Concat(columns.Select(static _ => "---|"))}\n{string.Join('\n', rows.Select(Line))}";
        }
    }

    /// <summary>The rows of each table, by the first word of its head.</summary>
    private static Dictionary<string, List<string[]>> Read(string text)
    {
        var tables = new Dictionary<string, List<string[]>>();
        List<string[]>? rows = null;
        foreach (var line in text.Split('\n'))
        {
            if (!line.StartsWith('|')) rows = null;
            else if (rows is null) tables[line.Trim('|', ' ').Split(" | ")[0]] = rows = [];
            else if (!line.StartsWith("|--", StringComparison.Ordinal)) rows.Add(line.Trim('|', ' ').Split(" | "));
        }
        return tables;
    }

    /// <summary>Level, battles of the story, the team, and what is left in the purse.</summary>
    private static string Short(string[] day) =>
        $"{day[1]}; {day[3]}; {day[4]}; {day[5].Split(", ")[2]} Clinks, {day[6].Split(", ")[2]} Starmarbles";
}
