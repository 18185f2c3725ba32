using System.Diagnostics;
using System.Globalization;
using Stonewake.Engine.Assets;
using Stonewake.Weeks;

// Plays new games for weeks, as somebody does who pays nothing, and prints a table of days. Each player has a process of his own.
// Usage: dotnet run -c Release --project tools/Weeks -- [DAYS] [MINUTES A DAY...]
// "30:2" in place of 30 is another player with half an hour a day, who has other luck.
// "tune" in place of the days lets some players find how strong the enemies of each battle must be to be met as Schedule.cs says, and writes that into the waves.
const int LongestStory = 60, Tuners = 3, DaysApart = 3;

// Part of what a few trials say is luck. Who tunes twice comes nearer.
const double Trust = 0.6;
const string Tune = "tune";
switch (args)
{
    case [Tune]:
        var found = await Run(Enumerable.Range(1, Tuners).Select(static luck => new[] { Tune, Text(luck) }));
        WriteStrengths(found.SelectMany(static text => text.Split('\n')));
        return 0;
    case [Tune, var luck]:
        using (var tuner = new HonestPlayer(30, Number(luck)))
        {
            // A new star comes on one day, and somebody else gets it on another: who tries a battle earlier or later evens that out.
            var stops = Schedule.Stops.ToLookup(stop => Math.Clamp((int)Math.Round(stop.Day) + (Number(luck) - 2) * DaysApart, 1, LongestStory));
            for (var day = 1; day <= LongestStory; day++)
            {
                Console.Error.WriteLine(tuner.PlayDay());
                foreach (var stop in stops[day]) Console.WriteLine(FormattableString.Invariant($"trial {stop.Battle} {stop.Day:0.##} {tuner.Try(stop):0.###}"));
            }
        }
        return 0;
    case ["write", .. var files]:
        WriteStrengths(files.SelectMany(File.ReadLines));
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
        var all = args.Length > 1 ? args[1..] : ["20", "40", "60"];
        var tables = await Run(all.Select(each => new[] { args.Length > 0 ? args[0] : Text(LongestStory), each }));
        foreach (var table in tables) Console.WriteLine(table);
        Console.WriteLine(SideBySide.Write(all, tables));
        return 0;
}

static void WriteStrengths(IEnumerable<string> lines)
{
    var trials = lines.Select(static line => line.Split(' ')).Where(static line => line is ["trial", _, _, not "NaN"]).ToLookup(static line => line[1]);
    new Enemies(Path.Combine(AssetFolder.Find().Root, "Content")).Strengthen(trials.ToDictionary(static battle => battle.Key, static battle => Math.Exp(Trust * (battle.Average(static trial => Fraction(trial[3])) - Schedule.EaseOn(Fraction(battle.First()[2]))))));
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
