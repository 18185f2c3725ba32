using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Campaign;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>Who was fastest in the special dungeons, and who has climbed highest.</summary>
internal static class Boards
{
    private const int Rows = 100, Climbers = 350, NotInAGuild = 405, LevelsOfAStage = 10;

    /// <summary>Milliseconds that the quickest and the slowest need.</summary>
    private const double Quickest = 21_000, Slowest = 190_000;

    /// <summary>A better time of the player is kept, for each difficulty level.</summary>
    public static void Note(ServerPlayer player, string difficultyLevel, int milliseconds)
    {
        if (milliseconds < 1) return;
        var times = player.State("dungeonTimes");
        if (!times.Has(difficultyLevel) || milliseconds < times.Int(difficultyLevel)) times[difficultyLevel] = milliseconds;
    }

    [GameAction("dungeon/special/leaderboard/level")]
    public static JsonObject Level(ServerPlayer player, JsonObject arguments) =>
        Board(player, arguments, arguments.Text("level"), player.Content.Table<SpecialLevel>().Where(level => level.Sku == arguments.Text("level")));

    [GameAction("dungeon/special/leaderboard/main")]
    public static JsonObject Region(ServerPlayer player, JsonObject arguments) =>
        Board(player, arguments, arguments.Text("region"), LevelsOf(player, arguments));

    [GameAction("dungeon/special/leaderboard/stage")]
    public static JsonObject Stage(ServerPlayer player, JsonObject arguments)
    {
        var stage = Math.Max(1, arguments.Int("stage"));
        return Board(player, arguments, string.Create(CultureInfo.InvariantCulture, $"{arguments.Text("region")}/{stage}"),
            LevelsOf(player, arguments).Skip((stage - 1) * LevelsOfAStage).Take(LevelsOfAStage));
    }

    [GameAction("dungeon/thelastone/leaderboard")]
    public static JsonObject Highest(ServerPlayer player, JsonObject arguments)
    {
        var own = (Uid: player.Uid, Name: player.Name, Steps: Stair.Current(player) - 1);
        var all = Enumerable.Range(0, Climbers)
            .Select(number => player.People[number])
            .Select(person => ((long)person.Uid, person.Name, (int)(person.DaysPlayed(player.UtcNow) * (0.2 + 0.5 * person.Taste.Of("stair").Share))))
            .Append(own).OrderByDescending(static row => row.Item3).ThenBy(row => row.Item1 == own.Uid).ToList();
        return new()
        {
            ["leaderboard"] = new JsonArray([.. all.Take(Rows)
                .Where(static row => row.Item3 > 0)
                .Select(static row => new JsonObject { ["name"] = row.Item2, ["score"] = row.Item3 })]),
            ["rank"] = all.IndexOf(own) + 1,
        };
    }

    /// <summary>Whoever is far enough has a time; the further he is, the better it is.</summary>
    private static JsonObject Board(ServerPlayer player, JsonObject arguments, string name, IEnumerable<SpecialLevel> levels)
    {
        var guild = arguments.Flag("guild") ? player.Halls.Own : null;
        if (guild is null && arguments.Flag("guild")) return new() { ["errorCode"] = NotInAGuild };
        var rows = (guild?.Townsfolk ?? Enumerable.Range(0, Rows).Select(number => player.People[number]))
            .Where(person => person.Taste.Of(name).Of("plays").Share < 0.6)
            .Select(person => (Uid: (long)person.Uid, person.Name, Level: person.Level(player.UtcNow), Time: TimeOf(person, player.UtcNow, name))).ToList();
        foreach (var runner in guild?.Players.Select(static member => member.Player) ?? [player])
            if (BestOf(runner) is > 0 and var time) rows.Add((runner.Uid, runner.Name, runner.Level, time));
        rows.Sort(static (one, other) => one.Time.CompareTo(other.Time));
        var board = new JsonObject
        {
            ["topScores"] = new JsonArray([.. rows.Select(static row => new JsonObject
            {
                ["uid"] = row.Uid, ["score"] = row.Time, ["name"] = row.Name, ["level"] = row.Level
            })]),
            ["timeLeft"] = Math.Max(TimeSpan.MillisecondsPerMinute, TimeSpan.MillisecondsPerHour - player.Now % TimeSpan.MillisecondsPerHour),
        };
        if (BestOf(player) is > 0 and var own)
            board["rank"] = new JsonObject { ["position"] = rows.FindIndex(row => row.Uid == player.Uid) + 1, ["score"] = own };
        return board;

        int BestOf(ServerPlayer runner) => levels.Select(level => runner.Documents.Find("state", "dungeonTimes").Int(level.DifficultyLevel))
            .Where(static time => time > 0).DefaultIfEmpty().Min();
    }

    private static int TimeOf(Person person, DateTime now, string name) =>
        (int)(Quickest + (Slowest - Quickest) * Math.Exp(-person.DaysPlayed(now) / 60) * (0.4 + 0.6 * person.Taste.Of(name).Of("time").Share)
            + 9_000 * person.Taste.Of(name).Share);

    private static IEnumerable<SpecialLevel> LevelsOf(ServerPlayer player, JsonObject arguments) =>
        player.Content.Table<SpecialLevel>().Where(level => level.Region == arguments.Text("region"));
}
