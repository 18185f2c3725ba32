using System.Diagnostics;
using System.Globalization;
using Stonewake.Weeks;

// Plays new games for weeks, as somebody does who pays nothing, and prints a table of days. Each player has a process of his own.
// Usage: dotnet run -c Release --project tools/Weeks -- [DAYS] [MINUTES A DAY...]
// "30:2" in place of 30 is another player with half an hour a day, who has other luck.
// "table FILE..." puts the tables of players who have played alone side by side.
// "tune [ROAD...]" in place of the days: three players find how strong the enemies of each battle must be to be met as Schedule.cs says ("easy", "medium", "hard",
// or a word of the places beside the story; all without a name). "ease": they play on, and each battle that stops one of them for too long becomes easier for all.
// What they find is written into the waves.
const int LongestStory = 60;
const string Tune = "tune", Ease = "ease", Tuner = "tuner", Sparer = "sparer";
string[] usual = ["20", "40", "60"];
switch (args)
{
    case [Tune or Ease, .. var roads]:
        WriteStrengths((await Run(usual.Select(minutes => (string[])[args[0] == Tune ? Tuner : Sparer, minutes, .. roads]))).SelectMany(static text => text.Split('\n')));
        return 0;
    case [Tuner or Sparer, var minutes, .. var roads]:
        using (var tuner = new HonestPlayer(Number(minutes)) { IsSpared = args[0] == Sparer })
        {
            var stops = (args[0] == Sparer && roads.Length == 0 ? [] : Schedule.Stops(roads)).ToLookup(static stop => (int)Math.Round(stop.Day));
            for (var day = 1; day <= LongestStory; day++)
            {
                Console.Error.WriteLine(tuner.PlayDay());
                foreach (var stop in stops[day]) Console.WriteLine(Strengths.Say(minutes, stop, tuner.Try(stop)));
            }
            foreach (var (battle, strength) in tuner.Eased) Console.WriteLine(Strengths.Say(battle, strength));
            Console.Error.WriteLine(tuner.Diary.Summary);
        }
        return 0;
    case ["write", .. var files]:
        WriteStrengths(files.SelectMany(File.ReadLines));
        return 0;
    case ["table", .. var files]:
        Console.WriteLine(SideBySide.Write(Array.ConvertAll(files, Path.GetFileNameWithoutExtension)!, Array.ConvertAll(files, File.ReadAllText)));
        return 0;
    case [var days, var minutes]:
        using (var player = new HonestPlayer(Number(minutes.Split(':')[0]), minutes.Contains(':') ? Number(minutes.Split(':')[1]) : 0))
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

static void WriteStrengths(IEnumerable<string> lines) =>
    new Enemies(Path.Combine(AssetFolder.Find().Root, "Content")).Strengthen(Strengths.Read(lines).ToDictionary(static battle => battle.Key, static battle => Math.Exp(battle.Value)));

static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

static Task<string[]> Run(IEnumerable<string[]> players) => Task.WhenAll(players.Select(static arguments =>
{
    var start = new ProcessStartInfo(Environment.ProcessPath!) { RedirectStandardOutput = true };
    if (Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet") start.ArgumentList.Add(Environment.GetCommandLineArgs()[0]);
    foreach (var argument in arguments) start.ArgumentList.Add(argument);
    return Process.Start(start)!.StandardOutput.ReadToEndAsync();
}));
