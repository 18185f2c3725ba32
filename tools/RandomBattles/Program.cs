using System.Diagnostics;
using System.Globalization;
using Stonewake.RandomBattles;

// Fights with everything that the content has, and names every battle that fails, stands still or never ends, or in which effects land on the wrong side.
// Usage: dotnet run -c Release --project tools/RandomBattles -- 1000 [SEED]
// With the word "creatures" or "glyphs" in front it prints how often each of them wins: creatures [COUNT] [SEED] [STARS] [LEVEL]
// "spells" casts every spell of every creature at each creature: spells [SEED]
if (args is ["spells", .. var rest]) return AllSpells.CastAll(rest.Length > 0 ? int.Parse(rest[0], CultureInfo.InvariantCulture) : Environment.TickCount);
string[] numbers = args is ["creatures" or "glyphs", ..] ? args[1..] : args;
var count = Number(0, 1000);
var seed = Number(1, Environment.TickCount);
if (numbers.Length < args.Length)
{
    if (args[0] == "creatures") WinRates.PrintCreatures(count, seed, Number(2, 5), Number(3, 30));
    else WinRates.PrintSets(count, seed, Number(2, 5), Number(3, 30));
    return 0;
}
Console.WriteLine($"{count} battles with seed {seed}");
var clock = Stopwatch.StartNew();
using var fights = new RandomFights(seed);
var all = new List<RandomFights.Fight>();
while (all.Count < count)
{
    var fight = fights.Next();
    all.Add(fight);
    if (fight.Problem.Length > 0) Console.WriteLine($"{all.Count} {fight.Kind}{(fight.IsWatched ? " watched" : "")} {fight.Who}: {fight.Problem}");
}

foreach (var kind in all.GroupBy(static fight => fight.Kind))
{
    int[] turns = [.. kind.Select(static fight => fight.Turns).Order()];
    Console.WriteLine(
        $"{kind.Key}: {turns.Length} battles, {100 * kind.Count(static fight => fight.Victory) / turns.Length} % won, {turns[turns.Length / 2]} turns in the middle, {turns[turns.Length * 99 / 100]} in 99 of 100, {turns[^1]} at most");
}

var faults = all.Count(static fight => fight.Problem.Length > 0);
Console.WriteLine(FormattableString.Invariant($"{faults} of {count} went wrong, {clock.Elapsed.TotalSeconds:0} s"));
return faults == 0 ? 0 : 1;

int Number(int place, int otherwise) => numbers.Length > place ? int.Parse(numbers[place], CultureInfo.InvariantCulture) : otherwise;
