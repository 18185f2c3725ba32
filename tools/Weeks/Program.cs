using System.Diagnostics;
using System.Globalization;
using Stonewake.Weeks;

// Plays new games for weeks, as somebody does who pays nothing, and prints a table of days. Each player has a process of his own.
// Usage: dotnet run -c Release --project tools/Weeks -- [DAYS] [MINUTES A DAY...]
// "30:2" in place of 30 is another player with half an hour a day, who has other luck.
// "table FILE..." puts the tables of players who have played alone side by side.
// "keep FOLDER MINUTES DAY..." keeps the game as it stands after each of these days, and says how to play on in the window. "level:8" in place of a day is the
// evening on which he reaches that level. What it has opened is new to whoever plays on, and lessons that came before are not told again.
// "tune [ROAD...]" in place of the days: players find how strong the enemies of each battle must be to be met as Schedule.cs says ("easy", "medium", "hard",
// or a word of the places beside the story; all without a name). "pace": they play for two months, and battles of the story that stopped nobody become
// stronger, those that stopped somebody for too long weaker. What they find is written into the waves, so each round comes nearer.
// "pace FILE..." reads what players have met who have played alone ("pacer 30:2").
const int LongestStory = 60;
const string Tuner = "tuner", Pacer = "pacer";
string[] usual = ["20", "40", "60"];

switch (args)
{
    case ["tune", .. var roads]:
        Strengthen(Strengths.Read(await Lines(Pace.Players.Select(minutes => (string[])[Tuner, minutes, .. roads]))));
        return 0;
    case ["pace", .. var files]:
        Strengthen(Pace.Correct(files.Length > 0
            ? files.SelectMany(File.ReadLines)
            : await Lines(Pace.Players.Select(static minutes => new[] { Pacer, minutes }))));
        return 0;
    case [Pacer, var minutes]:
        using (var pacer = Player(minutes))
        {
            for (var day = 1; day <= LongestStory; day++) Console.Error.WriteLine(pacer.PlayDay());
            Console.Error.WriteLine(pacer.Diary.Summary);
            foreach (var line in Pace.Say(minutes, pacer.Diary.Walls)) Console.WriteLine(line);
        }
        return 0;
    case [Tuner, var minutes, .. var roads]:
        using (var tuner = Player(minutes))
        {
            var stops = Schedule.Stops(roads).ToLookup(static stop => (int)Math.Round(stop.Day));
            for (var day = 1; day <= stops.Max(static stop => stop.Key); day++)
            {
                Console.Error.WriteLine(tuner.PlayDay());
                foreach (var stop in stops[day]) Console.WriteLine(Strengths.Say(minutes, stop, tuner.Try(stop)));
            }
        }
        return 0;
    case ["keep", var folder, var minutes, .. var evenings]:
        using (var player = Player(minutes, keeps: true))
        {
            var wanted = evenings.ToLookup(static evening => evening.StartsWith(Grown.Prefix), static evening => Number(evening.Replace(Grown.Prefix, "")));
            var (days, levels) = (new HashSet<int>(wanted[false]), new SortedSet<int>(wanted[true]));
            for (var day = 1; days.Count + levels.Count > 0; day++)
            {
                Console.Error.WriteLine(player.PlayDay(levels.Count > 0 ? levels.Min : int.MaxValue));
                if (days.Remove(day)) Keep(Text(day));
                for (; levels.Count > 0 && levels.Min <= HonestPlayer.Level; levels.Remove(levels.Min)) Keep($"level{levels.Min}");
            }

            void Keep(string name)
            {
                var home = Path.Combine(Path.GetFullPath(folder), name);
                var ahead = Math.Ceiling((player.Keep(Path.Combine(home, "Stonewake")) - DateTime.UtcNow).TotalDays);
                Console.WriteLine($"XDG_DATA_HOME='{home}' STONEWAKE_DAYS_AHEAD={Text((int)ahead)} ./play");
            }
            Console.Error.WriteLine(player.Diary.Summary);
        }
        return 0;
    case ["table", .. var files]:
        Console.WriteLine(SideBySide.Write(Array.ConvertAll(files, Path.GetFileNameWithoutExtension)!, Array.ConvertAll(files, File.ReadAllText)));
        return 0;
    case [var days, var minutes]:
        using (var player = Player(minutes))
        {
            Console.WriteLine($"{minutes} minutes a day\n\n{Diary.Head}");
            for (var day = 0; day < Number(days); day++) Console.WriteLine(player.PlayDay());
            Console.WriteLine($"\n{player.Diary.Summary}");
            return player.Diary.Faults;
        }
    default:
        var all = args.Length > 1 ? args[1..] : usual;
        var tables = await Run(all.Select(each => new[] { args.Length > 0 ? args[0] : Text(LongestStory), each }));
        foreach (var table in tables) Console.WriteLine(table);
        Console.WriteLine(SideBySide.Write(all, tables));
        return 0;
}

static void Strengthen(Dictionary<string, double> strengths) =>
    new Enemies(Path.Combine(AssetFolder.Find().Root, "Content"))
        .Strengthen(strengths.ToDictionary(static battle => battle.Key, static battle => Math.Exp(battle.Value)));

static HonestPlayer Player(string minutes, bool keeps = false) =>
    new(Number(minutes.Split(':')[0]), minutes.Contains(':') ? Number(minutes.Split(':')[1]) : 0, keeps);

static async Task<IEnumerable<string>> Lines(IEnumerable<string[]> players) =>
    (await Run(players)).SelectMany(static text => text.Split('\n', StringSplitOptions.RemoveEmptyEntries));

static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

static Task<string[]> Run(IEnumerable<string[]> players) => Task.WhenAll(players.Select(static arguments =>
{
    var start = new ProcessStartInfo(Environment.ProcessPath!) { RedirectStandardOutput = true };
    if (Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet") start.ArgumentList.Add(Environment.GetCommandLineArgs()[0]);
    foreach (var argument in arguments) start.ArgumentList.Add(argument);
    return Process.Start(start)!.StandardOutput.ReadToEndAsync();
}));
