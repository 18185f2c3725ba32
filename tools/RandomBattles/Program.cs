using System.Globalization;
using Stonewake.RandomBattles;

// Fights with everything that the content has, one battle in ten on its stage, and tells of each that fails or breaks one of the Rules: what was
// wrong, who fought, and the words that repeat it here. Battle 7 of seed 100 is the first one of seed 106.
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
return new Series(count, seed).Fight();

int Number(int place, int otherwise) => numbers.Length > place ? int.Parse(numbers[place], CultureInfo.InvariantCulture) : otherwise;
