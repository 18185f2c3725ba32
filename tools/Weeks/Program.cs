using System.Diagnostics;
using System.Globalization;
using Stonewake.Weeks;

// Plays new games for weeks, as somebody does who pays nothing, and prints a table of days. Each player has a process of his own.
// Usage: dotnet run -c Release --project tools/Weeks -- [DAYS] [MINUTES A DAY...]
// "30:2" in place of 30 is another player with half an hour a day, who has other luck.
// "table FILE..." puts the tables of players who have played alone side by side.
// "tune [PLACE...]" in place of the days: three players make each battle that stops one of them for too long easier, and find how strong the enemies of the named places
// must be to be met as Schedule.cs says ("story", or a word of the places beside it; all without a name). What they find is written into the waves.
const int LongestStory = 60;

// Part of what a few trials say is luck. Who tunes twice comes nearer.
const double Trust = 0.6;
const string Tune = "tune", Tuner = "tuner", Trial = "trial", Wall = "wall";
string[] usual = ["20", "40", "60"];
switch (args)
{
    case [Tune, .. var places]:
        WriteStrengths((await Run(usual.Select(minutes => (string[])[Tuner, minutes, .. places]))).SelectMany(static text => text.Split('\n')));
        return 0;
    case [Tuner, var minutes, .. var places]:
        using (var tuner = new HonestPlayer(Number(minutes)) { IsSpared = true })
        {
            var stops = Schedule.Stops(places).ToLookup(static stop => (int)Math.Round(stop.Day));
            for (var day = 1; day <= LongestStory; day++)
            {
                Console.Error.WriteLine(tuner.PlayDay());
                foreach (var stop in stops[day]) Console.WriteLine(FormattableString.Invariant($"{Trial} {stop.Battle} {stop.Day:0.##} {tuner.Try(stop):0.###}"));
            }
            foreach (var (battle, strength) in tuner.Eased) Console.WriteLine(FormattableString.Invariant($"{Wall} {battle} {strength:0.###}"));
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

// A battle that stopped somebody must be as easy as he needed it. For the others the average counts.
static void WriteStrengths(IEnumerable<string> lines)
{
    var found = lines.Select(static line => line.Split(' ')).Where(static line => line.Length > 2 && line[^1] != "NaN").ToArray();
    var strengths = found.Where(static line => line[0] == Trial).GroupBy(static line => line[1])
        .ToDictionary(static battle => battle.Key, static battle => Trust * (battle.Average(static trial => Fraction(trial[3])) - Schedule.EaseOn(Fraction(battle.First()[2]))));
    foreach (var battle in found.Where(static line => line[0] == Wall).GroupBy(static line => line[1]))
        strengths[battle.Key] = Math.Min(strengths.GetValueOrDefault(battle.Key), battle.Min(static wall => Fraction(wall[2])));
    new Enemies(Path.Combine(AssetFolder.Find().Root, "Content")).Strengthen(strengths.ToDictionary(static battle => battle.Key, static battle => Math.Exp(battle.Value)));
}

static double Fraction(string text) => double.Parse(text, CultureInfo.InvariantCulture);
static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

static Task<string[]> Run(IEnumerable<string[]> players) => Task.WhenAll(players.Select(static arguments =>
{
    var start = new ProcessStartInfo(Environment.ProcessPath!) { RedirectStandardOutput = true };
    if (Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet") start.ArgumentList.Add(Environment.GetCommandLineArgs()[0]);
    foreach (var argument in arguments) start.ArgumentList.Add(argument);
    return Process.Start(start)!.StandardOutput.ReadToEndAsync();
}));
