using System.Diagnostics;
using System.Globalization;
using Stonewake.Weeks;

// Plays new games for weeks, as somebody does who pays nothing, and prints a table of days. Each player has a process of his own.
// Usage: dotnet run -c Release --project tools/Weeks -- [DAYS] [MINUTES A DAY...]
var days = args.Length > 0 ? int.Parse(args[0], CultureInfo.InvariantCulture) : 60;
string[] minutes = args.Length > 1 ? args[1..] : ["20", "40", "60"];
if (minutes is [var only])
{
    using var player = new HonestPlayer(int.Parse(only, CultureInfo.InvariantCulture));
    Console.WriteLine($"{only} minutes a day\n\n{Diary.Head}");
    for (var day = 1; day <= days; day++) Console.WriteLine(player.PlayDay());
    Console.WriteLine($"\n{player.Diary.Summary}");
    return player.Diary.Faults == 0 ? 0 : 1;
}
var players = Array.ConvertAll(minutes, each =>
{
    var start = new ProcessStartInfo(Environment.ProcessPath!) { RedirectStandardOutput = true };
    if (Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet") start.ArgumentList.Add(Environment.GetCommandLineArgs()[0]);
    start.ArgumentList.Add(days.ToString(CultureInfo.InvariantCulture));
    start.ArgumentList.Add(each);
    return Process.Start(start)!;
});
var tables = await Task.WhenAll(players.Select(static player => player.StandardOutput.ReadToEndAsync()));
foreach (var table in tables) Console.WriteLine(table);
foreach (var player in players) await player.WaitForExitAsync();
return players.Sum(static player => player.ExitCode);
