using System.Diagnostics;
using System.Globalization;
using Stonewake.Engine.Assets;
using Stonewake.Weeks;

// Plays new games for weeks, as somebody does who pays nothing, and prints a table of days. Each player has a process of his own.
// Usage: dotnet run -c Release --project tools/Weeks -- [DAYS] [MINUTES A DAY...]
// "tune" in place of the days lets four players find how strong the enemies of the story must be to be met as Schedule.cs says, and writes that into the waves.
const int LongestStory = 60, Tuners = 4;
const string Tune = "tune";
switch (args)
{
    case [Tune]:
        var found = (await Run(Enumerable.Range(1, Tuners).Select(static luck => new[] { Tune, Text(luck) }))).SelectMany(static text => text.Split('\n', StringSplitOptions.RemoveEmptyEntries))
            .Select(static line => line.Split(' ')).GroupBy(static line => line[0], static line => double.Parse(line[1], CultureInfo.InvariantCulture));
        // Luck makes some teams much stronger: what lies in the middle counts.
        var strengths = found.ToDictionary(static battle => battle.Key, static battle => Math.Exp(battle.Order().Skip((battle.Count() - 1) / 2).Take(2 - battle.Count() % 2).Average(Math.Log)));
        var folder = Path.Combine(AssetFolder.Find().Root, "Content");
        new Enemies(folder).Strengthen(strengths);
        new Enemies(folder).Strengthen(new Smoothing(folder, strengths.Keys).Strengths());
        return 0;
    case [Tune, var luck]:
        using (var tuner = new HonestPlayer(30, Number(luck), tunes: true))
        {
            for (var day = 0; day < LongestStory; day++) Console.Error.WriteLine(tuner.PlayDay());
            foreach (var (battle, strength) in tuner.Tuning!.Strengths) Console.WriteLine(FormattableString.Invariant($"{battle} {strength:0.###}"));
        }
        return 0;
    case [var days, var minutes]:
        using (var player = new HonestPlayer(Number(minutes)))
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

static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

static Task<string[]> Run(IEnumerable<string[]> players) => Task.WhenAll(players.Select(static arguments =>
{
    var start = new ProcessStartInfo(Environment.ProcessPath!) { RedirectStandardOutput = true };
    if (Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet") start.ArgumentList.Add(Environment.GetCommandLineArgs()[0]);
    foreach (var argument in arguments) start.ArgumentList.Add(argument);
    return Process.Start(start)!.StandardOutput.ReadToEndAsync();
}));
